import { expect, test } from 'vitest'
import { sumUp } from './statistics'

test('whoever has reported was approved, and what is approved or fetched waits for its report', () => {
  const list = [
    { id: 1, type: 'online', status: 'approved', integral_price: 30 },
    { id: 2, status: 1 },
    { id: 3, status: 2, integral_price: 60 },
    { id: 4, status: 3, type: 'online', integral: 1090, integral_price: 100 },
    { id: 5, status: 4 },
    { id: 6, status: 3, type: 'device', good_id: 31 },
    { id: 7, status: 2, type: 'online', progress: 'ended', integral: 80 },
    { id: 8, status: 3, type: 'device' },
    { id: 9, status: 0, type: 'venue' },
  ]
  const sums = sumUp({ list })
  expect(sums).toMatchObject({ total_apply: 6, success_count: 4, report_count: 2, refused: 1, integral_cost: 1120, integral_earn: 100 })
  expect(sums.waits.map(({ kind, urls }) => [kind, urls.length])).toEqual([
    ['report', 3],
    ['review', 2],
  ])
  expect(sums.waits[0]!.urls[1]).toContain('biz_id=2')
  expect(sumUp(undefined)).toMatchObject({ total_apply: 0, success_count: 0, report_count: 0, integral_cost: 0, waits: [] })
})
