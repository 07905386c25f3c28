import { expect, it } from 'vitest'
import { interestOf } from './rental'

it.each([
  [1000, 7, 35],
  [100, 7, 3],
  [1000, 90, 180],
  [1000, 10, 50],
])('%i eggs for %i days bring %i', (amount, days, interest) => expect(interestOf(amount, days)).toBe(interest))
