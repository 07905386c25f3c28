/** The tour: eight turns round the ring, each with a roll, a walk and what the last cell brings. States are never changed, only replaced. */
import { nextState } from '@/game-kit/rules/random'
import { seedOf, wholeOf } from '../round-config'
import { cellOf, roundConfig, TOUR_BOARD, TOUR_CONFIG_DEFAULTS, TOUR_RULES, TOUR_TILES, tourGrade, type TourConfig } from './board'

/**
 * The cycle is ready, rolled, ready again, until a landing sets finished; no function here leads
 * out of that.
 */
type TourStatus = 'ready' | 'rolled' | 'finished'

/** What a move brought; of the day's first bonus only the first four are known. */
export interface TourEvent {
  /**
   * The kind of event: 'daily', 'direct' once a rocket was taken, or else the tile landed on.
   * landedType names the last cell in either case.
   */
  type: string
  delta: number
  extraRoll: boolean
  turn: number
  landedType?: string
  from?: number
  to?: number
  roll?: number
  steps?: number
  /** Each cell that was passed, by foot and by rocket. */
  path?: number[]
  /**
   * Tile types of the cells where the duck came down, not of those it passed: the first landing,
   * then one for each rocket hop.
   */
  visited?: string[]
  directHops?: number
  itemGained?: number
  lapCount?: number
  ok?: boolean
}
export interface TourHistoryEntry {
  turn: number
  roll: number
  steps: number
  from: number
  to: number
  type: string
  delta: number
  extraRoll: boolean
}

export interface TourState {
  game_type: string
  seed: number
  /**
   * Moves on once for each accepted roll; together with the seed it makes a round repeatable.
   */
  rng_state: number
  status: TourStatus
  /**
   * Written together with status through at(). The roll, the landing and the item check this one.
   */
  phase: TourStatus
  position: number
  visual_position: number
  progress: number
  items: number
  /**
   * Steps waiting for the next roll: 0, or 2 after an item was used.
   */
  boost_pending: number
  current_roll: number
  current_steps: number
  completed_turns: number
  roll_serial: number
  extra_rolls_this_turn: number
  rolls_this_turn: number
  lap_count: number
  finish_reason: '' | 'lap' | 'turns'
  daily_bonus: number
  daily_bonus_applied: boolean
  /**
   * Counts score units, not moves. A rest cell adds 0, and a gain above the cap adds several.
   */
  event_count: number
  score_unit_count: number
  /**
   * The largest single gain so far, not the configured cap of a similar name.
   */
  max_score_per_event: number
  tile_counts: Record<string, number>
  roll_history: TourHistoryEntry[]
  event_log: TourEvent[]
  last_event?: TourEvent
  config: TourConfig
  rules: { maxTurns?: number }
}

const at = (status: TourStatus) => ({ status, phase: status })

/** The server counts a gain as so many events that none of them is too large. */
export function tourScoreUnits(gain: unknown, { scorePerEventCap }: Partial<TourConfig> = {}): number {
  // Rounds up: with a cap of 200 a gain of 200 is one unit, 300 are two and 0 is none. A cap of 0
  // falls back to the default, which avoids dividing by zero.
  return Math.ceil(wholeOf(gain) / (wholeOf(scorePerEventCap) || TOUR_CONFIG_DEFAULTS.scorePerEventCap))
}

interface TourOptions {
  config?: unknown
  /** The first round of the day. */
  dailyFirst?: boolean
  rules?: { maxTurns?: number }
}

/**
 * Builds the opening state. The daily bonus is booked before the first roll, as progress, as score
 * units and as an event of turn 0, so that the totals agree from the start.
 */
export function createTourState(seed: unknown, { config: record, dailyFirst, rules }: TourOptions = {}): TourState {
  const config = roundConfig(record)
  const start = seedOf(seed)
  const bonus = dailyFirst === true ? config.dailyBonus : 0
  const units = tourScoreUnits(bonus, config)
  // A configured bonus of 0 leaves no event, even in the first round of the day.
  const daily: TourEvent[] = bonus ? [{ type: 'daily', delta: bonus, extraRoll: false, turn: 0 }] : []
  return {
    game_type: 'duck_store_tour',
    seed: start,
    rng_state: start,
    ...at('ready'),
    position: 0,
    visual_position: 0,
    progress: bonus,
    items: 0,
    boost_pending: 0,
    current_roll: 0,
    current_steps: 0,
    completed_turns: 0,
    roll_serial: 0,
    extra_rolls_this_turn: 0,
    rolls_this_turn: 0,
    lap_count: 0,
    finish_reason: '',
    daily_bonus: bonus,
    daily_bonus_applied: bonus > 0,
    event_count: units,
    score_unit_count: units,
    max_score_per_event: bonus,
    tile_counts: Object.fromEntries(TOUR_TILES.map(({ type }) => [type, 0])),
    roll_history: [],
    event_log: daily,
    last_event: daily[0],
    config,
    rules: { ...TOUR_RULES, ...rules },
  }
}

