/*
 * Checks the rules of the race without a canvas, by calling duckRaceStep with made-up input. Most
 * cases create a state, write a place, speed or item straight into it, and look at the result
 * after a step or more. Where no seed is given, the case must not lean on what the rivals happen
 * to do. The loop and the scores are covered too, up to the limit of 2,000 points.
 */
import { expect, it } from 'vitest'
import { duckRaceStep, type RaceInput } from './drive'
import { duckRaceCreateState, duckRaceSummary, endRace, playerPlace, type Race } from './race'
import { RACE_DIFFICULTIES, RACE_TRACKS } from './tables'
import { crossedMark, trackPose, turnAhead } from './track'

const STRAIGHT: RaceInput = { steer: 0, drift: false }
/**
 * Thirty steps of the default length make a second. Steps after the end of the race change
 * nothing, so the time may be generous.
 */
const drive = (race: Race, seconds: number, input: RaceInput = STRAIGHT) => {
  for (let step = 0; step < seconds * 30; step++) duckRaceStep(race, input)
}
/**
 * Rivals write to the same list, so their events are sifted out.
 */
const happened = (race: Race, type: string) => race.race_events.filter((event) => event.type === type && event.vehicle === 'player')

it('knows a place of the loop that a move passed, also over the start line and behind it', () => {
  const loop = RACE_TRACKS[0]!
  // A mark where the move begins is not passed, one where it ends is. So a box between two steps
  // counts once. In the last two rows the loop ends during the move, and marks on both sides of
  // the start line are passed.
  const cases = [
    [170, 190, 180, true],
    [180, 190, 180, false],
    [170, 180, 180, true],
    [-12, 5, 180, false],
    [1925, 1935, 180, false],
    [1925, 1935, 2, true],
    [1925, 1935, 1928, true],
  ] as const
  for (const [before, after, mark, passed] of cases)
    expect(crossedMark(before, after, mark, loop.length), `${before} to ${after}`).toBe(passed)
  const [beside, middle] = [trackPose(loop, 300, 1), trackPose(loop, 300, 1, 0)]
  expect(Math.hypot(beside.x - middle.x, beside.y - middle.y)).toBeCloseTo(38.7)
  expect(Math.abs(turnAhead(loop, 0))).toBeLessThan(1.5)
})

it.each(RACE_TRACKS)('runs the same race twice on $id, within the points that a race may bring', ({ id }) => {
  const race = () => {
    const state = duckRaceCreateState({ trackId: id, difficultyId: 'advanced', seed: 77 })
    // The drift is held for 1.5 seconds and let go for half a second, so that some are paid. The
    // loop relies on the race ending by itself.
    for (let step = 0; state.status === 'racing'; step++)
      duckRaceStep(state, { steer: Math.sin(step / 9), drift: step % 60 < 45, use_item: true })
    return state
  }
  const [one, other] = [race(), race()]
  expect(duckRaceSummary(one)).toEqual(duckRaceSummary(other))
  expect(one.race_events).toEqual(other.race_events)
  expect([one.end_reason, one.player.lap, one.player.lap_times.length]).toEqual(['finish', 3, 3])
  expect(one.score).toBeLessThanOrEqual(2000)
  expect(duckRaceSummary(one).max_score_per_event).toBeLessThanOrEqual(200)
})

it.each([
  ['nothing is touched', STRAIGHT],
  ['the drift is held', { steer: 0, drift: true }],
])('does not win, and scores with boxes alone, when %s all the way', (_, input) => {
  for (const { id } of RACE_DIFFICULTIES) {
    const race = duckRaceCreateState({ difficultyId: id, seed: 5 })
    drive(race, 75, input)
    const won = race.score_events.filter(({ type }) => type !== 'item')
    expect([race.status, playerPlace(race) > 1, won], id).toEqual(['over', true, []])
  }
})

