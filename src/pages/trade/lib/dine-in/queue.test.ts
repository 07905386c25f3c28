import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { openPage } from '@tests/open-page'
import type { StoreRecord } from '@/api/modules/brand'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import QueuePage from '../../dine-in/queue.vue'
import { arrivalsAfter, otherStores, useDineQueue } from './useDineQueue'

const stores = [8, 1, 8, 2, 3, 8, 4, 5, 6, 7].map((merchant_id, index) => ({ id: index + 1, merchant_id })) as StoreRecord[]
const ids = (merchantId: number, list = stores) => otherStores(list, 1, merchantId).map(({ id }) => id)

it('offers no time that has passed', () => {
  expect(['09:30', '18:00', '23:59'].map((time) => arrivalsAfter(time).length)).toEqual([3, 2, 1])
})

it('offers the other stores of the same merchant, else the first of all', () => {
  expect(ids(8)).toEqual([3, 6])
  expect(ids(0)).toEqual([2, 3, 4, 5, 6, 7])
  // The only one it has.
  expect(ids(8, stores.slice(0, 2))).toEqual([])
})

it('knows a store that leaves its name unsaid, and drops one that is not there', async () => {
  for (const [store, id] of [
    [{ id: 12 }, 12],
    [{ phone: '021-5555' }, 12],
    [{}, 0],
    // This server tells of no stores.
    [null, 12],
  ] as const) {
    platform.api({ 'GET /geo/square/store/12': store })
    const queue = useDineQueue()
    await queue.open({ store_id: '12', store_name: '江边店' })
    await flushPromises()
    expect([queue.storeId.value, queue.isGone.value, queue.storeName.value]).toEqual([id, !id, '江边店'])
  }
})

it("doesn't count the member's own number among those before them once it has gone", async () => {
  for (const after of [{}, { queue_id: 4, queue_no: 'A018', status: 5 }]) {
    saveSession('a.b.c', { id: 7 })
    platform.api({
      'GET /geo/square/store/12': { id: 12, queue_enabled: 1, queue_waiting: 5 },
      'GET /store/queue/status': { queue_id: 4, queue_no: 'A018', status: 0 },
      'POST /store/queue/cancel': {},
    })
    const queue = useDineQueue()
    await queue.open({ store_id: '12' })
    await flushPromises()
    expect(queue.waiting.value).toBe(5)

    platform.api({ 'GET /geo/square/store/12': { id: 12, queue_enabled: 1, queue_waiting: 4 }, 'GET /store/queue/status': after })
    await ('status' in after ? queue.refresh() : queue.cancel())
    await flushPromises()
    expect([queue.ticket.value, queue.waiting.value]).toEqual([undefined, 4])
  }
})

it("says for when a number is, then who is before it, and that it is the guest's turn as soon as the store calls", async () => {
  saveSession('a.b.c', { id: 7 })
  const ticket = { queue_id: 4, queue_no: 'A018', status: 0, ahead: 2 }
  platform.api({
    'GET /geo/square/store/12': { id: 12, queue_enabled: 1 },
    'GET /store/queue/status': { ...ticket, ahead: 0, arrive_at: '18:00' },
  })
  const page = await openPage(QueuePage, { store_id: '12' })
  await flushPromises()
  expect(page.text()).toContain('A018今天 18:00')
  expect(page.text()).not.toContain('前面还有')
  platform.api({ 'GET /store/queue/status': { ...ticket, arrive_at: '' } })
  uni.$emit('ws:notification', { biz_type: 'queue' })
  await flushPromises()
  expect(page.text()).toContain('前面还有 2 桌')
  platform.api({ 'GET /store/queue/status': { ...ticket, status: 1, ahead: 0 } })
  uni.$emit('ws:notification', { biz_type: 'queue' })
  await flushPromises()
  expect(page.text()).toContain('轮到你了')
})
