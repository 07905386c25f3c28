import { beforeEach, expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { useStoredValue } from './useStoredValue'

beforeEach(() => {
  vi.useFakeTimers()
  return () => vi.useRealTimers()
})

const toasts = () => platform.calls('showToast').map(({ title }) => title)
const orders = () => platform.requests.filter(({ path }) => path.includes('purchase')).length

/** What the server says of the payment: nothing at all where it keeps no such field. */
const STANDS: Record<string, string | undefined> = { ok: '', timeout: '', declined: 'failed', 'not supported': 'open' }

/** The money comes with the given round of asking, or never. */
async function open(outcome: string, arrivesAt = Infinity) {
  let askCount = 0
  saveSession('token', { id: 9 })
  platform.api({
    'GET /stored-value/account': () => (orders() ? { latest_payment: STANDS[outcome], latest_order_id: 1 } : { balance: 0 }),
    'GET /stored-value/packages': { list: [{ id: 71, pay_amount: 300 }] },
    'GET /stored-value/transactions': () => ({ list: orders() && ++askCount >= arrivesAt ? [{ id: 4, principal_change: 300 }] : [] }),
    'POST /stored-value/purchase': { order_id: 1, pay_params: { package: 'prepay_id=1', paySign: '1' } },
  })
  const errMsg = `requestPayment:fail ${outcome}`
  Object.assign(uni, {
    requestPayment: ({ success, fail }: { success: () => void; fail: (error: object) => void }) => {
      if (outcome === 'ok') success()
      // Whoever sees a window needs a moment for it.
      else setTimeout(() => fail({ errMsg }), outcome === 'not supported' ? 0 : 2000)
    },
  })
  const { model: value } = await openModel(() => useStoredValue(() => ({ brand_id: 7 }), ref(false)))
  await value.load()
  const buying = value.buy()
  await vi.advanceTimersByTimeAsync(8000)
  await buying
  return value
}

it('offers no second payment while nobody knows how the first one ended', async () => {
  const value = await open('timeout')
  expect([toasts(), value.isConfirming.value, value.canBuy.value]).toEqual([['付款正在确认，到账后会显示在明细里'], true, false])
  await value.buy()
  expect(orders()).toBe(1)
  await vi.advanceTimersByTimeAsync(61_000)
  expect(value.canBuy.value).toBe(true)
})

it.each(['ok', 'timeout'])('shows the money once it is here, also when the answer of the payment (%s) got lost', async (outcome) => {
  const value = await open(outcome, 2)
  expect([toasts(), value.canBuy.value, value.entries.value.length]).toEqual([['支付成功，到账处理中'], true, 1])
})

it.each([
  ['cancel', '已取消支付'],
  ['declined', '支付失败'],
  ['declined, says the host alone', '支付失败'],
  ['not supported', '支付失败'],
])('lets whoever did not pay (%s) choose again at once', async (outcome, words) => {
  const value = await open(outcome)
  expect([toasts(), value.canBuy.value]).toEqual([[words], true])
})

it('lets a member pay in where the server shows no account before the first top-up', async () => {
  saveSession('token', { id: 9 })
  platform.api({
    'GET /stored-value/account': fail(404, '储值账户不存在'),
    'GET /stored-value/transactions': fail(404, '储值账户不存在'),
    'GET /stored-value/packages': { list: [{ id: 71, pay_amount: 300 }] },
    'POST /stored-value/purchase': { order_id: 1 },
  })
  const { model: value } = await openModel(() => useStoredValue(() => ({ brand_id: 7 }), ref(false)))
  await value.load()
  await value.buy()
  expect([value.hasFailed.value, value.account.value, orders()]).toEqual([false, undefined, 1])
})

it.each([
  ['has none', () => [], 3],
  ['is refused', fail(40004, '未配置'), 3],
  ['may have some, but they did not load', () => Promise.reject(new Error('500')), 0],
])('shows samples of packages only where a brand has none: this one %s', async (_, answer, count) => {
  platform.api({ 'GET /stored-value/packages': answer })
  const { model: value } = await openModel(() => useStoredValue(() => ({ brand_id: 7 }), ref(true)))
  await value.load()
  expect([value.packages.value.length, value.isPreview.value, value.hasFailed.value]).toEqual([count, count > 0, !count])
})
