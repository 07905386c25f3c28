/** Games of running, jumping and catching. */
import type { GameRows } from '../play/game-rows'

export default {
  duck_grab: { line: ['左右拖动小鸭，接住掉下来的金蛋', 'Drag the duck and catch the falling gold eggs'] },
} satisfies GameRows
