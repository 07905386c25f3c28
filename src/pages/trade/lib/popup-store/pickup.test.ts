import { beforeEach, expect, it, vi } from 'vitest'
import { REFUSED } from '@/api/codes'
import { useUserStore } from '@/stores/user'
import { saveSession } from '@/utils/auth'
import { fail, platform } from '@tests/platform'
import { codesText, countdownText, endOf, returnedOf, toPickupView } from './device-order'
import { billOf, useDeviceGoods } from './useDeviceGoods'
import { usePickup } from './usePickup'

const toasts = () => platform.calls('showToast').map(({ title }) => title)

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2026-05-01T10:00:00+08:00') })
  return () => vi.useRealTimers()
})

/** The order is unpaid until `paidAfter` reads. */
async function openOrder(order: object, paidAfter = Infinity, payment: unknown = { package: 'p' }) {
  let reads = 0
  platform.api({
    'GET /device-orders/15/pickup-code': () => {
      const isPaid = ++reads > paidAfter
      return { order: { id: 15, order_no: 'D100', status: isPaid ? 'pending_pickup' : 'unpaid', ...order }, pay_status: isPaid ? '2' : 0 }
    },
    'POST /device-orders/payment-callback': {},
    'POST /payment/create': payment,
  })
  const page = usePickup()
  page.open({ order_id: '15' })
  await Promise.all([page.load(), vi.advanceTimersByTimeAsync(10)])
  return page
}
const sent = (path: string) => platform.requests.filter((one) => one.path.includes(path)).map(({ data }) => data)

it('says yes to what costs no money without a payment', async () => {
  const { pay, pickup } = await openOrder({}, 1)
  await Promise.all([pay(), pay(), vi.advanceTimersByTimeAsync(100)])
  expect(sent('payment-callback')).toEqual([{ order_no: 'D100', transaction_id: expect.stringMatching(/^ZERO_\d{13}$/) }])
  expect([sent('payment/create'), pickup.value!.order.status, toasts().at(-1)]).toEqual([[], 'pending_pickup', '下单成功，可以取货了'])
})

type Payment = Required<Pick<UniApp.RequestPaymentOptions, 'success' | 'fail'>>
const taken = ({ success }: Payment) => success({})
const stopped = (payment: Payment) => payment.fail({ errMsg: 'requestPayment:fail cancel' })
it.each<[string, paidAfter: number, payment: unknown, requestPayment: (payment: Payment) => void, reads: number, told: string]>([
  ['waits for the money', 4, undefined, taken, 6, '支付成功'],
  ['says that it is not there yet', Infinity, undefined, taken, 12, '正在确认付款，稍后再看'],
  ['stays ready when the member stops', Infinity, undefined, stopped, 2, '支付没有完成，再试一次'],
  ['opens no payment without its parameters', Infinity, {}, taken, 2, '现在付不了，请稍后再试'],
  ['tells why the server refuses', Infinity, fail(REFUSED.orderCancelled, '订单已取消'), taken, 2, '订单已取消'],
])('%s', async (_case, paidAfter, payment, requestPayment, reads, toast) => {
  Object.assign(uni, { requestPayment })
  const { pay, paying } = await openOrder({ cash_amount: 12.5 }, paidAfter, payment)
  await Promise.all([pay(), vi.advanceTimersByTimeAsync(15_000)])
  expect(sent('payment/create')).toMatchObject([{ order_id: 15, order_type: 'device_popup' }])
  expect([sent('pickup-code').length, toasts().at(-1), paying.value]).toEqual([reads, toast, false])
})

it('counts down to the end, and warns in the last half minute', async () => {
  const { countdown, isUrgent, isExpired } = await openOrder({ pickup_expire_time: '2026-05-01 10:00:45' }, 0)
  const shown = () => [countdown.value, isUrgent.value, isExpired.value]
  await vi.advanceTimersByTimeAsync(990)
  expect(shown()).toEqual(['00:44', false, false])
  await vi.advanceTimersByTimeAsync(15_000)
  expect(shown()).toEqual(['00:29', true, false])
  await vi.advanceTimersByTimeAsync(60_000)
  expect(shown()).toEqual(['00:00', false, true])
  expect([countdownText(7205_000), countdownText(86400_000)]).toEqual(['02:00:05', '24:00:00'])
})

it('copies a line for each code, or the only one', () => {
  const codes = [
    { name: 'A', quantity: 2, pickup_code: '111' },
    { name: 'B', pickup_code: '222' },
  ]
  expect(codesText(toPickupView({ order: { id: 1, pickup_codes: codes }, pickup_code: '111' }))).toBe('A x2：111\nB x1：222')
  expect(codesText(toPickupView({ order: { id: 1, pickup_codes: codes.slice(1) }, pickup_code: '222' }))).toBe('222')
  expect(codesText(toPickupView({ order: { id: 1, pickup_codes: codes.slice(1) } }))).toBe('222')
  expect(codesText(toPickupView({ order: { id: 1 } }))).toBe('----')
})

