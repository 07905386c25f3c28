import { beforeEach, expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { REFUSED } from '@/api/codes'
import { saveSession } from '@/utils/auth'
import { useCheckout } from './useCheckout'

const BEANS = {
  id: 101,
  name: '咖啡豆',
  points: 300,
  price: 39,
  price_points_payable: 510,
  price_cash_payable: 36.9,
  price_retail: 42,
  stock: 5,
  shipping_templates: [{ id: 3, base_fee: 6, free_threshold: 99 }],
}
const HOME = { id: 7, name: '林小满', phone: '13800000001', full_address: '小河路 88 号' }
const orders = () => platform.requests.filter(({ method }) => method === 'POST').map(({ path, data }) => [path, data])
const toasts = () => platform.calls('showToast').map(({ title }) => title)

async function open(query: Record<string, string>, answers: object) {
  const addresses = { 'GET /user/addresses/default': HOME, 'GET /user/addresses/7': HOME }
  platform.api({ 'GET /integral/account': { available_integral: 600 }, ...addresses, ...answers })
  const checkout = useCheckout()
  checkout.open(query)
  await vi.advanceTimersByTimeAsync(100)
  return checkout
}

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.useFakeTimers()
  return () => vi.useRealTimers()
})

it('orders what was chosen, for the price that it shows, and once', async () => {
  const checkout = await open(
    { productId: '101', source: 'merchant', sku_key: '101-2', address_id: '9', coupon_id: '4' },
    {
      'GET /exchanges/brand-product-detail/101': BEANS,
      'GET /user/addresses/9': fail(404, '', 404),
      'GET /exchanges/available-coupons': { list: [{ id: 4, name: '减十元', discount_preview: 10 }] },
      'POST /exchanges/brand-orders': { id: 21 },
    },
  )
  expect([checkout.mode.value, checkout.bill.value!.total]).toEqual(['standard', 32.9])

  // Two need more eggs than there are.
  checkout.goods.quantity.value = 2
  await vi.advanceTimersByTimeAsync(100)
  expect([checkout.mode.value, checkout.bill.value!.total]).toEqual(['topup', 74])
  void checkout.submit()
  void checkout.submit()
  await vi.advanceTimersByTimeAsync(1000)
  expect(orders()).toEqual([
    [
      expect.stringContaining('/exchanges/brand-orders'),
      expect.objectContaining({
        product_id: 101,
        quantity: 2,
        sku_key: '101-2',
        coupon_id: 4,
        payment_mode: 'topup',
        use_points: 600,
        cash_amount: 74,
        address_id: 7,
        receiver_address: '小河路 88 号',
        shipping_template_id: 3,
        scene: 'checkout',
      }),
    ],
  ])
  expect(platform.calls('redirectTo').map(({ url }) => url)).toEqual(['/pages/trade/payment/confirm?order_id=21&order_type=merchant'])
})

it.each([
  ['an address', {}, { 'GET /user/addresses/default': {} }, '先选一个收货地址'],
  [
    'an address that the server refuses to know',
    { stock: -1 },
    { 'GET /user/addresses/default': fail(REFUSED.addressMissing, '还没有地址') },
    '先选一个收货地址',
  ],
  ['a parcel service', { shipping_templates: [] }, {}, '请选择快递方式'],
  ['a shop', { fulfillment_methods: ['store_consume'], store_pickup: { locations: [{ id: 0 }] } }, {}, '请选择消费门店'],
  [
    'an open shop',
    { fulfillment_methods: ['store_consume'], store_pickup: { locations: [{ id: 2, business_hours: '暂停营业' }] } },
    {},
    '门店暂停营业，过些时候再来',
  ],
  ['the piece itself', {}, { 'POST /exchanges/brand-orders': fail(REFUSED.soldOut, '库存不足') }, '库存不足'],
])('says that %s is missing, and can be tried again', async (_, more, answers, words) => {
  const checkout = await open(
    { productId: '101', source: 'merchant' },
    { 'GET /exchanges/brand-product-detail/101': { ...BEANS, ...more }, ...answers },
  )
  void checkout.submit()
  await vi.advanceTimersByTimeAsync(200)
  expect([toasts().at(-1), checkout.isSubmitting.value, platform.calls('redirectTo')]).toEqual([words, false, []])
})

