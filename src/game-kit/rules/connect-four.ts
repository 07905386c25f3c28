/** Connect four: pieces fall to the foot of a column, and four in a row win. */
import { otherSide, put, rowThrough, type BoardRules } from './board'

export const ROWS = 6
export const COLS = 7

/** The lowest free cell of a column; -1 when it is full. */
export function landing(cells: readonly number[], col: number): number {
  for (let row = ROWS - 1; row >= 0; row--) if (!cells[row * COLS + col]) return row * COLS + col
  return -1
}

export const connectFour: BoardRules = {
  begin: () => ({ rows: ROWS, cols: COLS, cells: Array<number>(ROWS * COLS).fill(0), moves: [], turn: 1, line: [] }),

  /** A move names its column. The row follows from what lies there. */
  play(position, { col, side = position.turn }) {
    const cell = Number.isInteger(col) && col >= 0 && col < COLS ? landing(position.cells, col) : -1
    if (cell < 0 || position.winner !== undefined) return undefined
    const cells = put(position.cells, side, cell)
    const line = rowThrough({ ...position, cells }, cell, 4)
    return {
      ...position,
      cells,
      moves: [...position.moves, { row: Math.floor(cell / COLS), col, side }],
      turn: otherSide(side),
      line,
      ...(line.length ? { winner: side } : !cells.includes(0) && { winner: 0 }),
    }
  },
}