// 0.4 seconds stay below the least charge of 0.55. A full second pays 40 + 34 points and gives
// 1.06 + 0.17. On the straight nothing is charged, however long it lasts.
it.each([
  ['bend', 0.4, [], 1],
  ['bend', 1, [74], 1.23],
  ['straight', 1, [], 1],
])('on a %s, pays a drift of %f seconds when it ends, and pushes the duck on for a moment', (where, seconds, points, multiplier) => {
  const race = duckRaceCreateState()
  // Gathers speed first, as a slow duck cannot drift.
  drive(race, 2)
  // The second corner of the track lies at 265.
  race.player.travelled = where === 'bend' ? 215 : 330
  // To and fro, away from the walls.
  for (let step = 0; step < seconds * 30; step++) duckRaceStep(race, { steer: -Math.sign(race.player.lateral), drift: true })
  duckRaceStep(race, STRAIGHT)
  expect(race.score_events.flatMap((event) => (event.type === 'drift' ? event.points : []))).toEqual(points)
  expect(race.player.boost_multiplier).toBeCloseTo(multiplier, 2)
  // The boost lasted 1.18 seconds, so it is over by now.
  drive(race, 2)
  expect(race.player.boost_multiplier).toBe(1)
})

it('holds a duck at the wall, and puts one that flew over it back on the track', () => {
  const race = duckRaceCreateState()
  for (let step = 0; !race.player.wall_hits && step < 200; step++) duckRaceStep(race, { steer: 1, drift: false })
  expect(race.player).toMatchObject({ lateral: 0.92, wall_hits: 1, control_lock: 1 })
  // Not yet over the wall, but one step adds 2 × 0.9 / 30 = 0.06, and 1.11 is beyond 1.08.
  Object.assign(race.player, { lateral: 1.05, lateral_velocity: 2 })
  duckRaceStep(race, STRAIGHT)
  expect(race.player).toMatchObject({ lateral: 0, lateral_velocity: 0, off_track_hits: 1 })
  expect([happened(race, 'wall'), happened(race, 'off_track')].map(({ length }) => length)).toEqual([1, 1])
})

it('slows the next duck ahead, unless a shield takes it', () => {
  const race = duckRaceCreateState()
  const [player, near, far] = race.vehicles as [Race['player'], Race['player'], Race['player']]
  Object.assign(near, { travelled: 60 })
  Object.assign(far, { travelled: 90 })
  const throwAt = () => {
    player.item = 'disrupt'
    duckRaceStep(race, { ...STRAIGHT, use_item: true })
    return [player.item, near.disrupt_timer > 0, near.shield_timer > 0, far.disrupt_timer > 0]
  }
  near.shield_timer = 3
  expect(throwAt()).toEqual(['', false, false, false])
  expect(throwAt()).toEqual(['', true, false, false])
  // Now nobody is ahead. The item is spent all the same, which makes three, and the timer of near
  // still runs from the throw before.
  player.travelled = 500
  expect(throwAt()).toEqual(['', true, false, false])
  expect(player.items_used).toBe(3)
})

it('pays the place once, less when time ran out, and never more than 2,000 in all', () => {
  const finished = duckRaceCreateState()
  finished.player.finished = true
  finished.score = 900
  endRace(finished, 'finish')
  // The race is over already, so this second end must add nothing to the four payments of 200.
  endRace(finished, 'timeout')
  expect(finished.score_events.map(({ points }) => points)).toEqual([200, 200, 200, 200])
  expect(duckRaceSummary(finished)).toMatchObject({ result: 'win', end_reason: 'finish', duration_seconds: 1 })

  const late = duckRaceCreateState({ timeLimit: 5 })
  late.score = 1900
  late.player.speed = -1e6
  // One second more than the limit, to show that the clock stops at 5.
  drive(late, 6)
  expect([late.end_reason, late.elapsed, late.score]).toEqual(['timeout', 5, 2000])

  // Two that lie level are told apart by their names.
  const level = duckRaceCreateState()
  for (const racer of level.vehicles) racer.travelled = 100
  expect(playerPlace(level)).toBe(4)
})
