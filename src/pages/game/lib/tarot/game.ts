import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'daily_tarot',
  name: ['塔罗占卜', 'Tarot'],
  category: 'fortune',
  icon: 'crystal_ball',
  page: '/pages/game/tarot',
  oldCodes: ['tarot'],
} satisfies KnownGame
