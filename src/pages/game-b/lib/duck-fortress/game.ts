/*
 * Describes this game to the catalogue, with its names and page.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'duck_fortress',
  name: ['小鸭守塔', 'Duck fortress'],
  category: 'strategy',
  icon: 'castle',
  page: '/pages/game-b/duck-fortress/index',
} satisfies KnownGame
