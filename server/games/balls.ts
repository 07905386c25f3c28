/** Games of balls that fly and roll. */
import type { GameRows } from '../play/game-rows'

export default {
  brick_breaker: { line: ['别让小球掉下去', 'Keep the ball up'], difficulty: 'medium' },
} satisfies GameRows
