/** Tidy master: things of odd shapes go into a case until the tray is empty. Every attempt costs a step, right or wrong. */
import { hasOwn } from '@/utils/fields'
import { hashText, shuffleList } from '@/game-kit/rules/random'
import { checkTidyPlacement, tidyShapeSize, type Occupancy, type TidyBoard, type TidyItem, type TidyReason } from './board'
import { createTidyRandom, fillTidyBoard, layoutTidyBoard, type TidySolution } from './deal'
import { TIDY_LEVELS, type TidyLevel } from './levels'
import { TIDY_SCENES, type TidySceneId } from './scenes'

/** It is never changed: each step gives a new one. */
export interface TidyRoundState extends TidyBoard {
  sceneId: TidySceneId
  levelIndex: number
  plan: TidyLevel
  seed: number
  walls: string[]
  items: TidyItem[]
  itemMap: ReadonlyMap<string, TidyItem>
  /** The ids of what still waits, and of all that lay there at first. */
  tray: string[]
  fullTray: readonly string[]
  /**
   * Anchors from the packing. Played on an empty board, in whatever order, they clear the level.
   */
  solution: TidySolution[]
  /**
   * Holds only what the player has placed; the map that the packing filled is not taken over.
   */
  occupancy: Occupancy
  placed: { itemId: string; r: number; c: number }[]
  score: number
  combo: number
  bestCombo: number
  wrongCount: number
  attempts: number
  stepsTotal: number
  stepsLeft: number
  cleared: boolean
  failedReason: '' | 'step_limit'
}

/**
 * The first deal counts as one of them.
 */
const ATTEMPTS = 14

/** A level is the same for everybody, as its seed comes from its name. */
export function createTidyRound({
  sceneId,
  levelIndex = 0,
  seed,
}: {
  sceneId: string
  levelIndex?: number
  seed?: number
}): TidyRoundState {
  if (!hasOwn(TIDY_SCENES, sceneId)) throw new Error(`未知场景: ${sceneId}`)
  const scene = TIDY_SCENES[sceneId as TidySceneId]
  // NaN and negative numbers become 0. An index past the end comes round to an earlier plan, but
  // `levelIndex` and the text for the seed keep the full number, so index 20 has the plan of index
  // 0 and a seed text of its own.
  const index = Math.max(0, Math.floor(levelIndex) || 0)
  const levels = TIDY_LEVELS[scene.id]
  const plan = levels[index % levels.length]
  if (!plan) throw new Error(`未知关卡: ${sceneId}#${index}`)

  // A given seed is brought into the range of unsigned 32-bit numbers; NaN and Infinity count as
  // no seed.
  const first = Number.isFinite(seed) ? seed! >>> 0 : hashText(`${sceneId}:${index}`)
  const deal = (attempt: number) => {
    // Walls, things and the order of the tray draw from three seeds with different offsets, and
    // each attempt moves all three. Other offsets would deal other boards for the same level.
    const attemptSeed = (first + 7919 * attempt) >>> 0
    const layout = layoutTidyBoard(scene, plan, attemptSeed)
    const { items, solution } = fillTidyBoard(scene, plan, layout, (attemptSeed + 104_729) >>> 0)
    const tray = shuffleList(items, createTidyRandom((attemptSeed + 2_246_822_519) >>> 0)).map(({ id }) => id)
    return { ...layout, items, solution, tray }
  }
  let bestDeal = deal(0)
  for (let attempt = 1; attempt < ATTEMPTS && bestDeal.items.length < plan.fillCap; attempt++) {
    const other = deal(attempt)
    // Only a fuller deal replaces the best one, so a tie keeps the earlier. The search ends as
    // soon as `fillCap` is reached.
    if (other.items.length > bestDeal.items.length) bestDeal = other
  }
  const steps = bestDeal.items.length + Math.max(0, plan.stepSlack)
  return {
    sceneId: scene.id,
    levelIndex: index,
    plan,
    cols: scene.cols,
    rows: scene.rows,
    ...bestDeal,
    fullTray: bestDeal.tray,
    itemMap: new Map(bestDeal.items.map((item) => [item.id, item])),
    occupancy: new Map(),
    placed: [],
    score: 0,
    combo: 0,
    bestCombo: 0,
    wrongCount: 0,
    attempts: 0,
    stepsTotal: steps,
    stepsLeft: steps,
    cleared: false,
    failedReason: '',
  }
}

const MOST = 10_000
const WRONG = 15

interface Ignored {
  type: 'ignored'
  reason: 'unknown_item' | 'no_steps'
  points: 0
}
interface Rejected {
  type: 'rejected'
  reason: TidyReason
  cells: string[]
  points: number
  failed: boolean
  stepsLeft: number
}
interface Placed {
  type: 'placed'
  reason: 'ok'
  cells: string[]
  base: number
  combo: number
  comboBonus: number
  points: number
  cleared: boolean
  failed: boolean
  stepsLeft: number
}
export type TidyEvent = Ignored | Rejected | Placed

