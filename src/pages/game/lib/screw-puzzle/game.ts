/*
 * Enters the screw puzzle in the game catalogue as a game of strategy.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'screw_puzzle',
  name: ['拧螺丝', 'Screw puzzle'],
  category: 'strategy',
  icon: 'screw',
  page: '/pages/game/screw-puzzle/index',
  oldCodes: ['screw-puzzle'],
} satisfies KnownGame
