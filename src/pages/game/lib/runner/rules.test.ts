/*
 * Checks the rules of the run without a canvas, by stepping rounds a sixtieth of a second at a
 * time. Most cases start from a round emptied by meet, so that one chosen obstacle decides the
 * result; the last plays whole dealt runs with a simple player.
 */
import { expect, it } from 'vitest'
import { seededRandom } from '@/game-kit/rules/random'
import { heightOf, jump, metresOf, speedOf, startRun, stepRun, type Obstacle, type RunnerRound } from './rules'

/**
 * At the first pace a step moves everything by 480 / 60 = 8 units, on which the distances below
 * rest.
 */
const STEP = 1 / 60
/** A run on which nothing comes but what is given. */
const meet = (kind?: Obstacle['kind'], x = 160) =>
  Object.assign(
    startRun(() => 0.99),
    { bags: [], obstacles: kind ? [{ kind, x, hit: false, passed: false }] : [], obstacleClock: -99, coinClock: -99 },
  )
/**
 * Steps are counted as a rounded whole number, so 0.5 seconds are 30 steps. The act comes before
 * each step, so a jump takes effect within the same one.
 */
function run(round: RunnerRound, seconds: number, act?: (round: RunnerRound) => void) {
  for (let i = Math.round(seconds / STEP); i > 0; i--) {
    act?.(round)
    stepRun(round, STEP)
  }
  return round
}

it('is hit once by what it runs into, never by an eagle above it, and jumps over the rest', () => {
  // From 160 the rock overlaps the duck after the first step, at 152, and for many steps after;
  // its hit flag keeps the loss at one life. Below 100 it counts as passed, though it was run
  // into.
  expect(run(meet('low'), 0.5)).toMatchObject({ lives: 2, passed: 1 })
  expect(run(meet('high'), 0.5)).toMatchObject({ lives: 3, passed: 1 })
  // The cactus overlaps the duck from step 13 to step 26, while the jump is above its 60 units
  // from step 4 to step 40. The peak is about 194 units, and 0.8 seconds suffice to land.
  const round = meet('cactus', 260)
  expect([jump(round), jump(round)]).toEqual([true, false])
  expect(run(round, 0.8)).toMatchObject({ lives: 3, passed: 1, isJumping: false, jumpHeight: 0 })
  // At step 41 the eagle is at 152 and the duck still about 49 units up. Its top is then at 109,
  // above the eagle's lower edge at 60, so even a late part of the jump is hit.
  const eager = meet('high', 480)
  jump(eager)
  expect(run(eager, 0.8).lives).toBe(2)
})

it('gets faster each 500 metres, up to three times its first pace', () => {
  const round = run(meet(), 8.3)
  // 8.3 seconds are 498 steps of 8 units: 3984 units, or 498 metres.
  expect([metresOf(round), speedOf(round)]).toEqual([498, 1])
  // Six more steps lead past 4000 units, where the first tenth is added.
  expect(speedOf(run(round, 0.1))).toBe(1.1)
  expect([9999, 10_000, 50_000].map((metres) => speedOf({ ...round, way: metres * 8 }))).toEqual([2.9, 3, 3])
})

it('can be run for a minute by whoever jumps in time', () => {
  for (let seed = 1; seed < 20; seed++) {
    const round = run(startRun(seededRandom(seed, 1)), 60, (now) => {
      // What is at 110 or less is left out, so the player already looks at the obstacle behind it.
      const next = now.obstacles.find(({ x }) => x > 110)
      // Eagles are run under. At the first pace the jump starts below 235, some nine steps before
      // the obstacle can touch, and the distance grows with the speed. A call in mid-air changes
      // nothing.
      if (next && !heightOf(next) && next.x < 160 + 75 * speedOf(now)) jump(now)
    })
    expect([seed, round.lives]).toEqual([seed, 3])
    expect(round.coins).toBeGreaterThan(5)
  }
})
