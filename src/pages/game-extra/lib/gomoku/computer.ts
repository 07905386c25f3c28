/** The computer's play at gomoku. It weighs each point by the rows that a stone there would make, or stop. */
import { otherSide, WAYS, type Place, type Position, type Side } from '@/game-kit/rules/board'
import type { Random } from '@/game-kit/rules/random'

/** How much a level cares for what the other side could build. With more, even "easy" beats beginners. */
const DEFENCE: Record<string, number> = { easy: 0.05, normal: 0.1, hard: 0.115, expert: 0.6 }
const OVERLOOKS = 0.32

const FIVE = 1_000_000
/** By the length of a row: with one open end, and with two. */
const WORTH = [
  [0, 0],
  [5, 25],
  [140, 900],
  [1800, 12_000],
  [24_000, 120_000],
]

type Board = Pick<Position, 'cells' | 'rows' | 'cols'>

/** What a stone of this side is worth on a point, by the rows that it would stand in. */
export function gomokuPatternScore({ cells, rows, cols }: Board, { row, col }: Place, side: Side): number {
  let sum = 0
  for (const [down, right] of WAYS) {
    let [length, open] = [1, 0]
    for (const way of [1, -1]) {
      let [y, x] = [row + down * way, col + right * way]
      while (y >= 0 && y < rows && x >= 0 && x < cols && cells[y * cols + x] === side) {
        length++
        y += down * way
        x += right * way
      }
      if (y >= 0 && y < rows && x >= 0 && x < cols && !cells[y * cols + x]) open++
    }
    sum += length >= 5 ? FIVE : open ? WORTH[length]![open - 1]! : 0
  }
  return sum
}

export const gomokuCellValue = (board: Board, place: Place, side: Side) => ({
  attack: gomokuPatternScore(board, place, side),
  defense: gomokuPatternScore(board, place, otherSide(side)),
  centrality: -2 * Math.max(...[place.row, place.col].map((at) => Math.abs(at - (board.rows - 1) / 2))),
})

const placeOf = ({ cols }: Board, cell: number): Place => ({ row: Math.floor(cell / cols), col: cell % cols })
const middleOf = ({ rows }: Board): Place => ({ row: Math.floor(rows / 2), col: Math.floor(rows / 2) })

/** The free points within two lines of a stone. */
function candidates(board: Board): Place[] {
  const { cells, rows, cols } = board
  const near = new Set<number>()
  cells.forEach((side, cell) => {
    if (!side) return
    const { row, col } = placeOf(board, cell)
    for (let y = Math.max(0, row - 2); y <= Math.min(rows - 1, row + 2); y++)
      for (let x = Math.max(0, col - 2); x <= Math.min(cols - 1, col + 2); x++) if (!cells[y * cols + x]) near.add(y * cols + x)
  })
  return near.size ? [...near].map((cell) => placeOf(board, cell)) : [middleOf(board)]
}

/** The first of those that are worth most. */
function best(places: Place[], worth: (place: Place) => number): Place | undefined {
  let [found, most] = [undefined as Place | undefined, -Infinity]
  for (const place of places) {
    const value = worth(place)
    if (value > most) [found, most] = [place, value]
  }
  return found
}

const completing = (board: Board, places: Place[], side: Side) => places.find((place) => gomokuPatternScore(board, place, side) >= FIVE)

export function gomokuChooseMove(board: Board, level: string, me: Side = 2, random: Random = Math.random): Place | undefined {
  const places = candidates(board)
  const win = completing(board, places, me)
  if (win) return win
  const block = completing(board, places, otherSide(me))
  if (block && !(level === 'easy' && random() < OVERLOOKS)) return block
  const noise = level === 'easy' ? 1800 : 60
  return best(places, (place) => {
    const { attack, defense, centrality } = gomokuCellValue(board, place, me)
    return 1.04 * attack + defense * (DEFENCE[level] ?? DEFENCE.normal!) + 3 * centrality + random() * noise
  })
}

/** For whoever is to move. It sees a five of their own, and of the other side's only what that is worth. */
export function gomokuHint(board: Board, side: Side): Place | undefined {
  const places = candidates(board)
  const value = (place: Place) => {
    const { attack, defense, centrality } = gomokuCellValue(board, place, side)
    return 1.08 * attack + 0.78 * defense + 3 * centrality
  }
  return completing(board, places, side) ?? best(places, value)
}
