import { beforeEach, expect, it, vi } from 'vitest'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { REFUSED } from '@/api/codes'
import { ORDER } from '@/api/codes/order'
import { saveSession } from '@/utils/auth'
import { toOrder } from '@/subjects/orders/order'
import { canBePaid, toOrderView } from './order-view'
import { usePaidPrice } from './usePaidPrice'
import { usePayConfirm } from './usePayConfirm'
import { usePayMethod } from './usePayMethod'
import { usePayment } from './usePayment'
import { usePayResult } from './usePayResult'

const order = { id: 7, order_no: 'a', status: 0, cash_amount: 20, integral_amount: 300, shipping_fee: 8 }
const redirects = () => platform.calls('redirectTo').map(({ url }) => url)

beforeEach(() => {
  vi.useFakeTimers()
  return () => vi.useRealTimers()
})

it.each<[query: Record<string, string>, next: string, more?: object]>([
  [{ kind: 'benefit' }, '/pages/trade/order/pay-result?order_id=7&status=paid&kind=benefit'],
  [{ gift_token: 'a b' }, '/pages/exchange/gift/sent?gift_token=a%20b'],
  [{}, '/pages/exchange/gift/sent?gift_token=c', { gift_token: 'c' }],
])('waits for the server to say that the money has come, then goes on with %o', async (query, next, more = {}) => {
  let reads = 0
  platform.api({
    'GET /orders/7': () => ({ ...order, ...more, status: ++reads > 3 ? 1 : 0 }),
    'POST /payment/create': { package: 'p', timeStamp: 1 },
  })
  Object.assign(uni, { requestPayment: ({ success }: { success: (result: object) => void }) => success({}) })
  const { open, pay } = usePayConfirm()
  open({ order_id: '7', ...query })
  await vi.advanceTimersByTimeAsync(100)
  void pay()
  await vi.advanceTimersByTimeAsync(5000)
  expect(reads).toBe(4)
  expect(redirects()).toEqual([next])
})

it.each(['confirm', 'plain', 'app'])('can be paid on the %s page where a server never tells of the order', async (page) => {
  saveSession('token', { id: 8 })
  platform.api({
    'GET /orders/7': fail(404, '', 404),
    'GET /payment/user-integral': {},
    'POST /payment/create': { package: 'p', timeStamp: 1 },
  })
  Object.assign(uni, { requestPayment: ({ fail: refuse }: { fail: (error: object) => void }) => refuse({ errMsg: 'cancel' }) })
  const { open, pay, state } = page === 'confirm' ? usePayConfirm() : page === 'plain' ? usePayment() : usePayMethod()
  open({ order_id: '7', orderId: '7' })
  await vi.advanceTimersByTimeAsync(100)
  expect(canBePaid(state.value)).toBe(true)
  void pay()
  await vi.advanceTimersByTimeAsync(5000)
  expect(platform.requests.filter(({ method }) => method === 'POST').map(({ path }) => path)).toEqual([
    expect.stringContaining('/payment/create'),
  ])
})

it.each([
  [
    'stays without a network',
    () => {
      throw { errMsg: 'request:fail' }
    },
    [],
  ],
  ['tells what a refusal came to', fail(REFUSED.notNow, '订单已付款'), ['/pages/trade/order/pay-result?order_id=7&status=fail']],
])('%s', async (_case, answer, next) => {
  platform.api({ 'GET /orders/7': order, 'POST /payment/create': answer })
  const { open, pay, paying } = usePayConfirm()
  open({ order_id: '7' })
  await vi.advanceTimersByTimeAsync(100)
  void pay()
  await vi.advanceTimersByTimeAsync(5000)
  expect([redirects(), paying.value]).toEqual([next, false])
})

