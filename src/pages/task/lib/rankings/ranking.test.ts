/*
 * Checks that rankings in two shapes, split into a top three and a rest or given as one list, are
 * read into the same places whatever names their fields have.
 */
import { expect, it } from 'vitest'
import { boardIn, placesIn } from './useTaskRanking'

it('reads a ranking with the first three apart, and a plain one, on either kind of page', () => {
  const row = (id: number) => ({ id, nickname: `m${id}`, count: 9 - id, points: 10 })
  const parted = { top3: [1, 2, 3].map(row), list: [row(4)], myRank: 4 }
  // The three and the rest become one list in order, with count read as completed_tasks: 8, 7, 6,
  // 5.
  expect(placesIn(parted).map(({ id, completed_tasks }) => [id, completed_tasks])).toEqual([1, 2, 3, 4].map((id) => [id, 9 - id]))
  const plain = [1, 2, 3, 4].map((id) => ({ id, name: `m${id}`, completed_tasks: 9 - id, earned_points: 10 }))
  // Of four plain places three go to the top, and the fourth stays in the list with a count of 9 -
  // 4 = 5.
  const { top3, list } = boardIn({ list: plain })
  expect([top3.length, list]).toMatchObject([3, [{ id: 4, nickname: 'm4', count: 5, points: 10 }]])
  expect(boardIn(null)).toMatchObject({ top3: [], list: [] })
})
