import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'team_match3',
  name: ['组队消消乐', 'Team match'],
  category: 'social',
  icon: 'cherries',
  page: '/pages/game/team-match',
} satisfies KnownGame
