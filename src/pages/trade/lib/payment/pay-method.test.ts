import { beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { REFUSED } from '@/api/codes'
import { ORDER } from '@/api/codes/order'
import { PAY_CHANNEL_SWITCHES, toAppOrder } from '@/utils/host-payment'
import { usePayMethod } from './usePayMethod'

const order = { id: 7, status: 0, cash_amount: 12, integral_amount: 400, product_name: '茶杯' }
const till = { appid: 'a', nonceStr: 'n', timeStamp: 1, paySign: 's', package: 'prepay_id=p1' }
const toasts = () => platform.calls('showToast').map(({ title }) => title)
const paid = vi.fn(({ success }: { success: (result: object) => void }) => success({}))

async function openWith(channel: string, answers: object = {}) {
  platform.api({ 'GET /orders/7': order, 'GET /payment/user-integral': { integral: 900 }, 'POST /payment/create': till, ...answers })
  const page = usePayMethod()
  page.open({ orderId: '7' })
  await vi.advanceTimersByTimeAsync(50)
  page.channel.value = channel
  return page
}

beforeEach(() => {
  vi.useFakeTimers()
  Object.assign(globalThis, { plus: { payment: {} } })
  paid.mockClear()
  Object.assign(uni, { requestPayment: paid })
  return () => {
    vi.useRealTimers()
    Reflect.deleteProperty(globalThis, 'plus')
  }
})

it.each([
  ['mixed', 900, { used: 400, due: 12, after: 500, isShort: false }],
  ['mixed', 300, { due: 12, isShort: true }],
  ['wechat', 300, { used: 0, due: 32, after: 300, isShort: false }],
])('with "%s" and %i eggs the bill is %o', async (channel, integral, bill) => {
  const page = await openWith(channel, { 'GET /payment/user-integral': { integral } })
  expect(page.bill.value).toMatchObject(bill)
  expect(page.channels.value.map(({ id }) => id)).toEqual(['wechat', 'mixed'])
})

it('counts the eggs that wait for this order, at the worth that the server gives them', async () => {
  const page = await openWith('mixed', {
    'GET /orders/7': { ...order, frozen_integral: 400, point_cash_rate: 100 },
    'GET /payment/user-integral': { integral: 5 },
  })
  expect([page.bill.value, page.order.value]).toMatchObject([
    { balance: 405, after: 5, isShort: false },
    { worth: 4, total: 16 },
  ])
})

it('spends no eggs for whoever chose money, and asks for no unknown sum, where the order did not load', async () => {
  PAY_CHANNEL_SWITCHES.alipay = true
  onTestFinished(() => void (PAY_CHANNEL_SWITCHES.alipay = false))
  const page = await openWith('wechat', { 'GET /orders/7': fail(500, '', 500) })
  expect([page.state.value, page.channels.value.map(({ id }) => id)]).toEqual(['error', ['wechat', 'mixed']])
  void page.pay()
  await vi.advanceTimersByTimeAsync(100)
  expect(platform.requests.find(({ method }) => method === 'POST')!.data).toMatchObject({ payment_mode: 'full_cash' })
})

it.each(['paid', 'completed'] as const)('says "paid" once the order is %s, and takes no second payment meanwhile', async (name) => {
  let status = 0
  const page = await openWith('wechat', { 'GET /orders/7': () => ({ ...order, status }) })
  void page.pay()
  await vi.advanceTimersByTimeAsync(1500)
  void page.pay()
  expect(toasts()).toEqual([])
  status = ORDER[name]
  await vi.advanceTimersByTimeAsync(3000)
  expect([toasts().length, paid.mock.calls.length]).toEqual([1, 1])
  expect(platform.requests.find(({ method }) => method === 'POST')!.data).toMatchObject({
    order_id: '7',
    trade_type: 'APP',
    payment_mode: 'full_cash',
  })
  expect(platform.calls('redirectTo')).toMatchObject([{ url: '/pages/trade/order/pay-result?id=7&status=success' }])
})

it.each([
  ['the host refuses', {}, { errMsg: 'requestPayment:fail cancel' }, '没有付款'],
  ['the order is for the virtual payment', { 'POST /payment/create': { channel: 'xpay' } }, undefined, '这笔订单请到微信小程序里付'],
  ['something is missing', { 'POST /payment/create': { ...till, appid: '' } }, undefined, '微信支付参数不完整（待联调）'],
  ['the server refuses', { 'POST /payment/create': fail(REFUSED.notNow, '订单已经支付') }, undefined, '订单已经支付'],
])('stays and explains when %s', async (_, answers, error, words) => {
  Object.assign(uni, { requestPayment: ({ fail: refuse }: { fail: (error?: object) => void }) => refuse(error) })
  const page = await openWith('mixed', answers)
  await page.pay()
  expect([toasts().pop(), page.paying.value, platform.calls('redirectTo')]).toEqual([words, false, []])
})

it('finds the prepaid order wherever the server put it', () => {
  expect(toAppOrder({ package: 'prepay_id=p1' })).toMatchObject({ prepayid: 'p1', package: 'prepay_id=p1' })
  expect(toAppOrder({ prepay_id: 'p2', mchid: 5 })).toMatchObject({ prepayid: 'p2', package: 'Sign=WXPay', partnerid: '5' })
  expect(toAppOrder({}).package).toBe('')
})
