import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { ref } from 'vue'
import PriceLevelTag from '@/components/common/PriceLevelTag.vue'
import { useUserStore } from '@/stores/user'
import { computeLevelPrice, useLevelPrice } from './useLevelPrice'

const mixed = { integral_price: 300, cash_price: '7.00' }

it.each([
  [
    'a price of our own',
    mixed,
    {},
    { source: 'local', retailText: '¥10.00', points: 500, cashText: '5.00', ratioText: '50%', levelCode: 'V1' },
  ],
  ['eggs only', { integral_price: 300 }, {}, { source: 'fallback', hasLevelPrice: false, points: 300, cash: 0, levelText: '' }],
  ['eggs only, with no worth named', { integral_price: 300, price_retail: '0.00' }, {}, { source: 'fallback', points: 300, cash: 0 }],
  ['eggs set by the server', { price_points_payable: 800, price_retail: 12 }, {}, { source: 'backend', points: 800, cash: 4 }],
  ['a dear thing', { price_points_payable: '1,000', price_cash_payable: '1,299.00' }, {}, { points: 1000, cash: 1299 }],
  [
    'an order',
    { price_points_payable: 680, price_cash_payable: 9.9 },
    { points: 680, cash: 9.9 },
    { source: 'backend', points: 680, cash: 9.9, retail: 16.7 },
  ],
  ['a ratio that adds to the usual share', mixed, { levelRatio: 1.2 }, { ratioPercent: 70, points: 700, cash: 3 }],
  ['a ratio that replaces it', { ...mixed, base_ratio: 0.3 }, { levelRatio: 0.6, levelCode: 'V3' }, { ratioPercent: 60, levelText: 'V3' }],
  [
    'the ratio of the product',
    { ...mixed, price_deduct_ratio: 0.8, price_level_code: 'V4' },
    { levelNum: 4 },
    { ratioPercent: 80, levelCode: 'V4', points: 800, cash: 2 },
  ],
  ['nothing', undefined, undefined, { source: 'fallback', points: 0, cashText: '0.00', retailText: '' }],
])('knows the price of %s', (_, product, options, price) => {
  expect(computeLevelPrice(product, options)).toMatchObject(price)
})

it('follows the member and the product', () => {
  const product = ref<object>({ price: 10 })
  const { points, levelText } = useLevelPrice(product, { cash: () => undefined })
  expect([points.value, levelText.value]).toEqual([500, 'V1'])
  useUserStore().$patch({ userInfo: { user_level: 4, level_info: { level: 4, exchange_ratio: 0.6 } } as never })
  expect([points.value, levelText.value]).toEqual([600, 'V4'])
  product.value = { price: 20 }
  expect(points.value).toBe(1200)
  // The store holds a 1 where the server names the level in another field alone.
  for (const named of [{ level_code: 'V3' }, { level_info: { level: 3 } }]) {
    useUserStore().$patch({ userInfo: { user_level: 1, level_code: '', level_info: { level: 0 }, ...named } as never })
    expect(levelText.value).toBe('V3')
  }
})

it('names the level only when asked to, and only where it changes the price', () => {
  const chipOf = (props: object) => mount(PriceLevelTag, { props }).find('.chip')
  expect(chipOf({ product: mixed, levelCode: 'V3', showLevel: true }).text()).toBe('V3 · 50%')
  expect(chipOf({ product: mixed }).exists()).toBe(false)
  expect(chipOf({ product: { integral_price: 300 }, showLevel: true }).exists()).toBe(false)
})
