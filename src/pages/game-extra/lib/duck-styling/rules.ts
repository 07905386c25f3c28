/** Three themes, a look for each. States are never changed, only replaced; the seed alone decides themes and order. */
import { nextState, type Random } from '@/game-kit/rules/random'
import type { WardrobeSlot } from '@/game-kit/wardrobe'
import { seedOf, wholeOf } from '../round-config'
import {
  readStylingConfig,
  REQUIRED_SLOTS,
  SLOT_NAMES,
  STYLING_CATALOGUE,
  STYLING_RULES,
  STYLING_THEMES,
  themeOf,
  type StylingConfig,
  type StylingItem,
} from './catalogue'
import { evaluateLook, starsForLook, type LookEvaluation, type Picks, type SetType } from './score'

export interface StylingRoundResult extends LookEvaluation {
  round: number
  themeCode: string
  stars: number
  label: string
}
/**
 * The items follow SLOT_NAMES, with null for a slot that was left empty.
 */
export interface StylingTraceEntry {
  round: number
  theme: string
  items: (string | null)[]
  total: number
  stars: number
  setType: SetType
  setBonus: number
}
export interface WardrobeItem extends StylingItem {
  wardrobe_index: number
}
type StylingStatus = 'picking' | 'finished'

/**
 * What scoring and the summary need is carried in here. The wardrobe holds the pieces, while picks
 * holds just their ids.
 */
export interface StylingState {
  game_type: string
  seed: number
  rng_state: number
  status: StylingStatus
  phase: StylingStatus
  /** Rounds that are scored. */
  round_index: number
  total_rounds: number
  theme_sequence: string[]
  wardrobe: WardrobeItem[]
  picks: Picks
  selection_count: number
  event_count: number
  completed_rounds: number
  total_look_score: number
  score: number
  /** Of the best look. */
  max_round_score: number
  finish_reason: string
  results: StylingRoundResult[]
  last_result?: StylingRoundResult
  bonus_counts: Record<SetType, number>
  trace: StylingTraceEntry[]
  config: StylingConfig
}

/**
 * Sets status and phase together; isPicking wants both, so changing one alone would stop the game
 * from taking any choice.
 */
const at = (status: StylingStatus) => ({ status, phase: status })
const nothingOn = () => Object.fromEntries(SLOT_NAMES.map((slot) => [slot, null])) as Picks

/**
 * Swaps from the end towards the front, each place with one at or before it, on a copy, so the
 * shared catalogue keeps its order. The same seed always gives the same order.
 */
export function stylingShuffle<T>(list: readonly T[], seed: number): T[] {
  const shuffled = [...list]
  let state = seedOf(seed)
  for (let last = shuffled.length - 1; last > 0; last--) {
    state = nextState(seedOf(state))
    // The remainder lies between 0 and last: with last at 5, a state of 17 gives 17 % 6 = 5, which
    // leaves the piece where it is.
    const other = state % (last + 1)
    ;[shuffled[last], shuffled[other]] = [shuffled[other]!, shuffled[last]!]
  }
  return shuffled
}

/**
 * Themes and wardrobe are shuffled from the one seed with different masks, so the two orders do
 * not run on the same numbers. The >>> 0 keeps the masked seed unsigned.
 */
export function createStylingState(seed: unknown, { config }: { config?: unknown } = {}): StylingState {
  const start = seedOf(seed)
  const themes = stylingShuffle(STYLING_THEMES, (start ^ 0xa5a5a5a5) >>> 0)
  const wardrobe = stylingShuffle(STYLING_CATALOGUE, (start ^ 0x51ed270b) >>> 0)
  return {
    game_type: 'duck_styling',
    seed: start,
    rng_state: start,
    ...at('picking'),
    round_index: 0,
    total_rounds: STYLING_RULES.rounds,
    theme_sequence: themes.slice(0, STYLING_RULES.rounds).map(({ code }) => code),
    wardrobe: wardrobe.map((item, wardrobe_index) => ({ ...item, tags: [...item.tags], wardrobe_index })),
    picks: nothingOn(),
    selection_count: 0,
    event_count: 0,
    completed_rounds: 0,
    total_look_score: 0,
    score: 0,
    max_round_score: 0,
    finish_reason: '',
    results: [],
    bonus_counts: { same3: 0, same2: 0, conflict: 0, mixed: 0, none: 0 },
    trace: [],
    config: readStylingConfig(config),
  }
}

