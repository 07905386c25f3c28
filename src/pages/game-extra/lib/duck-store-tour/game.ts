/*
 * Catalogue entry that leads from the tour's code to its page.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'duck_store_tour',
  name: ['小鸭探店', 'Duck store tour'],
  category: 'luck',
  icon: 'dice',
  page: '/pages/game-extra/duck-store-tour/index',
} satisfies KnownGame
