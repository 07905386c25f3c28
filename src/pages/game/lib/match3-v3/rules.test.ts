import { expect, it } from 'vitest'
import { computeMatch3Result, countTargets, findSwapHint } from './rules'

it.each([
  [{ movesRemaining: 5, hintsUsed: 1, won: true }, 1250, 2],
  [{ movesRemaining: 8, won: true }, 1000 + 360 + 88, 3],
  [{ movesRemaining: 2, won: true }, 1000 + 90 + 22, 1],
  [{ hintsUsed: 2, shufflesUsed: 1 }, 920, 0],
  [{ baseScore: 40, hintsUsed: 2 }, 0, 0],
])('sums up a round of %j', (round, score, stars) => {
  const usual = { baseScore: 1000, movesRemaining: 0, moveLimit: 20, hintsUsed: 0, shufflesUsed: 0, won: false }
  expect(computeMatch3Result({ ...usual, ...round })).toMatchObject({ score, stars })
})

it('hints at what is still wanted, and at the lower of two equal swaps', () => {
  const board = ['aabc', 'cdad', 'dcdc', 'bbcb', 'cdbd'].map((row) => [...row])
  const targets = [{ symbol: 'a', count: 3, progress: 0 }]
  expect(findSwapHint(board, targets)).toMatchObject({ from: { row: 0, col: 2 }, to: { row: 1, col: 2 }, target_hits: 3 })
  expect(findSwapHint(board, countTargets(targets, { a: 9 }))).toMatchObject({ from: { row: 3, col: 2 }, target_hits: 0, clear_count: 4 })
})
