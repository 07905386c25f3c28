import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'fruit_ninja',
  name: ['切水果', 'Fruit slice'],
  category: 'skill',
  icon: 'watermelon',
  page: '/pages/game-extra/fruit-ninja/index',
  oldCodes: ['fruit-slice'],
  alsoAt: ['/pages/game/fruit-slice'],
} satisfies KnownGame
