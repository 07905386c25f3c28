import { beforeEach, expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { REFUSED } from '@/api/codes'
import { normalizeExchangeProduct } from '@/components/exchange/product'
import { saveSession } from '@/utils/auth'
import { useCart } from './useCart'

vi.mock('@/utils/route-guard/registered-pages', () => ({ isRegisteredPage: () => true }))

const MALL = {
  items: [
    { id: 12, quantity: 1, product: { id: 3, integral_price: 100 } },
    { id: 13, quantity: 2, product: { id: 4, integral_price: 50 } },
  ],
}
const BRAND = { list: [{ cart_id: 5, product_id: 104, quantity: 1, integral_price: 500, cash_price: 49 }] }
const hooks = {
  context: () => ({}),
  openProduct: vi.fn(),
  onOrdered: vi.fn(),
  later: (_: number, step: () => unknown) => step(),
  leave: (way: () => unknown) => way(),
}
const toasts = () => platform.calls('showToast').map(({ title }) => title)
const sent = () => platform.requests.filter(({ method }) => method !== 'GET').map(({ method, path, data }) => [`${method} ${path}`, data])

beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  saveSession('token', { id: 1 })
  platform.api({ 'GET /exchanges/cart': MALL, 'GET /exchanges/brand-cart': BRAND })
})

it('keeps the rows of a cart that does not answer, and none of a member who has left', async () => {
  const cart = useCart(hooks)
  await cart.loadCart()
  expect(cart.cart.value).toMatchObject({ count: 4, totalPoints: 700, totalCash: 49 })

  platform.api({ 'GET /exchanges/cart': { items: [] }, 'GET /exchanges/brand-cart': fail(500, '', 500) })
  await cart.loadCart()
  expect(cart.cart.value.items.map(({ id }) => id)).toEqual(['merchant-5-104'])

  saveSession('', {})
  await cart.loadCart()
  expect(cart.cart.value.count).toBe(0)
})

it('adds a product once, to the cart of its source', async () => {
  const cart = useCart(hooks)
  platform.api({ 'POST /exchanges/cart': { count: 1 }, 'POST /exchanges/brand-cart': { count: 2 } })
  const product = normalizeExchangeProduct({ id: 3 })
  await Promise.all([
    cart.addProductToCart(product),
    cart.addProductToCart(product),
    cart.addProductToCart(normalizeExchangeProduct({ id: 9, source: 'merchant', merchant_product_id: 104 })),
  ])
  expect(sent()).toEqual([
    ['POST /exchanges/cart', { product_id: 3, quantity: 1 }],
    ['POST /exchanges/brand-cart', { product_id: 104, quantity: 1 }],
  ])

  platform.api({ 'POST /exchanges/cart': fail(REFUSED.choiceMissing, '请选择规格') })
  await cart.addProductToCart(product)
  expect([toasts().at(-1), hooks.openProduct.mock.calls]).toEqual(['请选择规格', [[product]]])
})

it('tells by the cart what came of an addition that nothing was answered to', async () => {
  const cart = useCart(hooks)
  const product = normalizeExchangeProduct({ id: 3 })
  platform.api({ 'POST /exchanges/cart': () => null })
  await cart.loadCart()
  await cart.addProductToCart(product)
  platform.api({ 'GET /exchanges/cart': { items: [...MALL.items, { id: 14, quantity: 1 }] } })
  await cart.addProductToCart(product)
  expect(toasts()).toEqual(['没有放进购物车，再试一次', expect.not.stringContaining('没有')])

  const lose = () => {
    throw { errMsg: 'request:fail' }
  }
  platform.api({ 'GET /exchanges/cart': { items: [...MALL.items, { id: 14, quantity: 2 }] }, 'POST /exchanges/cart': lose })
  await cart.addProductToCart(product)
  expect(toasts().at(-1)).not.toContain('没有')
  // Nobody knows: whoever is told to try again may buy two.
  platform.api({ 'GET /exchanges/cart': lose })
  await cart.addProductToCart(product)
  expect(toasts().at(-1)).toContain('先看看')
})

