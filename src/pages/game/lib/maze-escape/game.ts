import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'maze_escape',
  name: ['迷宫逃脱', 'Maze escape'],
  category: 'strategy',
  icon: 'footprints',
  page: '/pages/game/maze-escape/index',
} satisfies KnownGame