it('shows which shop has closed since the page was opened, and leaves what was chosen', async () => {
  let hours = '10:00-22:00'
  const checkout = await open(
    { productId: '101' },
    {
      'GET /exchanges/products/101': () => ({
        ...BEANS,
        fulfillment_methods: ['express', 'store_pickup'],
        store_pickup: { locations: [{ id: 2, business_hours: hours }, { id: 3 }] },
      }),
      'POST /exchanges/orders': fail(REFUSED.notNow, '门店暂停营业'),
    },
  )
  const { method, stores, storeId, chooseMethod } = checkout.delivery
  chooseMethod('store_pickup')
  hours = '暂停营业'
  void checkout.submit()
  await vi.advanceTimersByTimeAsync(200)
  expect([method.value, storeId.value, stores.value.map(({ paused }) => paused)]).toEqual(['store_pickup', 2, ['暂停营业', '']])
})

it.each([
  ['lets the server judge the eggs of a member that could not be read', 'token', { eggsUsed: 510, gap: 0, total: 42.9 }],
  ['offers nothing to a visitor', '', undefined],
])('%s', async (_, token, bill) => {
  if (token) saveSession(token, { id: 8 })
  const checkout = await open(
    { productId: '101', source: 'merchant' },
    { 'GET /exchanges/brand-product-detail/101': BEANS, 'GET /integral/account': fail(404, '', 404) },
  )
  expect([checkout.isLoading.value, checkout.balance.value]).toEqual([false, undefined])
  if (bill) expect(checkout.bill.value).toMatchObject(bill)
  else expect(checkout.bill.value).toBeUndefined()
})

it('waits only so long for the eggs and the address, which count when they come', async () => {
  let come!: (eggs: object) => void
  const checkout = await open(
    { productId: '101', source: 'merchant' },
    {
      'GET /exchanges/brand-product-detail/101': BEANS,
      'GET /integral/account': () => new Promise<object>((resolve) => (come = resolve)),
      'GET /user/addresses/default': () => new Promise(() => {}),
    },
  )
  await vi.advanceTimersByTimeAsync(5000)
  expect([checkout.isLoading.value, checkout.bill.value?.eggsUsed]).toEqual([false, 510])
  come({ available_integral: 90 })
  await vi.advanceTimersByTimeAsync(100)
  expect([checkout.balance.value, checkout.mode.value]).toEqual([90, 'topup'])
})

it('sends the parcel where the member chose, whatever comes late or not at all', async () => {
  const away = { ...HOME, id: 9, full_address: '河对岸 1 号' }
  let come!: (address: object) => void
  const checkout = await open(
    { productId: '101', source: 'merchant' },
    {
      'GET /exchanges/brand-product-detail/101': BEANS,
      'GET /user/addresses/default': () => new Promise<object>((resolve) => (come = resolve)),
      'GET /user/addresses/9': fail(500, '', 500),
      'GET /user/addresses': fail(500, '', 500),
    },
  )
  checkout.delivery.picker.open()
  uni.$emit('address-selected', away)
  come(HOME)
  await vi.advanceTimersByTimeAsync(100)
  expect(checkout.delivery.address.value.id).toBe(9)
  platform.api({ 'GET /user/addresses/default': HOME })
  void checkout.load()
  await vi.advanceTimersByTimeAsync(5000)
  expect(checkout.delivery.address.value.id).toBe(9)
})

it('takes the coupon off when it no longer fits, says so, and brings it back', async () => {
  const checkout = await open(
    { productId: '101', source: 'merchant', qty: '2', coupon_id: '4' },
    {
      'GET /exchanges/brand-product-detail/101': BEANS,
      'GET /exchanges/available-coupons': ({ data }: { data: { amount: number } }) => ({
        list: Number(data.amount) > 50 ? [{ id: 4, discount_preview: 10 }] : [],
      }),
    },
  )
  const seen: [number, number][] = []
  for (const quantity of [2, 1, 2]) {
    checkout.goods.quantity.value = quantity
    await vi.advanceTimersByTimeAsync(100)
    seen.push([checkout.couponId.value, toasts().length])
  }
  expect(seen).toEqual([
    [4, 0],
    [0, 1],
    [4, 1],
  ])
})

it('reckons what a discount takes off, of a coupon that the page before named by the number of its own', async () => {
  const checkout = await open(
    { productId: '101', source: 'merchant', coupon_id: '77' },
    {
      'GET /exchanges/brand-product-detail/101': BEANS,
      'GET /exchanges/available-coupons': { list: [{ id: 4, issue_id: 77, type: 'discount', discount_value: 8 }] },
    },
  )
  const { goodsCash, discount } = checkout.bill.value!
  expect([checkout.couponId.value, discount]).toEqual([4, Math.round(goodsCash * 20) / 100])
})

