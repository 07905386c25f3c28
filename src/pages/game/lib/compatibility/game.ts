import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'compatibility',
  name: ['缘分指数', 'Compatibility'],
  category: 'social',
  icon: 'heart_glow',
  page: '/pages/game/compatibility',
} satisfies KnownGame
