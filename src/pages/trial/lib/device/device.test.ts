import { beforeEach, expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { REFUSED } from '@/api/codes'
import { useUserStore } from '@/stores/user'
import { samplesIn } from './goods'
import { useSample } from './useSample'
import { useSamplePay } from './useSamplePay'
import { useSamplePickup } from './useSamplePickup'

const toasts = () => platform.calls('showToast').map(({ title }) => title)
const opened = (how: 'navigateTo' | 'redirectTo') => platform.calls(how).map(({ url }) => url)
const sent = (path: string) => platform.requests.filter((one) => one.path.includes(path)).length

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2026-05-01T10:00:00+08:00') })
  return () => vi.useRealTimers()
})

it('reads samples under all their names, and leaves ordinary goods to the shop', () => {
  const products = [
    { id: 1, product_title: '茶', current_stock: '3', integral: 0, integral_price: 30, cash_price: 5 },
    { id: 2, title: '皂', images: ['/a.png'] },
    { id: 3, is_sample: 0 },
  ]
  expect(samplesIn({ products, device_name: '派样机' })).toMatchObject({
    samples: [
      { name: '茶', stock: 3, points: 30, cash: 5 },
      { name: '皂', stock: 0, image: expect.stringMatching(/^http.*\/a\.png$/) },
    ],
    place: { name: '派样机', isOnline: true },
  })
  expect(samplesIn({ list: products })).toBeUndefined()
})

it.each<[answer: object, next: string | undefined, told?: string]>([
  [{ order_id: 9, need_pay: false, money: 5 }, '/pages/trial/device/pickup?id=9&device_id=7'],
  [{ id: 9, money: 0.01 }, '/pages/trial/device/pay?order_id=9&device_id=7'],
  [{ order_id: 'D2026' }, '/pages/trial/device/pickup?id=D2026&device_id=7'],
  [{ message: '领完了' }, undefined, '领完了'],
])('goes on with %o', async (answer, next, toast) => {
  useUserStore().$patch({ isLogin: true, token: 'token' })
  const { setMemoryToken } = await import('@/utils/auth/session')
  setMemoryToken('token')
  platform.api({ 'GET /devices/7/products/31': { product: { id: 31, name: '皂', stock: 2 } }, 'POST /devices/orders': answer })
  const sample = useSample()
  await sample.open('31', '7')
  await sample.claim()
  expect([opened('navigateTo')[0], toasts().at(-1)]).toEqual([next, toast])
})

it('finds a machine for a link that names none, and offers another try where the server does not answer', async () => {
  const sample = useSample()
  platform.api({ 'GET /trials/hot-products': fail(500, '出错了') })
  await sample.open('31')
  expect(sample.state.value).toBe('error')

  platform.api({
    'GET /trials/hot-products': { list: [{ id: 31, device_id: 4 }] },
    'GET /devices/4/products/31': { product: { id: 31, name: '皂', stock: 2 } },
  })
  await sample.reload()
  expect([sample.sample.value?.name, sample.deviceId.value]).toEqual(['皂', '4'])
})

async function openPayment(money: number, paidAfter: number, answers: object = {}) {
  let reads = 0
  platform.api({
    'GET /devices/orders/9': () => ({ order: { id: 9, money, pay_status: ++reads > paidAfter ? 2 : 0 } }),
    'POST /payment/create': { package: 'p' },
    'POST /devices/orders/9/pay-result': {},
    ...answers,
  })
  const page = useSamplePay()
  page.open('9', '7')
  await Promise.all([page.load(), vi.advanceTimersByTimeAsync(10)])
  return page
}
type Payment = Required<Pick<UniApp.RequestPaymentOptions, 'success' | 'fail'>>
const taken = ({ success }: Payment) => success({})
const stopped = (payment: Payment) => payment.fail({ errMsg: 'requestPayment:fail cancel' })
const PICKUP = ['/pages/trial/device/pickup?id=9&device_id=7']

it.each<
  [string, money: number, paidAfter: number, pay: (payment: Payment) => void, asked: number, told: string, next: string[], answers?: object]
