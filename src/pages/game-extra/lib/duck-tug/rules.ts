/**
 * Tug of war for two on one phone: each tap pulls the knot of a rope towards whoever taps, "p1" below or "p2" above. Three
 * rounds of 20 seconds at most, two won ones decide. Only what the lower player does scores.
 * Times are in ms of played time; the knot stands between -1 (below) and 1 (above).
 */
import { clamp } from '@/composables/useGameCanvas'
import { clockText } from '@/composables/useGameClock'
import { seededRandom, type Random } from '@/game-kit/rules/random'

/**
 * Distances are in rope units, where 1 is the end of the rope, and velocities in such units per
 * second. `maxRoundScore` limits the sum of the whole match, since `addTugScore` counts the events
 * of all rounds against it.
 */
export const TUG_CONFIG = {
  roundDurationMs: 20_000,
  /** Before that nobody can pull the knot over the line. */
  minCrossMs: 15_000,
  roundsToWin: 2,
  maxRounds: 3,
  ropeLimit: 1,
  crossLine: 0.82,
  velocityCap: 0.56,
  velocityDragPerSecond: 2.8,
  tapImpulse: 0.055,
  /** Taps count only as fast as a hand can be. */
  tapTokenCapacity: 2,
  maxEffectiveTapsPerSecond: 24,
  boostMultiplier: 1.5,
  boostMs: 3000,
  interferenceMultiplier: 0.5,
  interferenceMs: 2000,
  itemMinDelayMs: 2200,
  itemMaxDelayMs: 4600,
  itemLifetimeMs: 2600,
  maxRoundScore: 1800,
  scorePerEventCap: 200,
  minDurationSeconds: 30,
} as const

/**
 * Each entry is at most 150 and so passes the cap of 200 per event untouched. A match won by two
 * crossings without items brings 2 × (120 + 180 + 120) + 2 × 150 = 1140.
 */
export const TUG_SCORE_POINTS = {
  roundEnd: 120,
  roundWin: 180,
  earlyWin: 120,
  itemPick: 120,
  interference: 150,
  matchComplete: 150,
} as const

/** Before a round each of 3, 2 and 1 is shown so long. */
export const TUG_COUNT_SECONDS = 0.72

/** So far inside the line the knot stays while it cannot be crossed. */
const BEFORE_LINE = 0.005
/** The longest step, in seconds. */
const LONGEST_STEP = 0.1

export type TugPlayerId = 'p1' | 'p2'
export type TugWinner = TugPlayerId | 'draw'
/**
 * It goes from ready to playing, then to round_over and back to playing, until match_over, which
 * `beginTugRound` does not leave.
 */
export type TugPhase = 'ready' | 'playing' | 'round_over' | 'match_over'
export type TugEndReason = 'crossed_line' | 'timeout'
/** One makes the member's pull stronger, the other weakens the rival's. */
export type TugItemType = 'boost' | 'interference'
export const TUG_PLAYERS = ['p1', 'p2'] as const

type Both<Value> = Record<TugPlayerId, Value>
/**
 * Calls `of` once per player, so a factory such as `newPlayer` gives each side an object of its
 * own.
 */
const both = <Value,>(of: (id: TugPlayerId) => Value): Both<Value> => ({ p1: of('p1'), p2: of('p2') })
const rivalOf = (id: TugPlayerId): TugPlayerId => (id === 'p1' ? 'p2' : 'p1')

export interface TugPlayer {
  id: TugPlayerId
  /**
   * The sign of this player's pull: -1 moves the knot down, 1 up.
   */
  direction: -1 | 1
  /**
   * Signed like `direction`, in rope units per second. It outlasts the tap and fades through drag.
   */
  velocity: number
  /** What the taps since the last step pull. */
  pendingImpulse: number
  peakVelocity: number
  /**
   * The sum of effective and rejected taps.
   */
  taps: number
  effectiveTaps: number
  rejectedTaps: number
  /**
   * Between 0 and 2, with fractions. A tap that pulls costs one whole token.
   */
  tapTokens: number
  /**
   * Measured on the match's `elapsedMs`, as is the debuff; the effect is gone once that time is
   * reached.
   */
  boostUntilMs: number
  debuffUntilMs: number
}

export interface TugItem {
  id: string
  type: TugItemType
  spawnedAtMs: number
  expiresAtMs: number
}

export interface TugRoundResult {
  number: number
  winner: TugWinner
  reason: TugEndReason
  /**
   * Negative when the knot was on the lower player's side.
   */
  ropePosition: number
  elapsedMs: number
  taps: Both<number>
  effectiveTaps: Both<number>
  peakVelocity: Both<number>
}

