import { expect, it } from 'vitest'
import { firstMethod, offeredMethods } from './methods'
import { readLevelPrice, readProduct } from '@/subjects/orders/checkout-product'

it.each([
  [{ fulfillment_methods: ['pickup', 'delivery', 'delivery', 'toString'] }, ['device_pickup', 'local_delivery']],
  [{ express_type: 'store_verify' }, ['store_pickup', 'device_pickup']],
  [{ fulfillment_type: 'Offline' }, ['store_pickup', 'device_pickup']],
  [{}, ['express']],
])('offers the ways of %o', (record, methods) => {
  expect(offeredMethods(record)).toEqual(methods)
})

it('begins with a way that leads somewhere', () => {
  const has = { stores: false, devices: true }
  expect(firstMethod(['store_pickup', 'device_pickup'], '', has)).toBe('device_pickup')
  expect(firstMethod(['store_pickup'], 'store_pickup', has)).toBe('')
  expect(firstMethod(['digital', 'express'], 'digital', has)).toBe('digital')
  expect(firstMethod(['digital', 'express'], 'local_delivery', has)).toBe('express')
})

it('takes the level price of the server, and that of the product page only where it names none', () => {
  expect(readLevelPrice({ lp_points: '', lp_cash: '5' })).toBeUndefined()
  const givenPrice = readLevelPrice({ lp_points: '510', lp_cash: '36.9', lp_retail: '42', lp_rate: '50', lp_code: 'V3' })
  const record = { id: 1, points: 300, price: 39, price_points_payable: 400, price_cash_payable: 38 }
  expect(readProduct(record, givenPrice)).toMatchObject({ product: { points: 400, cash_price: 38 } })
  expect(readProduct({ id: 1, points: 300 }, givenPrice)).toMatchObject({
    hasLevelPrice: true,
    rate: 50,
    product: { points: 510, cash_price: 36.9, retailPrice: 42, originalPoints: 300 },
  })
  expect(readProduct(record)).toMatchObject({
    hasLevelPrice: true,
    rate: 100,
    product: { points: 400, cash_price: 38, retailPrice: 42, stock: 999 },
  })
  const withoutCash = { id: 1, price_points_payable: 800, price_retail: 12 }
  expect(readProduct(withoutCash, { ...givenPrice!, cash: 5 })).toMatchObject({ product: { points: 800, cash_price: 5 } })
  expect(readProduct(withoutCash)).toMatchObject({ product: { points: 800, cash_price: 4 } })
  expect(readProduct({ id: 1, points: 300, has_member_price: true, member_price: 250 })).toMatchObject({
    hasLevelPrice: false,
    product: { points: 250 },
  })
})
