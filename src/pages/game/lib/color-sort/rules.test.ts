import { expect, it } from 'vitest'
import { isBottleComplete, pourTopRun, type Bottles } from '@/game-kit/rules/pour'
import { seededRandom } from '@/game-kit/rules/random'
import { COLOR_SORT_DIFFICULTIES } from './levels'
import { generateColorSortPuzzle, isColorSortSolved, pickColorSortHint, scoreColorSortRound, solveColorSort } from './rules'

/** "rbb b ." are three bottles, from the bottom up, the last one empty. */
const read = (text: string): Bottles => text.split(' ').map((balls) => [...balls.replace('.', '')])
const pour = (text: string, from = 0, to = 1) =>
  pourTopRun(read(text), from, to)
    ?.bottles.map((balls) => balls.join('') || '.')
    .join(' ')

it.each([
  ['rbb b', 'r bbb'],
  ['rbbb bb', 'rb bbbb'],
  ['rbb .', 'r bb'],
  ['rbb ggg', undefined],
  ['rb bbbb', undefined],
  ['. b', undefined],
  ['bbbb .', undefined],
])('pours %s into %s', (before, after) => expect(pour(before)).toBe(after))

it('deals only puzzles that their own solution sorts', () => {
  const random = seededRandom(4, 1)
  for (const { id, color_count } of COLOR_SORT_DIFFICULTIES)
    for (let deal = 0; deal < 500; deal++) {
      const { bottles, solution, reference_steps } = generateColorSortPuzzle(id, random)
      expect(bottles.filter((bottle) => bottle.length)).toHaveLength(color_count)
      expect(reference_steps).toBe(solution.length)
      const end = solution.reduce((now, { from, to }) => pourTopRun(now, from, to)!.bottles, bottles)
      expect([isColorSortSolved(bottles), isColorSortSolved(end), end.filter(isBottleComplete).length]).toEqual([false, true, color_count])
    }
})

it('knows when nothing is left to do, and when nothing can be done', () => {
  expect(solveColorSort(read('rrrr . bbbb'))).toEqual([])
  expect(solveColorSort(read('rbrb brbr'))).toBeUndefined()
})

it('hints at the pour that finishes a bottle, never at one that only changes places', () => {
  expect(pickColorSortHint(read('brr rr gb . g'))).toEqual({ from: 0, to: 1 })
  expect(pickColorSortHint(read('rr bbb . gggg'))).toBeUndefined()
})

it('leads to the end with its hints, and never back', () => {
  const random = seededRandom(4, 1)
  for (const { id } of COLOR_SORT_DIFFICULTIES) {
    let { bottles, reference_steps: steps } = generateColorSortPuzzle(id, random)
    for (; steps; steps--) {
      const { from, to } = pickColorSortHint(bottles)!
      ;({ bottles } = pourTopRun(bottles, from, to)!)
    }
    expect([id, isColorSortSolved(bottles)]).toEqual([id, true])
  }
})

it.each([
  [
    { moves: 12, referenceSteps: 10 },
    { score: 877, stars: 3, efficiency: 98, move_delta: 2 },
  ],
  [
    { moves: 20, referenceSteps: 10 },
    { score: 825, stars: 1, efficiency: 92 },
  ],
  [{ moves: 30, referenceSteps: 24 }, { stars: 2 }],
  [
    { moves: 8, referenceSteps: 10, hintsUsed: 1, invalidMoves: 2 },
    { score: 843, stars: 3, move_delta: -2 },
  ],
  [
    { moves: 900, referenceSteps: 10, invalidMoves: 99 },
    { score: 100, efficiency: 55 },
  ],
])('scores %o', (played, scored) => expect(scoreColorSortRound(played)).toMatchObject(scored))