const noItems = () => ({ boost: 0, interference: 0 })
const newPlayer = (id: TugPlayerId): TugPlayer => ({
  id,
  direction: id === 'p1' ? -1 : 1,
  velocity: 0,
  pendingImpulse: 0,
  peakVelocity: 0,
  taps: 0,
  effectiveTaps: 0,
  rejectedTaps: 0,
  tapTokens: 0,
  boostUntilMs: 0,
  debuffUntilMs: 0,
})

export function createTugState(seed = 20261009) {
  // `>>> 0` makes an unsigned 32-bit number, so -1 becomes 4294967295. Zero and NaN both end up as
  // 1.
  const start = Math.trunc(seed) >>> 0 || 1
  return {
    game_type: 'duck_tug',
    seed: start,
    random: seededRandom(start, 1) as Random,
    phase: 'ready' as TugPhase,
    roundIndex: -1,
    roundStartedAtMs: 0,
    roundDeadlineMs: 0,
    elapsedMs: 0,
    ropePosition: 0,
    ropeVelocity: 0,
    item: undefined as TugItem | undefined,
    nextItemAtMs: 0,
    players: both(newPlayer),
    roundsWon: both(() => 0),
    roundResults: [] as TugRoundResult[],
    matchWinner: '' as TugWinner | '',
    scoreEvents: [] as { type: string; points: number; atMs: number; round: number }[],
    maxScorePerEvent: 0,
    stats: {
      itemSpawns: noItems(),
      itemsPicked: both(noItems),
      itemsExpired: 0,
      interferencesLanded: 0,
      lastItemType: undefined as TugItemType | undefined,
    },
    minDurationSeconds: TUG_CONFIG.minDurationSeconds,
  }
}
export type TugState = ReturnType<typeof createTugState>

/**
 * Draws a whole delay from 2200 to 4600 ms, both included, counted from now. It runs when a round
 * begins and when an item is picked or expires, so the pause starts after the last item is gone.
 */
function scheduleItem(state: TugState): void {
  const { itemMinDelayMs: least, itemMaxDelayMs: most } = TUG_CONFIG
  state.nextItemAtMs = state.elapsedMs + least + Math.floor(state.random() * (most - least + 1))
}

export function beginTugRound(state: TugState): void {
  // Calling this in a running round changes nothing, which lets the page call it whenever play
  // goes on.
  if (state.phase === 'playing' || state.phase === 'match_over') return
  state.roundIndex++
  // `elapsedMs` runs on through the match, so a round is measured from its own start.
  state.roundStartedAtMs = state.elapsedMs
  state.roundDeadlineMs = state.elapsedMs + TUG_CONFIG.roundDurationMs
  state.ropePosition = state.ropeVelocity = 0
  state.item = undefined
  // Tokens, speed, boosts and tap counts start from zero. The counts of the round before survive
  // only in `roundResults`.
  state.players = both(newPlayer)
  scheduleItem(state)
  state.phase = 'playing'
}

/** Answers whether it pulls. */
export function registerTugTap(state: TugState, id: TugPlayerId): boolean {
  if (state.phase !== 'playing') return false
  const player = state.players[id]
  player.taps++
  if (player.tapTokens < 1) {
    player.rejectedTaps++
    return false
  }
  player.tapTokens--
  player.effectiveTaps++
  player.pendingImpulse += TUG_CONFIG.tapImpulse
  return true
}

export function addTugScore(state: TugState, type: string, amount: number): void {
  const { maxRoundScore, scorePerEventCap } = TUG_CONFIG
  // The smallest of three limits wins: with 1750 points already scored, a round end of 120 brings
  // only 50, and after that nothing more is recorded.
  const points = Math.min(Math.floor(amount), scorePerEventCap, maxRoundScore - scoreOf(state))
  if (points <= 0) return
  state.scoreEvents.push({ type, points, atMs: Math.floor(state.elapsedMs), round: state.roundIndex + 1 })
  state.maxScorePerEvent = Math.max(state.maxScorePerEvent, points)
}
/**
 * The sum is taken from the events each time, so there is no separate total to keep in step with
 * them.
 */
const scoreOf = ({ scoreEvents }: TugState) => scoreEvents.reduce((sum, { points }) => sum + points, 0)

