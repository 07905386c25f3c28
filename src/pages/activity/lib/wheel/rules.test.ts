import { expect, it } from 'vitest'
import type { LuckyWheelPrize } from '@/api/modules/lucky-wheel'
import { drawnSlice, turnedTo } from './rules'

const prizes = (...types: string[]) => types.map((type, i) => ({ id: i + 11, name: type, type }) as LuckyWheelPrize)
const eight = prizes('integral', 'coupon', 'thanks', 'integral', 'physical', 'free_try', 'integral', 'coupon')

it.each([
  ['beyond the last slice', { prize_index: 10 }, eight, 2],
  ['the first slice', { prize_index: 0, prize_id: 14 }, eight, 0],
  ['by the prize', { prize_id: 14, id: 11 }, eight, 3],
  ['an unknown prize', { prize_id: 99 }, eight, 4],
  ['nothing said', {}, eight, 2],
  ['nothing said, and no thanks', {}, prizes('integral', 'coupon'), 1],
  ['an empty wheel', { prize_id: 3 }, [], 0],
])('stops at the slice that was drawn: %s', (_, answer, wheel, slice) => {
  expect(drawnSlice(answer, wheel, () => 0.5)).toBe(slice)
})

it('turns on from where it stands, and stops at the middle of a slice', () => {
  expect(turnedTo(0, 1, 4)).toBe(2025)
  expect(turnedTo(2025, 1, 4)).toBe(3825)
  expect(turnedTo(90, 0, 0)).toBe(90)
})
