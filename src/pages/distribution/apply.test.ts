import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import Apply from './apply.vue'

it('shows the answer to whoever waits for it', async () => {
  saveSession('token', { id: 1 })
  platform.api({ 'GET /distribution/application-status': { status: 'pending' } })
  const page = await openPage(Apply)
  expect(page.text()).toContain('申请正在审核')

  platform.api({ 'GET /distribution/application-status': { status: 'approved' } })
  uni.$emit('ws:notification', { biz_type: 'distribution' })
  await flushPromises()
  expect(page.text()).toContain('你是分销员了')
})
