import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { REFUSED } from '@/api/codes'
import { saveSession } from '@/utils/auth'
import { useBrandCart } from './useBrandCart'

const row = (cart_id: number, merchant_id?: number, more = {}) => ({
  cart_id,
  product_id: cart_id + 100,
  name: '小杯',
  quantity: 2,
  stock: 3,
  integral_price: 400,
  cash_price: 29,
  price_points_payable: 500,
  price_cash_payable: 28.1,
  merchant_id,
  ...more,
})
const ADDRESS = {
  id: 7,
  name: '林小满',
  phone: '13800000001',
  province: '浙江省',
  city: '杭州市',
  district: '拱墅区',
  detail: '小河路 88 号',
}
const toasts = () => platform.calls('showToast').map(({ title }) => title)
const sent = () => platform.requests.filter(({ method }) => method !== 'GET').map(({ method, path, data }) => [`${method} ${path}`, data])
const page = () => platform.pages.at(-1)?.$page?.fullPath

beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  saveSession('token', { id: 1 })
  platform.api({ 'GET /exchanges/brand-cart': { list: [row(1, 4), row(2, 4), row(3)] }, 'GET /user/addresses/default': ADDRESS })
})

it('keeps rows, ticks and the chosen address over reloads', async () => {
  const cart = useBrandCart()
  await cart.open()
  cart.rows.toggle(cart.rows.items.value[0]!)
  expect([cart.rows.count.value, cart.rows.points.value, cart.rows.cash.value, cart.address.value.fullAddress]).toEqual([
    2,
    1000,
    56.2,
    '浙江省杭州市拱墅区小河路 88 号',
  ])

  cart.picker.open()
  uni.$emit('address-selected', { ...ADDRESS, id: 8, name: '老周' })
  platform.api({ 'GET /exchanges/brand-cart': { list: [row(1, 4), row(4, 4)] }, 'GET /user/addresses/default': ADDRESS })
  await cart.open()
  expect([cart.rows.items.value.map(cart.rows.isChosen), cart.rows.count.value, cart.address.value.receiver]).toEqual([
    [false, true],
    2,
    '老周',
  ])

  platform.api({ 'GET /exchanges/brand-cart': fail(500, '', 500) })
  await cart.open()
  expect(cart.rows.items.value).toHaveLength(2)

  platform.api({ 'GET /exchanges/brand-cart': fail(500, '', 500), 'DELETE /exchanges/brand-cart/4': {} })
  await cart.rows.remove(cart.rows.items.value[1]!)
  expect([cart.rows.items.value.map(({ cart_id }) => cart_id), cart.rows.count.value]).toEqual([[1], 0])
})

it('sends things where the page before was told to', async () => {
  platform.api({ 'GET /user/addresses/8': { ...ADDRESS, id: 8, name: '老周' } })
  const { model: cart } = await openModel(useBrandCart, { address_id: '8' })
  await cart.open()
  expect(cart.address.value.receiver).toBe('老周')
})

it('changes one row by one piece at a time, between one and the stock', async () => {
  platform.api({
    'GET /exchanges/brand-cart': {
      list: [row(1), row(2, 4, { quantity: 1 }), row(3, 4, { stock: 0 }), row(4, 4, { stock: undefined })],
    },
    'PUT /exchanges/brand-cart/1': {},
  })
  const cart = useBrandCart()
  await cart.rows.open()
  const [first, single, gone, untold] = cart.rows.items.value
  await Promise.all([cart.rows.change(first!, 1), cart.rows.change(first!, 1)])
  await cart.rows.change(cart.rows.items.value[0]!, 1)
  await cart.rows.change(single!, -1)
  await cart.rows.change(gone!, 1)
  // It may well be there.
  expect(untold!.stock).toBeUndefined()
  expect([sent(), cart.rows.items.value[0]!.quantity, toasts()]).toEqual([
    [['PUT /exchanges/brand-cart/1', { quantity: 3 }]],
    3,
    ['只剩 3 件', '暂时没有货'],
  ])
})

it('ticks only what was tapped in another shop, and keeps the ticks of the first one', async () => {
  platform.api({ 'GET /exchanges/brand-cart': { list: [row(1, 4), row(2, 4), row(3, 5), row(4, 5)] } })
  const { rows } = useBrandCart()
  await rows.open()
  const ticked = () => rows.chosen.value.map(({ cart_id }) => cart_id)
  const [first, , third, fourth] = rows.items.value
  const seen = [third!, fourth!, first!, third!].map((item) => {
    rows.toggle(item)
    return ticked()
  })
  expect(seen).toEqual([[3], [3, 4], [1, 2], [3, 4]])
})

