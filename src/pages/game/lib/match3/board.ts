/** The rule of match-3 games: three or more of a kind in a row or a column go, the others fall, new ones come from above. */
import { isSameCell, type Cell } from '@/game-kit/rules/link'
import { shuffleList, type Random } from '@/game-kit/rules/random'

export { isSameCell, type Cell }

/** Rows of kinds. '' is a free place, which only a cleared board has. */
export type Match3Board = string[][]
export interface Swap {
  from: Cell
  to: Cell
}

/** One clearing: what went, and the board after the fall. */
export interface Step {
  cells: Cell[]
  /** How many of each kind went. */
  kinds: Record<string, number>
  points: number
  board: Match3Board
}
export interface SwapResult {
  valid: boolean
  reason: 'not_adjacent' | 'no_match' | 'matched'
  board: Match3Board
  steps: Step[]
  cleared: number
  clearedBySymbol: Record<string, number>
  cascades: number
  score: number
  auto_shuffled: boolean
}

/** A board this lively is dealt anew. */
const MOST_STEPS = 24
const SHUFFLES = 240

const copyOf = (board: Match3Board): Match3Board => board.map((row) => [...row])
export const areNeighbours = (one: Cell, other: Cell): boolean => Math.abs(one.row - other.row) + Math.abs(one.col - other.col) === 1
const pick = (kinds: readonly string[], random: Random) => kinds[Math.floor(random() * kinds.length)]!
const kindsOf = (board: Match3Board) => [...new Set(board.flat().filter(Boolean))]

export function exchange(board: Match3Board, { from, to }: Swap): Match3Board {
  const copy = copyOf(board)
  ;[copy[from.row]![from.col], copy[to.row]![to.col]] = [board[to.row]![to.col]!, board[from.row]![from.col]!]
  return copy
}

/** Whether a piece lies in a line of three or more. */
function isInLine(board: Match3Board, { row, col }: Cell): boolean {
  const kind = board[row]![col]!
  /** How many more of its kind follow in one direction. */
  const run = (down: number, right: number) => {
    let steps = 0
    while (board[row + (steps + 1) * down]?.[col + (steps + 1) * right] === kind) steps++
    return steps
  }
  return !!kind && (run(0, 1) + run(0, -1) > 1 || run(1, 0) + run(-1, 0) > 1)
}

const cellsOf = (board: Match3Board): Cell[] => board.flatMap((kinds, row) => kinds.map((_, col) => ({ row, col })))

/** All pieces that lie in a line, each once. */
export const findMatches = (board: Match3Board): Cell[] => cellsOf(board).filter((cell) => isInLine(board, cell))

/** Every exchange of two neighbours that makes a line. */
export const listValidSwaps = (board: Match3Board): Swap[] =>
  cellsOf(board)
    .flatMap((from) => [
      { from, to: { row: from.row, col: from.col + 1 } },
      { from, to: { row: from.row + 1, col: from.col } },
    ])
    .filter(({ to }) => board[to.row]?.[to.col])
    .filter((swap) => {
      const changed = exchange(board, swap)
      return isInLine(changed, swap.from) || isInLine(changed, swap.to)
    })

/** A full board without a line. It needs three kinds at least. */
export function generateMatch3Board(rows: number, cols: number, kinds: readonly string[], random: Random): Match3Board {
  const board: Match3Board = []
  for (let row = 0; row < rows; row++) {
    board.push([])
    for (let col = 0; col < cols; col++) {
      const [left, above] = [board[row]![col - 1], board[row - 1]?.[col]]
      const isLeftFull = left !== undefined && left === board[row]![col - 2]
      const isAboveFull = above !== undefined && above === board[row - 2]?.[col]
      const open = kinds.filter((kind) => !(isLeftFull && kind === left) && !(isAboveFull && kind === above))
      board[row]!.push(pick(open.length ? open : kinds, random))
    }
  }
  return board
}

/** The same, with a swap to begin with. */
export function dealMatch3Board(rows: number, cols: number, kinds: readonly string[], random: Random): Match3Board {
  const board = generateMatch3Board(rows, cols, kinds, random)
  return listValidSwaps(board).length ? board : reshuffleMatch3Board(board, random)
}

