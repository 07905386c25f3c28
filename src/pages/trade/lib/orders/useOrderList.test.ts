/*
 * Drives the order list through a fake platform that answers its requests and records its storage,
 * queries and toasts. The cases cover searching with its remembered words, a cancellation that is
 * refused and then tried again, and the move to the completed orders once the last parcel is
 * confirmed. Setup is repeated before each case, which then replaces the answers it needs.
 */
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { REFUSED } from '@/api/codes'
import { saveSession } from '@/utils/auth'
import { useOrderList } from './useOrderList'

const askedQueries = () => platform.requests.filter(({ method }) => method === 'GET').map(({ data }) => data)

beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  platform.storage.clear()
  saveSession('token', { id: 1 })
  platform.api({ 'GET /orders': { list: [{ id: 1, status: 0 }], status_counts: { pending: 3 } } })
})

it('searches, and remembers the last ten words', async () => {
  platform.storage.set(
    'order_search_history',
    Array.from({ length: 12 }, (_, index) => `词${index}`),
  )
  const { model: orders } = await openModel(useOrderList)
  // A blank search ends early, so the history is still the twelve stored words cut to ten on
  // opening.
  await orders.search('  ')
  expect([orders.history.value.length, orders.counts.value]).toEqual([10, { pending: 3 }])
  await orders.search(' 词3 ')
  // The word moves to the front instead of standing there twice, and its spaces are gone.
  expect(orders.history.value.slice(0, 4)).toEqual(['词3', '词0', '词1', '词2'])
  await orders.choose('shipped')
  // Choosing a filter keeps the word searched for and starts again at page 1.
  expect(askedQueries().at(-1)).toEqual({ page: 1, status: 'shipped', keyword: '词3', per_page: 10 })
  orders.forget()
  expect([platform.storage.has('order_search_history'), orders.history.value]).toEqual([false, []])
})

it('keeps the question open, and the place in the list, when an order could not be cancelled', async () => {
  // Page 1 holds ids 1 to 10 and page 2 holds 11 to 20, so no id comes twice and order 1 is on the
  // first page.
  const rows = (page: number) => Array.from({ length: 10 }, (_, index) => ({ id: page * 10 + index - 9, status: 0 }))
  platform.api({ 'GET /orders': ({ data }: { data: { page: number } }) => ({ list: rows(data.page), pagination: { last_page: 3 } }) })
  const { model: orders } = await openModel(useOrderList)
  await flushPromises()
  await orders.loadMore()
  orders.question.value = { action: 'cancel', orderId: 1 }
  platform.api({ 'POST /orders/1/cancel': fail(REFUSED.notNow, '订单现在不能取消') })
  await orders.answer()
  await flushPromises()
  expect([platform.calls('showToast').at(-1)!.title, orders.question.value]).toEqual(['订单现在不能取消', { action: 'cancel', orderId: 1 }])
  // Both loaded pages are still there; a return to page 1 alone would leave 10.
  expect(orders.items.value).toHaveLength(20)
  platform.api({ 'POST /orders/1/cancel': {} })
  // The question was never cleared, so the same answer can be given again without asking anew.
  await orders.answer()
  expect([platform.calls('showToast').at(-1)!.title, orders.question.value]).toEqual(['好了', undefined])
})

it('follows the last parcel that came to where it can be reviewed', async () => {
  const { model: orders } = await openModel(useOrderList)
  await orders.choose('shipped')
  // The list comes back empty after the confirmation, which is what sends the member on to the
  // completed orders.
  platform.api({ 'POST /orders/1/confirm': {}, 'GET /orders': { list: [], status_counts: {} } })
  orders.question.value = { action: 'confirm', orderId: 1 }
  await orders.answer()
  await flushPromises()
  expect([orders.filter.value, askedQueries().at(-1)]).toMatchObject(['completed', { status: 'completed' }])
})
