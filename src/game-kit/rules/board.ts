/**
 * What the board games for two have in common: two sides place a piece in turn, and each position is plain data. Phones and
 * the server replay a game from its moves by the same rules.
 */

/** 1 begins. */
export type Side = 1 | 2
/** What rooms call them. */
export const SIDES = ['black', 'white'] as const
export const sideNamed = (name: string): Side => (name === SIDES[0] ? 1 : 2)
export const otherSide = (side: Side): Side => (side === 1 ? 2 : 1)

export interface Place {
  row: number
  col: number
}
export interface Placed extends Place {
  side: Side
}

export interface Position {
  rows: number
  cols: number
  /** Row by row, from the top left; 0 is free. */
  cells: readonly number[]
  moves: readonly Placed[]
  /** Who moves now. */
  turn: Side
  /** Set once it is over; 0 when nobody has won. */
  winner?: Side | 0
  /** The pieces in a row that won. */
  line: readonly number[]
}

export interface BoardRules<P extends Position = Position> {
  begin: (size?: number) => P
  /** The position after a move, of whoever is to move if it names no side. Nothing where the rules forbid it. */
  play: (position: P, move: Place & { side?: Side }) => P | undefined
  /** Of games whose pieces stay as they are: the position with the cells that a server shows, which holds over the moves it has told. */
  seen?: (position: P, cells: readonly number[]) => P
  /** Servers don't know this game: one that ends it before these rules do has decided nothing. */
  judgedHere?: boolean
}

/** The cells with a piece of this side on the named ones. */
export function put(cells: readonly number[], side: Side, ...places: number[]): number[] {
  const next = [...cells]
  for (const place of places) next[place] = side
  return next
}

/** Moves that the rules forbid are left out. */
export const replay = <P extends Position>(rules: BoardRules<P>, moves: readonly (Place & { side?: Side })[], size?: number): P =>
  moves.reduce((position, move) => rules.play(position, move) ?? position, rules.begin(size))

/** Right, down, and the two diagonals. */
export const WAYS = [
  [0, 1],
  [1, 0],
  [1, 1],
  [1, -1],
] as const

/** The first row of `length` or more equal pieces through a cell; empty without one. */
export function rowThrough({ cells, rows, cols }: Pick<Position, 'cells' | 'rows' | 'cols'>, cell: number, length: number): number[] {
  const [row, col] = [Math.floor(cell / cols), cell % cols]
  for (const [down, right] of WAYS) {
    const line = [cell]
    for (const way of [1, -1])
      for (let step = way; ; step += way) {
        const [y, x] = [row + down * step, col + right * step]
        const next = y * cols + x
        if (y < 0 || y >= rows || x < 0 || x >= cols || cells[next] !== cells[cell]) break
        line.push(next)
      }
    if (line.length >= length) return line.sort((one, other) => one - other)
  }
  return []
}
