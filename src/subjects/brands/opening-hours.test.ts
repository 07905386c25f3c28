import { expect, it } from 'vitest'
import { isOpenAt, nextOpening, opensLater } from './opening-hours'

it.each([
  ['10:00-02:00', '01:30', true],
  ['10:00-02:00', '23:00', true],
  ['10:00-02:00', '03:00', false],
  ['11:00～14:00，17:00至21:30', '12:00', true],
  ['11:00～14:00，17:00至21:30', '15:00', false],
  ['11:00～14:00，17:00至21:30', '21:30', true],
  ['10:00-14:00 17:00-21:00', '18:00', true],
  ['09:00-09:00', '03:00', true],
  ['', '12:00', false],
  ['每天', '12:00', false],
])('%s at %s: %s', (hours, time, open) => {
  expect(isOpenAt(hours, Date.parse(`2026-05-01T${time}:00+08:00`))).toBe(open)
})

it('is closed while it takes nobody, also where unreadable hours count as open', () => {
  expect(['全天', '暂停营业', 'Closed for now'].map((hours) => isOpenAt(hours, 0, true))).toEqual([true, false, false])
})

it.each([
  ['08:00', true, '11:00'],
  ['15:00', true, '17:00'],
  ['22:00', false, '11:00'],
])('at %s opens again on the same day: %s, at %s', (time, later, clock) => {
  const now = Date.parse(`2026-05-01T${time}:00+08:00`)
  expect(opensLater('11:00-14:00 17:00-21:30', now)).toBe(later)
  expect(nextOpening('11:00-14:00 17:00-21:30', now)).toEqual({ clock, isToday: later })
})
