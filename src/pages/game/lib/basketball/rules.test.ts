import { expect, it } from 'vitest'
import { linearRandom } from '@/game-kit/rules/random'
import { charge, HOOP_MODES, openHoops, powerOf, starsOf, stepHoops, throwBall, type Hoops } from './rules'

const [EASY, NORMAL] = HOOP_MODES as [(typeof HOOP_MODES)[0], (typeof HOOP_MODES)[0]]
const open = (court: Hoops['court'], mode = EASY, level = 1) => openHoops(court, mode, linearRandom(4), level)
const run = (round: Hoops, seconds: number, each = 1 / 60) => {
  let points = 0
  for (let i = 0; i < Math.round(seconds / each); i++) points += stepHoops(round, each)
  return points
}

it('counts three for a ball thrown with more than seventy, nothing for one that was hardly charged, and each ball once', () => {
  const round = open('plain')
  for (const [steps, power, points] of [
    [24, 72, 3],
    [23, 69, 2],
    [14, 42, 2],
    [13, 39, 0],
  ] as const) {
    charge(round)
    run(round, 0.03 * steps, 0.03)
    expect(powerOf(round)).toBe(power)
    throwBall(round)
    // It has to lie again before the next one.
    expect(charge(round)).toBe(false)
    expect(run(round, 1.2)).toBe(points)
  }
  expect(round).toMatchObject({ shots: 4, made: 3, score: 7 })
  expect(throwBall(round)).toBe(false)
})

it.each([1 / 30, 1 / 60, 1 / 120])('falls through a still hoop whatever a step lasts: %d s', (each) => {
  const round = open('pro')
  charge(round)
  run(round, 0.5)
  throwBall(round)
  expect(run(round, 1.2, each)).toBe(2)
})

it('misses a hoop that has moved away, and meets one that comes', () => {
  const points = ([1, -1] as const).map((way) => {
    const round = open('pro', NORMAL, 3)
    charge(round)
    run(round, 0.5)
    round.hoop = { x: 420, way }
    throwBall(round)
    return run(round, 1)
  })
  expect(points).toEqual([0, 2])
})

it('gives stars by how many fell in, and none below the goal', () => {
  const round = open('pro', EASY, 2)
  const stars = [
    [59, 20, 20],
    [60, 20, 30],
    [60, 20, 24],
  ].map(([score, made, shots]) => starsOf({ ...round, score: score!, made: made!, shots: shots! }))
  expect(stars).toEqual([0, 2, 3])
})
