/** The water sort: levels are sorted tubes that were mixed by pours in reverse, so each can be sorted again. */
import { leadOn } from '@/game-kit/rules/lead-on'
import {
  areBottlesSorted,
  bestFirst,
  BOTTLE_CAPACITY,
  findWayToSort,
  isFinishingPour,
  keyOfBottles,
  listLegalPours,
  pour,
  pourTopRun,
  topRunOf,
  type Bottle,
  type Bottles,
  type Move,
  type Pour,
} from '@/game-kit/rules/pour'
import type { Random } from '@/game-kit/rules/random'
import { WATER_SORT_COLORS, waterSortPresetOf, type WaterSortPreset } from './levels'

export { pourTopRun as pourTube }

const isMixed = (tube: Bottle) => new Set(tube).size > 1

interface ScrambleMove extends Pour {
  score: number
  key: string
  tubes: Bottles
}

/** Pours in reverse, each of which one pour can undo. The best for mixing come first. */
export function listScrambleMoves(tubes: Bottles, last: Move | undefined, seen: Set<string>): ScrambleMove[] {
  const moves: ScrambleMove[] = []
  tubes.forEach((source, from) =>
    tubes.forEach((target, to) => {
      const run = topRunOf(source)
      if (from === to || !source.length || target.length >= BOTTLE_CAPACITY || target.at(-1) === run.color) return
      let count = Math.min(run.count, BOTTLE_CAPACITY - target.length)
      if (!target.length && count === source.length) count--
      // Water can only come back onto its own colour, or into an empty tube.
      if (count === run.count && run.count < source.length) count--
      if (count <= 0) return

      const next = [...tubes]
      next[from] = source.slice(0, -count)
      next[to] = [...target, ...source.slice(-count)]
      const key = keyOfBottles(next)
      const score =
        (target.length ? 120 : 0) +
        (count < source.length ? 28 : 0) +
        (isMixed(source) ? 20 : 0) -
        (seen.has(key) ? 160 : 0) -
        (last?.from === to && last.to === from ? 120 : 0) -
        (areBottlesSorted(next) ? 80 : 0)
      moves.push({ from, to, color: run.color!, count, score, key, tubes: next })
    }),
  )
  return moves.sort((a, b) => b.score - a.score)
}

export function scrambleTubes(tubes: Bottles, { scrambleSteps }: WaterSortPreset, random: Random): { tubes: Bottles; solution: Move[] } {
  let state = tubes
  let last: ScrambleMove | undefined
  const seen = new Set([keyOfBottles(state)])
  const solution: Move[] = []
  for (let step = 0; step < scrambleSteps; step++) {
    const moves = listScrambleMoves(state, last, seen)
    const pool = moves.filter(({ score }) => score >= moves[0]!.score - 12).slice(0, 4)
    last = pool[Math.floor(random() * pool.length)]
    if (!last) break
    state = last.tubes
    seen.add(last.key)
    solution.unshift({ from: last.to, to: last.from })
  }
  return { tubes: state, solution }
}

/** The best of so many is taken, unless a good one comes before. */
const ATTEMPTS = 8

export function generateWaterSortLevel(difficultyId = 'easy', random: Random = Math.random) {
  const preset = waterSortPresetOf(difficultyId)
  const { colorCount, emptyTubes, scrambleSteps, minimumMixedTubes } = preset
  const colors = WATER_SORT_COLORS.slice(0, colorCount)
  const sorted = [
    ...colors.map(({ id }) => Array.from({ length: BOTTLE_CAPACITY }, () => id)),
    ...Array.from({ length: emptyTubes }, () => []),
  ]
  let best = { ...scrambleTubes(sorted, preset, random), quality: -Infinity }
  for (let attempt = 0; attempt < ATTEMPTS; attempt++) {
    const made = attempt ? scrambleTubes(sorted, preset, random) : best
    const mixed = made.tubes.filter(isMixed).length
    const steps = made.solution.length
    const quality = 10 * mixed - Math.abs(steps - scrambleSteps)
    const isGood = !areBottlesSorted(made.tubes) && mixed >= minimumMixedTubes && steps >= Math.floor(0.72 * scrambleSteps)
    if (isGood || quality > best.quality) best = { ...made, quality }
    if (isGood) break
  }
  const { tubes, solution } = best
  return { difficulty: preset.id, color_count: colorCount, empty_tubes: emptyTubes, tubes, solution, minimum_steps: solution.length }
}

/** Each try at a shorter way may see so many positions. */
const SHORTENING_NODES = 400

interface Limits {
  maxNodes: number
  maxDepth: number
}

function findShortWay(tubes: Bottles, limits: Limits): Move[] | undefined {
  const worthOf = (position: Bottles, move: Move) => {
    const [source, target] = [position[move.from]!, position[move.to]!]
    const isWhole = topRunOf(source).count === source.length
    return (
      (isFinishingPour(position, move) ? 140 : 0) +
      (target.length ? 50 + target.length + (isWhole ? 18 : 0) : -14) +
      (isMixed(source) ? 8 : 0)
    )
  }
  let way = findWayToSort(tubes, limits, worthOf)
  // The first way found may wander about.
  for (
    let shorter = way;
    shorter?.length;
    shorter = findWayToSort(tubes, { maxNodes: SHORTENING_NODES, maxDepth: shorter.length - 1 }, worthOf)
  )
    way = shorter
  return way
}
const nextPour = leadOn(findShortWay, pour)

/** The first pour of a way to the end; when none is found in time, the pour that looks best. */
export function findPourHint(tubes: Bottles, { maxNodes, maxDepth }: Limits): Move | undefined {
  const next = nextPour(tubes, { maxNodes: Math.max(500, maxNodes), maxDepth: Math.max(32, maxDepth) })
  if (next) return next

  const useful = listLegalPours(tubes).filter(({ from, to }) => tubes[to]!.length || isMixed(tubes[from]!))
  return bestFirst(useful, (move) => {
    const [source, target] = [tubes[move.from]!, tubes[move.to]!]
    const { count } = topRunOf(source)
    return (
      (isFinishingPour(tubes, move) ? 140 : 0) +
      (target.length ? 55 + target.length + (count === source.length ? 16 : 0) : -16) +
      (isMixed(source) ? 18 : 0) +
      (count === BOTTLE_CAPACITY - target.length ? 10 : 0) -
      (source.length === 1 ? 6 : 0)
    )
  })[0]
}

interface Played {
  difficultyId: string
  moves: number
  minimumSteps: number
  hintsUsed: number
  undosUsed: number
}

export function computeWaterSortResult({ difficultyId, moves, minimumSteps, hintsUsed, undosUsed }: Played) {
  const { baseScore, movePenalty, hintPenalty, undoPenalty } = waterSortPresetOf(difficultyId)
  const minimum_steps = Math.max(1, minimumSteps)
  const move_delta = moves - minimum_steps
  const efficiency = move_delta <= 0 ? 320 : Math.max(0, 120 - 12 * move_delta)
  const penalty = Math.max(0, move_delta) * movePenalty + hintsUsed * hintPenalty + undosUsed * undoPenalty
  const score = Math.max(100, Math.round(baseScore + efficiency - penalty))
  const isGood = move_delta <= 3 || (hintsUsed <= 1 && move_delta <= 6)
  const stars = move_delta <= 0 && !hintsUsed ? 3 : isGood ? 2 : 1
  return { score, stars, moves, minimum_steps, move_delta, hints_used: hintsUsed, undos_used: undosUsed }
}
