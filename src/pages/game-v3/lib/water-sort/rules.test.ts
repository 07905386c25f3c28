import { expect, it } from 'vitest'
import { areBottlesSorted, type Bottles } from '@/game-kit/rules/pour'
import { seededRandom } from '@/game-kit/rules/random'
import { WATER_SORT_PRESETS } from './levels'
import { computeWaterSortResult, findPourHint, generateWaterSortLevel, pourTube } from './rules'

const read = (text: string): Bottles => text.split(' ').map((water) => [...water.replace('.', '')])

it('mixes tubes so that the way back sorts them', () => {
  const random = seededRandom(3, 1)
  for (const { id, minimumMixedTubes } of WATER_SORT_PRESETS)
    for (let count = 0; count < 500; count++) {
      const { tubes, solution } = generateWaterSortLevel(id, random)
      const end = solution.reduce((now, { from, to }) => pourTube(now, from, to)!.bottles, tubes)
      expect([areBottlesSorted(tubes), areBottlesSorted(end)]).toEqual([false, true])
      expect(tubes.filter((tube) => new Set(tube).size > 1).length).toBeGreaterThanOrEqual(minimumMixedTubes)
    }
})

it('hints at a pour that leads to the end, or at none', () => {
  const limits = { maxNodes: 6000, maxDepth: 48 }
  expect(findPourHint(read('rrr bbbb r .'), limits)).toEqual({ from: 2, to: 0 })
  expect(findPourHint(read('rrr bbbb gg'), limits)).toBeUndefined()
})

it('leads to the end with its hints, and never back', () => {
  let tubes = read('byyg ygp rrry gp pgp . bbbr')
  for (let hints = 0; hints < 40 && !areBottlesSorted(tubes); hints++) {
    const { from, to } = findPourHint(tubes, { maxNodes: 6000, maxDepth: 48 })!
    tubes = pourTube(tubes, from, to)!.bottles
  }
  expect(areBottlesSorted(tubes)).toBe(true)
})

const played = { difficultyId: 'easy', moves: 7, minimumSteps: 7, hintsUsed: 0, undosUsed: 0 }
it.each([
  [{}, { score: 920, stars: 3, move_delta: 0 }],
  [
    { moves: 5, hintsUsed: 1, undosUsed: 2 },
    { score: 860, stars: 2, move_delta: -2 },
  ],
  [
    { moves: 12, hintsUsed: 1 },
    { score: 560, stars: 2 },
  ],
  [{ moves: 14 }, { score: 552, stars: 1 }],
  [{ moves: 99 }, { score: 100, stars: 1 }],
])('scores %o', (more, scored) => expect(computeWaterSortResult({ ...played, ...more })).toMatchObject(scored))
