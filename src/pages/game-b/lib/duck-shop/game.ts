/*
 * Enters the duck shop in the catalogue as a strategy game, with its page.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'duck_shop',
  name: ['小鸭杂货铺', 'Duck shop'],
  category: 'strategy',
  icon: 'shop',
  page: '/pages/game-b/duck-shop/index',
} satisfies KnownGame
