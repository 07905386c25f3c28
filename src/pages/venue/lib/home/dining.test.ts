import { expect, it } from 'vitest'
import '../texts-home'
import type { BrandHomeRecord } from '@/api/modules/brand'
import { diningHome } from './dining'

const home = (record: object) => diningHome({ brand: {}, ...record } as BrandHomeRecord)

it.each([
  [{ type: 'discount', discount_value: 8.5 }, '8.5折'],
  [{ type: 'percent', discount_value: 8 }, '8折'],
  [{ type: 'percent', discount_value: 85 }, '¥85券'],
  [{ type: 2, discount_value: 8.5 }, '8.5折'],
  [{ type: 'cash', discount_value: 10, min_amount: 50 }, '¥10券 · 满¥50可用'],
  [{ type: 'cash', discount_value: 12.5 }, '¥12.5券'],
  [{ type: 'cash', discount_value: 0, min_amount: 0 }, '立即领取'],
])('says what a coupon is worth: %o', (coupon, meta) => {
  expect(home({ coupons: [coupon] }).benefitItems[0]!.meta).toBe(meta)
})

it('takes only dishes with something for members, at 100 eggs to the yuan', () => {
  const dishes = [
    { id: 1, price: 12.5, member_price: 9.9 },
    { id: 2, price: 12.5, points: 300, member_gift: 1 },
    { id: 3, price: 8, member_price: 0, member_gift: 0 },
  ]
  expect(home({ member_dishes: dishes }).memberDishes).toMatchObject([
    { id: 1, eggs: 1250, memberEggs: 990 },
    { id: 2, eggs: 300, memberEggs: 0, isGift: true },
  ])
})

it('follows the order that the brand has chosen, and leaves out what it hides', () => {
  const brand = { module_order: ['signature_dishes', 'constructor', 'coupons'], module_visible: { member_dishes: 0, coupons: 1 } }
  expect(home({ brand }).modules).toEqual(['signature_dishes', 'benefits', 'redeem_products', 'group_meals', 'products'])
  expect(home({ brand: { module_order: 'x', module_visible: [] } }).modules).toHaveLength(6)
})
