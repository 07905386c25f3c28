/** The pieces on a match-3 table. Each stays itself on its way, so that it can be seen to slide and fall. */
import { isSameCell, type Cell, type Match3Board, type Swap } from './board'

export interface Piece extends Cell {
  id: number
  kind: string
  /** From how many rows above its place it came in. */
  drop: number
  isGoing?: boolean
}

let lastId = 0
const isIn = (cells: Cell[], piece: Piece) => cells.some((cell) => isSameCell(cell, piece))

export const exchangePieces = (pieces: Piece[], { from, to }: Swap): Piece[] =>
  pieces.map((piece) => (isSameCell(piece, from) ? { ...piece, ...to } : isSameCell(piece, to) ? { ...piece, ...from } : piece))

export const letGo = (pieces: Piece[], cells: Cell[]): Piece[] =>
  pieces.map((piece) => (isIn(cells, piece) ? { ...piece, isGoing: true } : piece))

/** Those that are left fall as far as they can; new ones follow them. */
export function letFall(pieces: Piece[], board: Match3Board): Piece[] {
  const staying = pieces.filter(({ isGoing }) => !isGoing)
  const free = board[0]!.map((_, col) => board.length - staying.filter((piece) => piece.col === col).length)
  const rowOf = (piece: Piece) => free[piece.col]! + staying.filter(({ row, col }) => col === piece.col && row < piece.row).length
  const fresh = free.flatMap((drop, col) =>
    Array.from({ length: drop }, (_, row) => ({ id: ++lastId, kind: board[row]![col]!, row, col, drop })),
  )
  return [...staying.map((piece) => ({ ...piece, row: rowOf(piece) })), ...fresh]
}

/** Pieces glide to where the board has one of their kind; what it has besides comes in from above. */
export function arrange(pieces: Piece[], board: Match3Board): Piece[] {
  const places = board.flatMap((kinds, row) => kinds.map((kind, col) => ({ kind, row, col })))
  const gliding = pieces.flatMap((piece) => {
    const i = places.findIndex(({ kind }) => kind === piece.kind)
    return i < 0 ? [] : [{ ...piece, ...places.splice(i, 1)[0]! }]
  })
  return [...gliding, ...places.map((place) => ({ ...place, id: ++lastId, drop: board.length }))]
}
