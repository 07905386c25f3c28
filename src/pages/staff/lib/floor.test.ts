import { expect, it } from 'vitest'
import { seatsOf } from './seats'
import './texts-floor'
import { tableChoices } from './useTableChoice'

it.each([
  [0, {}],
  [2, { north: 1, south: 1 }],
  [5, { north: 2, south: 1, west: 1, east: 1 }],
  [8, { north: 2, south: 2, west: 2, east: 2 }],
  [40, { north: 3, south: 3, west: 3, east: 3 }],
])('sets %i chairs around a table', (capacity, sides) => {
  const counts: Record<string, number> = {}
  for (const { side } of seatsOf(capacity)) counts[side] = (counts[side] ?? 0) + 1
  expect(counts).toEqual(sides)
})

it('offers first the smallest table that holds the party, and still names those that are too small', () => {
  const table = (id: number, capacity?: number) => ({ id, table_name: '', table_no: `${id}`, status: 1, status_text: '', capacity })
  expect(tableChoices([table(1, 2), table(2, 8), table(3, 4), table(4)], 4).map(({ id, note }) => [id, note])).toEqual([
    ['0', expect.any(String)],
    ['4', ''],
    ['3', '4 人'],
    ['2', '8 人'],
    ['1', '2 人 · 坐不下 4 人'],
  ])
})
