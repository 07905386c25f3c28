import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import Realname from './realname.vue'

it('shows the result to whoever waits for it', async () => {
  vi.useFakeTimers()
  saveSession('token', { id: 1 })
  platform.api({ 'GET /user/realname/status': { is_authenticated: true, status: 0 } })
  const page = await openPage(Realname)
  expect(page.text()).toContain('正在审核')

  platform.api({ 'GET /user/realname/status': { is_authenticated: true, status: 1, real_name: '何知夏' } })
  await vi.advanceTimersByTimeAsync(20_000)
  await flushPromises()
  expect(page.text()).toContain('姓名：何知夏')
})
