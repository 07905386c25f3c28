/** How ducks drive: a step of the race, with drifts, walls, boxes and what was in them. */
import { clamp } from '@/utils/clamp'
import { awardRaceScore, endRace, isRacing, RACE_LAPS, rounded, type Race, type Racer } from './race'
import type { RaceItem } from './tables'
import { BEND, crossedMark, onLoop, turnAhead } from './track'

/**
 * What a driver wants during one step. The member's comes from outside and a rival's from
 * inputOfRival, and moveRacer treats both by the same rules.
 */
export interface RaceInput {
  /** From -1, left, to 1. */
  steer: number
  /**
   * True for as long as the drift is held. The boost comes in the first step without it.
   */
  drift: boolean
  /**
   * Left out it counts as 1, and it is held between 0 and 1.25.
   */
  throttle?: number
  use_item?: boolean
}

/**
 * A longer step is cut, so half a second in one call moves the race on by 0.1 only.
 */
const LONGEST_STEP = 0.1
/** Seconds of drifting: less gives no boost, more counts no further. */
export const LEAST_CHARGE = 0.55
/**
 * At this charge a drift brings 1.64 seconds of boost and 115 points, and its multiplier has
 * reached the limit of 1.42.
 */
const MOST_CHARGE = 2.2
/** In radians: a drift charges where the road turns so much. */
const LEAST_TURN = 0.3
/**
 * Sizes of lateral, to either side. From 0.92 a duck bounces off the wall, and from 1.08 it has
 * flown over it.
 */
const [WALL, OFF_TRACK] = [0.92, 1.08]
/** A box is caught from so far beside it. */
const BOX_REACH = 0.43
const QUARTERS = 4

/**
 * Moves everybody once, then looks whether the race is over. The exact time is kept in clock and
 * only copied, rounded, to elapsed: adding to the rounded value would turn thirty steps of 1/30
 * into 0.99 seconds.
 */
export function duckRaceStep(race: Race, input: RaceInput, seconds = 1 / 30): void {
  if (race.status !== 'racing') return
  const step = clamp(seconds, 0, LONGEST_STEP)
  race.clock += step
  race.elapsed = rounded(race.clock, 3)
  // The racers share one random source, so their order decides who gets which draw. Changing it
  // changes the race that a seed gives.
  for (const racer of race.vehicles)
    if (isRacing(racer)) moveRacer(race, racer, racer.is_player ? input : inputOfRival(race, racer, step), step)
  // The finish is asked for first, so a duck that crosses the line in the very step when time runs
  // out has still finished.
  if (race.player.finished) endRace(race, 'finish')
  else if (race.elapsed >= race.time_limit) endRace(race, 'timeout')
}

/**
 * The order matters: a drift that ends sets its boost before the speed is worked out, and laps and
 * boxes need the new distance.
 */
function moveRacer(race: Race, racer: Racer, { steer, drift, throttle = 1, use_item }: RaceInput, step: number): void {
  const grip = racer.style.steer_gain * (racer.control_lock ? 0.36 : 1)
  // Timers run down before anything sets them, so a lock or boost that the racer gets below keeps
  // its full length until the next step.
  for (const timer of ['control_lock', 'boost_timer', 'disrupt_timer', 'shield_timer', 'item_timer'] as const)
    racer[timer] = Math.max(0, racer[timer] - step)
  if (!racer.boost_timer) racer.boost_multiplier = 1

  // A lock or too little speed ends a drift just as letting go does.
  const isDrifting = drift && !racer.control_lock && racer.speed > 0.38 * racer.base_speed
  chargeDrift(race, racer, isDrifting, step)
  speedUp(racer, isDrifting, clamp(throttle, 0, 1.25), step)
  moveAside(racer, isDrifting, clamp(steer, -1, 1), grip * step, step)
  meetWalls(race, racer)

  const before = racer.travelled
  racer.travelled += racer.speed * step * (isDrifting ? 0.985 : 1)
  countLaps(race, racer)
  openBoxes(race, racer, before)
  // After the boxes, so the member can use an item in the step in which it was caught.
  if (use_item) useItem(race, racer)
}

export const isInBend = ({ track }: Race, { travelled }: Racer): boolean =>
  Math.abs(turnAhead(track, onLoop(travelled, track.length), BEND)) >= LEAST_TURN

