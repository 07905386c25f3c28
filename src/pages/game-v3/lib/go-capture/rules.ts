/**
 * Taking stones at go: a chain whose last free neighbour, its last liberty, is filled leaves the board. A board is a list of
 * rows, and is never changed, only replaced.
 */
import type { Side } from '@/game-kit/rules/board'
import { otherSide } from '@/game-kit/rules/board'
import { seededRandom, shuffleList } from '@/game-kit/rules/random'
import { seedFrom } from '../seed'
import { goCaptureLevelOf, type GoCaptureLevel } from './levels'

/** 0 is free, 1 black, 2 white. */
export type GoBoard = readonly (readonly number[])[]
/**
 * Both are counted from 0, with row 0 first in the board's list.
 */
export interface Point {
  row: number
  col: number
}

export interface GoCaptureGroup {
  /**
   * 0 when the point asked about is free or off the board; both lists are then empty.
   */
  player: number
  stones: Point[]
  /** The free points beside it. */
  liberties: Point[]
}

export type GoCapturePlacement =
  | { valid: false; reason: 'outside' | 'occupied' | 'ko' | 'suicide'; captures: [] }
  | {
      valid: true
      board: GoBoard
      placed: Point & { player: Side }
      captures: Point[]
      captureCount: number
      group: GoCaptureGroup
      liberties: number
      /** Where the next stone must not go, or the two would take each other for ever. */
      koPoint?: Point
    }

export interface GoCapturePuzzle {
  board: GoBoard
  size: number
  /** The white chain that is to be taken, and the points that take it, in any order. */
  targetGroup: Point[]
  solution: Point[]
  captureGoal: number
  /**
   * Every white stone on the board at the deal, the stray ones included, so that later losses can
   * be counted against it.
   */
  whiteCount: number
  seed: string
  difficulty: string
}

/**
 * Without a first point the rows already differ, so the answer is false and `one.col` is not
 * reached. That lets an absent `koPoint` be passed straight in.
 */
export const isSamePoint = (one: Point | undefined, other: Point): boolean => one?.row === other.row && one.col === other.col
const isIn = (points: readonly Point[], point: Point) => points.some((one) => isSamePoint(one, point))
/**
 * Looks up all four sides and drops those where the board holds nothing. Row -1 and column -1 give
 * undefined just as an index past the end does, so edges need no check of their own.
 */
const neighboursOf = (board: GoBoard, { row, col }: Point): Point[] =>
  [
    { row: row - 1, col },
    { row: row + 1, col },
    { row, col: col - 1 },
    { row, col: col + 1 },
  ].filter((point) => board[point.row]?.[point.col] !== undefined)

/**
 * Builds new rows throughout and leaves the given board as it was, which lets callers keep older
 * boards for undo or try out a stone.
 */
export const put = (board: GoBoard, stone: number, points: readonly Point[]): GoBoard =>
  board.map((line, row) => line.map((old, col) => (isIn(points, { row, col }) ? stone : old)))
export const whiteStones = (board: GoBoard): number => board.flat().filter((stone) => stone === 2).length

/**
 * Collects a chain by flooding outward from one stone. Two stones side by side in open space share
 * 6 liberties, not 8, because neither counts the point the other stands on.
 */
export function goCaptureGroup(board: GoBoard, row: number, col: number): GoCaptureGroup {
  const player = board[row]?.[col] ?? 0
  const group: GoCaptureGroup = { player, stones: [], liberties: [] }
  if (!player) return group
  group.stones.push({ row, col })
  // The list grows while it is walked.
  for (const stone of group.stones)
    for (const point of neighboursOf(board, stone)) {
      const other = board[point.row]![point.col]
      // A neighbour of the same colour joins the chain, a free one is a liberty, and a foreign
      // stone belongs to neither list.
      const list = other === player ? group.stones : other ? undefined : group.liberties
      // The check for doubles also ends the walk: without it two neighbouring stones would add
      // each other again and again.
      if (list && !isIn(list, point)) list.push(point)
    }
  return group
}

