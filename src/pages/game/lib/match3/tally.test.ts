import { expect, it } from 'vitest'
import { countStep, newTally } from './tally'

it('lets a chain reach into the next swap, and begins anew after its first clearing', () => {
  const tally = newTally()
  const steps = [0, 1, 2, 0, 1].map((index) => countStep(tally, 3, index))
  expect(steps.map(({ combo }) => combo)).toEqual([1, 1, 2, 3, 1])
  expect(steps.map(({ points }) => points)).toEqual([30, 30, 35, 40, 30])
  expect(tally).toEqual({ score: 165, combo: 1, bestCombo: 3, cleared: 15, largest: 3 })
})
