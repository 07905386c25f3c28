import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { defineComponent, h, watch } from 'vue'
import { callHook, openModel, openPage } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { clearSession, saveSession } from '@/utils/auth'
import { requestClient } from '@/utils/request'
import { noteLiveLine } from '@/utils/request/changes'
import { onNews } from './useNews'
import { usePagedList } from './usePagedList'
import { useRecord } from './useRecord'

const rows = (page: number, length = 2) => ({
  list: Array.from({ length }, (_, index) => ({ id: page * 10 + index })),
  pagination: { last_page: 3 },
})
const newRequests = () => platform.requests.splice(0).map(({ method, path }) => `${method} ${path}`)

/** A page with a balance and two pages of orders, as a member leaves it for another one. */
async function openOrders() {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  platform.api({ 'GET /balance': { eggs: 5 }, 'GET /orders/1': rows(1), 'GET /orders/2': rows(2), 'POST /orders/10/pay': {} })
  let made!: { balance: ReturnType<typeof useRecord<{ eggs: number }>>; orders: ReturnType<typeof usePagedList<{ id: number }>> }
  const page = await openPage(
    defineComponent(() => {
      made = {
        balance: useRecord(() => requestClient.get<{ eggs: number }>('/balance')),
        orders: usePagedList((number) => requestClient.get(`/orders/${number}`)),
      }
      return () => h('view')
    }),
  )
  await made.balance.open()
  await made.orders.refresh()
  await made.orders.loadMore()
  newRequests()
  const ids = () => made.orders.items.value.map(({ id }) => id)
  return { ...made, ids, comeBack: () => callHook(page, 'show') }
}

beforeEach(() => clearSession())

it('reads all that was loaded again, in one go, but only after something changed', async () => {
  const { balance, orders, ids, comeBack } = await openOrders()
  await requestClient.request({ url: '/behavior/batch-log', method: 'POST', changes: false }).catch(() => {})
  newRequests()
  await comeBack()
  expect(newRequests()).toEqual([])

  await requestClient.post('/orders/10/pay')
  platform.api({ 'GET /balance': { eggs: 1 }, 'GET /orders/1': rows(1, 3) })
  newRequests()
  const shown: number[] = []
  watch(orders.items, ({ length }) => void shown.push(length), { flush: 'sync' })
  await comeBack()
  expect(newRequests()).toEqual(['GET /balance', 'GET /orders/1', 'GET /orders/2'])
  expect(shown).toEqual([5])
  expect(balance.record.value).toEqual({ eggs: 1 })
  await comeBack()
  expect([newRequests(), ids()]).toEqual([[], [10, 11, 12, 20, 21]])
})

it('reads again on a new day, which has new chances', async () => {
  vi.useFakeTimers({ toFake: ['Date', 'setInterval'], now: Date.parse('2026-05-01T23:59:00+08:00') })
  const { comeBack } = await openOrders()
  vi.setSystemTime(Date.now() + 120_000)
  await comeBack()
  const all = ['GET /balance', 'GET /orders/1', 'GET /orders/2']
  expect(newRequests()).toEqual(all)

  // Also where the page stays in sight.
  await import('@/start/later/new-day')
  vi.advanceTimersByTime(23 * 3600_000)
  await flushPromises()
  expect(newRequests()).toEqual([])
  vi.advanceTimersByTime(3600_000)
  await vi.waitFor(() => expect(platform.requests.map(({ path }) => `GET ${path}`)).toEqual(expect.arrayContaining(all)), 1000)
  vi.useRealTimers()
})

it('looks after half a minute for what others changed, unless the server tells a member of it', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-05-01T12:00:00+08:00') })
  const comeBackLater = async () => {
    const { comeBack } = await openOrders()
    await comeBack()
    vi.setSystemTime(Date.now() + 30_000)
    await comeBack()
    return newRequests().length
  }
  const asVisitor = await comeBackLater()
  saveSession('a.b.c', { id: 1 })
  const asMember = await comeBackLater()
  noteLiveLine(true)
  expect([asVisitor, asMember, await comeBackLater()]).toEqual([0, 3, 0])
  noteLiveLine(false)
  vi.useRealTimers()
})

it('reads the open page again when a notice arrives that leads there', async () => {
  const { ids } = await openOrders()
  await uni.navigateTo({ url: '/pages/trade/order/list' })
  platform.api({ 'GET /balance': { eggs: 5 }, 'GET /orders/1': rows(1, 3), 'GET /orders/2': rows(2) })
  uni.$emit('ws:notification', { route: '/pages/task/detail?id=1' })
  expect(newRequests()).toEqual([])
  uni.$emit('ws:notification', { route: '/pages/trade/order/list?status=2' })
  await vi.waitFor(() => expect(ids()).toEqual([10, 11, 12, 20, 21]))
})

