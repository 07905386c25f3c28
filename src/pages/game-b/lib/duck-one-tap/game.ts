/*
 * Registers `duck_one_tap` in the catalogue, with its names, category, icon and page.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'duck_one_tap',
  name: ['小鸭一点就中', 'One-tap duck'],
  category: 'skill',
  icon: 'point_up',
  page: '/pages/game-b/duck-one-tap/index',
} satisfies KnownGame
