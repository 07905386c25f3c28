import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { REFUSED } from '@/api/codes'
import { saveSession } from '@/utils/auth'
import { useRecords } from './useRecords'

const ORDERS = [
  { id: 1, status: 1 },
  { id: 2, status: 1, merchant_id: 4 },
  { id: 3, status: 4 },
]
const COUNTS = { total: 3, pending_ship: 2 }
const sent = () => platform.requests.filter(({ method }) => method === 'POST').map(({ path }) => path)

beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  saveSession('token', { id: 1 })
  platform.api({ 'GET /exchanges/orders': { list: ORDERS }, 'GET /exchanges/order-status-counts': COUNTS })
})

it('shows of each tab only its own, and calls none empty that did not load', async () => {
  const records = useRecords()
  await records.refresh()
  expect([records.shown.value.length, records.state.value, records.counts.value.pending_receive]).toEqual([3, 'end', 0])

  platform.api({ 'GET /exchanges/orders': fail(500, '', 500), 'GET /exchanges/order-status-counts': fail(500, '', 500) })
  const load = records.choose(2)
  expect([records.shown.value.length, records.state.value]).toEqual([0, 'loading'])
  await load
  expect([records.state.value, records.counts.value.total]).toEqual(['error', 3])

  platform.api({ 'GET /exchanges/orders': { list: [] } })
  await records.loadMore()
  expect(records.state.value).toBe('empty')
})

it('cancels an order where it was placed, once the member is sure', async () => {
  const records = useRecords()
  await records.refresh()
  const [ours, theirs] = records.shown.value
  platform.answers('showModal', { confirm: false })
  await records.change(ours!, 'cancel')
  platform.answers('showModal', { confirm: true })
  platform.api({ 'POST /orders/1/cancel': {}, 'POST /exchanges/merchant-orders/2/cancel': fail(REFUSED.notNow, '订单现在不能取消') })
  await records.change(ours!, 'cancel')
  // The shop has sent it meanwhile.
  platform.api({ 'GET /exchanges/orders': { list: [{ id: 2, status: 2, merchant_id: 4 }] } })
  await records.change(theirs!, 'cancel')
  await flushPromises()
  expect(records.shown.value).toMatchObject([{ id: 2, status: 2 }])
  expect(sent()).toEqual(['/orders/1/cancel', '/exchanges/merchant-orders/2/cancel'])
  expect(platform.calls('showToast').at(-1)).toMatchObject({ title: '订单现在不能取消' })
})

it('keeps the place of whoever cancels an order further down', async () => {
  const orders = Array.from({ length: 25 }, (_, i) => ({ id: i + 1, status: 1 }))
  platform.api({
    'GET /exchanges/orders': ({ data: { page } }: { data: { page: number } }) => ({
      list: orders.slice((page - 1) * 20, page * 20),
      total: 25,
    }),
    'POST /orders/24/cancel': {},
  })
  const records = useRecords()
  await records.refresh()
  await records.loadMore()
  await records.change(records.shown.value[23]!, 'cancel')
  await flushPromises()
  expect(records.shown.value.length).toBe(25)
})
