/*
 * Plays whole runs without a canvas, by calling the rules in small fixed steps. Some tests run on
 * seeded tracks with a steering helper that picks a way through; others swap in a short track of
 * their own, so that each crash, egg and change of lane falls at a known second. Runs are changed
 * in place, so the order of calls within a test matters.
 */
import { expect, it } from 'vitest'
import { dashDifficulty, dashSpeedAt, DUCK_DASH_DIFFICULTIES } from './levels'
import { buildDuckDashSummary, changeDashLane, dashCurrentSpeed, dashTrack, openDash, stepDash, type DashRun } from './rules'

/**
 * The same step as the game's own `every`.
 */
const STEP = 1 / 30
/** Runs so long; `steer` may change lanes before each step. */
function runFor(run: DashRun, seconds: number, steer?: (run: DashRun) => void) {
  // Rounded, because dividing by a thirtieth can miss a whole number of steps by a hair.
  for (let i = 0; i < Math.round(seconds / STEP); i++) {
    steer?.(run)
    stepDash(run, STEP)
  }
  return run
}
/**
 * Keeps everything of a fresh cruise run but its track. Each entity is a wave of its own.
 */
const emptyRun = (...entities: [type: 'obstacle' | 'gold', lane: number, at: number][]) => ({
  ...openDash('cruise', 1),
  entities: entities.map(([type, lane, at], id) => ({ id, type, lane, at, wave: id, resolved: false })),
})

/** Goes to the egg of the next wave, or to its nearest free lane, as soon as the last one has passed. */
function steerWell(run: DashRun) {
  // The first unresolved entity is the next in time, as `dashTrack` lays its waves in order.
  const next = run.entities.find(({ resolved }) => !resolved)
  // Waits until a change is complete. Crossing two lanes thus takes two changes of ten steps,
  // about 0.67 seconds, well within the shortest gap of 1.12.
  if (!next || run.target_lane !== run.current_lane) return
  const wave = run.entities.filter((entity) => entity.wave === next.wave)
  const free = [0, 1, 2].filter((lane) => !wave.some((entity) => entity.type === 'obstacle' && entity.lane === lane))
  const egg = wave.find(({ type }) => type === 'gold')?.lane
  const goal = egg ?? free.sort((one, other) => Math.abs(one - run.current_lane) - Math.abs(other - run.current_lane))[0]!
  if (goal !== run.current_lane) changeDashLane(run, goal < run.current_lane ? -1 : 1)
}

// The counts follow from the tables: cruise has waves at 1.25 + 1.55 × n, and n = 18 gives 29.15,
// the last before 30, hence 19.
it.each([
  ['cruise', 19, 1.25],
  ['sprint', 22, 1.1],
  ['storm', 26, 0.96],
])('lays the same track for a seed, with a way through each wave of %s', (id, waves, first) => {
  const difficulty = dashDifficulty(id)
  // Seed zero has to give the track of the second number that `dashTrack` hands to `seededRandom`.
  expect(dashTrack(difficulty, 0)).toEqual(dashTrack(difficulty, 20261008))
  for (let seed = 1; seed < 50; seed++) {
    const track = dashTrack(difficulty, seed)
    expect([track[0]!.at, track.at(-1)!.wave + 1]).toEqual([first, waves])
    for (let wave = 0; wave < waves; wave++) {
      const lanes = track.filter((entity) => entity.wave === wave).map(({ lane }) => lane)
      // No lane is used twice in a wave, so an egg never lies in a barrier's lane.
      expect(new Set(lanes).size).toBe(lanes.length)
      expect(track.filter((entity) => entity.wave === wave && entity.type === 'obstacle').length).toBeLessThan(3)
    }
  }
})

it.each(DUCK_DASH_DIFFICULTIES)('can be run to the end on $id, and brings 2,000 at most', ({ id }) => {
  for (let seed = 1; seed < 30; seed++) {
    // A second more than the round lasts: steps after the end change nothing.
    const run = runFor(openDash(id, seed), 31, steerWell)
    expect(buildDuckDashSummary(run)).toMatchObject({ result: 'win', end_reason: 'timeout', duration_seconds: 30, crash_count: 0 })
    expect(run.score).toBeGreaterThan(1200)
    expect(run.score).toBeLessThanOrEqual(2000)
  }
})

it('goes as fast as its table, quicker after an egg and slower after a crash', () => {
  const { difficulty } = openDash('cruise', 1)
  expect([-1, 2.5, 5, 30, 40].map((at) => dashSpeedAt(difficulty, at))).toEqual([108, 118, 128, 220, 220])
  const run = emptyRun()
  expect(dashCurrentSpeed({ ...run, boost_seconds: 1 })).toBe(126)
  expect(dashCurrentSpeed({ ...run, boost_seconds: 1, recover_seconds: 1 })).toBeCloseTo(126 * 0.58)
  // 220 + 18 is cut back to the table's highest speed.
  expect(dashCurrentSpeed({ ...run, boost_seconds: 1 }, 30)).toBe(220)
})

it('counts a change of lane once it is complete, and lets the duck turn round on the way', () => {
  // The duck heads for lane 2 but still counts in lane 1 after 0.3 seconds, as a change takes
  // 0.32. So it hits the first barrier and dodges the second, then eats the egg in lane 2 and
  // misses the last one.
  const run = emptyRun(['obstacle', 1, 0.2], ['obstacle', 2, 0.3], ['gold', 2, 0.5], ['gold', 1, 0.6])
  expect([changeDashLane(run, 1), changeDashLane(run, 1)]).toEqual([true, false])
  runFor(run, 0.3)
  expect([run.crash_count, run.dodged_count, run.current_lane]).toEqual([1, 1, 1])
  runFor(run, 0.4)
  expect([run.gold_count, run.current_lane, run.place]).toEqual([1, 2, 2])
  expect([changeDashLane(run, 1), changeDashLane(run, -1)]).toEqual([false, true])
  runFor(run, 0.1)
  changeDashLane(run, 1)
  runFor(run, 0.2)
  // `current_lane` never left 2. Settling closes only a part of the remaining distance in each
  // step, so `place` comes very near to 2 without reaching it, hence the rounding.
  expect([run.current_lane, Math.round(run.place * 10)]).toEqual([2, 20])
})

it('ends with the third crash, even in the last moment', () => {
  // Never steered, the duck stays in lane 1. The last barrier comes with the timeout, and the
  // crash must win.
  const run = runFor(emptyRun(['obstacle', 1, 1], ['obstacle', 1, 2], ['obstacle', 1, 30]), 30)
  expect(buildDuckDashSummary(run)).toMatchObject({ result: 'lose', end_reason: 'crash', crash_count: 3 })
  expect(stepDash(run, 1)).toEqual({ eaten: [] })
})
