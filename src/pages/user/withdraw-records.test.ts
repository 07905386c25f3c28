import { expect, it } from 'vitest'
import { callHook, openPage } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import WithdrawRecords from './withdraw-records.vue'

it('shows the records still when the switch can not be read again', async () => {
  saveSession('a', {})
  const records = { 'GET /wallet/withdraw-records': { list: [{ id: 3, withdraw_no: 'W3' }] } }
  platform.api({ 'GET /welfare/chest-status': { cash_withdraw_enabled: 1 }, ...records })
  const page = await openPage(WithdrawRecords)
  expect(page.text()).toContain('W3')
  platform.api({ 'GET /welfare/chest-status': fail(500), ...records })
  await callHook(page, 'pullDownRefresh')
  expect(page.text()).toContain('W3')
  platform.api({ 'GET /welfare/chest-status': { cash_withdraw_enabled: 0 }, ...records })
  await callHook(page, 'pullDownRefresh')
  expect(page.text()).not.toContain('W3')
})