export const isTourFinished = (state: TourState): boolean =>
  state.status === 'finished' || state.phase === 'finished' || !!state.finish_reason

/**
 * Rolls once and waits for resolveTourLanding. Out of turn it returns the same state untouched, so
 * neither the random sequence nor a waiting boost is spent.
 */
export function rollTourDie(state: TourState) {
  if (state.phase !== 'ready' || isTourFinished(state)) return { ok: false, state, roll: 0, steps: 0, reason: 'not-ready' }
  const rng_state = nextState(seedOf(state.rng_state))
  // The remainder of 0 to 5 becomes a face of 1 to 6.
  const roll = 1 + (rng_state % TOUR_RULES.diceSides)
  const steps = roll + wholeOf(state.boost_pending)
  const { roll_serial, rolls_this_turn } = state
  const next = { rng_state, current_roll: roll, current_steps: steps, boost_pending: 0, ...at('rolled') }
  return { ok: true, roll, steps, state: { ...state, ...next, roll_serial: roll_serial + 1, rolls_this_turn: rolls_this_turn + 1 } }
}

/**
 * The cells stepped on, without the one left behind: from 22, three steps give 23, 0, 1.
 */
const walk = (from: number, steps: number) => Array.from({ length: steps }, (_, i) => cellOf(from + i + 1))
/**
 * Reaching cell 0 exactly counts as a lap: (18 + 6) / 24 = 1. This needs a start cell below 24.
 */
const lapsIn = (from: number, steps: number) => Math.floor((from + steps) / TOUR_RULES.boardSize)

/** A rocket carries the duck on, and the next one too, but no further. */
function followDirectChain(landing: number) {
  const { directSteps, maxDirectChain } = TOUR_RULES
  const path: number[] = []
  const visited = [TOUR_BOARD[landing]!]
  let [cell, laps, hops] = [landing, 0, 0]
  // On the present board the rockets lead from 6 to 9, 15 to 18 and 23 to 2, none of them another
  // rocket. The limit matters once the board or directSteps changes.
  while (TOUR_BOARD[cell] === 'direct' && hops < maxDirectChain) {
    path.push(...walk(cell, directSteps))
    laps += lapsIn(cell, directSteps)
    cell = cellOf(cell + directSteps)
    visited.push(TOUR_BOARD[cell]!)
    hops++
  }
  return { cell, laps, hops, path, visited }
}

/**
 * What the last cell brings, before anything is booked. Only a lucky cell looks at the turn: it
 * grants a roll while fewer than two extra ones were taken.
 */
function tileEffect(type: string, { config, extra_rolls_this_turn }: TourState) {
  const nothing = { gain: 0, items: 0, extraRoll: false }
  const { baseProgress } = config
  const effects: Record<string, Partial<typeof nothing>> = {
    double: { gain: 2 * baseProgress },
    item: { items: 1 },
    rest: {},
    lucky: { extraRoll: extra_rolls_this_turn < TOUR_RULES.maxExtraRolls },
    direct: {},
  }
  // Types without an entry, 'normal' and 'start', bring the base progress. The empty entries for
  // rest and direct are needed, or they would be paid as well.
  return { ...nothing, ...(effects[type] ?? { gain: baseProgress }) }
}

/**
 * Turns a roll into a move: walk, rockets, effect of the last cell, then the end check. It returns
 * the event with the new state beside it. Called without a roll, it gives an event with ok false,
 * no gain and the old state.
 */
