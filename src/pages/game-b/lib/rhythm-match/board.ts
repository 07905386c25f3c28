/** Four rows of blocks, one for each lane: three of a colour in a row clear, and what lies above falls. */
import { COLOURS, LANES } from './chart'

export const COLUMNS = 7
const LONGEST_CHAIN = 12
const [PER_CELL, PER_CHAIN] = [2, 8]

/** The colour of each cell, row by row from the top. */
export type MatchBoard = (number | undefined)[][]

export const emptyBoard = (): MatchBoard => Array.from({ length: LANES }, () => Array<undefined>(COLUMNS).fill(undefined))

/** Into the first free cell; a full row moves on and loses its oldest block. */
function place(row: MatchBoard[number], colour: number) {
  const free = row.indexOf(undefined)
  if (free < 0) row.shift()
  row[free < 0 ? row.length : free] = colour
}

/** Takes three or more of a colour out of each of these rows, wherever in the row they lie, and answers how many those were. */
function clear(rows: MatchBoard): number {
  let count = 0
  for (const row of rows) {
    const full = Array.from({ length: COLOURS }, (_, colour) => colour).filter(
      (colour) => row.filter((cell) => cell === colour).length >= 3,
    )
    row.forEach((cell, column) => {
      if (cell === undefined || !full.includes(cell)) return
      row[column] = undefined
      count++
    })
  }
  return count
}

function fall(board: MatchBoard) {
  for (let column = 0; column < COLUMNS; column++) {
    const filled = board.map((row) => row[column]).filter((cell) => cell !== undefined)
    board.forEach((row, at) => (row[column] = filled[at - (board.length - filled.length)]))
  }
}

/** Lays a block into the row of its lane. What falls may clear again, in any row. */
export function layBlock(board: MatchBoard, lane: number, colour: number): { chain: number; cleared: number; bonus: number } {
  place(board[lane]!, colour)
  let [chain, cleared] = [0, 0]
  for (let count = clear([board[lane]!]); count; count = chain < LONGEST_CHAIN ? clear(board) : 0) {
    chain++
    cleared += count
    fall(board)
  }
  return { chain, cleared, bonus: PER_CELL * cleared + PER_CHAIN * Math.max(0, chain - 1) }
}