/** A drift that was held long enough in a bend pushes the duck on when it ends. */
function chargeDrift(race: Race, racer: Racer, isDrifting: boolean, step: number): void {
  // On a straight the charge stands still, but the drift is remembered, so that its end is
  // noticed.
  if (isDrifting) {
    if (isInBend(race, racer)) racer.drift_charge = Math.min(MOST_CHARGE, racer.drift_charge + step)
    racer.was_drifting = true
    return
  }
  if (!racer.was_drifting) return
  // Emptied before the checks, so that several short drifts cannot add up to one that pays.
  const charge = racer.drift_charge
  racer.drift_charge = 0
  racer.was_drifting = false
  if (charge < LEAST_CHARGE || racer.speed < 0.42 * racer.base_speed) return
  racer.drift_releases++
  racer.is_driven = true
  racer.best_drift = Math.max(racer.best_drift, charge)
  // A charge of 1 gives 1.18 seconds at 1.23 times the speed, and 74 points.
  boost(racer, 0.8 + 0.38 * charge, clamp(1.06 + 0.17 * charge, 1.06, 1.42))
  awardRaceScore(race, racer, 'drift', 40 + Math.round(34 * charge), { charge: rounded(charge) })
  tell(race, racer, { type: 'drift', charge: rounded(charge), multiplier: racer.boost_multiplier })
}

/**
 * Boosts do not add up. The longer time and the higher multiplier win, each for itself: a drift's
 * 1.18 seconds leave an item's 3.1 as they are.
 */
function boost(racer: Racer, seconds: number, multiplier: number): void {
  racer.boost_timer = Math.max(racer.boost_timer, seconds)
  racer.boost_multiplier = Math.max(racer.boost_multiplier, multiplier)
}

function speedUp(racer: Racer, isDrifting: boolean, throttle: number, step: number): void {
  const aim =
    racer.base_speed *
    throttle *
    racer.style.speed_factor *
    (racer.boost_timer ? racer.boost_multiplier : 1) *
    (racer.disrupt_timer ? 0.7 : 1) *
    (isDrifting ? 0.94 : 1)
  // Closes a share of the gap each step: at 1/30 of a second 17%, or 11% while disrupted. The
  // limit of 1 keeps a long step from overshooting the aim.
  racer.speed = Math.max(0, racer.speed + (aim - racer.speed) * Math.min(1, step * (racer.disrupt_timer ? 3.2 : 5.2)))
}

/** What damps the move counts once a step, whatever its length: the steps of a race must be even. */
function moveAside(racer: Racer, isDrifting: boolean, steer: number, push: number, step: number): void {
  // A drift always slides somewhere: where it went already, or outwards.
  const slide = steer || Math.sign(racer.lateral_velocity) || Math.sign(racer.lateral) || 1
  // Under steady steering the velocity settles at 9 times the push, or at about 7.4 times in a
  // drift, which builds up more slowly and also fades more slowly.
  racer.lateral_velocity = isDrifting
    ? (racer.lateral_velocity + slide * push * 0.19) * 0.975
    : (racer.lateral_velocity + steer * push) * 0.9
  racer.lateral += racer.lateral_velocity * step
}

function meetWalls(race: Race, racer: Racer): void {
  const aside = Math.abs(racer.lateral)
  // Asked before the wall, since whoever is this far out is past the wall's mark too.
  if (aside >= OFF_TRACK) {
    Object.assign(racer, { lateral: 0, lateral_velocity: 0, speed: racer.speed * 0.4, control_lock: Math.max(racer.control_lock, 1.2) })
    racer.off_track_hits++
    tell(race, racer, { type: 'off_track' })
  } else if (aside >= WALL) {
    racer.lateral = Math.sign(racer.lateral) * WALL
    // Turned inwards, so the duck leaves the wall: standing still at 0.92 it would hit again in
    // the next step.
    racer.lateral_velocity *= -0.34
    racer.speed *= 0.4
    // The drift is lost without pay, and the next quarter pays nothing unless a drift or an item
    // earns it anew.
    Object.assign(racer, { drift_charge: 0, is_driven: false })
    racer.control_lock = Math.max(racer.control_lock, 1)
    racer.wall_hits++
    tell(race, racer, { type: 'wall' })
  }
}

/**
 * Quarters are counted from the start line on, over all laps: the fifth is checkpoint 1 of lap 2.
 * checkpoint_index holds the furthest one reached, so none is paid twice, and count > 0 leaves out
 * the start line itself.
 */
function countLaps(race: Race, racer: Racer): void {
  const { length } = race.track
  const quarters = Math.floor(racer.travelled / (length / QUARTERS))
  for (let count = racer.checkpoint_index + 1; count <= quarters; count++)
    if (count > 0 && racer.is_driven) {
      awardRaceScore(race, racer, 'checkpoint', 45, { checkpoint: count % QUARTERS, lap: Math.floor(count / QUARTERS) + 1 })
      racer.driven_quarters++
      racer.is_driven = false
    }
  racer.checkpoint_index = Math.max(racer.checkpoint_index, quarters)

  if (Math.floor(racer.travelled / length) <= racer.lap) return
  racer.lap++
  racer.lap_times.push(rounded(race.elapsed - racer.last_lap_at))
  racer.last_lap_at = race.elapsed
  // The last quarter was counted just above, so a lap with all four driven pays 120.
  awardRaceScore(race, racer, 'lap', 30 * racer.driven_quarters, { lap: racer.lap })
  racer.driven_quarters = 0
  tell(race, racer, { type: 'lap', lap: racer.lap })
  if (racer.lap < RACE_LAPS) return
  racer.finished = true
  racer.finish_time = rounded(race.elapsed)
  tell(race, racer, { type: 'finish' })
}

