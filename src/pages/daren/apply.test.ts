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
