import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'parkour',
  name: ['跑酷挑战', 'Parkour'],
  category: 'skill',
  icon: 'cactus',
  page: '/pages/game-extra/parkour/index',
} satisfies KnownGame
