import { expect, it, vi } from 'vitest'
import { openPage } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import OrdersPage from './orders.vue'

it('shows guests who begin while the page lies open at the counter, and says nothing of a line that drops', async () => {
  saveSession('token', { id: 1 })
  vi.useFakeTimers()
  const [before, after] = ['后院台球桌', '二楼台球桌'].map((venue_name, id) => ({ id, venue_name }))
  platform.api({ 'GET /venue/orders': { data: [before] } })
  const page = await openPage(OrdersPage)
  platform.api({ 'GET /venue/orders': fail(500, '', 500) })
  await vi.advanceTimersByTimeAsync(10_000)
  platform.api({ 'GET /venue/orders': { data: [after, before] } })
  await vi.advanceTimersByTimeAsync(10_000)
  vi.useRealTimers()
  expect(page.text()).toContain(after!.venue_name)
  expect(platform.calls('showToast')).toEqual([])
})
