import { expect, it } from 'vitest'
import { callHook, openPage } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { REFUSED } from '@/api/codes'
import { saveSession } from '@/utils/auth'
import { requestClient } from '@/utils/request'
import Detail from './detail.vue'

it('still shows what was read when the member comes back from where it led', async () => {
  saveSession('a.b.c', { id: 1 })
  platform.api({ 'GET /notifications/7': { title: '有一份礼物在等你', is_read: 1 }, 'POST /claim': {} })
  const page = await openPage(Detail, { id: '7' })
  await requestClient.post('/claim')
  platform.api({ 'GET /notifications/7': fail(REFUSED.notThere) })
  await callHook(page, 'show')
  expect(page.text()).toContain('有一份礼物在等你')
})
