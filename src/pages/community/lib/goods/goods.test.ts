import { beforeEach, expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import type { PostProduct } from '@/api/modules/community'
import { saveSession } from '@/utils/auth'
import { siteRoot } from '@/utils/server-address'
import { choicePageOf, picturesOf, renderCommunityDetailHtml } from './product'
import { useExchange } from './useExchange'

const KITE = {
  id: 15,
  title: '纸鸢',
  price_points_payable: 280,
  price_cash_payable: 0,
  stock: 3,
  homepage_id: 14,
  fulfillment_type: 'express',
}
const HOME = {
  id: 7,
  consignee: '林小满',
  tel: '13800000001',
  province: '浙江省',
  city: '杭州市',
  district: '拱墅区',
  detail_address: '小河路 88 号',
}

async function open(answers: object) {
  platform.api({
    'GET /community/product/15': KITE,
    'GET /integral/account': { available_integral: 600 },
    'GET /user/addresses/default': HOME,
    ...answers,
  })
  const exchange = useExchange()
  exchange.loadExchangeData('15', '')
  await vi.advanceTimersByTimeAsync(100)
  return exchange
}
async function tap(exchange: ReturnType<typeof useExchange>) {
  void exchange.submitExchange()
  void exchange.submitExchange()
  await vi.advanceTimersByTimeAsync(2000)
}
const sent = () => platform.requests.filter(({ method }) => method === 'POST').map(({ path }) => path)
const lastToast = () => platform.calls('showToast').at(-1)?.title

beforeEach(() => {
  saveSession('token', { id: 1 })
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.useFakeTimers()
  return () => vi.useRealTimers()
})

it('orders what it shows, once, and sends it where the default address says', async () => {
  const exchange = await open({
    'POST /exchanges/orders': { order_id: 42, need_pay: false },
    'GET /community/product/15': { ...KITE, homepage_id: 0 },
  })
  exchange.quantity.value = 2
  exchange.remark.value = ' 红的 '
  await tap(exchange)
  expect(platform.requests.filter(({ method }) => method === 'POST').map(({ data }) => data)).toEqual([
    expect.objectContaining({
      product_id: 15,
      quantity: 2,
      remark: ' 红的 ',
      receiver_name: '林小满',
      receiver_phone: '13800000001',
      receiver_address: '浙江省杭州市拱墅区小河路 88 号',
      payment_method: 'points',
      use_points: 560,
      cash_amount: 0,
    }),
  ])
  // Paid when it was placed, also without the page of a brand.
  expect(lastToast()).toBe('换到了')
})

it('leads to the mall only for what no parcel brings, or what has sizes', () => {
  const leads = [{ fulfillment_type: 'online' }, {}, { fulfillment_type: 'store_pickup' }, { skus: [{}] }].map(
    (fields) => !!choicePageOf({ ...KITE, fulfillment_type: undefined, ...fields } as unknown as PostProduct),
  )
  expect(leads).toEqual([false, false, true, true])
})

it('leads to the payment when the server says that money is open', async () => {
  await tap(await open({ 'POST /exchanges/orders': { id: 42, need_pay: true } }))
  expect(sent()).toEqual(['/exchanges/orders'])
  expect(platform.calls('redirectTo').map(({ url }) => url)).toEqual(['/pages/trade/payment/confirm?order_id=42'])
})

it('leaves what can be paid later to the page of the order, and places no second one', async () => {
  const exchange = await open({ 'POST /exchanges/orders': { id: 42 }, 'GET /community/product/15': { ...KITE, homepage_id: 0 } })
  await tap(exchange)
  await tap(exchange)
  expect([sent(), platform.calls('navigateTo').at(-1)?.url]).toEqual([['/exchanges/orders'], '/pages/trade/order/detail?id=42'])
})

it.each([
  ['an address', { 'GET /user/addresses/default': { id: 7, phone: '1' } }, '先选一个收货地址'],
  ['the thing itself', { 'GET /community/product/15': { ...KITE, stock: 0 } }, '这件已经换完了'],
  ['eggs', { 'GET /integral/account': { available_integral: 0, balance: 500 } }, '金蛋不够，再攒一攒'],
])('orders nothing without %s, and says so', async (_, answers, words) => {
  await tap(await open(answers))
  expect([sent(), lastToast()]).toEqual([[], words])
})

it('reads pictures and words of a shop, however they came', () => {
  const read = (product: object) => [picturesOf(product as PostProduct), renderCommunityDetailHtml(product as PostProduct)]
  expect(read({ images: 'a.png', main_image: '/b.png', description: '1 < 2 & "3"\n\'4\'' })).toEqual([
    [`${siteRoot}/b.png`],
    '1 &lt; 2 &amp; &quot;3&quot;<br/>&#039;4&#039;',
  ])
  const [, markup] = read({ detail_html: `<p>a</p><img style="width:9px" src='/c.png' width="80" />`, description: 'b' })
  expect(markup).toMatch(/^<p>a<\/p><img src="[^"]*\/c\.png" width="80" style="[^"]*">$/)
  expect(markup).not.toContain('9px')
})

it('finishes the order that stands when the brand did not answer, and places no second one', async () => {
  const answers = ['busy', 'paid']
  const exchange = await open({
    'POST /exchanges/orders': { order_id: 42, need_pay: false },
    'POST /h5web/api/brand/14/order-pay': () => (answers.shift() === 'busy' ? fail(500, '稍后再试') : {}),
  })
  await tap(exchange)
  expect([lastToast(), platform.calls('navigateBack')]).toEqual(['稍后再试', []])
  await tap(exchange)
  const pay = '/h5web/api/brand/14/order-pay'
  expect([sent(), lastToast()]).toEqual([['/exchanges/orders', pay, pay], '换到了'])
})

it('asks once more for the last piece when the answer to its own order got lost', async () => {
  const exchange = await open({
    'POST /exchanges/orders': fail(504, '', 504),
    'GET /community/product/15': { ...KITE, homepage_id: 0, stock: 1 },
  })
  platform.api({ 'GET /community/product/15': { ...KITE, homepage_id: 0, stock: 0 } })
  await tap(exchange)
  exchange.loadExchangeData('15', '')
  await vi.advanceTimersByTimeAsync(100)
  expect([exchange.summary.value?.stock, exchange.mayOrder.value]).toEqual([0, true])
})
