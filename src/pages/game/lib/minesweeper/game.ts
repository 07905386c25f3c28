/*
 * Registers the minefield for the catalogue, with its code, names and page.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'minesweeper',
  name: ['扫雷', 'Minesweeper'],
  category: 'strategy',
  icon: 'bomb',
  page: '/pages/game/minesweeper/index',
} satisfies KnownGame
