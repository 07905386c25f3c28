/** Games of things that grow and work, some of them while nobody looks. */
import type { GameRows } from '../play/game-rows'

export default {
  duck_factory: { paysWhenLeft: true },
  duck_garden: { paysWhenLeft: true, paysForTimeAway: true },
  idle_duck: { paysForTimeAway: true },
} satisfies GameRows