/**
 * After the last round round_index is 3 while the sequence ends at 2; the limit keeps the last
 * theme current instead of falling back to the first.
 */
export const currentStylingTheme = ({ theme_sequence, round_index }: StylingState) =>
  themeOf(theme_sequence[Math.min(round_index, theme_sequence.length - 1)])
export const findWardrobeItem = ({ wardrobe }: StylingState, id: unknown) => wardrobe.find((item) => item.id === id)

const isPicking = ({ status, phase }: StylingState) => status === 'picking' && phase === 'picking'
/**
 * An empty string means that nothing is in the way, so callers can test the reason itself.
 */
const slotObstacle = (state: StylingState, slot: string) =>
  isPicking(state) ? (SLOT_NAMES.includes(slot as WardrobeSlot) ? '' : 'invalid-slot') : 'not-picking'

/**
 * A refusal hands back the very same state with a reason. The slot is checked before the piece, so
 * an unknown slot is reported as invalid-slot even if the piece does not exist.
 */
export function pickStylingItem(state: StylingState, slot: string, id: unknown) {
  const item = findWardrobeItem(state, id)
  const reason = slotObstacle(state, slot) || (item?.slot === slot ? '' : 'slot-mismatch')
  if (reason || !item) return { ok: false, state, reason }
  // Replacing a piece, even by itself, is another choice.
  const count = state.selection_count + 1
  const picks = { ...state.picks, [slot]: item.id }
  return { ok: true, state: { ...state, picks, selection_count: count, event_count: count }, item }
}

/**
 * Works on an empty slot too, and leaves both counters alone.
 */
export function clearStylingSlot(state: StylingState, slot: string) {
  const reason = slotObstacle(state, slot)
  return reason ? { ok: false, state, reason } : { ok: true, state: { ...state, picks: { ...state.picks, [slot]: null } } }
}

/**
 * Optional slots may stay empty. Once the game is finished this is false, whatever is still worn.
 */
export const isLookComplete = (state: StylingState): boolean => isPicking(state) && REQUIRED_SLOTS.every((slot) => state.picks[slot])

/**
 * Judges the worn look against the current theme, adds it to the totals and either opens the next
 * round with nothing on or finishes. The look of the last round stays on.
 */
export function scoreStylingRound(state: StylingState) {
  if (!isLookComplete(state)) return { ok: false, state, reason: 'look-incomplete' }
  const { code } = currentStylingTheme(state)
  const look = evaluateLook(state.picks, code, state.wardrobe)
  const round = state.completed_rounds + 1
  const result: StylingRoundResult = { round, themeCode: code, ...look, ...starsForLook(look.total) }
  const { total, stars, setType, setBonus } = result
  // A total that comes out as 0 falls back to the three rounds of the rules.
  const isLast = round >= (wholeOf(state.total_rounds) || STYLING_RULES.rounds)
  const sum = state.total_look_score + total
  // The trace takes its items from the old state, because the new picks may already be empty. The
  // score is worked out afresh from the sum of the looks: 100 and 48 make 148 × 4 = 592, and the
  // configured maximum applies to the whole game, not to one look.
  const next: StylingState = {
    ...state,
    ...at(isLast ? 'finished' : 'picking'),
    round_index: state.round_index + 1,
    picks: isLast ? state.picks : nothingOn(),
    completed_rounds: round,
    total_look_score: sum,
    score: Math.min(readStylingConfig(state.config).maxRoundScore, sum * STYLING_RULES.scoreScale),
    max_round_score: Math.max(state.max_round_score, total),
    finish_reason: isLast ? 'rounds' : '',
    results: [...state.results, result],
    last_result: result,
    bonus_counts: { ...state.bonus_counts, [setType]: state.bonus_counts[setType] + 1 },
    trace: [...state.trace, { round, theme: code, items: SLOT_NAMES.map((slot) => state.picks[slot]), total, stars, setType, setBonus }],
  }
  return { ok: true, state: next, result }
}

