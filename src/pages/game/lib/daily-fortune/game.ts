import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'daily_sign',
  name: ['每日一签', 'Daily fortune'],
  category: 'fortune',
  icon: 'clover',
  page: '/pages/game/daily-fortune',
  oldCodes: ['daily-fortune'],
} satisfies KnownGame