export function resolveTourLanding(state: TourState) {
  const { position: from, completed_turns, config } = state
  const turn = completed_turns + 1
  if (state.phase !== 'rolled' || isTourFinished(state))
    return { type: 'none', delta: 0, extraRoll: false, from, to: from, path: [], visited: [], directHops: 0, turn, state, ok: false }

  const { diceSides, itemBoost, boardLapsToFinish, maxTurns } = TOUR_RULES
  const roll = Math.min(diceSides, Math.max(1, state.current_roll))
  // Missing steps fall back to the roll, and the range is held to 1 to 8, a six plus the boost.
  const steps = Math.min(diceSides + itemBoost, Math.max(1, state.current_steps || roll))
  const { cell: to, hops, laps, path, visited } = followDirectChain(cellOf(from + steps))
  const landedType = TOUR_BOARD[to]!
  const { gain, items, extraRoll } = tileEffect(landedType, state)

  // An extra roll keeps the turn open, so the next move carries the same turn number.
  const turns = completed_turns + Number(!extraRoll)
  // Walk and flight are counted apart, because the flight starts from a cell already wrapped to
  // the ring.
  const lapCount = state.lap_count + lapsIn(from, steps) + laps
  // Passing start is not enough: the duck has to stop on cell 0, after rockets too.
  const isHome = to === 0 && lapCount >= boardLapsToFinish
  // Coming home takes precedence, so a last turn that ends on start finishes as 'lap'.
  const finish_reason = isHome ? 'lap' : turns >= (wholeOf(state.rules.maxTurns) || maxTurns) ? 'turns' : ''
  const type = hops ? 'direct' : landedType
  const entry = { turn, roll, steps, from, to, type, delta: gain, extraRoll }
  const event = {
    ...entry,
    landedType,
    path: [...walk(from, steps), ...path],
    visited,
    directHops: hops,
    itemGained: items,
    lapCount,
    ok: true,
  }
  const units = state.event_count + tourScoreUnits(gain, config)
  const tile_counts = { ...state.tile_counts }
  // A flight counts twice or more: the rocket cell and the cell it led to.
  for (const kind of visited) tile_counts[kind] = (tile_counts[kind] ?? 0) + 1
  const next: TourState = {
    ...state,
    ...at(finish_reason ? 'finished' : 'ready'),
    position: to,
    visual_position: to,
    progress: state.progress + gain,
    items: state.items + items,
    boost_pending: 0,
    current_roll: 0,
    current_steps: 0,
    completed_turns: turns,
    lap_count: lapCount,
    finish_reason,
    extra_rolls_this_turn: extraRoll ? state.extra_rolls_this_turn + 1 : 0,
    rolls_this_turn: extraRoll ? state.rolls_this_turn : 0,
    event_count: units,
    score_unit_count: units,
    max_score_per_event: Math.max(state.max_score_per_event, gain),
    tile_counts,
    roll_history: [...state.roll_history, entry],
    event_log: [...state.event_log, event],
    last_event: event,
  }
  return { ...event, state: next }
}

/**
 * Spends an item to lengthen the next roll. It has to come before rollTourDie, and one waiting
 * boost blocks a second; a refusal leaves the state as it was.
 */
export function applyTourItem(state: TourState) {
  const { phase, items, boost_pending } = state
  if (phase !== 'ready' || isTourFinished(state) || !items || boost_pending) return { ok: false, state, reason: 'item-unavailable' }
  return { ok: true, state: { ...state, items: items - 1, boost_pending: TOUR_RULES.itemBoost } }
}

/** What is settled and shown of a round; of none, all figures are 0. */
export function summarizeTourRound(state?: TourState) {
  const { maxRoundScore, minDurationSeconds } = state?.config ?? roundConfig()
  // The cap is applied here only; progress in the state may run above it.
  const score = Math.min(maxRoundScore, wholeOf(state?.progress))
  const events = wholeOf(state?.event_count)
  // The ratio is points per score unit to four places: 700 over 6 units gives 116.6667, and no
  // units give 0. A win starts at 700, the same score as grade B.
  return {
    game_type: 'duck_store_tour',
    score,
    event_count: events,
    ratio: events ? Math.round((score / events) * 1e4) / 1e4 : 0,
    max_score_per_event: wholeOf(state?.max_score_per_event),
    grade: tourGrade(score),
    result: score >= 700 ? 'win' : 'draw',
    completed_turns: wholeOf(state?.completed_turns),
    roll_serial: wholeOf(state?.roll_serial),
    lap_count: wholeOf(state?.lap_count),
    position: wholeOf(state?.position),
    items: wholeOf(state?.items),
    finish_reason: state?.finish_reason ?? '',
    daily_bonus: wholeOf(state?.daily_bonus),
    tile_counts: { ...state?.tile_counts },
    min_duration_seconds: minDurationSeconds,
  }
}
export type TourSummary = ReturnType<typeof summarizeTourRound>
