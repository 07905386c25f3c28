/*
 * Gives the game catalogue its entry: names, category, icon and page path.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'fishing_pond',
  name: ['鸭塘垂钓', 'Fishing pond'],
  category: 'skill',
  icon: 'fishing',
  page: '/pages/game-b/fishing-pond/index',
} satisfies KnownGame
