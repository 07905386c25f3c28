/*
 * Checks the sudoku rules as pure functions: dealing, counting solutions, clashes, hints and
 * scores. Boards come from fixed seeds or are written out by hand, so each run sees the same
 * grids. The dealing test crosses the sizes with the difficulties, and the others mostly use the
 * small 4x4 board, where results can be followed by hand.
 */
import { expect, it } from 'vitest'
import { SUDOKU_DIFFICULTIES, SUDOKU_SIZES } from './levels'
import {
  countSudokuSolutions,
  createSudokuPuzzle,
  findSudokuConflicts,
  isSudokuComplete,
  pickSudokuHintCell,
  setSudokuCell,
  sudokuScore,
} from './rules'

const kinds = SUDOKU_SIZES.flatMap(({ id }) => SUDOKU_DIFFICULTIES.map((difficulty) => [id, difficulty.id] as const))

it.each(kinds)('deals boards of %s, %s with exactly one solution', (size, difficulty) => {
  for (let deal = 0; deal < 200; deal++) {
    const { puzzle, solution, clueCount, spec } = createSudokuPuzzle(size, difficulty, `deal ${deal}`)
    expect([countSudokuSolutions(puzzle, size), isSudokuComplete(solution, size), isSudokuComplete(puzzle, size)]).toEqual([1, true, false])
    // A deal may stop one clue above its target, because digging ends when no further digit can go
    // without a second solution.
    expect(clueCount).toBeLessThanOrEqual(SUDOKU_DIFFICULTIES.find(({ id }) => id === difficulty)!.clues[spec.size]! + 1)
  }
})

const EMPTY = [0, 0, 0, 0]

it('counts no solution for digits that clash, and stops at the limit', () => {
  expect(countSudokuSolutions([[1, 0, 0, 1], EMPTY, EMPTY, EMPTY], '4x4')).toBe(0)
  // An empty 4x4 board has 288 solutions, so limits 2 and 5 cut the search short while 1000 lets
  // it run to its end.
  expect([2, 5, 1000].map((limit) => countSudokuSolutions([EMPTY, EMPTY, EMPTY, EMPTY], '4x4', limit))).toEqual([2, 5, 288])
})

it.each([
  ['a row', [[3, 0, 0, 3], EMPTY, EMPTY, EMPTY], ['0-0', '0-3']],
  ['a column', [[3, 0, 0, 0], EMPTY, EMPTY, [3, 0, 0, 0]], ['0-0', '3-0']],
  ['a box', [[3, 0, 0, 0], [0, 3, 0, 0], EMPTY, EMPTY], ['0-0', '1-1']],
  ['nothing', [[3, 0, 0, 0], [0, 0, 3, 0], EMPTY, EMPTY], []],
])('marks both digits that clash in %s', (_, grid, clashing) => {
  expect([...findSudokuConflicts(grid, '4x4')]).toEqual(clashing)
})

it('hints at the selected cell unless that is right, then at the first one that is not', () => {
  const { puzzle, solution, fixed } = createSudokuPuzzle('6x6', 'normal', 'hint')
  // The cells to fill in reading order, the same order in which the hint looks for one.
  const open = fixed.flatMap((row, r) => row.flatMap((isFixed, c) => (isFixed ? [] : [{ row: r, col: c }])))
  const [first, last] = [open[0]!, open.at(-1)!]
  const valueAt = ({ row, col }: typeof first) => solution[row]![col]!
  const hint = (board: number[][], selected?: typeof first) => pickSudokuHintCell(puzzle, board, solution, selected, '6x6')
  expect(hint(puzzle, last)).toEqual({ ...last, value: valueAt(last) })
  // With the last open cell filled rightly, selecting it no longer helps and the hint falls back
  // to the first.
  const right = setSudokuCell(puzzle, puzzle, last.row, last.col, valueAt(last), '6x6').board
  expect(hint(right, last)).toEqual({ ...first, value: valueAt(first) })
  expect(hint(solution, last)).toBeUndefined()
})

// First row: 200 × 1 + (180 - 30) / 2 = 275. Last row: 200 + 0 - 180 - 100 is below zero, so the
// floor of 50 holds.
it.each([
  ['4x4', 'easy', 30, 0, 0, 275],
  ['9x9', 'expert', 500, 1, 2, 2200],
  ['4x4', 'easy', 180, 3, 5, 50],
])('scores %s, %s after %i seconds', (size, difficulty, elapsed, hints, mistakes, score) => {
  const played = { elapsed, hints, mistakes }
  expect([true, false].map((completed) => sudokuScore(size, difficulty, { ...played, completed }))).toEqual([score, 0])
})
