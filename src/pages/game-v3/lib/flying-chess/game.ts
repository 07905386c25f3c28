import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'flying_chess',
  name: ['飞行棋', 'Flying chess'],
  category: 'strategy',
  icon: 'plane',
  page: '/pages/game-v3/flying-chess/index',
} satisfies KnownGame