/** What is left falls within its column; new pieces fill it up from above. */
export function refillBoard(board: Match3Board, kinds: readonly string[], random: Random): Match3Board {
  const full = copyOf(board)
  board[0]?.forEach((_, col) => {
    const piecesLeft = board.map((row) => row[col]!).filter(Boolean)
    const fresh = board.length - piecesLeft.length
    full.forEach((row, i) => (row[col] = i < fresh ? pick(kinds, random) : piecesLeft[i - fresh]!))
  })
  return full
}

/** The same pieces in other places: no line lies ready, but one swap makes one. */
export function reshuffleMatch3Board(board: Match3Board, random: Random): Match3Board {
  const cols = board[0]?.length ?? 0
  if (!cols) return copyOf(board)
  const pieces = board.flat().filter(Boolean)
  const lay = (list: string[]): Match3Board => board.map((_, row) => list.slice(row * cols, (row + 1) * cols))
  const isQuiet = (laid: Match3Board) => !findMatches(laid).length
  const isPlayable = (laid: Match3Board) => isQuiet(laid) && listValidSwaps(laid).length > 0

  let quiet: string[] | undefined
  for (let i = 0; i < SHUFFLES; i++) {
    const list = shuffleList(pieces, random)
    const laid = lay(list)
    if (!isQuiet(laid)) continue
    quiet ??= list
    if (listValidSwaps(laid).length) return laid
  }
  if (!quiet) return generateMatch3Board(board.length, cols, kindsOf(board), random)
  for (let i = 0; i < quiet.length; i++)
    for (let j = i + 1; j < quiet.length; j++) {
      const list = [...quiet]
      ;[list[i], list[j]] = [quiet[j]!, quiet[i]!]
      const laid = lay(list)
      if (isPlayable(laid)) return laid
    }
  return lay(quiet)
}

/** 20 points a piece and more for four or five at once; each further clearing counts once more. */
const pointsFor = (pieces: number, step: number): number => (20 * pieces + (pieces > 4 ? 100 : pieces > 3 ? 40 : 0)) * step

interface Refill {
  symbols?: readonly string[]
  random?: Random
}

/** All that follows from an exchange of two neighbours, until the pieces rest. */
export function resolveSwap(board: Match3Board, from: Cell, to: Cell, refill: Refill = {}): SwapResult {
  const nothing = { valid: false, steps: [], cleared: 0, clearedBySymbol: {}, cascades: 0, score: 0, auto_shuffled: false }
  if (!areNeighbours(from, to)) return { ...nothing, reason: 'not_adjacent', board: copyOf(board) }
  const isOnBoard = [from, to].every(({ row, col }) => board[row]?.[col])
  const changed = isOnBoard ? exchange(board, { from, to }) : board
  const cells = isOnBoard ? findMatches(changed) : []
  return cells.length ? clearCells(changed, cells, refill) : { ...nothing, reason: 'no_match', board: copyOf(board) }
}

/** Takes these pieces away, then whatever lines up, until the pieces rest. */
export function clearCells(board: Match3Board, cells: Cell[], { symbols = kindsOf(board), random = Math.random }: Refill = {}): SwapResult {
  const steps: Step[] = []
  const clearedBySymbol: Record<string, number> = {}
  let current = board
  let [cleared, score] = [0, 0]
  for (let going = cells; going.length && steps.length < MOST_STEPS; going = findMatches(current)) {
    const kinds: Record<string, number> = {}
    const emptied = copyOf(current)
    for (const { row, col } of going) {
      const kind = current[row]![col]!
      kinds[kind] = (kinds[kind] ?? 0) + 1
      clearedBySymbol[kind] = (clearedBySymbol[kind] ?? 0) + 1
      emptied[row]![col] = ''
    }
    current = refillBoard(emptied, symbols, random)
    const points = pointsFor(going.length, steps.length + 1)
    steps.push({ cells: going, kinds, points, board: current })
    cleared += going.length
    score += points
  }
  if (findMatches(current).length) current = generateMatch3Board(board.length, board[0]!.length, symbols, random)
  const isStuck = !listValidSwaps(current).length
  if (isStuck) current = reshuffleMatch3Board(current, random)
  return {
    valid: true,
    reason: 'matched',
    board: current,
    steps,
    cleared,
    clearedBySymbol,
    cascades: steps.length,
    score,
    auto_shuffled: isStuck,
  }
}
