/** Reversi: a piece turns all that it shuts in between itself and another of its colour. Who has more in the end wins. */
import { otherSide, put, type BoardRules, type Position, type Side } from './board'

export const REVERSI_SIZE = 8

export interface ReversiPosition extends Position {
  /** The cells that each move has turned. */
  turned: readonly (readonly number[])[]
}

/** Each cell's neighbours in the eight directions, one after the other up to the edge. */
const ROADS = Array.from({ length: REVERSI_SIZE ** 2 }, (_, cell) => {
  const [row, col] = [Math.floor(cell / REVERSI_SIZE), cell % REVERSI_SIZE]
  const roads: number[][] = []
  for (const down of [-1, 0, 1])
    for (const right of [-1, 0, 1]) {
      const road: number[] = []
      let [y, x] = [row + down, col + right]
      while ((down || right) && y >= 0 && y < REVERSI_SIZE && x >= 0 && x < REVERSI_SIZE) {
        road.push(y * REVERSI_SIZE + x)
        y += down
        x += right
      }
      // A road of one cell shuts nothing in.
      if (road.length > 1) roads.push(road)
    }
  return roads
})

/** What a piece on this cell would turn; a move that turns nothing is none. */
export function turnedBy(cells: readonly number[], cell: number, side: Side): number[] {
  if (cells[cell]) return []
  const turned: number[] = []
  const foe = otherSide(side)
  for (const road of ROADS[cell]!) {
    let end = 0
    while (end < road.length && cells[road[end]!] === foe) end++
    if (end && end < road.length && cells[road[end]!] === side) for (let i = 0; i < end; i++) turned.push(road[i]!)
  }
  return turned
}

export interface Turn {
  cell: number
  turned: number[]
}
/** Row by row. */
export function movesFor(cells: readonly number[], side: Side): Turn[] {
  const moves: Turn[] = []
  for (let cell = 0; cell < cells.length; cell++) {
    if (cells[cell]) continue
    const turned = turnedBy(cells, cell, side)
    if (turned.length) moves.push({ cell, turned })
  }
  return moves
}

/** How many cells it could move to. Looking ahead asks for this most, so it lists nothing. */
export function mobilityOf(cells: readonly number[], side: Side): number {
  const foe = otherSide(side)
  let count = 0
  for (let cell = 0; cell < cells.length; cell++) {
    if (cells[cell]) continue
    for (const road of ROADS[cell]!) {
      if (cells[road[0]!] !== foe) continue
      let end = 1
      while (end < road.length && cells[road[end]!] === foe) end++
      if (end === road.length || cells[road[end]!] !== side) continue
      count++
      break
    }
  }
  return count
}

export const countOf = (cells: readonly number[], side: Side) => cells.filter((one) => one === side).length
export function leaderOf(cells: readonly number[]): Side | 0 {
  const lead = countOf(cells, 1) - countOf(cells, 2)
  return lead ? (lead > 0 ? 1 : 2) : 0
}

export const reversi: BoardRules<ReversiPosition> = {
  judgedHere: true,
  begin() {
    const cells = Array<number>(REVERSI_SIZE ** 2).fill(0)
    return {
      rows: REVERSI_SIZE,
      cols: REVERSI_SIZE,
      cells: put(put(cells, 2, 27, 36), 1, 28, 35),
      moves: [],
      turn: 1,
      line: [],
      turned: [],
    }
  },

  /** Who can't move is skipped, and when nobody can, it is over. */
  play(position, { row, col, side = position.turn }) {
    const isOnBoard = [row, col].every((at) => Number.isInteger(at) && at >= 0 && at < REVERSI_SIZE)
    const cell = row * REVERSI_SIZE + col
    const turned = isOnBoard && position.winner === undefined ? turnedBy(position.cells, cell, side) : []
    if (!turned.length) return undefined
    const cells = put(position.cells, side, cell, ...turned)
    const next = [otherSide(side), side].find((one) => mobilityOf(cells, one))
    return {
      ...position,
      cells,
      moves: [...position.moves, { row, col, side }],
      turned: [...position.turned, turned],
      turn: next ?? side,
      ...(!next && { winner: leaderOf(cells) }),
    }
  },
}
