/**
 * A minute on a tower whose holds lie left and right in turn: each pull on the right side lifts the duck a layer. Slips, saws and
 * rocks make it fall until it catches a hold again, or reaches the ground.
 */
import { clamp } from '@/utils/clamp'
import { seededRandom, type Random } from '@/game-kit/rules/random'
import { climbDifficulty, duckClimbTowerFor, TOWER_LAYERS, type ClimbDifficulty } from './levels'

export type Side = 'left' | 'right'
export const GRIP: Record<Side, number> = { left: 0.34, right: 0.66 }
/** The rail of the saws, as shares of the width. */
export const RAIL = [0.16, 0.84] as const
const FALL_SPEED = 8
/** Whoever falls needs so many seconds to see the hold that passes. */
const CATCH_SECONDS = 0.3
/** No hazard so low. */
const EASY_LAYERS = 12

export interface Hold {
  side: Side
  hazard: 'none' | 'gap' | 'saw'
}
export interface Saw {
  layer: number
  x: number
  /** Widths in a second, below 0 to the left. */
  speed: number
}
export interface Rock {
  column: Side
  /** Where it is, and where it breaks. */
  level: number
  aim: number
  spin: number
}

export type ClimbEvent =
  | { type: 'fall'; reason: 'slip' | 'saw' | 'rock'; from: number }
  | { type: 'over' }
  | { type: 'rock_warning' | 'rock_drop' | 'rock_smash'; column: Side; level: number }
  | { type: 'catch' | 'grab'; side: Side; level: number }
  /** A press that did nothing: too soon after a slip or a pull, beside the hold, or wrong before the first hold. */
  | { type: 'stunned' | 'too_fast' | 'catch_miss' | 'wobble' | 'ignored' }

export interface DuckClimbState {
  difficulty: ClimbDifficulty
  random: Random
  status: 'running' | 'falling' | 'over'
  over_reason: '' | 'time_up' | 'fell_to_bottom'
  elapsed: number
  time_left: number
  /** With fractions while it falls. */
  level: number
  best_level: number
  grip_side: Side
  holds: Hold[]
  saws: Saw[]
  rocks: Rock[]
  pending_rock?: { column: Side; level: number; aim: number; warning: number }
  rock_timer: number
  fall_from: number
  fall_stun: number
  deepest_fall: number
  catch_count: number
  catch_misses: number
  catch_cooldown: number
  invulnerable: number
  grab_cooldown: number
  taps: number
  grabs: number
  slips: number
  hits: number
}

export function duckClimbCreateState(difficultyId: unknown, seed: number): DuckClimbState {
  const difficulty = climbDifficulty(difficultyId)
  const state: DuckClimbState = {
    difficulty,
    random: seededRandom(seed, 1),
    status: 'running',
    over_reason: '',
    elapsed: 0,
    time_left: difficulty.time_limit,
    level: 0,
    best_level: 0,
    grip_side: 'left',
    holds: [{ side: 'left', hazard: 'none' }],
    saws: [],
    rocks: [],
    rock_timer: 0.7 * difficulty.rock_period,
    fall_from: 0,
    fall_stun: 0,
    deepest_fall: 0,
    catch_count: 0,
    catch_misses: 0,
    catch_cooldown: 0,
    invulnerable: 0,
    grab_cooldown: 0,
    taps: 0,
    grabs: 0,
    slips: 0,
    hits: 0,
  }
  duckClimbHoldAt(state, TOWER_LAYERS - 1)
  return state
}

