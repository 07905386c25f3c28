/*
 * Runs raw server records through the mall's normalizers and checks either the resulting fields or
 * what a mounted component does with them. Rows of both carts become one list, which is then added
 * up. The component cases click elements found by class name and look at the emitted events, so
 * they depend on the markup and on the Chinese texts. Each case mounts its own component, and the
 * shared product record is copied before it is changed.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { brandItems, cartOf, mallItems } from './cart'
import ExchangeCartBar from './ExchangeCartBar.vue'
import ExchangeProductCard from './ExchangeProductCard.vue'
import { normalizeExchangeProduct } from './product'

// Only the fields named on the right are compared. In the egg case 49 − 25 = 24 yuan are saved by
// 200 eggs, hence 0.120 each. 85 of 100 is 8.5 tenths and rounds up to 9. A distance of 999.6 m
// already reads as 1.0 km, and a negative one is left out while the name stays. A stock of 0
// counts as an answer, so the quantity of 3 beside it is not used.
it.each([
  [{ integral_price: 80, original_integral: 100 }, { discount: '8折' }],
  [{ points: 85, market_integral: 100 }, { discount: '9折' }],
  [{ points: 0, original_integral: 100 }, { discount: '' }],
  // Of 49 yuan 25 are still paid in money: eggs save the rest.
  [{ price_points_payable: 200, price_cash_payable: 25, original_price: 49 }, { valuePerEgg: '0.120 元/枚' }],
  [{ availability: { nearest_node: { name: '小河店', distance_m: 999.6 } } }, { nodeMetaText: '小河店 1.0 公里' }],
  [{ availability: { nearest_node: { distance_m: 1000 } } }, { nodeMetaText: '1.0 公里' }],
  [{ availability: { nearest_node: { name: '小河店', distance_m: -1 } } }, { nodeMetaText: '小河店' }],
  [
    { fulfillment_methods: ['store_pickup', 'store_consume'], supply_type_text: '自取' },
    { supplyTypeText: '到店核销', fulfillmentLabel: '到店核销' },
  ],
  [
    { is_benefit: '1', goods_nature: 'onsite_service', stock: 3 },
    { kind: 'benefit', kindTag: '附近到店可兑', lowStock: true, soldOut: false },
  ],
  [{ stock: 0, quantity: 3 }, { soldOut: true }],
  [{ sample_info: { is_sample: true, volume_text: '1.5片' } }, { isSample: true, sampleVolumeUnit: '片', sampleEvidenceGrade: 'D' }],
  [
    { title: '小样', brand_id: 0, quantity: 0 },
    { name: '小样', brand: '平台', soldOut: true, stock: '已兑完', source: 'integral' },
  ],
])('reads a product from %j', (record, item) => {
  expect(normalizeExchangeProduct(record)).toMatchObject(item)
})

// The second mall row has neither variant nor product: its key ends with its index 1, and it adds
// a piece but no price. The points are 3 × 20 + 2 × 500, with the 500 sent as text.
it('adds up two carts, whose rows keep names of their own', () => {
  const mall = mallItems([
    { id: 12, sku_key: 'red', quantity: 3, product: { cash_price: 1.1, integral_price: 20 } },
    { id: 13, quantity: 1 },
  ])
  const brand = brandItems([{ cart_id: 5, product_id: 104, quantity: 2, name: '花瓶', integral_price: '500' }])
  expect([...mall, ...brand].map(({ id }) => id)).toEqual(['integral-12-red', 'integral-13-1', 'merchant-5-104'])
  expect(cartOf([...mall, ...brand])).toMatchObject({ count: 6, totalCash: 3.3, totalPoints: 1060 })
})

/** The server's own price goes before the one in the list. */
const product = {
  id: 1,
  name: '茶壶',
  integral_price: 1200,
  price: 3,
  price_points_payable: 1500,
  price_cash_payable: 0,
  stock: 5,
  favorites_count: 120,
}
/**
 * `changes` are raw server fields and pass through the normalizer; `props` go straight to the card
 * and replace the defaults.
 */
const card = (changes: object, props: object = {}) =>
  mount(ExchangeProductCard, {
    props: {
      item: normalizeExchangeProduct({ ...product, ...changes }),
      availablePoints: 1200,
      loggedIn: true,
      favoriteCount: 120,
      ...props,
    },
  })

// The 1200 eggs at hand would cover the listed price, but 1500 are payable, so 300 are missing. A
// case without an event expects the tap to emit nothing.
it.each([
  ['eggs are missing', {}, {}, '还差 300', 'earn'],
  ['eggs are enough', {}, { availablePoints: 1500 }, '去兑换', 'select'],
  ['nobody is logged in', {}, { loggedIn: false }, '登录看差额', 'login'],
  ['it costs nothing', { action: 'claim' }, { loggedIn: false }, '领取', 'select'],
  ['it is sold out', { stock: 0 }, {}, '换完了', undefined],
])('offers the next step when %s', async (_, changes, props, words, event) => {
  const shown = card(changes, props)
  const button = shown.find('.app-button')
  expect(button.text()).toBe(words)
  await button.trigger('click')
  // The wrapper may also record the native click, which is not one of the card's own events.
  expect(Object.keys(shown.emitted()).filter((name) => name !== 'click')).toEqual(event ? [event] : [])
})

// 120 favourites are shown as "99+", and the price is the payable 1,500. Goods of the kind
// `local_stock` don't fit the cart, so their card has no cart button at all.
it('keeps the taps on its small buttons from opening the product', async () => {
  const shown = card({ is_newbie_exclusive: 1, kind: 'benefit' })
  for (const words of ['新人专享', '99+', '1,500', '兑换后不退']) expect(shown.text()).toContain(words)
  await shown.find('.mark').trigger('click')
  await shown.find('.side').trigger('click')
  expect(Object.keys(shown.emitted())).toEqual(expect.arrayContaining(['favorite', 'add-cart']))
  expect(shown.emitted('select')).toBeUndefined()
  expect(card({ goods_nature: 'local_stock' }).findAll('[aria-label="放进购物车"]')).toHaveLength(0)
})

// White space is stripped, so that line breaks in the template don't matter. The comparison button
// lies in the bar, and its tap must not toggle the cart as well.
it('says what lies in the cart, and opens the comparison without it', async () => {
  const bar = mount(ExchangeCartBar, { props: { cartData: { count: 120, totalCash: 9.9, totalPoints: 1280, items: [] }, compareCount: 2 } })
  expect(bar.text().replace(/\s+/g, '')).toContain('99+购物车1,280+¥9.90对比2')
  await bar.find('.compare').trigger('click')
  expect([bar.emitted('compare')?.length, bar.emitted('toggle')]).toEqual([1, undefined])
})
