import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import TablePage from './index.vue'

it('offers to order once the kitchen has opened, while the guest waits at the table', async () => {
  vi.useFakeTimers({ now: Date.parse('2026-05-01T09:29:30+08:00') })
  platform.api({ 'GET /geo/square/store/8': { store: { id: 8, business_hours: '09:30-22:00', has_menu: 1 } } })
  const page = await openPage(TablePage, { store_id: '8' })
  const notes = [page.text()]
  await vi.advanceTimersByTimeAsync(60_000)
  await flushPromises()
  notes.push(page.text())
  vi.useRealTimers()
  expect(notes.map((words) => words.includes('厨房 09:30 开门'))).toEqual([true, false])
})