/** The tower is built from below, whoever asks first, so that a seed always gives the same one. */
export function duckClimbHoldAt(state: DuckClimbState, layer: number): Hold {
  const { holds, saws, random, difficulty } = state
  while (holds.length <= layer) {
    const last = holds.at(-1)!
    const other = last.side === 'left' ? 'right' : 'left'
    const isHard = holds.length > EASY_LAYERS && random() < difficulty.obstacle_rate
    const hazard = !isHard ? 'none' : random() >= difficulty.gap_share ? 'saw' : last.hazard === 'gap' ? 'none' : 'gap'
    if (hazard === 'saw') {
      const x = RAIL[0] + (RAIL[1] - RAIL[0]) * random()
      const way = random() < 0.5 ? -1 : 1
      saws.push({ layer: holds.length, x, speed: way * difficulty.saw_speed * (0.85 + 0.3 * random()) })
    }
    // Where the step is missing, the next one is on the same side.
    holds.push({ side: hazard === 'gap' ? last.side : other, hazard })
  }
  return holds[layer]!
}

const isAtGrip = ({ level, grip_side }: DuckClimbState, saw: Saw) =>
  Math.abs(saw.layer - level) <= 0.38 && Math.abs(saw.x - GRIP[grip_side]) <= 0.13

/** Neither a saw nor a rock is near the next hold on this side. */
export const isWayFree = ({ level, saws, rocks, pending_rock }: DuckClimbState, side: Side): boolean =>
  pending_rock?.column !== side &&
  !rocks.some(({ column }) => column === side) &&
  !saws.some(({ layer, x }) => layer === level + 1 && Math.abs(x - GRIP[side]) < 0.2)

function end(state: DuckClimbState, reason: DuckClimbState['over_reason']): ClimbEvent {
  state.status = 'over'
  state.over_reason = reason
  state.pending_rock = undefined
  if (reason === 'time_up') state.time_left = 0
  return { type: 'over' }
}

/** A duck that slips on the ground has fallen as far as it can. */
function fall(state: DuckClimbState, reason: 'slip' | 'saw' | 'rock'): ClimbEvent[] {
  if (reason === 'slip') state.slips++
  else state.hits++
  const from = Math.floor(state.level)
  Object.assign(state, {
    status: 'falling',
    fall_from: from,
    fall_stun: state.difficulty.fall_stun,
    invulnerable: 0,
    grab_cooldown: 0,
    catch_cooldown: 0,
    rocks: [],
    pending_rock: undefined,
    rock_timer: state.difficulty.rock_period,
  })
  const event = { type: 'fall', reason, from } as const
  return state.level > 0 ? [event] : [event, end(state, 'fell_to_bottom')]
}

const less = (seconds: number, passed: number) => Math.max(0, seconds - passed)

function moveRocks(state: DuckClimbState, passed: number): ClimbEvent[] {
  const { difficulty, pending_rock: pending, grip_side: column } = state
  const events: ClimbEvent[] = []
  if (pending) {
    pending.warning -= passed
    if (pending.warning <= 0) {
      state.rocks.push({ ...pending, spin: 0 })
      state.pending_rock = undefined
      events.push({ type: 'rock_drop', column: pending.column, level: pending.level })
    }
  } else if ((state.rock_timer -= passed) <= 0) {
    const layer = Math.floor(state.level)
    state.rock_timer = difficulty.rock_period
    state.pending_rock = { column, level: layer + difficulty.rock_spawn_layers, aim: layer + 1, warning: difficulty.rock_warning }
    events.push({ type: 'rock_warning', column, level: layer + 1 })
  }
  for (const rock of state.rocks) {
    rock.level -= difficulty.rock_fall_speed * passed
    rock.spin += 5 * passed
    if (rock.level <= rock.aim) events.push({ type: 'rock_smash', column: rock.column, level: rock.aim })
  }
  state.rocks = state.rocks.filter(({ level, aim }) => level > aim)
  return events
}

function moveSaws(state: DuckClimbState, passed: number) {
  const [left, right] = RAIL
  for (const saw of state.saws) {
    saw.x = clamp(saw.x + saw.speed * passed, left, right)
    if (saw.x === left || saw.x === right) saw.speed = Math.abs(saw.speed) * (saw.x === left ? 1 : -1)
  }
}

