/**
 * The arrow maze: a tap sends an arrow off the board, unless another one stands in its way. Arrows are laid so that each can
 * fly past all earlier ones, so taking them away backwards always clears the board. States are never changed, only replaced.
 */
import { hashText, seededRandom, shuffleList, type Random } from '@/game-kit/rules/random'
import { ARROW_DIRECTIONS, arrowDirectionOf, arrowStarsFor, getArrowDifficulty, type ArrowMazeDifficulty, type ArrowWay } from './levels'

export interface ArrowCell {
  row: number
  col: number
}
export interface Arrow extends ArrowCell {
  id: string
  direction: ArrowWay
}

/**
 * For a blocked arrow the path stops short of the blocker's cell, so it is empty when the two are
 * neighbours.
 */
export interface ExitTrace {
  clear: boolean
  /** The free cells from the arrow towards the edge. */
  path: ArrowCell[]
  /** The first arrow in the way. */
  blocker?: Arrow
}

/**
 * Place and direction are those of the tapped arrow; an ignored tap has none.
 */
export interface TapEvent extends Partial<Omit<Arrow, 'id'>> {
  type: 'exit' | 'blocked' | 'ignored'
  arrowId: string
  path: ArrowCell[]
  blocker?: Arrow
  /** The round is over. */
  ended: boolean
  /**
   * Empty for an ignored tap, and for an exit after which the round goes on.
   */
  reason: '' | 'cleared' | 'move_limit' | 'blocked'
  /** How many arrows have left, after an exit. */
  cleared?: number
}

export interface ArrowMazeState {
  difficultyId: string
  seed: string
  rows: number
  cols: number
  /**
   * Only taps move this on. The clock is not known here, so a round that ran out of time still
   * reads 'playing' and escapes the deduction for a failed one.
   */
  phase: 'playing' | 'won' | 'failed'
  /** Those still on the board. */
  arrows: Arrow[]
  /**
   * Stays the same while arrows leave: the number cleared is this minus those still standing.
   */
  totalArrows: number
  removedIds: string[]
  /** The ids in the order in which the arrows left. */
  removalOrder: string[]
  /** Taps that counted, blocked ones too. */
  moves: number
  maxMoves: number
  blockedTaps: number
  lastEvent?: TapEvent
}

/**
 * A cell holds at most one arrow in a generated layout, so these ids are unique there. They also
 * settle ties between hints.
 */
export const makeArrowId = (row: number, col: number, direction: ArrowWay): string => `${row}-${col}-${direction}`
const keyOf = ({ row, col }: ArrowCell) => `${row}:${col}`
/**
 * Rounds down and lifts to the least value; what is not a number counts as 0. So 3.7 gives 3, and
 * undefined with a least of 1 gives 1.
 */
const wholeFrom = (least: number, value: unknown) => Math.max(least, Math.floor(Number(value)) || 0)

/**
 * Walks cell by cell in the arrow's direction until it leaves the board or meets another arrow. On
 * a 4×4 board, a right arrow at row 1, column 1 crosses columns 2 and 3, and column 4 is outside:
 * clear, with a path of two cells. With withStart the path begins at the arrow's own cell.
 */
export function traceArrowExit(arrows: readonly Arrow[], arrow: Arrow, rows: number, cols: number, withStart = false): ExitTrace {
  const { rowStep, colStep } = arrowDirectionOf(arrow.direction)
  const standing = new Map(arrows.map((other) => [keyOf(other), other]))
  const path: ArrowCell[] = []
  // Needs no end condition: each direction changes the row or the column by one, so the walk must
  // reach an edge.
  for (let step = withStart ? 0 : 1; ; step++) {
    const cell = { row: arrow.row + step * rowStep, col: arrow.col + step * colStep }
    if (cell.row < 0 || cell.row >= rows || cell.col < 0 || cell.col >= cols) return { clear: true, path }
    const blocker = standing.get(keyOf(cell))
    // The arrow may itself be in the list, and must not block itself when the walk starts on its
    // own cell.
    if (blocker && blocker.id !== arrow.id) return { clear: false, path, blocker }
    path.push(cell)
  }
}

