import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { useRewardPopup } from '@/components/reward/useRewardPopup'
import { doTask } from '@/subjects/tasks/do-task'
import { readRunningTask, saveRunningTask } from '@/subjects/tasks/running-task'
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

it('takes a task that was chosen in a list, and leads to its place once', async () => {
  vi.useFakeTimers()
  saveSession('a.b.c', { id: 1 })
  const task = { id: 7, title: '看一看', task_type: 'browse', verify_mode: 'browse_auto', target_url: '/pages/exchange/hot-rank' }
  let user_task_status = 0
  let isDown = true
  platform.api({
    'GET /tasks/detail/7': () => (isDown ? fail(500, '出错了') : { ...task, user_task_status }),
    'POST /tasks/7/claim': () => ({ status: (user_task_status = 1) }),
    'POST /tasks/7/browse-report': {},
    'POST /tasks/7/verify': { verified: false },
  })
  const opened = () => platform.calls('navigateTo').map(({ url }) => url)
  const { model: page } = await openModel(useTaskDetail)
  await doTask(7)
  page.start({ id: '7' })
  await page.show()
  // The task did not load, and another try brings it.
  isDown = false
  await page.show()
  await vi.advanceTimersByTimeAsync(1000)
  expect(opened()).toEqual(['/pages/task/detail?id=7', '/pages/exchange/hot-rank'])

  // Whoever comes back to the page, or opens it anew, stays.
  await page.show()
  page.start({ id: '7' })
  await page.show()
  await vi.advanceTimersByTimeAsync(1000)
  expect(opened()).toHaveLength(2)
})

it('still knows what the member comes back from, when the task loads only at the second look', async () => {
  saveSession('a.b.c', { id: 1 })
  const task = { id: 8, title: '去看看', verify_mode: 'game_auto', reward_integral: 9 }
  platform.api({ 'GET /tasks/detail/8': { ...task, user_task_status: 1 }, 'POST /tasks/8/verify': fail(500, '出错了') })
  const { model: page } = await openModel(useTaskDetail)
  page.start({ id: '8' })
  await page.show()
  const way = { taskId: 8, title: '', reward: 9, startAt: Date.now(), minSeconds: 0, address: '/pages/game/index', returnUrl: '' }
  saveRunningTask({ ...way, returnFromStatus: 1, pendingReward: 1 })
  platform.api({ 'GET /tasks/detail/8': fail(500, '出错了') })
  await page.show()
  platform.api({ 'GET /tasks/detail/8': { ...task, user_task_status: 11 } })
  await page.show()
  expect([useRewardPopup().popup, readRunningTask()]).toMatchObject([{ visible: true, amount: 9 }, {}])
})

it('lets a visitor log in above the page, so that the list behind it is still there', async () => {
  platform.api({ 'GET /tasks/detail/7': { id: 7, title: '看一看', can_participate: true } })
  await uni.navigateTo({ url: '/pages/task/detail?id=7' })
  const { model: page } = await openModel(useTaskDetail)
  page.start({ id: '7' })
  await page.show()
  await page.act()
  expect(platform.pages.slice(-2).map(({ route }) => route)).toEqual(['pages/task/detail', 'pages/login/index'])
})
