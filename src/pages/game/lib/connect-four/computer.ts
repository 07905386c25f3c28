/** The computer's play at connect four: it counts what each group of four cells is worth, and on the harder levels looks ahead. */
import { otherSide, WAYS, type Side } from '@/game-kit/rules/board'
import { COLS, landing, ROWS } from '@/game-kit/rules/connect-four'
import type { Random } from '@/game-kit/rules/random'

type Cells = readonly number[]

/** From the middle outwards: the better columns come first, and of equal ones the first counts. */
const ORDER = [3, 2, 4, 1, 5, 0, 6]
/** How many moves a level looks ahead. */
const DEPTHS: Record<string, number> = { hard: 4, expert: 6 }

/**
 * What a group of four is worth. Pieces of one's own count 1 in its sum, those of the other side 5: with both in it, nobody can
 * win there any more.
 */
const WORTH = Array<number>(21).fill(0)
for (const [count, ownWorth, foe] of [
  [1, 1, 1],
  [2, 12, 10],
  [3, 140, 120],
  [4, 12_000, 10_000],
] as const) {
  WORTH[count] = ownWorth
  WORTH[5 * count] = -foe
}
const WON = 1_000_000

/** All groups of four cells in a straight line, and those that each cell belongs to. */
const GROUPS: number[][] = []
for (let row = 0; row < ROWS; row++)
  for (let col = 0; col < COLS; col++)
    for (const [down, right] of WAYS) {
      const [lastRow, lastCol] = [row + 3 * down, col + 3 * right]
      if (lastRow < ROWS && lastCol >= 0 && lastCol < COLS)
        GROUPS.push([0, 1, 2, 3].map((step) => (row + step * down) * COLS + col + step * right))
    }
const GROUPS_OF = Array.from({ length: ROWS * COLS }, (_, cell) => GROUPS.filter((group) => group.includes(cell)))

function isWon(cells: Cells, cell: number): boolean {
  const side = cells[cell]
  for (const group of GROUPS_OF[cell]!)
    if (cells[group[0]!] === side && cells[group[1]!] === side && cells[group[2]!] === side && cells[group[3]!] === side) return true
  return false
}

/** Positive when the position is good for `side`. */
export function connectFourEvaluate(cells: Cells, side: Side): number {
  const counts = side === 1 ? [0, 1, 5] : [0, 5, 1]
  let sum = 0
  for (const group of GROUPS)
    sum += WORTH[counts[cells[group[0]!]!]! + counts[cells[group[1]!]!]! + counts[cells[group[2]!]!]! + counts[cells[group[3]!]!]!]!
  for (let cell = 0; cell < cells.length; cell++)
    if (cells[cell]) sum += (4 - Math.abs((cell % COLS) - 3)) * (cells[cell] === side ? 1 : -1)
  return sum
}

const openColumns = (cells: Cells) => ORDER.filter((col) => !cells[col])

/** Drops a piece for as long as `look` takes. */
function trying<Result>(cells: number[], col: number, side: Side, look: (cell: number) => Result): Result {
  const cell = landing(cells, col)
  cells[cell] = side
  const result = look(cell)
  cells[cell] = 0
  return result
}

interface Found {
  score: number
  column: number
}

/** The best column for `me`, who moves now if `isMine`. `cells` are changed and put back; `last` is where the last piece lies. */
export function connectFourSearch(
  cells: number[],
  depth: number,
  me: Side,
  { isMine = true, last = -1, low = -Infinity, high = Infinity } = {},
): Found {
  if (last >= 0 && isWon(cells, last)) return { score: cells[last] === me ? WON + depth : -WON - depth, column: -1 }
  const columns = openColumns(cells)
  if (depth <= 0 || !columns.length) return { score: connectFourEvaluate(cells, me), column: -1 }

  const best: Found = { score: isMine ? -Infinity : Infinity, column: columns[0]! }
  for (const column of columns) {
    const { score } = trying(cells, column, isMine ? me : otherSide(me), (cell) =>
      connectFourSearch(cells, depth - 1, me, { isMine: !isMine, last: cell, low, high }),
    )
    if (isMine ? score > best.score : score < best.score) Object.assign(best, { score, column })
    if (isMine) low = Math.max(low, best.score)
    else high = Math.min(high, best.score)
    if (low >= high) break
  }
  return best
}

const winning = (cells: number[], side: Side) => openColumns(cells).filter((col) => trying(cells, col, side, (cell) => isWon(cells, cell)))

/** The drop after which the position is best. */
function greedy(cells: number[], side: Side): number {
  const worth = (col: number) => trying(cells, col, side, () => connectFourEvaluate(cells, side))
  return openColumns(cells).reduce((best, col) => (best >= 0 && worth(col) <= worth(best) ? best : col), -1)
}

/** -1 when the board is full. */
export function connectFourChooseColumn(position: Cells, level = 'normal', me: Side = 2, random: Random = Math.random): number {
  const cells = [...position]
  const pick = (columns: number[]) => columns[Math.floor(random() * columns.length)]!
  const free = openColumns(cells)
  if (!free.length) return -1
  const [wins, blocks] = [winning(cells, me), winning(cells, otherSide(me))]
  if (level === 'easy') {
    if (wins.length && random() < 0.68) return pick(wins)
    return pick(blocks.length && random() < 0.32 ? blocks : free)
  }
  const forced = wins[0] ?? blocks[0]
  if (forced !== undefined) return forced
  return level === 'normal' ? greedy(cells, me) : connectFourSearch(cells, DEPTHS[level] ?? DEPTHS.hard!, me).column
}

/** For whoever is to move: a win, else what stops the other side's, else the drop that looks best. */
export function connectFourHint(position: Cells, side: Side): number {
  const cells = [...position]
  return winning(cells, side)[0] ?? winning(cells, otherSide(side))[0] ?? greedy(cells, side)
}
