import { expect, it } from 'vitest'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { seatsOf } from './seats'
import './texts-floor'
import { useReservationDesk } from './useReservationDesk'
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

it('goes on with the words that brought the first page, whatever is being typed', async () => {
  platform.api({ 'GET /staff/brand/reservations': { list: [{ id: 1 }], pagination: { per_page: 1, total: 2, last_page: 2 } } })
  const { model: desk } = await openModel(useReservationDesk)
  desk.keyword.value = '陈'
  await desk.reset()
  desk.keyword.value = '陈皮'
  await desk.loadMore()
  expect(platform.requests.slice(-2).map(({ data }) => data)).toMatchObject([
    { page: 1, keyword: '陈' },
    { page: 2, keyword: '陈' },
  ])
})