it('sends one thing to the checkout, and several of one shop to be paid for together, once', async () => {
  vi.useFakeTimers()
  platform.api({
    'GET /exchanges/brand-cart': { list: [row(1, 4, { sku_name: '白 / 100%', sku_key: '1-2' }), row(2, 4), row(3)] },
    'POST /exchanges/brand-orders/batch': { order_id: 90 },
  })
  const cart = useBrandCart()
  await cart.rows.open()
  const [first, second, third] = cart.rows.items.value
  await cart.checkout()
  expect(toasts()).toEqual(['请先选择收货地址'])
  uni.$emit('address-selected', ADDRESS)
  // A tick in another shop leaves the first one's things for later.
  cart.rows.toggle(third!)
  expect(cart.rows.chosen.value.map(({ cart_id }) => cart_id)).toEqual([3])
  cart.rows.toggle(first!)
  void cart.checkout()
  await vi.advanceTimersByTimeAsync(600)
  void cart.checkout()
  await vi.advanceTimersByTimeAsync(1100)
  expect(sent()).toEqual([
    [
      'POST /exchanges/brand-orders/batch',
      {
        items: [
          { product_id: 101, quantity: 2, sku_name: '白 / 100%', sku_key: '1-2' },
          { product_id: 102, quantity: 2, sku_name: '', sku_key: '' },
        ],
        cart_ids: '1,2',
        use_points: 2000,
        cash_amount: 112.4,
        receiver_name: '林小满',
        receiver_phone: '13800000001',
        receiver_address: '浙江省杭州市拱墅区小河路 88 号',
        payment_method: 'wechat',
        idempotency_key: expect.any(String),
      },
    ],
  ])
  expect([page(), cart.isSubmitting.value]).toEqual(['/pages/trade/payment/confirm?order_id=90&order_type=merchant', false])
  expect(cart.rows.items.value).toEqual([third])
  await cart.rows.open()

  cart.rows.toggle(second!)
  await cart.checkout()
  expect(page()).toBe(
    `/pages/trade/order/confirm?productId=101&qty=2&source=merchant&sku_name=${encodeURIComponent('白 / 100%')}&sku_key=1-2&address_id=7`,
  )
  cart.rows.toggle(first!)
  await cart.checkout()
  expect(toasts().at(-1)).toBe('请选择商品')
  vi.useRealTimers()
})

it('says why nothing was ordered, and lets the member try again', async () => {
  platform.api({
    'GET /exchanges/brand-cart': { list: [row(1, 4), row(2, 4)] },
    'GET /user/addresses/default': ADDRESS,
    'POST /exchanges/brand-orders/batch': { message: '这家店今天休息' },
  })
  const cart = useBrandCart()
  await cart.open()
  await cart.checkout()
  expect([toasts().at(-1), cart.isSubmitting.value]).toEqual(['这家店今天休息', false])

  // Nor is another number ordered than the member saw.
  const orders = sent().length
  platform.api({ 'PUT /exchanges/brand-cart/1': fail(50003, '只剩 2 件') })
  void cart.rows.change(cart.rows.items.value[0]!, 1)
  await cart.checkout()
  expect([toasts().at(-1), sent().slice(orders)]).toEqual(['只剩 2 件', [['PUT /exchanges/brand-cart/1', { quantity: 3 }]]])
})

it('asks once more for an order whose answer got lost, though its things have left the cart', async () => {
  vi.useFakeTimers()
  const cart = useBrandCart()
  await cart.open()
  platform.api({ 'GET /exchanges/brand-cart': { list: [row(3)] }, 'POST /exchanges/brand-orders/batch': fail(504, '', 504) })
  await cart.checkout()
  await vi.advanceTimersByTimeAsync(1000)
  expect(cart.rows.chosen.value.map(({ cart_id }) => cart_id)).toEqual([1, 2])
  platform.api({ 'POST /exchanges/brand-orders/batch': { order_id: 90 } })
  void cart.checkout()
  await vi.advanceTimersByTimeAsync(1700)
  const [first, second] = sent()
  expect([second, page()]).toEqual([first, '/pages/trade/payment/confirm?order_id=90&order_type=merchant'])
  expect(cart.rows.items.value.map(({ cart_id }) => cart_id)).toEqual([3])
  vi.useRealTimers()
})

it('shows what truly lies in the cart once an order for other things than the lost one was refused', async () => {
  platform.api({ 'GET /exchanges/brand-cart': { list: [row(1), row(2), row(3)] } })
  const cart = useBrandCart()
  await cart.open()
  platform.api({ 'GET /exchanges/brand-cart': { list: [row(4)] }, 'POST /exchanges/brand-orders/batch': fail(504, '', 504) })
  await cart.checkout()
  await flushPromises()
  cart.rows.toggle(cart.rows.items.value[0]!)
  platform.api({ 'POST /exchanges/brand-orders/batch': fail(REFUSED.notNow, '购物车已变化，请刷新后再试') })
  await cart.checkout()
  await flushPromises()
  expect(cart.rows.items.value.map(({ cart_id }) => cart_id)).toEqual([4])
})
