import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { useTaskDetail } from './useTaskDetail'

it('has our own server check what it has counted, also where a picture is the usual proof', async () => {
  saveSession('a.b.c', { id: 1 })
  platform.api({
    'GET /tasks/detail/16': {
      id: 16,
      title: '写评价',
      task_type: 'dianping',
      verify_mode: 'screenshot_ocr',
      user_task_status: 1,
      target: 1,
      current: 1,
    },
    'POST /tasks/16/verify': { verified: true, reward_integral: 0 },
  })
  const { model: page } = await openModel(useTaskDetail)
  page.start({ id: '16' })
  await page.show()
  await page.act()
  await flushPromises()
  expect(platform.requests.filter(({ path }) => path.endsWith('/verify'))).toHaveLength(1)
})
