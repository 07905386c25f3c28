import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { callHook, openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { REFUSED } from '@/api/codes'
import { saveSession } from '@/utils/auth'
import { tellChange } from '@/utils/request/changes'
import '../../member/lib/texts'
import { startVipPayment, waitForVipPaid } from './payment'
import { amountText, isUnpaid, resultUrl } from './purchase'
import { cashText, useVipPurchase } from './useVipPurchase'
import { benefitsOf, readRecord, useVipResult } from './useVipResult'

beforeEach(() => {
  vi.useFakeTimers()
  saveSession('token', {})
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(console, 'error').mockImplementation(() => {})
  Object.assign(uni, { requestPayment: vi.fn(({ success }) => success({})) })
})
afterEach(() => void vi.useRealTimers())

const pays = (answer: (options: { fail: (error: object) => void; success: (result: object) => void }) => void) =>
  Object.assign(uni, { requestPayment: vi.fn(answer) })
const toasts = () => platform.calls('showToast').map(({ title }) => title)
const order = { timeStamp: 1, nonceStr: 'n', package: 'prepay_id=1', paySign: 's' }

/** The page's model as it lives in a page, with its timers. */

it('tells how a payment went, and never throws', async () => {
  expect(await startVipPayment({})).toEqual({ success: false, canceled: false, errMsg: '订单参数缺失' })
  expect(platform.requests).toEqual([])

  platform.api({ 'POST /payment/create': order })
  expect(await startVipPayment({ orderId: 3 })).toEqual({ success: true, canceled: false, errMsg: '' })
  expect(uni.requestPayment).toHaveBeenCalledWith(
    expect.objectContaining({ provider: 'wxpay', timeStamp: '1', signType: 'RSA', package: 'prepay_id=1' }),
  )
  pays((options) => options.fail({ errMsg: 'requestPayment:fail Cancel' }))
  expect(await startVipPayment({ orderId: 3 })).toMatchObject({ success: false, canceled: true })

  // The host's own payment for virtual goods wins, whatever else the answer holds.
  platform.api({ 'POST /payment/create': { ...order, channel: 'xpay' } })
  expect(await startVipPayment({ orderId: 3 })).toEqual({ success: false, canceled: false, errMsg: '虚拟支付参数缺失' })
  platform.api({ 'POST /payment/create': {} })
  expect(await startVipPayment({ orderId: 3 })).toMatchObject({ errMsg: '支付参数获取失败' })
  platform.api({ 'POST /payment/create': fail(REFUSED.notNow, '订单已经支付') })
  expect(await startVipPayment({ orderId: 3 })).toMatchObject({ errMsg: '订单已经支付' })
})

it('waits for the server to book a payment, and gives up in the end', async () => {
  let reads = 0
  platform.api({ 'GET /user/vip-records/3': () => (++reads === 2 ? fail(500, 'busy') : { id: 3, payment_status: reads < 3 ? '0' : '1' }) })
  const booked = waitForVipPaid(3)
  await vi.advanceTimersByTimeAsync(2400)
  expect([await booked, toasts()]).toMatchObject([{ id: 3 }, []])

  platform.api({ 'GET /user/vip-records/3': () => ({ payment_status: (reads++, 0) }) })
  reads = 0
  const never = waitForVipPaid(3)
  await vi.advanceTimersByTimeAsync(18_000)
  expect([await never, reads]).toEqual([null, 15])
})

it('writes amounts and addresses', () => {
  expect([9.9, 90, 360].map(cashText)).toEqual(['¥9.9', '¥90', '¥360'])
  expect([
    amountText({ pay_method: 'xpay', cash_amount: 9.9, points_amount: 0 }),
    amountText({ pay_method: 'integral', cash_amount: 0, points_amount: 990 }),
  ]).toEqual(['¥9.90', '990 金蛋'])
  expect(resultUrl({ record_id: 4, pay_method: 'wechat', vip_type: 'year', cash_amount: 360 })).toBe(
    '/pages/user-extra/vip/result?record_id=4&method=wechat&type=year&points=0&cash=360&status=0&status_text=pending',
  )
  expect(resultUrl({ order_no: 'x' })).toBeUndefined()
})

it.each([
  [{ pay_method: 'wechat', status_text: 'pending', payment_status: 1 }, true],
  [{ pay_method: 'xpay', status: 0 }, true],
  [{ pay_method: 'wechat', payment_status: undefined }, true],
  [{ pay_method: 'wechat', payment_status: undefined, status: 1 }, false],
  [{ pay_method: 'wechat', status_text: 'paid' }, false],
  [{ pay_method: 'integral', payment_status: 0 }, false],
  [{ pay_method: 'wechat', payment_status: 0, status_text: 'refunded' }, false],
])('%j can still be paid: %s', (record, isOpen) => {
  expect(isUnpaid(record)).toBe(isOpen)
})

const buying = async (method: 'integral' | 'wechat') => {
  const { page, model: made } = await openModel(useVipPurchase)
  made.method.value = method
  return { page, made, buy: () => made.buy() }
}

it('buys once with gold eggs, then shows the purchase', async () => {
  platform.api({
    'POST /user/buy-vip': { record_id: 5, payment_status: 1 },
    'GET /user/profile': { available_integral: 10 },
    'GET /subscribe/templates': { list: [] },
  })
  const { buy, made } = await buying('integral')
  buy()
  buy()
  await flushPromises()
  await buy()
  expect(platform.requests.filter(({ path }) => path === '/user/buy-vip')).toHaveLength(1)
  await vi.advanceTimersByTimeAsync(900)
  expect(platform.pages.at(-1)).toMatchObject({ route: 'pages/user-extra/vip/result', options: { record_id: '5', status: '1' } })
  expect([toasts(), made.short.value]).toEqual([['VIP 已开通'], 980])
})

it('can be asked for again after a lost answer, whatever eggs are left, and is the same purchase', async () => {
  platform.api({
    'POST /user/buy-vip': fail(504, '', 504),
    'GET /user/profile': { available_integral: 510 },
    'GET /subscribe/templates': { list: [] },
  })
  const { buy, made } = await buying('integral')
  await buy()
  await made.loadMember()
  expect(made.short.value).toBe(0)
  platform.api({ 'POST /user/buy-vip': { record_id: 5, payment_status: 1 } })
  await buy()
  await flushPromises()
  const [first, second] = platform.requests.filter(({ path }) => path === '/user/buy-vip').map(({ data }) => data)
  expect([second, made.short.value]).toEqual([first, 480])
})

it('leads to the purchases when one came without a number, instead of asking to buy again', async () => {
  platform.api({ 'POST /user/buy-vip': () => null, 'GET /user/profile': {}, 'GET /subscribe/templates': { list: [] } })
  const { buy } = await buying('integral')
  await buy()
  await vi.advanceTimersByTimeAsync(900)
  expect([toasts(), platform.pages.at(-1)!.route]).toEqual([['VIP 已开通'], 'pages/user-extra/vip/records'])
})

it('says nothing of success when the payment was cancelled, or while the server waits for it', async () => {
  platform.api({
    'POST /user/buy-vip': { record_id: 5, order_id: 5 },
    'POST /payment/create': order,
    'GET /user/vip-records/5': { id: 5, payment_status: 0 },
    'GET /user/profile': { id: 1 },
    'GET /subscribe/templates': { list: [] },
  })
  const { buy, made } = await buying('wechat')
  pays((options) => options.fail({ errMsg: 'requestPayment:fail cancel' }))
  await buy()
  expect([toasts(), made.buying.value, platform.pages.at(-1)!.route]).toEqual([['没有支付，订单还留着'], false, 'pages/home/index'])
  const wishes = () => platform.requests.filter(({ path }) => path === '/user/buy-vip').map(({ data }) => data)

  pays((options) => options.success({}))
  const run = buy()
  await vi.advanceTimersByTimeAsync(18_000)
  await run
  // The first order may have been paid from the records meanwhile: this is another one.
  expect(wishes()[0]).not.toEqual(wishes()[1])
  await vi.advanceTimersByTimeAsync(700)
  expect(toasts().at(-1)).toBe('等待付款到账')
  expect(platform.pages.at(-1)).toMatchObject({ options: { method: 'wechat', status: '0' } })
})

it('opens nothing after the page was left', async () => {
  platform.api({ 'POST /user/buy-vip': { record_id: 5 }, 'GET /user/profile': {}, 'GET /subscribe/templates': { list: [] } })
  const { buy, page } = await buying('integral')
  const run = buy()
  page.unmount()
  await run
  await vi.advanceTimersByTimeAsync(2000)
  expect(platform.pages.at(-1)!.route).toBe('pages/home/index')
})

it('polls an open purchase until it is paid, for half a minute at most', async () => {
  let reads = 0
  platform.api({
    'GET /user/vip-records/5': () => ({ id: 5, pay_method: 'wechat', payment_status: Number(++reads > 3) }),
    'GET /user/level': {},
    'GET /user/profile': { nickname: '林小满' },
  })
  const { model: made } = await openModel(useVipResult)
  await made.open({ record_id: '5' })
  expect([made.paid.value, made.isPolling.value]).toEqual([false, true])
  await vi.advanceTimersByTimeAsync(4500)
  expect([made.paid.value, made.isPolling.value, made.nickname.value]).toEqual([true, false, '林小满'])

  platform.api({ 'GET /user/vip-records/5': () => ({ id: 5, pay_method: 'wechat', payment_status: (reads++, 0) }) })
  reads = 0
  await made.open({ record_id: '5' })
  await vi.advanceTimersByTimeAsync(60_000)
  expect([reads, made.isPolling.value]).toEqual([21, false])
})

it('looks again when it comes back after a payment elsewhere', async () => {
  let isBooked = 0
  platform.api({
    'GET /user/vip-records/5': () => ({ id: 5, pay_method: 'wechat', payment_status: isBooked }),
    'GET /user/level': {},
    'GET /user/profile': {},
  })
  const { page, model: made } = await openModel(useVipResult)
  await made.open({ record_id: '5' })
  await callHook(page, 'hide')
  isBooked = 1
  tellChange()
  await callHook(page, 'show')
  expect(made.paid.value).toBe(true)
})

it('congratulates on no purchase that the server does not know', async () => {
  const { model: made } = await openModel(useVipResult)
  await made.open({ status: '1' })
  expect([made.isMissing.value, platform.requests.length]).toEqual([true, 0])
  platform.api({ 'GET /user/vip-records/9': fail(REFUSED.orderMissing, '订单不存在') })
  await made.open({ record_id: '9', status: '1' })
  expect(made.isMissing.value).toBe(true)
  platform.api({ 'GET /user/vip-records/8': fail(500, 'busy') })
  await made.open({ record_id: '8', status: '1' })
  expect(made.isKnown.value).toBe(false)
})

it.each([
  ['2026-02-03 23:59:59', '2026-02-03T15:00:00Z', false],
  ['2026-02-03', '2026-02-03T15:00:00Z', false],
  ['2026-02-03 23:59:59', '2026-02-03T16:00:00Z', true],
  ['', '2026-02-03T16:00:00Z', false],
])('says of a purchase until %j at %s whether it is over: %s', async (expire_at, now, isOver) => {
  vi.setSystemTime(now)
  platform.api({ 'GET /user/vip-records/5': { id: 5, payment_status: 1, expire_at }, 'GET /user/level': {}, 'GET /user/profile': {} })
  const { model: made } = await openModel(useVipResult)
  await made.open({ record_id: '5' })
  expect(made.isOver.value).toBe(isOver)
})

it('reads records of any age', () => {
  expect(readRecord({ record_id: 4, type: 'year', price: 36000, payment_method: 'integral' })).toMatchObject({
    id: 4,
    vip_type: 'year',
    points_amount: 36000,
    payment_status: 1,
    status_text: 'paid',
  })
  // What it leaves out, the page that paid knows: an open order is none in gold eggs.
  expect(readRecord({ id: 4, payment_status: 0 }, { method: 'wechat', type: 'year' })).toMatchObject({
    pay_method: 'wechat',
    vip_type: 'year',
    status_text: 'pending',
  })
  expect(benefitsOf({ service_level: 4, sign_bonus: 2, free_shipping: 2 })).toEqual([
    { icon: 'chatbubble-filled', name: '客服', note: '' },
    { icon: 'checkmarkempty', name: '签到加成', note: '每次多得 2' },
  ])
})
