/*
 * The catalogue entry of gomoku; satisfies checks its shape when it is compiled.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'gomoku',
  name: ['五子棋', 'Gomoku'],
  category: 'strategy',
  icon: 'black_circle',
  page: '/pages/game-extra/gomoku/index',
} satisfies KnownGame
