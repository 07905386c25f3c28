import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { useRecharge } from './useRecharge'

const PACKAGES = [
  { id: 1, amount: 10, total_integral: 1000 },
  { id: 2, amount: '30.00', total_integral: 3000 },
]
const toasts = () => platform.calls('showToast').map(({ title }) => title)
const requestCount = () => platform.requests.filter(({ path }) => path.startsWith('/wallet/recharge/status')).length

/** How the host's payment ends. */
type Ending = (options: { success: () => void; fail: (error: object) => void }) => void
const host = (pays: Ending) =>
  Object.assign(uni, { getAppBaseInfo: () => ({ SDKVersion: '3.0.0' }), requestPayment: vi.fn(pays), requestVirtualPayment: vi.fn(pays) })

beforeEach(() => {
  vi.useFakeTimers()
  host(({ success }) => success())
  saveSession('token', { id: 9 })
})
afterEach(() => void vi.useRealTimers())

async function open(status: () => object, order: object = { timeStamp: 1 }) {
  platform.api({
    'GET /wallet/recharge-packages': { list: PACKAGES, rate: 100 },
    'POST /wallet/recharge': { record_id: 5 },
    'POST /payment/create': order,
    'GET /wallet/recharge/status': status,
  })
  const [reload, close] = [vi.fn(async () => {}), vi.fn()]
  const { page, model } = await openModel(() => useRecharge(reload, close))
  await model.openRechargePanel()
  return { model, page, reload, close }
}

it('reckons eggs exactly, and asks for an amount within the limits', async () => {
  const { model } = await open(() => ({}))
  expect([model.due.value, model.eggs.value]).toEqual([30, 3000])
  model.chooseCustomAmount()
  const eggsFor = (typed: string, rate = 100) => {
    model.typed.value = typed
    model.offer.rate = rate
    return model.eggs.value
  }
  expect([eggsFor('19.99'), eggsFor('10.55', 30), eggsFor('x')]).toEqual([1999, 316, 0])
  model.typed.value = '9.99'
  await model.startRechargePayment()
  expect([toasts(), platform.calls('requestPayment')]).toEqual([['可以充 10 到 10,000 元'], []])
})

it('waits until the server has credited the eggs', async () => {
  const { model, reload, close } = await open(() =>
    requestCount() < 3 ? { status: 'pending' } : { status: 'success', total_integral: 3000 },
  )
  const payment = model.startRechargePayment()
  await vi.advanceTimersByTimeAsync(3500)
  expect([model.busy.value, reload.mock.calls.length]).toEqual([true, 0])
  await vi.advanceTimersByTimeAsync(200)
  await payment
  expect([toasts().at(-1), reload.mock.calls.length, close.mock.calls.length, model.busy.value]).toEqual([
    '3,000 枚金蛋到账了',
    1,
    1,
    false,
  ])
})

it('never says that eggs are there before they are, and stops asking with the page', async () => {
  const first = await open(() => ({ status: 'pending' }))
  void first.model.startRechargePayment()
  await vi.advanceTimersByTimeAsync(20_000)
  expect([requestCount(), first.model.notice.value, first.reload.mock.calls.length]).toEqual([12, '到账还在确认，金蛋稍后会自动加上', 1])

  void first.model.startRechargePayment()
  await vi.advanceTimersByTimeAsync(1300)
  first.page.unmount()
  await vi.advanceTimersByTimeAsync(20_000)
  expect(requestCount()).toBe(13)
})

it('keeps a notice after a payment that did not happen, but none after a cancelled virtual one', async () => {
  const { model } = await open(() => ({}))
  host(({ fail }) => fail({ errCode: -2, errMsg: 'requestPayment:fail cancel' }))
  await model.startRechargePayment()
  expect([toasts().at(-1), model.notice.value]).toEqual(['支付没有完成', expect.stringContaining('没有付成')])

  const order = { channel: 'xpay', timeStamp: 1, sign_data: 'a', pay_sig: 'b', signature: 'c' }
  const virtual = await open(() => ({}), order)
  const before = toasts().length
  await virtual.model.startRechargePayment()
  expect([toasts().length, virtual.model.notice.value]).toEqual([before, ''])
})
