import { expect, it } from 'vitest'
import { LANE_PRESETS } from './lanes'
import { buildBowlingLane, createBowlingRound, rollBowlingBall, scoreFrames, simulateRoll, summarizeBowling } from './rules'

it.each([
  ['a strike with the next two rolls', [[10], [3, 4]], [17, 24]],
  ['two strikes in a row, and a roll of the frame after', [[10], [10], [5, 1]], [25, 41, 47]],
  [
    'a spare with the next roll',
    [
      [7, 3],
      [4, 0],
    ],
    [14, 18],
  ],
  ['ten with the second ball as a spare', [[0, 10], [1]], [11, 12]],
  ['no bonus in the last frame', [[1, 1], [10]], [2, 12]],
])('counts %s', (_, rolls, totals) => {
  expect(scoreFrames(rolls).frames.map(({ cumulative }) => cumulative)).toEqual(totals)
})

const AIMS = Array.from({ length: 71 }, (_, i) => (2 * i - 70) / 70)
it('lays lanes that can all be cleared, where no ball jumps over a post', () => {
  const { pins } = createBowlingRound()
  const seen = new Set<string>()
  for (let seed = 1; seed <= 12; seed++) {
    const lane = buildBowlingLane(seed % 10, seed)
    expect(buildBowlingLane(seed % 10, seed)).toEqual(lane)
    seen.add(lane.preset.id)
    const rolls = AIMS.flatMap((aim) => [0.75, 0.9].map((power) => simulateRoll(lane, pins, { aim, power })))
    expect(rolls.some(({ knocked }) => knocked.length === 10)).toBe(true)
    for (const { path } of rolls) {
      const sides = lane.obstacles.map(
        ({ x, z }) => new Set(path.filter((place) => Math.abs(place.z - z) < 0.1).map((place) => place.x < x)),
      )
      expect(Math.max(...sides.map(({ size }) => size))).toBeLessThanOrEqual(1)
    }
  }
  expect(seen.size).toBe(LANE_PRESETS.length)
})

it('leaves fallen pins for the second roll, and sets up ten on a new lane after it', () => {
  const first = rollBowlingBall(createBowlingRound('easy', 1), { aim: 0.95, power: 0.5 })!
  const down = first.roll.points
  expect(first.round).toMatchObject({ frameIndex: 0, rolls: [[down]] })
  expect(first.round.pins.filter(({ standing }) => standing)).toHaveLength(10 - down)
  const second = rollBowlingBall(first.round, { aim: 0, power: 0.18 })!
  expect(second.roll).toMatchObject({ points: 0, strike: false, spare: false })
  expect(second.round).toMatchObject({ frameIndex: 1, rolls: [[down, 0]], isComplete: false })
  expect(second.round.pins.every(({ standing }) => standing)).toBe(true)
})

it('pays nothing for throwing past the pins in a hurry', () => {
  let round = createBowlingRound('easy', 1)
  while (!round.isComplete) round = rollBowlingBall(round, { aim: 0, power: 0.18 })!.round
  expect(summarizeBowling(round, 5).score).toBe(0)
  expect(rollBowlingBall(round, { aim: 0, power: 1 })).toBeUndefined()
})
