import { expect, test } from 'vitest'
import { sumUp } from './statistics'

test('applications count by where they stand now, and a fetched sample is no report', () => {
  const list = [{ status: 'approved', integral_price: 30 }, { status: 1 }, { status: 3, type: 'online' }, { status: 3, type: 'device' }]
  expect(sumUp({ list })).toEqual({ applied: 3, approved: 2, reports: 1, spent: 30, earned: 50 })
  expect(sumUp(undefined)).toEqual({ applied: 0, approved: 0, reports: 0, spent: 0, earned: 0 })
})
