/*
 * Describes the sudoku for the game catalogue, type-checked against KnownGame.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'sudoku',
  name: ['数独', 'Sudoku'],
  category: 'strategy',
  icon: 'numbers',
  page: '/pages/game-extra/sudoku/index',
} satisfies KnownGame
