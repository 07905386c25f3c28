import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'duck_race',
  name: ['小鸭赛车', 'Duck race'],
  category: 'skill',
  icon: 'racing_car',
  page: '/pages/game-b/duck-race/index',
} satisfies KnownGame
