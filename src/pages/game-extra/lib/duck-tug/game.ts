/*
 * Describes the game as a plain record, checked by `satisfies` against `KnownGame`.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'duck_tug',
  name: ['小鸭拔河', 'Duck tug of war'],
  category: 'social',
  icon: 'muscle',
  page: '/pages/game-extra/duck-tug/index',
} satisfies KnownGame
