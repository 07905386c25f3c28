import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'couple_match',
  name: ['双人合盘速配', 'Couple match'],
  category: 'social',
  icon: 'hearts_ring',
  page: '/pages/game-extra/couple-match/index',
  oldCodes: ['couple-match'],
} satisfies KnownGame
