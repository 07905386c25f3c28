/** How the duck plays Chinese chess, and what a hint names. Both look three moves ahead, and further while a king is attacked. */
import type { Random } from '@/game-kit/rules/random'
import { chessLevelOf } from './levels'
import {
  ADVISOR,
  BLACK,
  CANNON,
  colOf,
  ELEPHANT,
  HORSE,
  isInCheck,
  movesOf,
  otherSide,
  PAWN,
  RED,
  ROOK,
  rowOf,
  ROWS,
  sideOf,
  tryMove,
  typeOf,
  type Board,
  type Move,
  type Side,
} from './rules'

const PIECE_WORTH: Record<number, number> = { [ROOK]: 900, [CANNON]: 450, [HORSE]: 400, [ELEPHANT]: 200, [ADVISOR]: 200, [PAWN]: 100 }
const worthOf = (piece: number) => PIECE_WORTH[typeOf(piece)] ?? 0
export const WON = 100_000
const A_CHECK = 90
const A_MOVE = 4
/** All that a position can be worth beside its pieces. */
const MOST_BESIDE = 300

const DEPTH = 3
/** Checks are followed so far, in moves from now. */
const FARTHEST = 12

/** A piece counts more in the middle and far ahead, a pawn most of all. */
function piecesFor(board: Board, side: Side): number {
  let sum = 0
  for (let at = 0; at < board.length; at++) {
    const piece = board[at]!
    if (!piece) continue
    const ahead = sideOf(piece) === RED ? ROWS - rowOf(at) : rowOf(at)
    const worth = worthOf(piece) + 2 * (4 - Math.abs(colOf(at) - 4)) + ahead * (typeOf(piece) === PAWN ? 4 : 1)
    sum += sideOf(piece) === side ? worth : -worth
  }
  return sum
}

/** What a board is worth for a side, whoever is to move. */
export function evaluate(board: Board, side: Side): number {
  const foe = otherSide(side)
  const ownMoves = movesOf(board, side).length
  if (!ownMoves) return -WON
  const theirs = movesOf(board, foe).length
  if (!theirs) return WON
  return piecesFor(board, side) + A_MOVE * (ownMoves - theirs) + (isInCheck(board, foe) ? A_CHECK : 0)
}

/** What the board is worth for `side`, which is to move, as far as that lies between `alpha` and `beta`. A win counts more the sooner it comes. */
function search(board: Board, side: Side, depth: number, made: number, alpha: number, beta: number): number {
  const foe = otherSide(side)
  if (made < FARTHEST && isInCheck(board, side)) depth++
  if (depth <= 0) {
    const rough = piecesFor(board, side)
    const isOutside = rough - MOST_BESIDE > beta || rough + MOST_BESIDE < alpha
    if (isOutside && movesOf(board, side, 1).length) return rough + (rough > beta ? -MOST_BESIDE : MOST_BESIDE)
    const worth = -evaluate(board, foe)
    return Math.abs(worth) < WON ? worth : worth - Math.sign(worth) * made
  }

  const moves = movesOf(board, side)
  if (!moves.length) return made - WON
  moves.sort((one, other) => worthOf(board[other.to]!) - worthOf(board[one.to]!))
  let best = -Infinity
  for (const move of moves) {
    best = Math.max(
      best,
      tryMove(board, move, () => -search(board, foe, depth - 1, made + 1, -beta, -Math.max(alpha, best))),
    )
    if (best >= beta) break
  }
  return best
}

/** How much less than the best a move may be worth and still be played. */
const MARGINS: Record<string, number> = { easy: 260, normal: 90 }
const marginOf = (level: string) => MARGINS[level] ?? 28

export interface RankedMove extends Move {
  score: number
}
/** Awaited before each move that is looked at: on a slow phone the screen goes on meanwhile. */
export type Pause = () => unknown

/** Every legal move, the best first. Those outside the margin are known to be worse, not by how much. */
export async function rankMoves(board: Board, side: Side, level: string, pause: Pause = () => {}): Promise<RankedMove[]> {
  const points = [...board]
  const moves = movesOf(points, side).map((move) => ({ ...move, score: tryMove(points, move, () => evaluate(points, side)) }))
  const sort = () => moves.sort((one, other) => other.score - one.score)
  let best = -Infinity
  // After a good move less must be known of the others.
  for (const move of [...sort()]) {
    await pause()
    const floor = best - marginOf(level) - 1
    move.score = tryMove(points, move, () => -search(points, otherSide(side), DEPTH - 1, 1, -Infinity, -floor))
    best = Math.max(best, move.score)
  }
  return sort()
}

export async function chooseMove(
  board: Board,
  side: Side = BLACK,
  level = 'normal',
  random: Random = Math.random,
  pause?: Pause,
): Promise<Move | undefined> {
  const ranked = await rankMoves(board, side, level, pause)
  const best = ranked[0]
  if (!best || ranked.length === 1) return best
  const { randomness } = chessLevelOf(level)
  if (!randomness || random() >= randomness) return best
  const near = ranked.filter(({ score }) => score >= best.score - marginOf(level))
  return near[Math.floor(random() * near.length)] ?? best
}

export const hintMove = async (board: Board, side: Side = RED, level = 'normal', pause?: Pause): Promise<Move | undefined> =>
  (await rankMoves(board, side, level, pause))[0]