it('reads once upon a notice that leads to a page which listens by itself, too', async () => {
  const load = vi.fn(async () => ({ eggs: 5 }))
  const { model } = await openModel(() => {
    const balance = useRecord(load)
    onNews(balance.reload)
    return balance
  })
  await model.open()
  await uni.navigateTo({ url: '/pages/user/invite' })
  uni.$emit('ws:notification', { route: '/pages/user/invite' })
  await flushPromises()
  expect(load).toHaveBeenCalledTimes(2)
})

it('looks once where the page goes on to a call that gets lost, too', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const { balance } = await openOrders()
  platform.api({
    'GET /balance': () => new Promise((resolve) => setTimeout(resolve, 150, { eggs: 1 })),
    'POST /orders/begin': fail(502, '', 502),
  })
  const stop = watch(balance.record, () => void requestClient.post('/orders/begin').catch(() => {}))
  await requestClient.post('/orders/begin').catch(() => {})
  await new Promise((resolve) => setTimeout(resolve, 800))
  stop()
  expect(newRequests().filter((call) => call === 'POST /orders/begin')).toHaveLength(2)
})

it('looks what became of a call whose answer got lost, once nothing else is on its way; where it can not, it says nothing and looks after the next call', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const { balance, ids } = await openOrders()
  const settle = () => new Promise((resolve) => setTimeout(resolve, 120))
  const lose = () => {
    throw { errMsg: 'request:fail' }
  }
  let answer = () => {}
  platform.api({
    'POST /orders/10/pay': lose,
    'POST /orders/11/pay': () => new Promise((resolve) => (answer = () => resolve({}))),
    'POST /orders/20/pay': fail(40001, '已经付过了'),
  })
  await requestClient.post('/orders/20/pay').catch(() => {})
  const other = requestClient.post('/orders/11/pay')
  await requestClient.post('/orders/10/pay').catch(() => {})
  await settle()
  expect(newRequests().filter((call) => call.startsWith('GET'))).toEqual([])

  platform.api({ 'GET /balance': { eggs: 1 }, 'GET /orders/1': lose })
  const toasts = platform.calls('showToast').length
  answer()
  await other
  await settle()
  expect([balance.record.value, ids(), platform.calls('showToast').length]).toEqual([{ eggs: 1 }, [10, 11, 20, 21], toasts])

  platform.api({ 'GET /orders/1': rows(1, 3) })
  await requestClient.post('/orders/20/pay').catch(() => {})
  await vi.waitFor(() => expect(ids()).toEqual([10, 11, 12, 20, 21]))
  // The page has just looked, but a tap is always answered.
  await requestClient.post('/orders/20/pay').catch(() => {})
  expect(platform.calls('showToast')).toHaveLength(toasts + 2)
})

it('tries again what failed, and keeps meanwhile what was there', async () => {
  const { balance, orders, ids, comeBack } = await openOrders()
  // A refusal may mean that the page is out of date, too.
  await requestClient.post('/orders/11/pay').catch(() => {})
  platform.api({ 'GET /balance': fail(500, '', 500), 'GET /orders/2': fail(500, '', 500) })
  await comeBack()
  expect([balance.record.value, ids(), orders.state.value]).toEqual([{ eggs: 5 }, [10, 11, 20, 21], 'more'])
  newRequests()
  await comeBack()
  expect(newRequests()).toEqual(['GET /balance', 'GET /orders/1', 'GET /orders/2'])
})

it('keeps what a visitor sees and fills in while they log in', async () => {
  const { balance, ids, comeBack } = await openOrders()
  clearSession()
  saveSession('a.b.c', { id: 1 })
  platform.api({ 'GET /balance': fail(500, '', 500), 'GET /orders/1': fail(500, '', 500) })
  await comeBack()
  expect([balance.record.value, ids()]).toEqual([{ eggs: 5 }, [10, 11, 20, 21]])
})

it.each([false, true])('shows nothing of a member who has left, also where pages read by themselves: %s', async (isRead) => {
  saveSession('a.b.c', { id: 1 })
  const { balance, orders, ids, comeBack } = await openOrders()
  clearSession()
  platform.api({ 'GET /balance': fail(500, '', 500), 'GET /orders/1': fail(500, '', 500) })
  if (isRead) await Promise.all([balance.open(), orders.refresh()])
  await comeBack()
  expect([balance.record.value, balance.state.value, ids()]).toEqual([undefined, 'error', []])
})
