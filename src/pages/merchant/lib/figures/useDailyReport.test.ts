import { expect, it } from 'vitest'
import { dayOf } from './useDailyReport'

// 2026-05-03 is a Sunday; at 01:00 in China it is still Saturday in UTC.
it.each([
  ['today', '2026-05-03'],
  ['yesterday', '2026-05-02'],
  ['week', '2026-04-27'],
])('begins %s with the day that people in China live in', (range, day) => {
  expect(dayOf(range, Date.parse('2026-05-03T01:00:00+08:00'))).toBe(day)
})
