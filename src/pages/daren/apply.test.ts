/*
 * Opens the application page with a logged-in member and checks that it follows what the server
 * says while it stands open. A `ws:notification` event makes the page ask `/daren/check` again, so
 * each test changes the answer first and emits afterwards.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import Apply from './apply.vue'

it('shows the answer to whoever waits for it', async () => {
  saveSession('token', { id: 1 })
  platform.api({ 'GET /daren/check': { is_pending: true } })
  const page = await openPage(Apply)
  await flushPromises()
  expect(page.text()).toContain('申请正在审核')

  platform.api({ 'GET /daren/check': { is_daren: true } })
  uni.$emit('ws:notification', { biz_type: 'daren' })
  await flushPromises()
  expect(page.text()).toContain('你已经是达人了')
})

it('asks nobody for their real name once it was checked, also if that happens while they write', async () => {
  saveSession('token', { id: 1 })
  const invited = { invite_fast_track: true, is_realname_verified: false }
  platform.api({ 'GET /daren/check': { ...invited, eligible: false, reason: '先完成实名认证，再来申请' } })
  const page = await openPage(Apply)
  // The check has to be asked for first: `fetchStatus` rewrites a verdict only where there is one
  // already.
  await page.get('.check').trigger('click')
  await flushPromises()
  expect(page.text()).toContain('先完成实名认证，再来申请')

  platform.api({ 'GET /daren/check': { ...invited, is_realname_verified: true, eligible: true } })
  // This notice isn't about creators at all, yet it must lead to another look, as the name is
  // verified elsewhere.
  uni.$emit('ws:notification', { category: 'system' })
  await flushPromises()
  expect(page.text()).not.toContain('先完成实名认证')
})
