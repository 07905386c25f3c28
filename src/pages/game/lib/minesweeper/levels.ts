/** The difficulties of the minefield. */
import { soloLevels } from '../solo-board/levels'

/**
 * By position: height, width, mines, seconds on the clock, base score.
 */
const row = (rows: number, cols: number, mines: number, time: number, base: number) => ({ rows, cols, mines, time, base })

/**
 * Field and share of mines grow together: 8 in 64 cells at first, 26 in 140 at last.
 */
export const MINE_LEVELS = soloLevels([
  row(8, 8, 8, 180, 200),
  row(10, 9, 13, 300, 300),
  row(12, 10, 20, 480, 400),
  row(14, 10, 26, 600, 500),
])
export type MineLevel = (typeof MINE_LEVELS)[number]
