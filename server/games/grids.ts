/** Games on a grid in which things fly out or fall in. */
import type { GameRows } from '../domain/game-rows'

export default {
  arrow_maze: {
    line: ['点一枚箭头，路上没挡就飞走', 'Tap an arrow; with a free way it flies off'],
    about: [
      '每枚箭头只朝自己指的方向飞，前面有别的箭头就走不了。想好先后，在时间和点击次数用完之前让它们全部离场。',
      'Each arrow flies only the way it points, and not through others. Find the order in which all of them get out before time or taps run out.',
    ],
    // The largest board without a tap in vain, and nearly all of its time to spare.
    most: 1520,
    fastest: 6,
    eggsPer100: 1.5,
    since: '2026-12-23',
  },
} satisfies GameRows