/**
 * Earlier rounds keep their scores, and a look that is worn but not yet scored earns nothing. A
 * second exit is refused, so the first finish reason stands.
 */
export const exitStylingState = (state: StylingState, reason = 'exit') =>
  isPicking(state)
    ? { ok: true, state: { ...state, ...at('finished'), finish_reason: reason } }
    : { ok: false, state, reason: 'already-finished' }

/**
 * Shifts the digits up, rounds and shifts back: 54.6667 with two digits becomes 54.67.
 */
const rounded = (value: number, digits: number) => Math.round(value * 10 ** digits) / 10 ** digits

/**
 * Can be taken from a game at any stage. Without a scored round the average is 0 and the result a
 * draw; without a choice the ratio is 0 rather than a division by zero.
 */
export function summarizeStylingRound(state: StylingState) {
  const { completed_rounds, total_look_score, event_count, selection_count, bonus_counts, config } = state
  const score = Math.min(config.maxRoundScore, Math.max(0, state.score))
  const average = completed_rounds ? rounded(total_look_score / completed_rounds, 2) : 0
  // Stars and result both come from the average of the rounds played, so an early exit after one
  // good look can still win.
  const { stars, label } = starsForLook(average)
  return {
    game_type: state.game_type,
    score,
    event_count,
    ratio: event_count ? rounded(score / event_count, 4) : 0,
    result: average >= STYLING_RULES.starTwo ? 'win' : 'draw',
    completed_rounds,
    total_look_score,
    average_look_score: average,
    star_average: stars,
    label,
    selection_count,
    same_three_count: bonus_counts.same3,
    same_two_count: bonus_counts.same2,
    conflict_count: bonus_counts.conflict,
    finish_reason: state.finish_reason,
    min_duration_seconds: config.minDurationSeconds,
    results: state.results,
  }
}
export type StylingSummary = ReturnType<typeof summarizeStylingRound>

/** Puts on what an outfit names, and takes off the rest. Each piece counts as a choice. */
export const wearOutfit = (state: StylingState, outfit: Partial<Record<string, unknown>>): StylingState =>
  SLOT_NAMES.reduce((next, slot) => {
    // A slot that the outfit does not name finds no piece, is refused and is then cleared. In a
    // finished game both steps are refused, and the state comes back unchanged.
    const picked = pickStylingItem(next, slot, outfit[slot])
    return picked.ok ? picked.state : clearStylingSlot(next, slot).state
  }, state)

/** What is needed and one thing more, whatever comes out: there is room left to do better. */
export function randomOutfit({ wardrobe }: StylingState, random: Random = Math.random): Partial<Picks> {
  // Hat, scarf, shoes, bag and glasses. One of them makes four pieces, of which the evaluation
  // counts 3/4 of the summed worth.
  const others = SLOT_NAMES.filter((slot) => !REQUIRED_SLOTS.includes(slot))
  // random has to stay below 1, as Math.random does; 1 itself would point past the end of the
  // list.
  const anyOf = <T,>(list: readonly T[]) => list[Math.floor(random() * list.length)]!
  return Object.fromEntries(
    [...REQUIRED_SLOTS, anyOf(others)].map((slot) => [slot, anyOf(wardrobe.filter((item) => item.slot === slot)).id]),
  )
}
