import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'spot_diff',
  name: ['找不同', 'Spot the difference'],
  category: 'strategy',
  icon: 'magnifier',
  page: '/pages/game-extra/spot-diff/index',
  alsoAt: ['/pages/game/difference'],
  oldCodes: ['difference'],
} satisfies KnownGame
