import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'grid_puzzle',
  name: ['数字华容道', 'Number slide'],
  category: 'strategy',
  icon: 'keycap',
  page: '/pages/game/grid-puzzle-v3/index',
  oldCodes: ['grid-puzzle'],
} satisfies KnownGame