it('asks for the same order when the answer got lost, and for another one when it has changed', async () => {
  const checkout = await open(
    { productId: '101', source: 'merchant' },
    {
      'GET /exchanges/brand-product-detail/101': BEANS,
      'POST /exchanges/brand-orders': () => {
        throw { errMsg: 'request:fail' }
      },
    },
  )
  // The first may have taken the eggs.
  const paid: [total: number, eggs: number][] = []
  for (const [quantity, available_integral] of [
    [1, 600],
    [1, 90],
    [2, 90],
  ] as const) {
    platform.api({ 'GET /integral/account': { available_integral } })
    await checkout.load()
    checkout.goods.quantity.value = quantity
    paid.push([checkout.bill.value!.total, checkout.bill.value!.eggsUsed])
    void checkout.submit()
    await vi.advanceTimersByTimeAsync(1000)
  }
  expect(paid[1]).toEqual(paid[0])
  // Anything else is paid for with what is left of them.
  expect(paid[2]![1]).toBe(90)
  const [first, again, other] = orders().map(([, data]) => (data as { idempotency_key: string }).idempotency_key)
  expect([first === again, first === other]).toEqual([true, false])
})

it('orders what comes online without an address or a parcel service', async () => {
  const checkout = await open(
    { productId: '101', source: 'merchant' },
    {
      'GET /exchanges/brand-product-detail/101': { ...BEANS, kind: 'benefit', shipping_templates: [] },
      'POST /exchanges/brand-orders': { id: 21 },
    },
  )
  void checkout.submit()
  await vi.advanceTimersByTimeAsync(1000)
  expect(orders()).toEqual([[expect.anything(), expect.not.objectContaining({ address_id: expect.anything() })]])
})

it('counts the parcel of a brand whose shop the link did not name', async () => {
  const checkout = await open({ productId: '101' }, { 'GET /exchanges/products/101': { ...BEANS, source: 'merchant' } })
  expect([checkout.bill.value!.shipping, checkout.bill.value!.total]).toEqual([6, 42.9])
})

it('offers no more pieces than are left of the variant', async () => {
  const skus = [
    { key: '101-1', stock: 3 },
    { key: '101-2', stock: 2 },
  ]
  const { goods } = await open(
    { productId: '101', source: 'merchant', sku_key: '101-2', qty: '4' },
    { 'GET /exchanges/brand-product-detail/101': { ...BEANS, has_sku_stock: true, skus } },
  )
  expect([goods.quantity.value, goods.limit.value]).toEqual([2, 2])
})

it('offers no more pieces than this member can still have, and leaves an order whose answer got lost as it was', async () => {
  const beans = (limit_left: number) => ({ 'GET /exchanges/products/101': { ...BEANS, limit_per_person: 3, limit_left } })
  const { goods, submit, load } = await open({ productId: '101', qty: '3' }, beans(2))
  expect([goods.quantity.value, goods.limit.value]).toEqual([2, 2])
  platform.api({
    ...beans(1),
    'POST /exchanges/orders': () => {
      throw { errMsg: 'request:fail' }
    },
  })
  void submit()
  await vi.advanceTimersByTimeAsync(1000)
  await load()
  expect(goods.quantity.value).toBe(2)
})

it.each([20, 0])('keeps the pieces of a cart, which may be more than one counts up to here, with a stock of %i', async (stock) => {
  const { goods } = await open({ productId: '101', qty: '12' }, { 'GET /exchanges/products/101': { ...BEANS, stock } })
  expect([goods.quantity.value, goods.limit.value]).toEqual([12, 10])
})

it('asks for another address where the one before is gone', async () => {
  const { delivery } = await open({ productId: '101', source: 'merchant' }, { 'GET /exchanges/brand-product-detail/101': BEANS })
  expect(delivery.missing()).toBeUndefined()
  const gone = fail(REFUSED.addressMissing, '收货地址不存在')
  platform.api({ 'GET /user/addresses/default': gone, 'GET /user/addresses/7': gone, 'GET /user/addresses': { list: [] } })
  await delivery.loadAddress()
  expect(delivery.missing()).toBe('orderConfirmPage.selectAddressFirst')
})
