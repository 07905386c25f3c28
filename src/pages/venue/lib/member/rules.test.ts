import { expect, it } from 'vitest'
import { currentLevel, discountTenths, memberEggPrice, nextLevel } from './rules'

const levels = [1, 2, 5].map((level_value) => ({
  level_value,
  level_name: '',
  min_growth: 0,
  max_growth: 0,
  discount_rate: 1,
  integral_rate: 1,
}))

it('puts a member of an unknown level on the first step', () => {
  expect([currentLevel(levels, 9), currentLevel(levels, '5'), currentLevel([], 1)]).toEqual([levels[0], levels[2], undefined])
  expect([nextLevel(levels, levels[1]), nextLevel(levels, levels[2]), nextLevel([], undefined)]).toEqual([levels[2], undefined, undefined])
})

it.each([
  [{ has_member_price: 1, member_price: 80, member_price_rate: 0.5 }, 80],
  [{ is_member: 1, member_price_rate: 0.5 }, 0],
  [{ member_price_rate: 0.5 }, 50],
  [{ member_price_rate: 0.001 }, 1],
  [{ member_price_rate: 1 }, 0],
])('reads the price for members from %j', (product, eggs) => expect(memberEggPrice(product, 100)).toBe(eggs))

it('writes a discount as shops do', () =>
  expect([0.85, 0.9, 1, 0].map((discount_rate) => discountTenths({ discount_rate }))).toEqual([8.5, 9, 0, 0]))