/** The item goes to whoever taps next. Answers which it was. */
export function pickTugItem(state: TugState, id: TugPlayerId): TugItemType | undefined {
  if (state.phase !== 'playing' || !state.item) return undefined
  const { type } = state.item
  const { elapsedMs, players, stats } = state
  // Taken away before anything else happens, so a second finger in the same moment gets nothing.
  state.item = undefined
  stats.itemsPicked[id][type]++
  // The time starts afresh and does not add up: a boost taken at 5000 lasts until 8000, and
  // another at 7500 moves the end to 10500.
  if (type === 'boost') players[id].boostUntilMs = Math.max(players[id].boostUntilMs, elapsedMs + TUG_CONFIG.boostMs)
  else {
    const rival = players[rivalOf(id)]
    rival.debuffUntilMs = Math.max(rival.debuffUntilMs, elapsedMs + TUG_CONFIG.interferenceMs)
    stats.interferencesLanded++
  }
  if (id === 'p1') addTugScore(state, `item_${type}`, TUG_SCORE_POINTS[type === 'boost' ? 'itemPick' : 'interference'])
  scheduleItem(state)
  return type
}

function placeItem(state: TugState): void {
  const { stats, elapsedMs } = state
  // With a boost placed last, a draw of 0.48 would give a boost again, but it is only 0.02 from
  // the middle and turns into an interference. The first item of a match has no predecessor and
  // stays as drawn.
  const drawn = state.random()
  let type: TugItemType = drawn < 0.5 ? 'boost' : 'interference'
  // A close draw does not bring the same thing twice in a row.
  if (type === stats.lastItemType && Math.abs(drawn - 0.5) < 0.03) type = type === 'boost' ? 'interference' : 'boost'
  const id = `item-${state.roundIndex + 1}-${++stats.itemSpawns[type]}`
  state.item = { id, type, spawnedAtMs: elapsedMs, expiresAtMs: elapsedMs + TUG_CONFIG.itemLifetimeMs }
  stats.lastItemType = type
}

/**
 * Turns the stored impulse into velocity. Without new taps the velocity is left alone, to fade in
 * `stepTug`.
 */
function pull(player: TugPlayer, elapsedMs: number): void {
  if (!player.pendingImpulse) return
  const { boostMultiplier, interferenceMultiplier, velocityCap } = TUG_CONFIG
  // Both effects can hold at once and multiply: 1.5 × 0.5 = 0.75.
  const factor = (player.boostUntilMs > elapsedMs ? boostMultiplier : 1) * (player.debuffUntilMs > elapsedMs ? interferenceMultiplier : 1)
  // 24 taps a second give 1.32 against a drag of 2.8, about 0.47 on average. Boosted, it would be
  // 0.71, so there the cap of 0.56 bites.
  player.velocity = clamp(player.velocity + player.direction * player.pendingImpulse * factor, -velocityCap, velocityCap)
  // Cleared so that each tap pulls once.
  player.pendingImpulse = 0
  player.peakVelocity = Math.max(player.peakVelocity, Math.abs(player.velocity))
}

/**
 * Moves the match on by one step: tokens and pulls first, then the knot, the item and at last the
 * end of the round. The order matters, because the end is judged by the knot's new place.
 */
export function stepTug(state: TugState, seconds = 1 / 60): void {
  // A longer gap is cut, not caught up: after half a second without a step only 0.1 seconds are
  // played.
  const dt = clamp(seconds, 0, LONGEST_STEP)
  if (state.phase !== 'playing' || !dt) return
  const { tapTokenCapacity, maxEffectiveTapsPerSecond, velocityDragPerSecond, ropeLimit, crossLine, minCrossMs } = TUG_CONFIG
  state.elapsedMs += 1000 * dt
  state.ropeVelocity = 0
  for (const id of TUG_PLAYERS) {
    const player = state.players[id]
    // At 30 steps a second this adds 0.8 tokens a step. The limit of 2 keeps a resting player from
    // saving up taps.
    player.tapTokens = Math.min(tapTokenCapacity, player.tapTokens + maxEffectiveTapsPerSecond * dt)
    pull(player, state.elapsedMs)
    // The lower player's velocity is negative, so equal pulls cancel out.
    state.ropeVelocity += player.velocity
    // The exponential makes the fading independent of the step length: two steps of 1/60 slow as
    // much as one of 1/30, to about 0.91.
    player.velocity *= Math.exp(-velocityDragPerSecond * dt)
  }
  state.ropePosition = clamp(state.ropePosition + state.ropeVelocity * dt, -ropeLimit, ropeLimit)

  if (state.item && state.item.expiresAtMs <= state.elapsedMs) {
    state.item = undefined
    state.stats.itemsExpired++
    // The new time is at least 2200 ms ahead, so the check below does not place another item in
    // the same step.
    scheduleItem(state)
  }
  if (!state.item && state.elapsedMs >= state.nextItemAtMs) placeItem(state)

  // Until 15 seconds have passed the knot is held at 0.815 on either side. From then on 0.005 more
  // is enough to cross. The line is checked before the deadline, so a crossing in the very last
  // step still counts as one.
  if (state.elapsedMs - state.roundStartedAtMs < minCrossMs)
    state.ropePosition = clamp(state.ropePosition, BEFORE_LINE - crossLine, crossLine - BEFORE_LINE)
  else if (Math.abs(state.ropePosition) >= crossLine) return endTugRound(state, 'crossed_line')
  if (state.elapsedMs >= state.roundDeadlineMs) endTugRound(state, 'timeout')
}

