/*
 * Checks that birthdays survive the way onto the wheels and back, and that impossible days are
 * moved or refused.
 */
import { expect, it } from 'vitest'
import { birthdayOf, turnTo, usualWheels, wheelsAt, type Wheels } from './birthday-wheels'

// With 2026 as the last year, 1929 and 2027 both lie beyond the wheels.
it.each([
  ['1988-12-05', '1988-12-05'],
  ['1995-03-07 08:00:00', '1995-03-07'],
  ['2023-02-31', '2023-02-28'],
  ['1929-12-31', undefined],
  ['2027-01-01', undefined],
  ['1990-13-01', undefined],
  ['5 May', undefined],
])('opens %s at %s', (birthday, shown) => {
  const wheels = wheelsAt(birthday, 2026)
  expect(wheels && birthdayOf(wheels)).toBe(shown)
})

// Wheels count rows from 0: month 1 is February, day 30 the 31st.
it('ends a shorter month with its last day, also in leap years', () => {
  const february = (year: number) => birthdayOf(turnTo([year - 1930, 1, 30] as Wheels))
  expect([2000, 2001, 2024].map(february)).toEqual(['2000-02-29', '2001-02-28', '2024-02-29'])
  expect(birthdayOf(usualWheels())).toBe('2000-01-01')
})