export function duckClimbTick(state: DuckClimbState, passed: number): ClimbEvent[] {
  if (state.status === 'over') return []
  const events: ClimbEvent[] = []
  state.elapsed += passed
  state.time_left = less(state.time_left, passed)
  if (state.status === 'running') {
    state.grab_cooldown = less(state.grab_cooldown, passed)
    state.invulnerable = less(state.invulnerable, passed)
    moveSaws(state, passed)
    events.push(...moveRocks(state, passed))
    if (!state.invulnerable && state.saws.some((saw) => isAtGrip(state, saw))) events.push(...fall(state, 'saw'))
  } else {
    state.fall_stun = less(state.fall_stun, passed)
    state.catch_cooldown = less(state.catch_cooldown, passed)
    state.level = less(state.level, FALL_SPEED * passed)
    state.deepest_fall = Math.max(state.deepest_fall, state.fall_from - Math.floor(state.level))
    if (!state.level) events.push(end(state, 'fell_to_bottom'))
  }
  if (state.status !== ('over' as string) && state.time_left <= 1e-9) events.push(end(state, 'time_up'))
  return events
}

export function duckClimbPress(state: DuckClimbState, side: Side): ClimbEvent[] {
  if (state.status === 'over') return [{ type: 'ignored' }]
  state.taps++
  return state.status === 'falling' ? catchHold(state, side) : pullUp(state, side)
}

function catchHold(state: DuckClimbState, side: Side): ClimbEvent[] {
  if (state.fall_stun > 0) return [{ type: 'stunned' }]
  if (state.catch_cooldown > 0) return [{ type: 'too_fast' }]
  const level = Math.round(state.level)
  if (duckClimbHoldAt(state, level).side !== side) {
    state.catch_cooldown = 0.1
    state.catch_misses++
    return [{ type: 'catch_miss' }]
  }
  state.catch_count++
  Object.assign(state, {
    status: 'running',
    level,
    grip_side: side,
    grab_cooldown: 0.3,
    invulnerable: state.difficulty.invuln_seconds,
    saws: state.saws.filter((saw) => Math.abs(saw.layer - level) > 1),
  })
  return [{ type: 'catch', side, level }]
}

/** It has never been so high that a fall could be caught: one slip would be the end of a round that has just begun. */
const isBeginning = ({ best_level, difficulty }: DuckClimbState) => best_level < FALL_SPEED * (difficulty.fall_stun + CATCH_SECONDS)

function pullUp(state: DuckClimbState, side: Side): ClimbEvent[] {
  if (state.grab_cooldown > 0) return [{ type: 'too_fast' }]
  const from = state.level
  const isWrong = duckClimbHoldAt(state, from + 1).side !== side
  if (isWrong) return isBeginning(state) ? [{ type: 'wobble' }] : fall(state, 'slip')
  state.grabs++
  state.grab_cooldown = state.difficulty.grab_interval
  state.level = from + 1
  state.grip_side = side
  state.best_level = Math.max(state.best_level, state.level)
  if (!state.invulnerable) {
    if (state.saws.some((saw) => isAtGrip(state, saw))) return fall(state, 'saw')
    if (state.rocks.some(({ column, level }) => column === side && level >= from - 0.55 && level <= from + 1.55)) return fall(state, 'rock')
  }
  return [{ type: 'grab', side, level: state.level }]
}

export const duckClimbScore = ({ best_level, difficulty }: DuckClimbState): number =>
  Math.round(10 * best_level * difficulty.score_multiplier)

/** Of a climb that is over, or of one that is given up as it stands. */
export const duckClimbSummary = (state: DuckClimbState) => ({
  score: duckClimbScore(state),
  result: state.over_reason === 'time_up' ? 'win' : 'lose',
  duration_seconds: Math.max(1, Math.round(state.elapsed)),
  event_count: state.taps,
  difficulty: state.difficulty.id,
  height_layers: state.best_level,
  best_level: state.best_level,
  tower_id: duckClimbTowerFor(state.best_level).id,
  tower_sections: Math.floor(state.best_level / TOWER_LAYERS),
  grabs: state.grabs,
  slips: state.slips,
  hazard_hits: state.hits,
  catches: state.catch_count,
  deepest_fall: state.deepest_fall,
})
