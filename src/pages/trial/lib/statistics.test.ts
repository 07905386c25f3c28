import { expect, test } from 'vitest'
import { sumUp } from './statistics'

test('applications count by where they stand now, and a fetched sample is no report', () => {
  const list = [
    { status: 'approved', integral_price: 30 },
    { status: 1 },
    { status: 2, integral_price: 60 },
    { status: 3, type: 'online' },
    { status: 4 },
    { status: 3, type: 'device' },
  ]
  expect(sumUp({ list })).toEqual({ total_apply: 5, success_count: 2, report_count: 2, integral_cost: 30, integral_earn: 100 })
  expect(sumUp(undefined)).toEqual({ total_apply: 0, success_count: 0, report_count: 0, integral_cost: 0, integral_earn: 0 })
})
