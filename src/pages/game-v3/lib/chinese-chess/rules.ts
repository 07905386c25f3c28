/**
 * Chinese chess: where each piece may go, and when a king is attacked. A board is a list of its 90 points, row by row from black's
 * side at the top. Every function leaves the board as it was.
 */
export const ROWS = 10
export const COLS = 9

export const [KING, ADVISOR, ELEPHANT, HORSE, ROOK, CANNON, PAWN] = [1, 2, 3, 4, 5, 6, 7] as const
/** A piece is its type and its side in one number; 0 is a free point. */
export const [RED, BLACK] = [0, 8] as const
export type Side = typeof RED | typeof BLACK
export type Board = readonly number[]

export interface Move {
  from: number
  to: number
}

export const typeOf = (piece: number) => piece & 7
export const sideOf = (piece: number) => (piece & 8) as Side
export const otherSide = (side: Side): Side => (side === RED ? BLACK : RED)
export const rowOf = (at: number) => Math.floor(at / COLS)
export const colOf = (at: number) => at % COLS

/** As records name them: "rK" is the red king. */
const LETTERS = ' KAEHRCP'
export const codeOf = (piece: number) => (piece ? (sideOf(piece) === RED ? 'r' : 'b') + LETTERS[typeOf(piece)] : '')

/** From ten rows of texts such as ". . . bA bK . . . .". */
export const boardFrom = (rows: readonly string[]): Board =>
  rows.flatMap((row) => row.split(' ').map((code) => (code === '.' ? 0 : LETTERS.indexOf(code[1]!) + (code[0] === 'r' ? RED : BLACK))))

/** A single step of a piece, and the point that must be free for it: an elephant's eye, a horse's leg. */
interface Step {
  to: number
  /** -1 where it jumps over nothing. */
  free: number
}
const STRAIGHT = [
  [-1, 0],
  [1, 0],
  [0, -1],
  [0, 1],
] as const
const DIAGONAL = [
  [-1, -1],
  [-1, 1],
  [1, -1],
  [1, 1],
] as const
const JUMPS = STRAIGHT.flatMap(([down, right]) => [-1, 1].map((aside) => [2 * down + (down ? 0 : aside), 2 * right + (right ? 0 : aside)]))

const isOnBoard = (row: number, col: number) => row >= 0 && row < ROWS && col >= 0 && col < COLS

function stepsOf(piece: number, from: number): Step[] {
  const [row, col, side] = [rowOf(from), colOf(from), sideOf(piece)]
  /** How far a row lies from the side's own edge. */
  const depth = (at: number) => (side === RED ? ROWS - 1 - at : at)
  const isInPalace = (at: number, x: number) => depth(at) < 3 && x >= 3 && x <= 5
  const beside = (down: number, right: number) => from + down * COLS + right
  const step = (down: number, right: number, free = -1): Step[] =>
    isOnBoard(row + down, col + right) ? [{ to: beside(down, right), free }] : []

  switch (typeOf(piece)) {
    case KING:
    case ADVISOR:
      return (typeOf(piece) === KING ? STRAIGHT : DIAGONAL).flatMap(([y, x]) => (isInPalace(row + y, col + x) ? step(y, x) : []))
    case ELEPHANT:
      return DIAGONAL.flatMap(([y, x]) => (depth(row + 2 * y) < 5 ? step(2 * y, 2 * x, beside(y, x)) : []))
    case HORSE:
      return JUMPS.flatMap(([y, x]) => step(y!, x!, beside(Math.trunc(y! / 2), Math.trunc(x! / 2))))
    case PAWN:
      return [...step(side === RED ? -1 : 1, 0), ...(depth(row) > 4 ? [...step(0, -1), ...step(0, 1)] : [])]
  }
  return []
}

const POINTS = Array.from({ length: ROWS * COLS }, (_, at) => at)
const PIECES = [RED, BLACK].flatMap((side) => [KING, ADVISOR, ELEPHANT, HORSE, ROOK, CANNON, PAWN].map((type) => type + side))

/** By piece and point. */
const STEPS: Step[][][] = []
for (const piece of PIECES) STEPS[piece] = POINTS.map((from) => stepsOf(piece, from))

/** By side and point: from where its pieces reach this point with one step. */
const REACHED: Record<Side, { piece: number; from: number; free: number }[][]> = {
  [RED]: POINTS.map(() => []),
  [BLACK]: POINTS.map(() => []),
}
for (const piece of PIECES)
  for (const from of POINTS) for (const { to, free } of STEPS[piece]![from]!) REACHED[sideOf(piece)][to]!.push({ piece, from, free })

