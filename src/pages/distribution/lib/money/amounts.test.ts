/*
 * Pins how sums and counts are written, with zero, nothing and text among them.
 */
import { expect, it } from 'vitest'
import { promoCount, sumText } from './amounts'

it('writes sums and counts as distributors see them', () => {
  expect([0, undefined, 1234.567, '12.5'].map(sumText)).toEqual(['¥0.00', '–', '¥1,234.57', '¥12.5'])
  // 9999 gives "10.0k": the unit is chosen before rounding.
  expect([999, 1000, 9999, 10_000, 12_000].map(promoCount)).toEqual(['999', '1.0k', '10.0k', '1.0w', '1.2w'])
})
