/*
 * Opens the trial detail page against a faked server and checks that its status text follows the
 * progress answer. It first shows the pending text; after a `ws:notification` event for trials it
 * must show the approved one.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import Detail from './detail.vue'

it('shows the answer to whoever has applied and waits for it', async () => {
  saveSession('token', { id: 1 })
  const standsAt = (status: string, status_text: string) => ({ 'GET /trial/progress': { status, status_text } })
  platform.api({ 'GET /trial/product/detail': { id: 7, source: 'brand', name: '钢笔', has_applied: 1 }, ...standsAt('pending', '审核中') })
  const page = await openPage(Detail, { id: '7', source: 'brand' })
  await flushPromises()
  expect(page.text()).toContain('审核中')

  // The new answer is in place before the event is sent, because the page asks for progress again
  // in response to it.
  platform.api(standsAt('approved', '待发货'))
  uni.$emit('ws:notification', { biz_type: 'trial' })
  await flushPromises()
  expect(page.text()).toContain('待发货')
})
