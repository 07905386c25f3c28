/** The colour sort: its deals, each with a way to sort it, its hints and its score. */
import { leadOn } from '@/game-kit/rules/lead-on'
import {
  areBottlesSorted,
  BOTTLE_CAPACITY,
  bestFirst,
  findWayToSort,
  isFinishingPour,
  listLegalPours,
  pour,
  topRunOf,
  type Bottles,
  type Move,
} from '@/game-kit/rules/pour'
import { shuffleList, type Random } from '@/game-kit/rules/random'
import { COLOR_SORT_PALETTE, getColorSortDifficulty } from './levels'

export { areBottlesSorted as isColorSortSolved }

export interface ColorSortPuzzle {
  difficulty: string
  bottles: Bottles
  empty_bottles: number
  color_count: number
  /** The length of the solution, which need not be the shortest. */
  reference_steps: number
  solution: Move[]
}

/** A way to sort the bottles: quickly found, but seldom the shortest. */
export function solveColorSort(bottles: Bottles, options: { maxNodes?: number; maxDepth?: number } = {}): Move[] | undefined {
  const limits = { maxNodes: Math.max(100, options.maxNodes || 80_000), maxDepth: Math.max(20, options.maxDepth || 180) }
  return findWayToSort(bottles, limits, (position, move) => {
    const [source, target] = [position[move.from]!, position[move.to]!]
    const whole = topRunOf(source).count === source.length ? 22 : 0
    return (isFinishingPour(position, move) ? 100 : 0) + (target.length ? 40 + target.length : -12) + whole
  })
}

export function dealColorSortBottles(color_count: number, empty_bottles: number, random: Random): Bottles {
  const colors = COLOR_SORT_PALETTE.slice(0, color_count)
  const balls = shuffleList(
    colors.flatMap(({ id }) => Array.from({ length: BOTTLE_CAPACITY }, () => id)),
    random,
  )
  const full = colors.map((_, i) => balls.slice(i * BOTTLE_CAPACITY, (i + 1) * BOTTLE_CAPACITY))
  return [...full, ...Array.from({ length: empty_bottles }, () => [])]
}

/** Deals that are sorted in a few pours are passed over, unless nothing better comes in so many. */
const TRIES = 12
/** Nearly every deal is solved within as many positions; to search on would take longer than to deal anew. */
const QUICKLY_SOLVED = 300

/** A puzzle is only given with its solution, so that each can be won. */
export function generateColorSortPuzzle(difficultyId = 'easy', random: Random = Math.random): ColorSortPuzzle {
  const { id, color_count, empty_bottles } = getColorSortDifficulty(difficultyId)
  let short: ColorSortPuzzle | undefined
  for (let tries = 1; !short || tries <= TRIES; tries++) {
    const bottles = dealColorSortBottles(color_count, empty_bottles, random)
    const solution = solveColorSort(bottles, { maxNodes: QUICKLY_SOLVED, maxDepth: 220 })
    if (!solution?.length) continue
    const puzzle = { difficulty: id, bottles, empty_bottles, color_count, reference_steps: solution.length, solution }
    if (solution.length >= 2 * color_count + 4) return puzzle
    short ??= puzzle
  }
  return short
}

/** A hint is searched for in so many positions. */
const HINT_NODES = 6000
const nextPour = leadOn((bottles: Bottles) => solveColorSort(bottles, { maxNodes: HINT_NODES }), pour)

/** The next pour of a way to the end. Where there is none any more, the one that looks best. */
export function pickColorSortHint(bottles: Bottles): Move | undefined {
  const next = nextPour(bottles)
  if (next) return next
  const useful = listLegalPours(bottles).filter(({ from, to }) => {
    const source = bottles[from]!
    return bottles[to]!.length || topRunOf(source).count < source.length
  })
  return bestFirst(useful, (move) => {
    const [source, target] = [bottles[move.from]!, bottles[move.to]!]
    const { count } = topRunOf(source)
    return (
      (isFinishingPour(bottles, move) ? 120 : 0) +
      (target.length ? 50 + Math.min(target.length, 3) : -20) +
      (count === source.length ? 22 : 0) +
      (count === BOTTLE_CAPACITY - target.length ? 12 : 0) -
      (source.length === 1 ? 8 : 0)
    )
  })[0]
}

export interface ColorSortSummary {
  difficultyId?: string
  moves?: number
  referenceSteps?: number
  hintsUsed?: number
  invalidMoves?: number
}

export function scoreColorSortRound(summary: ColorSortSummary) {
  const { difficultyId = 'easy', hintsUsed = 0, invalidMoves = 0 } = summary
  const moves = Math.max(1, summary.moves ?? 0)
  const reference = Math.max(1, summary.referenceSteps ?? 0)
  const factor = Math.max(0.55, 1 - 0.08 * Math.max(0, moves / reference - 1))
  const base = 480 + 110 * getColorSortDifficulty(difficultyId).color_count
  const score = Math.max(100, Math.round(base * factor + 80 - 35 * hintsUsed - 6 * invalidMoves))
  const stars = moves <= reference + 2 ? 3 : moves <= reference + Math.max(4, Math.ceil(reference / 4)) ? 2 : 1
  return { score, stars, efficiency: Math.round(factor * 100), move_delta: moves - reference }
}
