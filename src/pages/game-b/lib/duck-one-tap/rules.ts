/**
 * One tap: each level has a beat, and a tap close enough to it hits. Whoever misses too often, or runs out of time, plays the
 * level again, until all ten are won.
 */
import { clamp } from '@/utils/clamp'
import { ONE_TAP_LEVELS, oneTapLevelByMode, type OneTapLevel } from './levels'

export type Grade = 'perfect' | 'good' | 'miss'
type MissReason = 'bad_timing' | 'wrong_column' | 'missed_window'
type LostReason = 'too_many_misses' | 'timeout'

export interface OneTapLevelState {
  mode: string
  level_index: number
  /** Nothing is left to chance; scenes vary by it. */
  seed: number
  status: 'running' | 'won' | 'lost'
  end_reason: 'target_reached' | LostReason | ''
  elapsed: number
  /** When the coming beat is due. */
  next_at: number
  /** Beats that were judged. */
  phase_index: number
  success_count: number
  miss_count: number
  tap_count: number
  score: number
  streak: number
  /** How the duck stands in levels where each tap turns it round. */
  side: 0 | 1
  orientation: 0 | 1
  /** Where the basket is, from 0 to 2. */
  basket_col: number
  last_delta: number
  last_grade: Grade | ''
  /** 1 after a hit, fading; -1 after a miss. */
  feedback: number
}

export type OneTapEvent =
  | { type: 'hit'; grade: Grade; score: number }
  | { type: 'miss'; reason: MissReason; miss_count: number }
  | { type: 'level_won'; score: number; bonus: number }
  | { type: 'level_lost'; reason: LostReason }
  | { type: 'level_started'; level_index: number }
  | { type: 'level_retry'; reason: LostReason; attempt: number }
  | { type: 'run_finished'; score: number }

export interface OneTapRun {
  seed: number
  status: 'running' | 'over'
  level_index: number
  cleared_levels: number
  /** Levels that had to be played again. */
  attempts: number
  elapsed: number
  /** Of the levels that were won. */
  score: number
  event_count: number
  level: OneTapLevelState
}

const LONGEST_STEP = 0.1
/** The part of the window that counts as perfect. */
const PERFECT = 0.34
const COLUMNS = 3

export const rowOf = ({ mode }: OneTapLevelState): OneTapLevel => oneTapLevelByMode(mode)

export const newOneTapLevel = (level_index: number, seed = 1): OneTapLevelState => ({
  mode: ONE_TAP_LEVELS[level_index]!.id,
  level_index,
  seed: Math.max(1, Math.floor(seed) || 1),
  status: 'running',
  end_reason: '',
  elapsed: 0,
  next_at: ONE_TAP_LEVELS[level_index]!.lead_in,
  phase_index: 0,
  success_count: 0,
  miss_count: 0,
  tap_count: 0,
  score: 0,
  streak: 0,
  side: 0,
  orientation: 0,
  basket_col: 0,
  last_delta: 0,
  last_grade: '',
  feedback: 0,
})

/** A level that is played again differs from the first try. */
export const startOneTapLevel = ({ seed, level_index, attempts }: Pick<OneTapRun, 'seed' | 'level_index' | 'attempts'>): OneTapLevelState =>
  newOneTapLevel(level_index, seed + 101 * level_index + 37 * attempts)

export const createOneTapRun = (seed: number): OneTapRun => {
  const run = {
    seed: Math.max(1, Math.floor(seed) || 1),
    status: 'running' as const,
    level_index: 0,
    cleared_levels: 0,
    attempts: 0,
    elapsed: 0,
    score: 0,
    event_count: 0,
  }
  return { ...run, level: startOneTapLevel(run) }
}

/** How well the present moment would do. */
export function gradeOneTap(level: OneTapLevelState): Grade {
  const { window } = rowOf(level)
  // Times are sums of steps: the last digits of such a sum decide nothing.
  const far = Math.abs(level.elapsed - level.next_at) - 1e-9
  return far > window ? 'miss' : far <= PERFECT * window ? 'perfect' : 'good'
}

/** Every beat that was judged gives way to the next. */
export function advanceOneTapBeat(level: OneTapLevelState): void {
  level.phase_index++
  level.next_at += rowOf(level).interval
}

function judge(level: OneTapLevelState, grade: Grade): void {
  level.last_grade = grade
  level.last_delta = Math.round((level.elapsed - level.next_at) * 1000) / 1000
  level.feedback = grade === 'miss' ? -1 : 1
}

