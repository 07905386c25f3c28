import { expect, it } from 'vitest'
import { priceCheckout, type PriceInput, type PricedProduct } from './pricing'

type Given = Partial<Omit<PriceInput, 'product'>> & Partial<PricedProduct>
function price(input: Given) {
  const product = {
    points: 0,
    originalPoints: 0,
    cash_price: 0,
    retailPrice: 0,
    pointsDeductCash: 0,
    maxExchangeRatio: 0,
    weight: 0,
    shippingEnabled: 0,
    shippingFreeThreshold: 0,
    shippingFeeBase: 0,
    ...input,
  }
  return priceCheckout({
    product,
    quantity: 1,
    rate: 100,
    balance: 600,
    hasLevelPrice: false,
    mode: 'topup',
    isMerchant: false,
    method: 'express',
    ...input,
  })
}

it.each<[string, Given, object]>([
  [
    'eggs beside money',
    { points: 500, cash_price: 5, quantity: 2 },
    {
      eggsNeeded: 1000,
      gap: 400,
      coverage: 60,
      options: [
        { mode: 'topup', eggs: 600, cash: 14 },
        { mode: 'cash', eggs: 0, cash: 20 },
      ],
    },
  ],
  [
    'a limited share of eggs',
    { points: 500, cash_price: 5, quantity: 2, maxExchangeRatio: 0.5 },
    {
      options: [
        { mode: 'topup', eggs: 500, cash: 10 },
        { mode: 'cash', eggs: 0, cash: 15 },
      ],
    },
  ],
  [
    'eggs alone',
    { points: 300, balance: 100, mode: 'standard' },
    { gap: 200, total: 0, options: [{ mode: 'standard', eggs: 300, cash: 0 }] },
  ],
  [
    'eggs that take money off',
    { points: 1000, cash_price: 20, pointsDeductCash: 1, balance: 500 },
    { cashPayable: 15, deduction: 5, options: [{ cash: 15 }, { mode: 'cash', cash: 20 }] },
  ],
  [
    'a price of the level, for two',
    {
      points: 510,
      cash_price: 36.9,
      retailPrice: 42,
      hasLevelPrice: true,
      quantity: 2,
      balance: 5000,
      mode: 'standard',
      coupon: { discount_value: 10 },
    },
    { eggsUsed: 1020, cashPayable: 63.8, discount: 10, options: [{ mode: 'standard' }, { mode: 'cash', cash: 74 }] },
  ],
  [
    'a coupon worth more than the thing',
    { points: 10, cash_price: 20, mode: 'standard', coupon: { discount_value: 30 } },
    { discount: 20, cashPayable: 0 },
  ],
  [
    'a coupon that takes nothing off this order',
    { points: 10, cash_price: 20, mode: 'standard', coupon: { discount_preview: 0, discount_value: 30 } },
    { discount: 0, cashPayable: 20 },
  ],
])('prices %s', (_, input, expected) => {
  expect(price(input)).toMatchObject(expected)
})

const template = { id: 1, carrier_name: '', base_fee: 6, base_weight_kg: 1, extra_unit_kg: 0.5, extra_fee: 2, free_threshold: 99 }
it.each<[number, Given]>([
  [12, { isMerchant: true, cash_price: 20, weight: 0.8, quantity: 3, template }],
  [12, { isMerchant: true, cash_price: 20, weight: 1.3, template: { ...template, extra_unit_kg: 0.1 } }],
  [0, { isMerchant: true, cash_price: 120, template }],
  [6, { isMerchant: true, cash_price: 10, template: { ...template, base_weight_kg: 0 } }],
  [0, { isMerchant: true, cash_price: 10, template, method: 'store_pickup' }],
  [8, { cash_price: 30, shippingEnabled: 1, shippingFreeThreshold: 50, shippingFeeBase: 8 }],
  [0, { cash_price: 50, shippingEnabled: 1, shippingFreeThreshold: 50, shippingFeeBase: 8 }],
  [0, { points: 50, mode: 'standard', shippingEnabled: 1, shippingFreeThreshold: 50, shippingFeeBase: 8 }],
])('asks %i yuan for the parcel', (fee, input) => {
  expect(price(input).shipping).toBe(fee)
})