/** A box stays where it is, for whoever comes next. Nobody carries two things: the new one replaces the old. */
function openBoxes(race: Race, racer: Racer, before: number): void {
  const { track, difficulty, random } = race
  for (const { id, distance, lateral } of track.boxes) {
    if (!crossedMark(before, racer.travelled, distance, track.length) || Math.abs(racer.lateral - lateral) > BOX_REACH) continue
    // A second draw is made only if this one yields something, so a change here shifts all later
    // draws of the race.
    if (random() > difficulty.item_frequency) continue
    const draw = random()
    // Shares of 40, 32 and 28 in a hundred.
    const item: RaceItem = draw < 0.4 ? 'boost' : draw < 0.72 ? 'disrupt' : 'shield'
    Object.assign(racer, { item, item_timer: 0.5 })
    racer.item_pickups++
    awardRaceScore(race, racer, 'item', 45, { item, box: id })
    tell(race, racer, { type: 'item_pickup', item, box: id })
  }
}

/**
 * The item is gone before it takes effect, and also when a disruption finds nobody ahead.
 */
function useItem(race: Race, racer: Racer): void {
  const { item } = racer
  if (!item || racer.finished) return
  Object.assign(racer, { item: '', item_timer: 0 })
  racer.items_used++
  racer.is_driven = true
  if (item === 'boost') boost(racer, 3.1, race.difficulty.boost_multiplier)
  else if (item === 'shield') racer.shield_timer = Math.max(racer.shield_timer, 5.2)
  else disruptNext(race, racer)
  tell(race, racer, { type: 'item_use', item })
}

function disruptNext(race: Race, racer: Racer): void {
  // Whoever is level does not count as ahead. The filter makes a new list, so sorting leaves the
  // order of race.vehicles alone.
  const [target] = race.vehicles
    .filter(({ travelled }) => travelled > racer.travelled)
    .sort((one, other) => one.travelled - other.travelled)
  if (!target) return
  if (target.shield_timer) {
    // One hit uses up the whole shield, however long it had left.
    target.shield_timer = 0
    tell(race, target, { type: 'shield_block' })
    return
  }
  target.disrupt_timer = Math.max(target.disrupt_timer, race.difficulty.disrupt_seconds)
  tell(race, racer, { type: 'disrupt', target: target.id })
}

/**
 * The condition takes the kinds of event one by one. Omit on the whole union would keep only the
 * fields that they all share.
 */
type Happened<Event = Race['race_events'][number]> = Event extends unknown ? Omit<Event, 'vehicle' | 'at'> : never
const tell = (race: Race, racer: Racer, event: Happened) =>
  void race.race_events.push({ ...event, vehicle: racer.id, at: rounded(race.elapsed) } as Race['race_events'][number])

/** A rival keeps to its line through the bends, and now and then steers wrong for a moment. */
export function inputOfRival(race: Race, racer: Racer, step: number): RaceInput {
  const { track, difficulty, random } = race
  const { steer_gain, drift_skill, mistake_factor, line } = racer.style
  racer.ai_roll_timer -= step
  racer.mistake_timer = Math.max(0, racer.mistake_timer - step)
  // No new roll while a mistake lasts. Otherwise one comes every 0.55 to 1.1 seconds.
  if (racer.ai_roll_timer <= 0 && !racer.mistake_timer) {
    racer.ai_roll_timer = 0.55 + 0.55 * random()
    if (random() < difficulty.ai_mistake_rate * mistake_factor) {
      racer.mistakes++
      racer.mistake_timer = 0.32 + 0.34 * random()
      racer.mistake_steer = random() < 0.5 ? -1 : 1
    }
  }
  const turn = turnAhead(track, onLoop(racer.travelled, track.length))
  const aim = -Math.sign(turn) * Math.min(line.most, line.gain * Math.abs(turn))
  // The second part brakes the sideways move, so that the duck does not swing past its line.
  const steer = clamp((aim - racer.lateral) * steer_gain - 0.42 * racer.lateral_velocity, -1, 1)
  // The chance of a drift grows with the bend: a skill of 0.5 and a turn of 0.1 give 0.54 for a
  // step of 1/30. It is drawn anew each step, and an item waits until its timer has run out.
  return {
    steer: racer.mistake_timer ? racer.mistake_steer : steer,
    drift: random() < drift_skill * Math.min(1, 5.4 * Math.abs(turn)) * step * 60,
    use_item: !!racer.item && !racer.item_timer,
  }
}
