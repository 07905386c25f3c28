/** The boards of the sudoku, and its difficulties. */
import type { TextKey } from '@/utils/i18n'

export interface SudokuSize {
  id: string
  /** Cells a side. */
  size: number
  boxRows: number
  boxCols: number
  shortLabel: string
  /** Seconds. */
  time: number
  base: number
  /** The widest that it is drawn, in px. */
  widest: number
}

export interface SudokuDifficulty {
  id: string
  /** The key of its name. */
  label: TextKey
  icon: string
  hints: number
  /** How many digits are given, by the cells a side. */
  clues: Record<number, number>
  /** Raises the score. */
  times: number
}

export const SUDOKU_SIZES: SudokuSize[] = [
  { id: '4x4', size: 4, boxRows: 2, boxCols: 2, shortLabel: '4×4', time: 180, base: 200, widest: 282 },
  { id: '6x6', size: 6, boxRows: 2, boxCols: 3, shortLabel: '6×6', time: 480, base: 500, widest: 308 },
  { id: '9x9', size: 9, boxRows: 3, boxCols: 3, shortLabel: '9×9', time: 1500, base: 1000, widest: 338 },
]

export const SUDOKU_DIFFICULTIES: SudokuDifficulty[] = [
  { id: 'easy', label: 'gameKit.easy', icon: 'smile', hints: 5, clues: { 4: 8, 6: 18, 9: 40 }, times: 1 },
  { id: 'normal', label: 'gameKit.medium', icon: 'fire', hints: 4, clues: { 4: 7, 6: 15, 9: 34 }, times: 1.2 },
  { id: 'hard', label: 'gameKit.hard', icon: 'crown', hints: 3, clues: { 4: 6, 6: 12, 9: 30 }, times: 1.5 },
  { id: 'expert', label: 'gameKit.expert', icon: 'skull', hints: 2, clues: { 4: 5, 6: 10, 9: 27 }, times: 1.8 },
]

export const sudokuSizeOf = (id: string): SudokuSize => SUDOKU_SIZES.find((row) => row.id === id) ?? SUDOKU_SIZES[0]!
export const sudokuDifficultyOf = (id: string): SudokuDifficulty =>
  SUDOKU_DIFFICULTIES.find((row) => row.id === id) ?? SUDOKU_DIFFICULTIES[1]!
