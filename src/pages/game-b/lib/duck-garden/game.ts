/*
 * Describes the garden for the catalogue; `satisfies` checks it against `KnownGame`.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'duck_garden',
  name: ['鸭窝花园', 'Duck garden'],
  category: 'strategy',
  icon: 'sunflower',
  page: '/pages/game-b/duck-garden/index',
} satisfies KnownGame
