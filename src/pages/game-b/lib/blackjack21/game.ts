/*
 * Plain data that describes one game, checked against `KnownGame` when compiled.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'blackjack21',
  name: ['二十一点', 'Blackjack'],
  category: 'strategy',
  icon: 'spade',
  page: '/pages/game-b/blackjack21/index',
} satisfies KnownGame
