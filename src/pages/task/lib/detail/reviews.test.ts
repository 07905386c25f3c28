import { expect, it } from 'vitest'
import { callHook, openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { taskApi } from '@/api/modules/task'
import { saveSession } from '@/utils/auth'
import DetailPage from '../../detail.vue'

it('shows a review that was written on the page with all of them', async () => {
  saveSession('a.b.c', { id: 1 })
  const list = [{ id: 1, user_nickname: '阿栗', content: '很快就到账了' }]
  platform.api({
    'GET /tasks/detail/13': { id: 13, title: '收藏品牌', user_task_status: 4 },
    'GET /tasks/13/comments': () => ({ list }),
    'POST /tasks/13/comments': () => ({ id: list.unshift({ id: 2, user_nickname: '小满', content: '我也觉得' }) }),
  })
  const page = await openPage(DetailPage, { id: '13' })
  await taskApi.addTaskComment(13, { content: '我也觉得' })
  await callHook(page, 'show')
  expect(page.text()).toMatch(/我也觉得.*很快就到账了/s)
  expect(platform.requests.filter(({ path }) => path.endsWith('/comments'))).toHaveLength(3)
})