it('takes money for the eggs that are missing', () => {
  const chosen = [
    { points: 70, cash: 0, quantity: 2 },
    { points: 100, cash: 3, quantity: 1 },
  ]
  expect(billOf(chosen, 300)).toEqual({ points: 240, cash: 3, missing: 0 })
  expect(billOf(chosen, 30)).toEqual({ points: 30, cash: 5.1, missing: 210 })
})

it('says of two goods that one came back', () => {
  const items = [
    { integral_amount: 70, is_taken: 1 as const },
    { integral_amount: 100, cash_amount: 3, is_returned: 1 as const },
  ]
  const order = { id: 1, status: 'completed', pay_status: 2, integral_amount: 70, items }
  expect([endOf(order)?.word, returnedOf(order)]).toEqual(['partly', { points: 100, cash: 3 }])
  expect(endOf({ ...order, items: items.slice(0, 1) })?.word).toBe('completed')
  expect(endOf({ ...order, items: items.map((item) => ({ ...item, is_taken: 1 as const })) })?.word).toBe('kept')
  const sentBack = { ...order, status: 'refunded', items: [] }
  expect([endOf(sentBack)?.word, returnedOf(sentBack)]).toEqual(['refunded', { points: 70, cash: 0 }])
  expect(returnedOf({ ...order, status: 'cancelled', items: [] })).toEqual({ points: 0, cash: 0 })
})

it('keeps what was chosen at a machine until it is ordered, as far as it is still there', async () => {
  let stock = 5
  const shelf = () => Array.from({ length: 21 }, (_, index) => ({ id: 27 - index, stock, price_points_payable: 0, price_cash_payable: 3 }))
  platform.api({
    'GET /popup-stores/2': {},
    'GET /devices/2/products': ({ data }: { data: { page: number } }) => ({ list: shelf().slice(data.page * 20 - 20, data.page * 20) }),
    'POST /device-orders': { order_id: 15 },
  })
  const visit = async () => {
    const page = useDeviceGoods()
    page.open({ storeId: '2' })
    await vi.advanceTimersByTimeAsync(10)
    return page
  }
  saveSession('a.b.c', { id: 1 })
  useUserStore().init()
  const page = await visit()
  await page.loadMore()
  page.want(page.items.value.at(-1)!, 3)
  await vi.advanceTimersByTimeAsync(10)
  stock = 2
  const later = await visit()
  expect([later.count.value, later.bill.value.cash]).toEqual([2, 6])
  void later.order()
  await vi.advanceTimersByTimeAsync(10)
  expect(sent('/device-orders')).toMatchObject([{ goods_id: 7, quantity: 2 }])
  expect((await visit()).count.value).toBe(0)
})

it('keeps what is chosen at a machine while the order is on its way', async () => {
  const page = useDeviceGoods()
  platform.api({
    'GET /popup-stores/2': {},
    'GET /devices/2/products': { list: [1, 2].map((id) => ({ id, stock: 9, price_cash_payable: 3 })) },
    'POST /device-orders': () => {
      for (const goods of page.items.value) page.want(goods, page.quantityOf(goods) + 1)
      return { order_id: 15 }
    },
  })
  saveSession('a.b.c', { id: 1 })
  useUserStore().init()
  page.open({ storeId: '2' })
  await vi.advanceTimersByTimeAsync(10)
  page.want(page.items.value[0]!, 2)
  void page.order()
  await vi.advanceTimersByTimeAsync(10)
  expect(page.items.value.map(page.quantityOf)).toEqual([1, 1])
})

it('asks a machine once more for its last piece when the answer to the order got lost', async () => {
  let stock = 1
  platform.api({
    'GET /popup-stores/2': {},
    'GET /devices/2/products': () => ({ list: [{ id: 1, stock, price_cash_payable: 3 }] }),
    'POST /device-orders': fail(504, '', 504),
  })
  saveSession('a.b.c', { id: 1 })
  useUserStore().init()
  const page = useDeviceGoods()
  page.open({ storeId: '2' })
  await vi.advanceTimersByTimeAsync(10)
  page.want(page.items.value[0]!, 1)
  stock = 0
  void page.order()
  await vi.advanceTimersByTimeAsync(10)
  await page.refresh()
  platform.api({ 'POST /device-orders': { order_id: 15 } })
  void page.order()
  await vi.advanceTimersByTimeAsync(10)
  const [first, second] = sent('/device-orders')
  expect([second, page.count.value]).toEqual([first, 0])
})

it('lets nobody choose more pieces than one member may have', async () => {
  platform.api({
    'GET /popup-stores/2': {},
    'GET /devices/2/products': {
      list: [
        { id: 1, stock: 9, limit_per_person: 1 },
        { id: 2, stock: 9 },
      ],
    },
  })
  const page = useDeviceGoods()
  page.open({ storeId: '2' })
  await vi.advanceTimersByTimeAsync(10)
  page.items.value.forEach((goods) => page.want(goods, 3))
  expect(page.count.value).toBe(4)
})