>([
  ['waits for the money', 5, 4, taken, 0, '支付成功', PICKUP],
  ['asks once more for a cent', 0.01, Infinity, taken, 1, '支付成功', PICKUP],
  [
    'claims nothing that the server does not know',
    0.01,
    Infinity,
    taken,
    1,
    '正在确认付款，取货码稍后就到',
    PICKUP,
    {
      'POST /devices/orders/9/pay-result': fail(REFUSED.paymentMissing, '还没有收到付款'),
    },
  ],
  ['goes on while the money is on its way', 5, Infinity, taken, 0, '正在确认付款，取货码稍后就到', PICKUP],
  ['stays when the member stops', 5, Infinity, stopped, 0, '支付没有完成，可以再试一次', []],
  ['opens no payment without its parameters', 5, Infinity, taken, 0, '现在付不了，请稍后再试', [], { 'POST /payment/create': {} }],
])('%s', async (_case, money, paidAfter, host, askCount, toast, next, answers) => {
  Object.assign(uni, { requestPayment: host })
  const { pay } = await openPayment(money, paidAfter, answers)
  void pay()
  void pay()
  await vi.advanceTimersByTimeAsync(14_000)
  expect([sent('payment/create'), sent('pay-result'), toasts().at(-1), opened('redirectTo')]).toEqual([1, askCount, toast, next])
})

async function openPickup(order: object, paidAfter = 0) {
  let reads = 0
  platform.api({
    'GET /devices/orders/9': () => ({ order: { id: 9, pick_up_code: '12', ...order, pay_status: ++reads > paidAfter ? 2 : 0 } }),
    'POST /devices/orders/9/pay-result': fail(REFUSED.paymentMissing, '还没有收到付款'),
    'POST /devices/orders/9/cancel': fail(REFUSED.notNow, '已经取走'),
  })
  const page = useSamplePickup()
  await Promise.all([page.open('9'), vi.advanceTimersByTimeAsync(10)])
  return page
}

it.each([
  [{ claim_status: 0, money: 0 }, Infinity, 'waiting', '12'],
  [{ status: 'picked' }, 0, 'picked', ''],
  [{ claim_status: 0, pickup_expired_at: '2026-05-01T09:00:00Z' }, 0, 'expired', ''],
  [{ claim_status: 3, money: 5 }, Infinity, 'cancelled', ''],
  [{ claim_status: 0, money: 5 }, Infinity, 'unpaid', ''],
])('of %o it shows "%s"', async (order, paidAfter, stand, code) => {
  const page = await openPickup(order, paidAfter)
  expect([page.stand.value, page.code.value]).toEqual([stand, code])
})

it.each([null, { order: null }])('finds no sample in %j', async (answer) => {
  platform.api({ 'GET /devices/orders/9': () => answer })
  const page = useSamplePickup()
  await Promise.all([page.open('9'), vi.advanceTimersByTimeAsync(10)])
  expect([page.state.value, page.order.value]).toEqual(['missing', undefined])
})

it('watches a payment for a while, and asks only for cents', async () => {
  const { stand } = await openPickup({ money: 0.01 }, 3)
  await vi.advanceTimersByTimeAsync(10_000)
  expect([stand.value, toasts(), sent('pay-result')]).toEqual(['waiting', ['支付成功，可以去取了'], 2])
  await openPickup({ money: 5 }, Infinity)
  const before = platform.requests.length
  await vi.advanceTimersByTimeAsync(60_000)
  expect([platform.requests.length - before, sent('pay-result')]).toEqual([10, 2])
})

it('counts down, turns to "expired" by itself, and keeps what the server does not call off', async () => {
  const page = await openPickup({ pickup_expired_at: '2026-05-03 13:04:05' })
  expect(page.countdown.value).toBe('2 天 03:04:05')
  Object.assign(uni, { showModal: ({ success }: { success: (result: object) => void }) => success({ confirm: true }) })
  await page.cancel()
  expect([page.stand.value, toasts()]).toEqual(['waiting', ['已经取走']])
  await vi.advanceTimersByTimeAsync(52 * 3600_000)
  expect(page.stand.value).toBe('expired')
})

it('shows a sample as fetched once the machine has handed it out', async () => {
  const page = await openPickup({ claim_status: 0 })
  const refusal = fail(REFUSED.notNow, '这个码已经用过了')
  platform.api({
    'GET /devices/orders/9': { order: { id: 9, pay_status: 2, claim_status: 1 } },
    'POST /devices/orders/9/confirm': refusal,
    'POST /devices/orders/9/cancel': refusal,
  })
  Object.assign(uni, { showModal: ({ success }: { success: (result: object) => void }) => success({ confirm: true }) })
  await page.finish()
  await vi.advanceTimersByTimeAsync(10)
  expect([page.stand.value, toasts()]).toEqual(['picked', ['这个码已经用过了']])
})