it.each([
  ['fail', 0, 'fail'],
  ['fail', 1, 'success'],
  ['paid', 0, 'waiting'],
  ['paid', 2, 'success'],
  ['paid', 4, 'canceled'],
  ['success', 0, 'waiting'],
  ['fail', 5, 'success'],
  ['success', 6, 'refunded'],
])('opened as "%s" for an order in status %i it shows "%s"', async (givenStatus, status, shown) => {
  platform.api({ 'GET /exchanges/brand-orders/7': { ...order, status, paid_at: status > 4 ? '2026-03-01 12:00:00' : '' } })
  const { open, outcome, order: view } = usePayResult()
  open({ id: '7', order_type: 'merchant', status: givenStatus })
  await vi.advanceTimersByTimeAsync(100)
  expect([outcome.value, view.value?.goodsCash, view.value?.payMethodKey]).toEqual([shown, status === 4 ? 0 : 12, 'pmMix'])
})

it.each([
  ['the paid order arrives', 1, 100],
  ['the payment is refused', 0, 600],
])('replaces no other page where the member went back before %s', async (_case, status, stay) => {
  const late = (answer: unknown) => () => new Promise((resolve) => setTimeout(resolve, 500, answer))
  platform.api({
    'GET /orders/7': late({ ...order, status }),
    'GET /payment/user-integral': {},
    'POST /payment/create': late(fail(REFUSED.notNow, '订单已付款')),
  })
  const [confirm, plain] = [await openModel(usePayConfirm), await openModel(usePayment)]
  for (const { model } of [confirm, plain]) model.open({ order_id: '7' })
  await vi.advanceTimersByTimeAsync(stay)
  void confirm.model.pay()
  await vi.advanceTimersByTimeAsync(100)
  for (const { page } of [confirm, plain]) page.unmount()
  await vi.advanceTimersByTimeAsync(5000)
  expect(redirects()).toEqual([])
})

it('says on the plain page why the server refused, and leads on from an order that was called off meanwhile', async () => {
  let status: number = ORDER.unpaid
  platform.api({
    'GET /orders/7': () => ({ ...order, status }),
    'GET /payment/user-integral': {},
    'POST /payment/create': () => {
      status = ORDER.cancelled
      return fail(REFUSED.orderCancelled, '订单已取消')
    },
  })
  const { open, pay } = usePayment()
  open({ order_id: '7' })
  await vi.advanceTimersByTimeAsync(100)
  void pay()
  await vi.advanceTimersByTimeAsync(5000)
  expect([platform.calls('showToast').at(-1)!.title, redirects().length]).toEqual(['订单已取消', 1])
})

it('says that it cannot ask without a network, until it can', async () => {
  let isOffline = true
  platform.api({
    'GET /orders/7': () => {
      if (isOffline) throw { errMsg: 'request:fail' }
      return { ...order, status: 1 }
    },
  })
  const { open, refresh, outcome } = usePayResult()
  open({ id: '7', status: 'paid' })
  await vi.advanceTimersByTimeAsync(60_000)
  expect(outcome.value).toBe('unknown')
  isOffline = false
  await Promise.all([refresh(), vi.advanceTimersByTimeAsync(100)])
  expect(outcome.value).toBe('success')
})

it('says at once that staff have accepted the code of what was just paid for', async () => {
  platform.api({ 'GET /orders/7': { ...order, status: 1, verify_code: '551817325762' } })
  const { open, order: view } = usePayResult()
  open({ id: '7', status: 'paid' })
  await vi.advanceTimersByTimeAsync(100)
  platform.api({ 'GET /orders/7': { ...order, status: 3 } })
  uni.$emit('ws:notification', { biz_type: 'verified_code' })
  await vi.advanceTimersByTimeAsync(100)
  expect(view.value?.status).toBe(3)
})

it.each(['EX20260301', '1234567890123456789'])('asks for the order %s as it is called', async (id) => {
  platform.api({ [`GET /orders/${id}`]: { ...order, id, status: 1 } })
  const { open, outcome } = usePayResult()
  open({ id, status: 'paid' })
  await vi.advanceTimersByTimeAsync(100)
  expect(outcome.value).toBe('success')
})

it.each([
  ['新手会员价', {}],
  ['新手会员价', { has_level_price: 1 }],
  ['', { has_level_price: 0 }],
  ['秒杀价', { has_level_price: 1, offer_kind: 'seckill' }],
])('calls a price "%s" where the order says %o', (words, more) => {
  const view = toOrderView(toOrder({ ...order, price_retail: 40, ...more }))
  expect(usePaidPrice(() => view).levelPrice.value).toBe(words)
})