function hit(level: OneTapLevelState, grade: Grade): OneTapEvent[] {
  const { points, bonus, target } = rowOf(level)
  judge(level, grade)
  level.success_count++
  level.streak++
  level.score += points
  const events: OneTapEvent[] = [{ type: 'hit', grade, score: points }]
  if (level.success_count < target) advanceOneTapBeat(level)
  else {
    level.score += bonus
    Object.assign(level, { status: 'won', end_reason: 'target_reached' })
    events.push({ type: 'level_won', score: level.score, bonus })
  }
  return events
}

function miss(level: OneTapLevelState, reason: MissReason): OneTapEvent[] {
  judge(level, 'miss')
  level.miss_count++
  level.streak = 0
  const events: OneTapEvent[] = [{ type: 'miss', reason, miss_count: level.miss_count }]
  if (level.miss_count < rowOf(level).max_misses) advanceOneTapBeat(level)
  else events.push(lose(level, 'too_many_misses'))
  return events
}

function lose(level: OneTapLevelState, reason: LostReason): OneTapEvent {
  Object.assign(level, { status: 'lost', end_reason: reason })
  return { type: 'level_lost', reason }
}

/** The column that the coming beat asks for. */
export const columnAsked = ({ phase_index }: OneTapLevelState): number => (phase_index + 1) % COLUMNS

export function tapOneTapLevel(level: OneTapLevelState): OneTapEvent[] {
  if (level.status !== 'running') return []
  level.tap_count++
  const grade = gradeOneTap(level)
  if (grade === 'miss') return miss(level, 'bad_timing')
  if (level.mode === 'turn_run' || level.mode === 'dodge_runner') level.side = level.side ? 0 : 1
  if (level.mode === 'gravity_flip' || level.mode === 'flip_platform') level.orientation = level.orientation ? 0 : 1
  if (level.mode === 'catch_item') {
    const column = (level.basket_col + 1) % COLUMNS
    if (column !== columnAsked(level)) return miss(level, 'wrong_column')
    level.basket_col = column
  }
  return hit(level, grade)
}

export function stepOneTapLevel(level: OneTapLevelState, seconds: number): OneTapEvent[] {
  if (level.status !== 'running') return []
  const step = clamp(seconds, 0, LONGEST_STEP)
  const { window, duration } = rowOf(level)
  const events: OneTapEvent[] = []
  level.elapsed += step
  level.feedback = Math.max(0, level.feedback - 1.8 * step)
  const isOver = () => level.status !== 'running'
  while (!isOver() && level.elapsed > level.next_at + window) events.push(...miss(level, 'missed_window'))
  if (!isOver() && level.elapsed >= duration) events.push(lose(level, 'timeout'))
  return events
}

/** A step of the whole run: after a level the next one begins, or the same again. */
export function stepOneTapRun(run: OneTapRun, seconds: number): OneTapEvent[] {
  if (run.status !== 'running') return []
  run.elapsed += clamp(seconds, 0, LONGEST_STEP)
  const events = stepOneTapLevel(run.level, seconds)
  const { status, score, success_count, end_reason } = run.level
  if (status === 'running') return events
  if (status === 'lost') {
    run.attempts++
    events.push({ type: 'level_retry', reason: end_reason as LostReason, attempt: run.attempts })
  } else {
    run.cleared_levels++
    run.score += score
    run.event_count += success_count
    if (run.cleared_levels === ONE_TAP_LEVELS.length) {
      run.status = 'over'
      return [...events, { type: 'run_finished', score: run.score }]
    }
    run.level_index++
    events.push({ type: 'level_started', level_index: run.level_index })
  }
  run.level = startOneTapLevel(run)
  return events
}

const perEvent = (score: number, events: number) => (events ? Math.round((score / events) * 100) / 100 : 0)

/** What counts at the end: a level that was not won brings nothing. */
export const summarizeOneTap = ({ score, event_count, cleared_levels, attempts, elapsed }: OneTapRun) => ({
  score,
  duration_seconds: Math.max(1, Math.round(elapsed)),
  event_count,
  cleared_levels,
  total_levels: ONE_TAP_LEVELS.length,
  attempts,
  score_per_event: perEvent(score, event_count),
})

/** With the level that is being played. */
export function standOf({ status, score, event_count, level }: OneTapRun) {
  const isCounted = status === 'over'
  const shown = score + (isCounted ? 0 : level.score)
  return { score: shown, score_per_event: perEvent(shown, event_count + (isCounted ? 0 : level.success_count)) }
}
