/** Gomoku: stones on the points of a grid, and five in a row win. */
import { otherSide, put, rowThrough, type BoardRules, type Side } from './board'

/**
 * Makes an empty square board, lays stones on it, and judges cells that are handed in. Both
 * judgements look for five only through the newest stone, so the last move must match the cells. A
 * winner of 0 means a full board without a row.
 */
export const GOMOKU_SIZES = [9, 13, 15]
const USUAL_SIZE = 13
/** A room on another server may have a board that is not offered here. */
const isSize = (size: number) => Number.isInteger(size) && size >= 5 && size <= 19

export const gomoku: BoardRules = {
  begin(size = USUAL_SIZE) {
    const lines = isSize(size) ? size : USUAL_SIZE
    return { rows: lines, cols: lines, cells: Array<number>(lines ** 2).fill(0), moves: [], turn: 1, line: [] }
  },

  play(position, { row, col, side = position.turn }) {
    const { rows, cols, winner } = position
    const cell = row * cols + col
    const isOnBoard = [row, col].every((at) => Number.isInteger(at) && at >= 0 && at < rows)
    // Compared with undefined because a draw, 0, ends the round too.
    if (!isOnBoard || position.cells[cell] || winner !== undefined) return undefined
    const cells = put(position.cells, side, cell)
    const line = rowThrough({ rows, cols, cells }, cell, 5)
    return {
      ...position,
      cells,
      moves: [...position.moves, { row, col, side }],
      turn: otherSide(side),
      line,
      ...(line.length ? { winner: side } : !cells.includes(0) && { winner: 0 }),
    }
  },

  seen({ rows, cols, moves, turn }, cells) {
    const last = moves.at(-1)
    // Before the first move, index -1 finds no stone, so no row is sought.
    const cell = last ? last.row * cols + last.col : -1
    const line = cells[cell] ? rowThrough({ rows, cols, cells }, cell, 5) : []
    // The row comes first: a last stone that fills the board can still win.
    const winner = line.length ? (cells[cell] as Side) : cells.includes(0) ? undefined : 0
    return { rows, cols, cells, moves, turn, line, ...(winner !== undefined && { winner }) }
  },
}