const sixDigits = (value: number) => Math.round(value * 1e6) / 1e6
/**
 * A positive lead is the lower player's, for rope and rounds won alike.
 */
const leaderOf = (lead: number): TugWinner => (lead > 0 ? 'p1' : lead < 0 ? 'p2' : 'draw')

/**
 * Records the round, scores it and decides whether the match goes on. The phase changes here, so a
 * second call for the same round is ignored.
 */
export function endTugRound(state: TugState, reason: TugEndReason): void {
  if (state.phase !== 'playing') return
  const { players, roundsWon, roundResults } = state
  const { maxRounds, roundsToWin, roundDurationMs } = TUG_CONFIG
  const ropePosition = sixDigits(state.ropePosition)
  // The sign is turned because the lower player pulls towards -1: at -0.02 the lead is 0.02 and
  // "p1" wins. At 0.0008 the knot counts as in the middle.
  const winner = Math.abs(ropePosition) > 0.001 ? leaderOf(-ropePosition) : 'draw'
  // The last step may run past the deadline, so the time is cut to the length of a round.
  roundResults.push({
    number: state.roundIndex + 1,
    winner,
    reason,
    ropePosition,
    elapsedMs: Math.min(roundDurationMs, Math.round(state.elapsedMs - state.roundStartedAtMs)),
    taps: both((id) => players[id].taps),
    effectiveTaps: both((id) => players[id].effectiveTaps),
    peakVelocity: both((id) => sixDigits(players[id].peakVelocity)),
  })

  if (winner !== 'draw') roundsWon[winner]++
  addTugScore(state, 'round_end', TUG_SCORE_POINTS.roundEnd)
  if (winner === 'p1') {
    addTugScore(state, 'round_win', TUG_SCORE_POINTS.roundWin)
    if (reason === 'crossed_line') addTugScore(state, 'early_win', TUG_SCORE_POINTS.earlyWin)
  }

  // Draws use up rounds too. One win and two draws end the match 1 to 0, and that one round
  // decides it.
  const isOver = Math.max(roundsWon.p1, roundsWon.p2) >= roundsToWin || roundResults.length >= maxRounds
  state.phase = isOver ? 'match_over' : 'round_over'
  if (!isOver) return
  state.matchWinner = leaderOf(roundsWon.p1 - roundsWon.p2)
  addTugScore(state, 'match_complete', TUG_SCORE_POINTS.matchComplete)
  // A second event of 150; a single one of 300 would be cut to 200.
  addTugScore(state, 'match_bonus', TUG_SCORE_POINTS.matchComplete)
}

export const isTugMatchOver = ({ phase }: TugState): boolean => phase === 'match_over'

/** How the match stands for the lower player, whose round it is. */
export function summarizeTugMatch(state: TugState) {
  // `matchWinner` is empty until the match is over, so an unfinished match reads as a draw.
  const { players, stats, scoreEvents, matchWinner } = state
  const score = scoreOf(state)
  // The counters are copied. Round results are copied one level deep, so the tap counts within
  // them are still the state's own objects.
  return {
    game_type: state.game_type,
    score,
    event_count: scoreEvents.length,
    ratio: scoreEvents.length ? Math.round((score / scoreEvents.length) * 1e4) / 1e4 : 0,
    result: matchWinner === 'p1' ? 'win' : matchWinner === 'p2' ? 'lose' : 'draw',
    rounds_won: { ...state.roundsWon },
    rounds_played: state.roundResults.length,
    round_results: state.roundResults.map((result) => ({ ...result })),
    taps: both((id) => players[id].taps),
    effective_taps: both((id) => players[id].effectiveTaps),
    peak_velocity: both((id) => players[id].peakVelocity),
    item_spawns: { ...stats.itemSpawns },
    item_picks: both((id) => ({ ...stats.itemsPicked[id] })),
    items_expired: stats.itemsExpired,
    interferences_landed: stats.interferencesLanded,
    max_score_per_event: state.maxScorePerEvent,
    min_duration_seconds: state.minDurationSeconds,
  }
}
export type TugSummary = ReturnType<typeof summarizeTugMatch>

/** 20000 ms are "00:20". */
export const formatTugClock = (ms: number): string => clockText(Math.max(0, Math.ceil(ms / 1000)) || 0)
