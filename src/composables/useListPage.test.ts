import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { callHook, openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { clearSession, saveSession } from '@/utils/auth'
import { requestClient } from '@/utils/request'
import { tellChange } from '@/utils/request/changes'
import { useListPage } from './useListPage'

const rows = (page: number) => ({ list: [{ id: page * 10 }, { id: page * 10 + 1 }], pagination: { last_page: 3 } })
const newPaths = () => platform.requests.splice(0).map(({ path }) => path)

/** The orders of a shop that the address names, with their sum above. */
async function openOrders(isOwn = false) {
  platform.api({ 'GET /orders/7/1': rows(1), 'GET /orders/7/2': rows(2), 'GET /sum': { orders: 3 } })
  let shop = ''
  const opened = await openModel(
    () =>
      useListPage<{ id: number }>((page) => requestClient.get(`/orders/${shop}/${page}`), {
        own: isOwn,
        open: (query) => {
          shop = query.shop ?? ''
        },
        beside: () => requestClient.get('/sum'),
      }),
    { shop: '7' },
  )
  return { ...opened, ids: () => opened.model.items.value.map(({ id }) => id) }
}

beforeEach(() => clearSession())

it('reads what the address names, grows at the bottom, and begins anew when it is pulled down', async () => {
  const { page, ids } = await openOrders()
  expect(newPaths()).toEqual(['/sum', '/orders/7/1'])
  await callHook(page, 'reachBottom')
  expect([newPaths(), ids()]).toEqual([['/orders/7/2'], [10, 11, 20, 21]])

  const stop = vi.spyOn(uni, 'stopPullDownRefresh')
  await callHook(page, 'pullDownRefresh')
  expect([newPaths(), ids(), stop.mock.calls.length]).toEqual([['/sum', '/orders/7/1'], [10, 11], 1])
})

it('is read once after a login elsewhere, and keeps the place', async () => {
  saveSession('a.b.c', { id: 1 })
  const { page, ids } = await openOrders()
  await callHook(page, 'reachBottom')
  newPaths()
  saveSession('d.e.f', { id: 1 })
  await callHook(page, 'show')
  expect([newPaths(), ids()]).toEqual([
    ['/orders/7/1', '/orders/7/2'],
    [10, 11, 20, 21],
  ])
  await callHook(page, 'show')
  expect(newPaths()).toEqual([])
})

it('asks nothing for a visitor where the list is the member’s own, and fills once they are back', async () => {
  const { page, model, ids } = await openOrders(true)
  expect([newPaths(), model.isGuest.value]).toEqual([['/sum'], true])
  saveSession('a.b.c', { id: 1 })
  await callHook(page, 'show')
  expect([newPaths(), model.isGuest.value, ids()]).toEqual([['/orders/7/1'], false, [10, 11]])
})

it('is read once when a notice arrives where others change it, whether that leads here or to one of its rows', async () => {
  platform.api({ 'GET /live': rows(1), 'GET /live-sum': {} })
  await uni.navigateTo({ url: '/pages/trade/order/list' })
  await openModel(() => useListPage(() => requestClient.get('/live'), { live: true, beside: () => requestClient.get('/live-sum') }))
  const readBy = async (line: string, news: object) => {
    newPaths()
    tellChange()
    uni.$emit(line, news)
    await flushPromises()
    return newPaths().filter((path) => path.startsWith('/live'))
  }
  for (const route of ['/pages/trade/order/list', '/pages/trade/order/detail?id=10'])
    expect(await readBy('ws:notification', { route })).toEqual(['/live-sum', '/live'])
  expect(await readBy('ws:user_message', { category: 'chat' })).toEqual([])
})

it('reads all of a page again that did not load', async () => {
  platform.api({ 'GET /list': () => Promise.reject(new Error('offline')), 'GET /sum': {} })
  const { model } = await openModel(() => useListPage(() => requestClient.get('/list'), { beside: () => requestClient.get('/sum') }))
  newPaths()
  await model.loadMore()
  expect([newPaths(), model.state.value]).toEqual([['/sum', '/list'], 'error'])
})