it('counts quick taps at once, sends the newest number after the first, and orders only then', async () => {
  let pieces = 1
  platform.api({
    'GET /exchanges/cart': () => ({ items: [{ id: 12, quantity: pieces, product: { id: 3, integral_price: 100 } }] }),
    'GET /exchanges/brand-cart': { list: [] },
    'PUT /exchanges/cart/12': ({ data }: { data: { quantity: number } }) =>
      data.quantity > 6 ? fail(REFUSED.soldOut, '库存不足') : { quantity: (pieces = data.quantity) },
    'POST /exchanges/orders': { orders: [{ id: 1 }] },
  })
  const cart = useCart(hooks)
  await cart.loadCart()
  const tap = () => cart.changeCartQuantity(cart.cart.value.items[0]!, 1)
  const taps = [tap(), tap(), tap(), tap(), tap()]
  expect([cart.cart.value.count, cart.cart.value.totalPoints]).toEqual([6, 600])
  await cart.checkoutCart()
  await Promise.all(taps)
  expect(sent()).toMatchObject([
    ['PUT /exchanges/cart/12', { quantity: 2 }],
    ['PUT /exchanges/cart/12', { quantity: 6 }],
    ['POST /exchanges/orders', { use_points: 600 }],
  ])

  // The member is told that there are fewer, and orders them only after that.
  const refused = tap()
  await cart.checkoutCart()
  await refused
  expect([toasts().at(-1), cart.cart.value.count, cart.isBusy.value]).toEqual(['库存不足', 6, false])
  expect(sent().at(-1)).toEqual(['PUT /exchanges/cart/12', { quantity: 7 }])
})

it('takes a row out instead of leaving none of it', async () => {
  const cart = useCart(hooks)
  platform.api({ 'DELETE /exchanges/cart/12': {}, 'PUT /exchanges/cart/13': {}, 'DELETE /exchanges/brand-cart/5': {} })
  await cart.loadCart()
  const [one, two, brand] = cart.cart.value.items
  for (const item of [one!, two!, brand!]) await cart.changeCartQuantity(item, -1)
  expect(sent().map(([call]) => call)).toEqual(['DELETE /exchanges/cart/12', 'PUT /exchanges/cart/13', 'DELETE /exchanges/brand-cart/5'])
})

it("orders the mall's products, and leaves those of brand shops to their own cart", async () => {
  const cart = useCart(hooks)
  await cart.checkoutCart()
  expect(toasts()).toEqual(['先放点东西进购物车'])

  await cart.loadCart()
  await cart.checkoutCart()
  expect([sent(), platform.pages.at(-1)!.route]).toEqual([[], 'pages/exchange/brand-cart'])

  platform.api({ 'GET /exchanges/brand-cart': { list: [] }, 'POST /exchanges/orders': fail(REFUSED.eggsShort, '金蛋余额不足') })
  await cart.loadCart()
  await cart.checkoutCart()
  expect([toasts().at(-1), cart.cart.value.count, hooks.onOrdered.mock.calls.length]).toEqual(['没有下单：金蛋余额不足', 3, 1])

  platform.api({ 'POST /exchanges/orders': fail(REFUSED.addressMissing, '请先添加收货地址') })
  await cart.checkoutCart()
  expect(platform.pages.at(-1)!.route).toBe('pages/user/address-select')

  platform.api({ 'POST /exchanges/orders': { orders: [{ id: 1 }] } })
  await Promise.all([cart.checkoutCart(), cart.checkoutCart()])
  expect(sent().slice(2)).toEqual([
    [
      'POST /exchanges/orders',
      {
        cart_ids: '12,13',
        use_points: 200,
        cash_amount: 0,
        payment_method: 'wechat',
        product_source: 'integral',
        idempotency_key: expect.any(String),
      },
    ],
  ])
  expect([toasts().at(-1), hooks.onOrdered.mock.calls.length, platform.pages.at(-1)!.route]).toEqual([
    '下单成功',
    3,
    'pages/exchange/exchange-records',
  ])
})

it.each([
  [null, { items: [] }, '下单成功'],
  [null, MALL, '没有下单成功'],
  [{ order_id: 5, message: 'ok' }, MALL, '下单成功'],
  [{ message: '库存不足' }, MALL, '库存不足'],
])('takes %j for an order by its number, else by what is left in the cart', async (answer, cartAfter, words) => {
  const cart = useCart(hooks)
  platform.api({ 'GET /exchanges/brand-cart': { list: [] } })
  await cart.loadCart()
  platform.api({ 'POST /exchanges/orders': () => answer, 'GET /exchanges/cart': cartAfter })
  await cart.checkoutCart()
  expect(toasts().at(-1)).toBe(words)
})
