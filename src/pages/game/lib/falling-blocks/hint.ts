/** Where the piece that falls would lie best. */
import { canPlacePiece, rotateShapeCells, type Offset } from '@/game-kit/rules/blocks'
import { boardWith, clearFullRows, fallenPiece, type ActivePiece, type BlockBoard, type BlocksState } from './rules'

export interface DropHint {
  column: number
  /**
   * Quarter turns from how the piece lies now, 0 to 3, not from how it came in.
   */
  rotation: number
  expectedLines: number
  /** Where it comes to rest, turned as it should be. */
  piece: ActivePiece
}

/** Grows with the height of the stacks, with gaps below them, and with steps between neighbours. */
function boardPenalty(board: BlockBoard): number {
  const heights = board[0]!.map((_, column) => {
    const top = board.findIndex((line) => line[column])
    // An empty column finds no block (-1) and has height 0.
    return top < 0 ? 0 : board.length - top
  })
  const filled = board.flat().filter(Boolean).length
  const total = heights.reduce((sum, height) => sum + height, 0)
  const steps = heights.slice(1).reduce((sum, height, i) => sum + Math.abs(height - heights[i]!), 0)
  // Heights count every cell from the topmost block down, so total - filled is the number of gaps.
  // A lone bottom row xx.x has heights 1, 1, 0, 1 and no gap: 3 * 3 + 0 + 3 * 2 = 15.
  return 3 * total + 6 * (total - filled) + 3 * steps
}

const piecePenalty = ({ rows }: BlocksState, { y }: ActivePiece) => rows - y

/**
 * Tries each turn in each column, lets the piece fall there and rates the board that is left.
 * Gives undefined when nothing falls or no place has room.
 */
export function suggestDropColumn(state: BlocksState): DropHint | undefined {
  const { active, status, cols, board } = state
  if (status !== 'PLAYING' || !active) return undefined
  let best: DropHint | undefined
  let most = -Infinity
  let cells: Offset[] = active.cells
  for (let rotation = 0; rotation < 4; rotation++) {
    if (rotation) cells = rotateShapeCells(cells, 1)
    for (let column = 0; column < cols; column++) {
      if (!canPlacePiece(board, cells, column, 0)) continue
      const piece = fallenPiece(state, { ...active, cells, x: column, y: 0 })
      // Full rows go before the rating, so they don't count as height.
      const after = clearFullRows(state, boardWith(board, piece))
      const expectedLines = after.clearedRows.length
      const value = 420 * expectedLines - 34 * boardPenalty(after.board) - 2 * piecePenalty(state, piece)
      // Between equal values the first one tried stays: fewer turns, then further left.
      if (value <= most) continue
      most = value
      best = { column, rotation, expectedLines, piece }
    }
  }
  return best
}