function arrowRandom(seed: unknown): Random {
  // Finite numbers are rounded down and lose their sign; anything else is hashed as text, with a
  // fixed word for null and undefined. The same seed therefore gives the same layout.
  const isNumber = typeof seed === 'number' && Number.isFinite(seed)
  return seededRandom(isNumber ? Math.abs(Math.floor(seed)) : hashText(String(seed ?? 'arrow-maze')), 2654435769)
}

/**
 * May return fewer arrows than asked for. The order of the result is the order of laying, which is
 * what makes the board solvable backwards.
 */
export function generateArrowLayout({ rows, cols, arrows }: ArrowMazeDifficulty, seed: unknown): Arrow[] {
  const random = arrowRandom(seed)
  const laid: Arrow[] = []
  const cells = Array.from({ length: rows * cols }, (_, i) => ({ row: Math.floor(i / cols), col: i % cols }))
  for (const { row, col } of shuffleList(cells, random)) {
    if (laid.length === arrows) break
    // Takes the first direction, in an order shuffled anew for this cell, that is clear of the
    // arrows laid so far. Later arrows may well block it; they leave before it.
    const arrow = shuffleList(ARROW_DIRECTIONS, random)
      .map(({ id }): Arrow => ({ id: makeArrowId(row, col, id), row, col, direction: id }))
      .find((next) => traceArrowExit(laid, next, rows, cols).clear)
    // With all four ways blocked the cell stays free and is not visited again.
    if (arrow) laid.push(arrow)
  }
  return laid
}

/** Some orders leave too few cells from which an arrow can still get out. */
const MOST_TRIES = 96

export function createArrowMazeBoard(difficultyId: unknown = 'easy', seed: unknown = Date.now()): ArrowMazeState {
  const difficulty = getArrowDifficulty(difficultyId)
  let arrows: Arrow[] = []
  // Each try has its own text seed, such as '5:0' and then '5:1', so a board can be repeated from
  // its seed. If no try is full, the last one is used.
  for (let n = 0; n < MOST_TRIES && arrows.length < difficulty.arrows; n++) arrows = generateArrowLayout(difficulty, `${seed}:${n}`)
  if (!arrows.length) arrows = [{ id: makeArrowId(0, 0, 'up'), row: 0, col: 0, direction: 'up' }]
  const { id, rows, cols, moveSlack } = difficulty
  // The total and the tap limit follow the arrows really laid, not the number wished for. Easy
  // with its 8 arrows allows 8 + 4 = 12 taps.
  return normalizeArrowMazeState({
    difficultyId: id,
    seed: String(seed),
    rows,
    cols,
    arrows,
    totalArrows: arrows.length,
    maxMoves: arrows.length + moveSlack,
  })
}

/** A state of its own, with whatever is missing in its usual form. */
export function normalizeArrowMazeState(state: Partial<ArrowMazeState>): ArrowMazeState {
  // Lists and arrows are copied, so replacing them leaves the given state alone; the path inside
  // the last event is still shared. A missing tap limit becomes 1, which ends the round at the
  // first tap unless that clears the board.
  return {
    difficultyId: getArrowDifficulty(state.difficultyId).id,
    seed: String(state.seed ?? ''),
    rows: wholeFrom(1, state.rows),
    cols: wholeFrom(1, state.cols),
    phase: state.phase === 'won' || state.phase === 'failed' ? state.phase : 'playing',
    arrows: (state.arrows ?? []).map((arrow) => ({ ...arrow })),
    totalArrows: wholeFrom(0, state.totalArrows),
    removedIds: [...(state.removedIds ?? [])],
    removalOrder: [...(state.removalOrder ?? [])],
    moves: wholeFrom(0, state.moves),
    maxMoves: wholeFrom(1, state.maxMoves),
    blockedTaps: wholeFrom(0, state.blockedTaps),
    lastEvent: state.lastEvent && { ...state.lastEvent },
  }
}

export function findArrowExit({ arrows, rows, cols }: ArrowMazeState, arrowId: string): ExitTrace | undefined {
  const arrow = arrows.find(({ id }) => id === arrowId)
  return arrow && traceArrowExit(arrows, arrow, rows, cols)
}

