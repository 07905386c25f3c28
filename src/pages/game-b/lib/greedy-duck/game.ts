/*
 * Describes the game to the catalogue: names, category, icon and page.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'greedy_duck',
  name: ['贪吃鸭', 'Greedy duck'],
  category: 'skill',
  icon: 'snake',
  page: '/pages/game-b/greedy-duck/index',
} satisfies KnownGame
