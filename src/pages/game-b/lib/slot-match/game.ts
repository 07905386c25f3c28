/*
 * Gives the game catalogue its entry for slot_match, page path included.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'slot_match',
  name: ['叠叠消', 'Tile stack'],
  category: 'strategy',
  icon: 'basket',
  page: '/pages/game-b/slot-match/index',
} satisfies KnownGame
