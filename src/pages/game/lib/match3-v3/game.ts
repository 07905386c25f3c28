import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'match3',
  name: ['三消闯关', 'Match three'],
  category: 'skill',
  icon: 'gem',
  page: '/pages/game/match3-v3/index',
} satisfies KnownGame