/**
 * Tries a stone on a copy and tells what came of it; the caller's board stays untouched even when
 * the stone is refused. The cheap refusals come first, and suicide can be judged only after the
 * captures are off the board.
 */
export function goCapturePlace(board: GoBoard, row: number, col: number, player: Side = 1, koPoint?: Point): GoCapturePlacement {
  const point = { row, col }
  const refuse = (reason: 'outside' | 'occupied' | 'ko' | 'suicide') => ({ valid: false as const, reason, captures: [] as [] })
  const old = board[row]?.[col]
  if (old === undefined) return refuse('outside')
  if (old) return refuse('occupied')
  if (isSamePoint(koPoint, point)) return refuse('ko')

  let next = put(board, player, [point])
  const captures: Point[] = []
  for (const beside of neighboursOf(next, point)) {
    // One foreign chain may touch the new stone on two sides. Skipping stones already listed keeps
    // that chain from being counted twice in `captures`.
    if (next[beside.row]![beside.col] !== otherSide(player) || isIn(captures, beside)) continue
    const { stones, liberties } = goCaptureGroup(next, beside.row, beside.col)
    if (!liberties.length) captures.push(...stones)
  }
  // Has to happen before the own liberties are counted: a stone set into the last gap of a white
  // chain may have no free neighbour until that chain is gone.
  if (captures.length) next = put(next, 0, captures)
  const group = goCaptureGroup(next, row, col)
  if (!group.liberties.length) return refuse('suicide')
  // A lone stone that took exactly one stone has that emptied point beside it. If it has just one
  // liberty, it is this very point, and an immediate answer there would bring the earlier position
  // back.
  const isKo = captures.length === 1 && group.stones.length === 1 && group.liberties.length === 1
  return {
    valid: true,
    board: next,
    placed: { ...point, player },
    captures,
    captureCount: captures.length,
    group,
    liberties: group.liberties.length,
    koPoint: isKo ? captures[0] : undefined,
  }
}

/** A white chain somewhere on the board, across or down, with few liberties; and some single stones that lead astray. */
export function goCaptureGenerate(difficulty = 'normal', seed: string | number = Date.now()): GoCapturePuzzle {
  const { id, boardSize: size, captureGoal, liberties } = goCaptureLevelOf(difficulty)
  const random = seededRandom(seedFrom(seed), 0)
  // Both ends are included: `among(1, 5)` with a draw of 0.5 gives 1 + floor(2.5) = 3.
  const among = (from: number, to: number) => from + Math.floor(random() * (to - from + 1))
  // Keeps the chain off every edge, so that it has all of its 2 × goal + 2 neighbours. With size 9
  // and a goal of 3, `first` is at most 5 and the chain ends at 7, one short of the edge. The
  // order of the draws is part of what a seed means; swapping them changes its board.
  const [line, first, isDown] = [among(1, size - 2), among(1, size - 1 - captureGoal), random() < 0.5]
  const targetGroup = Array.from({ length: captureGoal }, (_, i) =>
    isDown ? { row: first + i, col: line } : { row: line, col: first + i },
  )
  const empty = Array.from({ length: size }, () => Array<number>(size).fill(0))
  const alone = put(empty, 2, targetGroup)
  const around = shuffleList(goCaptureGroup(alone, targetGroup[0]!.row, targetGroup[0]!.col).liberties, random)
  // The first `liberties` points of the shuffled ring stay free and become the solution; black
  // takes the rest. A chain of 3 has 8 neighbours, so with 3 liberties 5 of them turn black.
  let board = put(alone, 1, around.slice(liberties))

  const last = size - 1
  const corners: [number, number][] = [
    [0, last],
    [last, 0],
    [last, last],
    [0, 0],
    [last - 1, last],
    [1, 0],
  ]
  // An upper bound, since a corner may still be turned down below. Any other difficulty gets 3.
  const decoys = { easy: 1, normal: 2 }[id] ?? 3
  for (const [y, x] of shuffleList(corners, random).slice(0, decoys)) {
    // At a distance of 1 a stray stone would fill one of the chain's liberties or stand on a black
    // stone beside it.
    const isNear = targetGroup.some((stone) => Math.abs(stone.row - y) + Math.abs(stone.col - x) <= 1)
    if (isNear || board[y]![x]) continue
    const next = put(board, 2, [{ row: y, col: x }])
    // Kept only with two free points or more, so that one black stone cannot take it at once.
    if (goCaptureGroup(next, y, x).liberties.length >= 2) board = next
  }
  return {
    board,
    size,
    targetGroup,
    solution: around.slice(0, liberties),
    captureGoal,
    whiteCount: whiteStones(board),
    seed: String(seed),
    difficulty: id,
  }
}

