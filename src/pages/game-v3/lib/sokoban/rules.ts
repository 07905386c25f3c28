/** Box pushing: a keeper walks through a warehouse and pushes boxes, one at a time, until each stands on a mark. */
import { sokobanDifficultyOf } from './levels'
import {
  beside,
  countDelivered,
  directionOf,
  isDelivered,
  isIn,
  isSameCell,
  normalizeSokobanState,
  type Cell,
  type DirectionId,
  type SokobanEvent,
  type SokobanLevel,
  type StepResult,
} from './state'

/**
 * Older snapshots fall off the front of the history. As the whole history is copied at each step,
 * this also bounds the work and memory of a long round.
 */
const MOST_UNDOS = 200

/**
 * Whatever lies outside the grid counts as wall, so callers can test a cell next to the edge, such
 * as row -1, without checking the bounds first.
 */
const isWall = ({ rows, cols, walls }: SokobanLevel, cell: Cell) =>
  cell.row < 0 || cell.col < 0 || cell.row >= rows || cell.col >= cols || isIn(walls, cell)

/** What a step in this direction would do; nothing is changed yet. */
export function resolveSokobanStep(level: SokobanLevel, directionId: DirectionId, { blockPortals = false } = {}): StepResult {
  const { player, boxes, portals } = level
  // The id has to be one of the four directions; nothing here handles another.
  const direction = directionOf(directionId)!
  const ahead = beside(player, direction)
  const still = { directionId, player, boxes }
  const blocked = (reason: StepResult['reason']): StepResult => ({ ...still, type: 'blocked', reason })

  if (isWall(level, ahead)) return blocked('wall')
  const portal = portals.find((ends) => isIn(ends, ahead))
  // This comes before the boxes, so with `blockPortals` a box standing on a portal cannot be
  // pushed off it either. The solver keeps to the same rule.
  if (portal && blockPortals) return blocked('portal')

  // A box ahead is handled before the portal under it: the keeper pushes it and stays on that end.
  // Only one box moves, so a second box behind it blocks the step.
  if (isIn(boxes, ahead)) {
    const pushedBox = beside(ahead, direction)
    if (isWall(level, pushedBox) || isIn(boxes, pushedBox)) return blocked('box')
    // The list is built anew with one cell replaced, which leaves the given level as it was and
    // keeps the boxes in their order.
    return { ...still, type: 'push', player: ahead, boxes: boxes.map((box) => (isSameCell(box, ahead) ? pushedBox : box)), pushedBox }
  }
  if (!portal) return { ...still, type: 'move', player: ahead }
  const exit = isSameCell(portal[0], ahead) ? portal[1] : portal[0]
  if (isWall(level, exit) || isIn(boxes, exit)) return blocked('portal_exit')
  return { ...still, type: 'portal', player: exit, portalEntry: ahead, portalExit: exit }
}

/**
 * The state is a copy in each outcome, also when nothing happened, so callers may keep the old
 * one.
 */
interface Outcome {
  state: SokobanLevel
  event: SokobanEvent
}

export function applySokobanStep(state: SokobanLevel, directionId: DirectionId): Outcome {
  const level = normalizeSokobanState(state)
  if (level.phase !== 'playing') return { state: level, event: { type: 'ignored', reason: 'not_playing', ended: false } }
  const step = resolveSokobanStep(level, directionId)
  // A blocked step costs no move and leaves no snapshot, so undo never has to take back a step
  // that changed nothing.
  if (step.type === 'blocked') return { state: level, event: { ...step, reason: step.reason!, ended: false } }

  const { player, boxes, moves, pushes, portalsUsed } = level
  const next: SokobanLevel = {
    ...level,
    player: step.player,
    boxes: step.boxes,
    moves: moves + 1,
    pushes: pushes + Number(step.type === 'push'),
    portalsUsed: portalsUsed + Number(step.type === 'portal'),
    history: [...level.history, { player, boxes, moves, pushes, portalsUsed }].slice(-MOST_UNDOS),
  }
  // The order decides when several things happen at once: a push that delivers the last box on the
  // last allowed move wins. With 10 of 10 moves made and a box left, the round fails with
  // `move_limit`.
  const reason = isDelivered(next)
    ? 'boxes_on_targets'
    : next.moves >= next.maxMoves
      ? 'move_limit'
      : next.pushes >= next.maxPushes
        ? 'push_limit'
        : ''
  if (reason) next.phase = reason === 'boxes_on_targets' ? 'won' : 'failed'
  const event = { ...step, ended: !!reason, reason, moves: next.moves, pushes: next.pushes, boxesOnTargets: countDelivered(next) }
  return { state: { ...next, lastEvent: event }, event }
}

export function undoSokobanStep(state: SokobanLevel): Outcome {
  const level = normalizeSokobanState(state)
  // Taking the snapshot off is harmless to the caller, since the history belongs to the copy made
  // above.
  const last = level.history.pop()
  if (!last) return { state: level, event: { type: 'ignored', reason: 'no_history', ended: false } }
  const event: SokobanEvent = { type: 'undo', ended: false, reason: '' }
  // The snapshot overwrites cells and counters, while the shortened history stays. The phase goes
  // back to `playing`, so a step that ended the round can be taken back too.
  return { state: { ...level, ...last, phase: 'playing', lastEvent: event }, event }
}

interface RoundFigures {
  timeLeft?: number
  hintsUsed?: number
  undosUsed?: number
}

/** How a round stands, or has ended. */
export function summarizeSokobanRound(state: SokobanLevel, { timeLeft = 0, hintsUsed = 0, undosUsed = 0 }: RoundFigures = {}) {
  const level = normalizeSokobanState(state)
  const rules = sokobanDifficultyOf(level.difficultyId)
  const delivered = countDelivered(level)
  const won = level.phase === 'won' || isDelivered(level)
  // Negative numbers and NaN become 0, and fractions are cut: 2.7 counts as 2.
  const count = (value: number) => Math.max(0, Math.floor(value) || 0)
  // Delivered boxes earn points in a lost round as well; the base score and the time left count
  // only in a won one.
  const earned = delivered * rules.scorePerBox + (won ? rules.baseScore + Math.max(0, timeLeft) * rules.timeBonus : 0)
  const spent =
    level.moves * rules.stepPenalty +
    level.pushes * rules.pushPenalty +
    count(hintsUsed) * rules.hintPenalty +
    count(undosUsed) * rules.undoPenalty
  const score = Math.max(0, Math.round(earned - spent))
  // Stars are the number of thresholds reached: with 100, 200 and 300, a score of 250 gives two.
  // `move_delta` is 0 where no reference is known, since comparing with 0 moves would say nothing.
  return {
    won,
    score,
    stars: won ? rules.starScores.filter((least) => score >= least).length : 0,
    delivered,
    total: level.totalBoxes,
    moves: level.moves,
    pushes: level.pushes,
    portals_used: level.portalsUsed,
    reference_moves: level.referenceMoves,
    reference_pushes: level.referencePushes,
    move_delta: level.referenceMoves ? level.moves - level.referenceMoves : 0,
    level_index: level.levelIndex,
    level_name: level.name,
  }
}
export type SokobanSummary = ReturnType<typeof summarizeSokobanRound>