export function placeTidyItem(state: TidyRoundState, itemId: string, r: number, c: number): { state: TidyRoundState; event: TidyEvent } {
  const ignore = (reason: Ignored['reason']) => ({ state, event: { type: 'ignored' as const, reason, points: 0 as const } })
  const item = state.itemMap.get(itemId)
  // A thing that was placed has left the tray, so it counts as unknown and a second try costs no
  // step.
  if (!item || !state.tray.includes(itemId)) return ignore('unknown_item')
  if (state.cleared || state.stepsLeft <= 0) return ignore('no_steps')

  const { reason, cells } = checkTidyPlacement(state, state.occupancy, item, r, c)
  const stepsLeft = state.stepsLeft - 1
  const counted = { ...state, attempts: state.attempts + 1, stepsLeft }
  if (reason !== 'ok') {
    // From 10 points a miss takes only 10, as the score stops at 0, and the event reports this
    // real loss.
    const score = Math.max(0, state.score - WRONG)
    const failed = !stepsLeft
    return {
      state: { ...counted, score, combo: 0, wrongCount: state.wrongCount + 1, failedReason: failed ? 'step_limit' : '' },
      event: { type: 'rejected', reason, cells, points: score - state.score, failed, stepsLeft },
    }
  }

  // A thing of two cells is worth 50. The combo adds 0 for the first in a row, 8 for the second,
  // 16 for the third, and 40 from the sixth on.
  const base = 30 + 10 * tidyShapeSize(item)
  const combo = state.combo + 1
  const comboBonus = 8 * Math.min(combo - 1, 5)
  const points = base + comboBonus
  const tray = state.tray.filter((id) => id !== itemId)
  const cleared = !tray.length
  // Emptying the tray with the last step is a win, not a failure.
  const failed = !cleared && !stepsLeft
  // Tray, map and list are built anew, so a state that the caller still holds keeps its values.
  return {
    state: {
      ...counted,
      tray,
      occupancy: new Map([...state.occupancy, ...cells.map((key) => [key, itemId] as const)]),
      placed: [...state.placed, { itemId, r, c }],
      score: Math.min(MOST, state.score + points),
      combo,
      bestCombo: Math.max(state.bestCombo, combo),
      cleared,
      failedReason: failed ? 'step_limit' : '',
    },
    event: { type: 'placed', reason, cells, base, combo, comboBonus, points, cleared, failed, stepsLeft },
  }
}

/** A hint costs a step too. */
export function spendTidyStep(state: TidyRoundState, count = 1): TidyRoundState {
  // A finished round comes back as the same object, so callers can tell by identity that nothing
  // was spent.
  if (state.cleared || state.stepsLeft <= 0) return state
  const stepsLeft = Math.max(0, state.stepsLeft - count)
  // Only the steps and the reason for failing can change here: score, combo and attempts stay as
  // they are.
  return { ...state, stepsLeft, failedReason: !stepsLeft && state.tray.length ? 'step_limit' : state.failedReason }
}

export function findTidySolutionCell({ solution }: TidyRoundState, itemId: string): { r: number; c: number } | undefined {
  // The place is not compared with the present board, so another thing may lie there by now.
  // Things already placed are found as well.
  const found = solution.find((entry) => entry.itemId === itemId)
  return found && { r: found.r, c: found.c }
}

export function summarizeTidyRound(state: TidyRoundState, { remainingSeconds }: { remainingSeconds: number }) {
  const { cleared, wrongCount, attempts, bestCombo, stepsLeft, stepsTotal, failedReason } = state
  const timeLeft = Math.max(0, Math.floor(remainingSeconds))
  // With 50.9 seconds and 3 steps left a clean round gets 3 * 50 + 6 * 3 + 80 = 248, and one with
  // a miss 168.
  const bonus = cleared ? 3 * timeLeft + 6 * stepsLeft + (wrongCount ? 0 : 80) : 0
  return {
    score: Math.min(MOST, state.score + bonus),
    cleared,
    stars: !cleared ? 0 : !wrongCount ? 3 : wrongCount <= 2 ? 2 : 1,
    placed: state.placed.length,
    total: state.items.length,
    wrongCount,
    attempts,
    bestCombo,
    stepsLeft,
    stepsTotal,
    stepsUsed: stepsTotal - stepsLeft,
    timeLimit: state.plan.time,
    timeLeft,
    failedReason,
    bonus,
  }
}
export type TidyRoundSummary = ReturnType<typeof summarizeTidyRound>

export interface Rect {
  left: number
  top: number
  width: number
  height: number
}

/** Where the anchor of a dragged thing comes to lie: the cell by which it is held stays under the finger. */
export function mapTouchToTidyCell(
  grip: { grabbedR: number; grabbedC: number },
  x: number,
  y: number,
  grid: Rect & { rows: number; cols: number },
) {
  const { left, top, width, height, rows, cols } = grid
  // Without a size the cells would be 0 wide or high, and the divisions below would give no usable
  // place.
  if (!width || !height) return undefined
  const [cellW, cellH] = [width / cols, height / rows]
  // With cells of 40 px and the grid at x = 10, a finger at x = 110 is over column (100 - 20) / 40
  // = 2; held by its column 1, the thing has its anchor in column 1. The anchor may lie outside
  // the grid, which `checkTidyPlacement` has to judge. `inBoard` speaks of the finger alone.
  return {
    anchorR: Math.round((y - top - cellH / 2) / cellH) - grip.grabbedR,
    anchorC: Math.round((x - left - cellW / 2) / cellW) - grip.grabbedC,
    // A finger that is one cell off still means the grid.
    inBoard: x >= left - cellW && x <= left + width + cellW && y >= top - cellH && y <= top + height + cellH,
    cellW,
    cellH,
  }
}
