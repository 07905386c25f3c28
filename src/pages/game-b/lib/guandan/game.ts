import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'guandan',
  name: ['掼蛋', 'Guandan'],
  category: 'strategy',
  icon: 'gold_egg',
  page: '/pages/game-b/guandan/index',
  alsoAt: ['/pages/game-v3/guandan/index'],
} satisfies KnownGame