/** How good a stone is for whoever wants to take `goal` more. */
export function goCaptureHintScore(placement: GoCapturePlacement, row: number, col: number, goal: number): number {
  if (!placement.valid) return -Infinity
  const { board, captureCount, liberties, group, placed } = placement
  if (goal > 0 && captureCount >= goal) return 20_000 + 1000 * captureCount
  // A lone stone with 4 liberties that takes nothing starts at 55 × 4 + 12 = 232. Liberties beyond
  // the fifth add nothing.
  let score = 10_000 * captureCount + 55 * Math.min(5, liberties) + 12 * group.stones.length
  const seen: Point[] = []
  for (const beside of neighboursOf(board, { row, col })) {
    if (board[beside.row]![beside.col] !== otherSide(placed.player) || isIn(seen, beside)) continue
    const foe = goCaptureGroup(board, beside.row, beside.col)
    seen.push(...foe.stones)
    // Counted on the board after the stone: a chain of 3 left with one liberty adds 540, with two
    // 135, and with more nothing.
    score += foe.stones.length * ({ 1: 180, 2: 45 }[foe.liberties.length] ?? 0)
  }
  if (liberties === 1) score -= 220
  // One length serves both row and column, which relies on a square board.
  const isOnEdge = [row, col].some((at) => at === 0 || at === board.length - 1)
  return isOnEdge ? score - 18 : score
}

/** Row by row, the first of the best. */
export function goCaptureBestHint(board: GoBoard, player: Side, goal: number, koPoint?: Point): Point | undefined {
  // Tries every point, the occupied ones too, and lets `goCapturePlace` sort out the refused ones.
  // Equal scores go to the larger capture, and after that the stable sort keeps the order of the
  // board. With no legal point the result is undefined.
  const best = board
    .flatMap((line, row) => line.map((_, col) => ({ row, col, placement: goCapturePlace(board, row, col, player, koPoint) })))
    .filter(({ placement }) => placement.valid)
    .map((one) => ({ ...one, score: goCaptureHintScore(one.placement, one.row, one.col, goal) }))
    .sort((one, other) => other.score - one.score || other.placement.captures.length - one.placement.captures.length)[0]
  return best && { row: best.row, col: best.col }
}

/**
 * Asks for black alone, and stops at the first point that works.
 */
export const hasPlacement = (board: GoBoard, koPoint?: Point): boolean =>
  board.some((line, row) => line.some((stone, col) => !stone && goCapturePlace(board, row, col, 1, koPoint).valid))

export function goCaptureScore(
  { captureGoal, timeLimit, scoreMultiplier }: GoCaptureLevel,
  captures: number,
  moves: number,
  elapsed: number,
  hintsLeft: number,
  won: boolean,
): number {
  // Three captures with 2 hints left and 5 stones for a goal of 3 give 1560 + 180 - 36 = 1704.
  // Fewer stones than the goal earn nothing extra.
  const base = 520 * captures + 90 * hintsLeft - 18 * Math.max(0, moves - captureGoal)
  // A win with 40 seconds left adds 900 + 200, so the example comes to 2804 before the multiplier.
  const bonus = won ? 900 + 5 * Math.max(0, timeLimit - elapsed) : 0
  return Math.max(0, Math.round((base + bonus) * scoreMultiplier))
}
