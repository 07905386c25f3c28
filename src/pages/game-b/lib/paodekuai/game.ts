import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'paodekuai',
  name: ['跑得快', 'Run fast'],
  category: 'strategy',
  icon: 'lion',
  page: '/pages/game-b/paodekuai/index',
  alsoAt: ['/pages/game-v3/paodekuai/index'],
} satisfies KnownGame