/** The last tap that is allowed may still clear the board; any other one that uses them up ends the round. */
export function tapArrow(
  givenState: ArrowMazeState,
  arrowId: string,
  { ignoreMoveLimit = false } = {},
): { state: ArrowMazeState; event: TapEvent } {
  const state = normalizeArrowMazeState(givenState)
  const arrow = state.arrows.find(({ id }) => id === arrowId)
  // Costs nothing: neither the count of taps nor the last event changes.
  if (state.phase !== 'playing' || !arrow)
    return { state, event: { type: 'ignored', arrowId: String(arrowId), path: [], ended: false, reason: '' } }

  const { clear, path, blocker } = traceArrowExit(state.arrows, arrow, state.rows, state.cols)
  const { id, ...place } = arrow
  const moves = state.moves + 1
  // With 12 taps allowed, the tap that raises the count from 11 to 12 is the last.
  const isLast = !ignoreMoveLimit && moves >= state.maxMoves
  // Builds the event and the next state together, so that the event returned is also the state's
  // last one. Phase and moves come after the changes and win over them.
  const happened = (
    phase: ArrowMazeState['phase'],
    changes: Partial<ArrowMazeState>,
    outcome: Pick<TapEvent, 'type' | 'reason' | 'cleared'>,
  ) => {
    const event: TapEvent = { arrowId: id, ...place, path, blocker, ended: phase !== 'playing', ...outcome }
    return { state: { ...state, ...changes, phase, moves, lastEvent: event }, event }
  }
  if (!clear)
    return happened(
      isLast ? 'failed' : 'playing',
      { blockedTaps: state.blockedTaps + 1 },
      { type: 'blocked', reason: isLast ? 'move_limit' : 'blocked' },
    )

  // Comparing by identity works because the arrow was looked up in this same copied state.
  const arrows = state.arrows.filter((other) => other !== arrow)
  // Winning is asked first, so a last tap that empties the board does not count as failed.
  const phase = !arrows.length ? 'won' : isLast ? 'failed' : 'playing'
  return happened(
    phase,
    { arrows, removedIds: [...state.removedIds, id], removalOrder: [...state.removalOrder, id] },
    {
      type: 'exit',
      cleared: state.totalArrows - arrows.length,
      reason: { won: 'cleared', failed: 'move_limit', playing: '' }[phase] as TapEvent['reason'],
    },
  )
}

/** The arrow with the shortest free way out. */
export function findArrowHint({ arrows, rows, cols }: ArrowMazeState): { arrow: Arrow; path: ArrowCell[] } | undefined {
  // An arrow at the edge that points outwards has an empty path and comes first; equal lengths go
  // by id, compared as text. Any free arrow is a sound hint, since taking one away never blocks
  // another.
  return arrows
    .map((arrow) => ({ arrow, ...traceArrowExit(arrows, arrow, rows, cols) }))
    .filter(({ clear }) => clear)
    .sort((one, other) => one.path.length - other.path.length || one.arrow.id.localeCompare(other.arrow.id))
    .map(({ arrow, path }) => ({ arrow, path }))[0]
}

export interface ArrowAids {
  /** Whole seconds. */
  timeLeft: number
  /**
   * Aids already spent, not those left.
   */
  hintsUsed: number
  undosUsed: number
}

/**
 * Easy, cleared in 8 taps with 60 seconds left and no aids: 80 + 240 + 240 - 32 = 528.
 */
export function summarizeArrowMaze(state: ArrowMazeState, { timeLeft, hintsUsed, undosUsed }: ArrowAids) {
  const weights = getArrowDifficulty(state.difficultyId)
  const remaining = state.arrows.length
  const cleared = state.totalArrows - remaining
  const points =
    weights.baseScore +
    cleared * weights.scorePerArrow +
    Math.max(0, timeLeft) * weights.timeBonus -
    4 * state.moves -
    state.blockedTaps * weights.blockedPenalty -
    Math.max(0, hintsUsed) * weights.hintPenalty -
    Math.max(0, undosUsed) * weights.undoPenalty -
    (state.phase === 'failed' ? 180 : 0)
  // Penalties can outweigh the points, but the score never drops below 0.
  const score = Math.max(0, Math.round(points))
  return {
    score,
    stars: arrowStarsFor(score, state.difficultyId),
    cleared,
    total: state.totalArrows,
    remaining,
    moves: state.moves,
    max_moves: state.maxMoves,
    blocked_taps: state.blockedTaps,
    won: state.phase === 'won',
    reason: state.lastEvent?.reason ?? (remaining ? '' : 'cleared'),
  }
}