/** Up, down, left and right of each point, as far as the edge. */
const ROADS = POINTS.map((from) =>
  STRAIGHT.map(([down, right]) => {
    const road: number[] = []
    let [row, col] = [rowOf(from) + down, colOf(from) + right]
    for (; isOnBoard(row, col); row += down, col += right) road.push(row * COLS + col)
    return road
  }),
)

/** Where a piece could go if its own king were safe everywhere. Two kings that see each other attack each other. */
export function reachOf(board: Board, from: number): number[] {
  const piece = board[from]
  if (!piece) return []
  const reach: number[] = []
  const add = (to: number) => {
    const there = board[to]!
    if (!there || sideOf(there) !== sideOf(piece)) reach.push(to)
  }
  for (const { to, free } of STEPS[piece]![from]!) if (free < 0 || !board[free]) add(to)
  const type = typeOf(piece)
  if (type !== ROOK && type !== CANNON && type !== KING) return reach

  const roads = ROADS[from]!
  for (let way = 0; way < (type === KING ? 2 : 4); way++) {
    const road = roads[way]!
    let at = 0
    for (; at < road.length && !board[road[at]!]; at++) if (type !== KING) reach.push(road[at]!)
    // A cannon needs something to jump over.
    if (type === CANNON) for (at++; at < road.length && !board[road[at]!];) at++
    if (at < road.length && (type !== KING || typeOf(board[road[at]!]!) === KING)) add(road[at]!)
  }
  return reach
}

/** Whether a piece of this side could take what stands on the point. */
function isReached(board: Board, at: number, side: Side): boolean {
  const steps = REACHED[side][at]!
  for (let i = 0; i < steps.length; i++) {
    const { piece, from, free } = steps[i]!
    if (board[from] === piece && (free < 0 || !board[free])) return true
  }
  const roads = ROADS[at]!
  for (let way = 0; way < 4; way++) {
    const road = roads[way]!
    let i = 0
    while (i < road.length && !board[road[i]!]) i++
    if (i === road.length) continue
    const first = board[road[i]!]!
    if (first === ROOK + side || (way < 2 && first === KING + side)) return true
    for (i++; i < road.length && !board[road[i]!];) i++
    if (i < road.length && board[road[i]!] === CANNON + side) return true
  }
  return false
}

export function isInCheck(board: Board, side: Side): boolean {
  const king = board.indexOf(KING + side)
  return king < 0 || isReached(board, king, otherSide(side))
}

/** Does something on the board as it is after a move, and takes the move back. Nothing is copied: looking ahead does this most. */
export function tryMove<T>(board: Board, { from, to }: Move, look: () => T): T {
  const points = board as number[]
  const [piece, taken] = [points[from]!, points[to]!]
  points[to] = piece
  points[from] = 0
  const seen = look()
  points[from] = piece
  points[to] = taken
  return seen
}

/** By king and point: whether a piece that leaves the point may bare the king. */
const GUARDS = POINTS.map((king) => {
  const legs = [RED, BLACK].flatMap((side) => REACHED[side][king]!.map(({ free }) => free))
  return POINTS.map((at) => rowOf(at) === rowOf(king) || colOf(at) === colOf(king) || legs.includes(at))
})

/** Whoever has no move has lost, attacked or not. No move may leave one's own king attacked. `most` moves are looked for. */
export function movesOf(board: Board, side: Side, most = Infinity): Move[] {
  const foe = otherSide(side)
  const king = board.indexOf(KING + side)
  if (king < 0) return []
  const guards = GUARDS[king]!
  // Most moves cannot bare the king: only the others are tried.
  const isAnyTried = isReached(board, king, foe) || board.includes(CANNON + foe)
  const moves: Move[] = []
  for (let from = 0; from < board.length; from++) {
    if (!board[from] || sideOf(board[from]!) !== side) continue
    const isTried = isAnyTried || guards[from]
    for (const to of reachOf(board, from)) {
      const move = { from, to }
      if (!isTried || !tryMove(board, move, () => isReached(board, from === king ? to : king, foe))) moves.push(move)
      if (moves.length === most) return moves
    }
  }
  return moves
}

/** The board after a move, which must be a legal one. */
export const play = (board: Board, move: Move): Board => tryMove(board, move, () => [...board])
