import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { callHook, openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { taskOf } from '@/subjects/tasks/task'
import { saveSession } from '@/utils/auth'
import DailyPage from '../../daily.vue'
import { dailyActionOf, ownIconOf, useDailyTasks } from './useDailyTasks'
import { useNewbieTasks } from './useNewbieTasks'

beforeEach(() => saveSession('token', { id: 1 }))
afterEach(() => void vi.useRealTimers())

it.each([
  [{ is_expired: 1, is_completed: 1 }, 'expired'],
  [{ is_completed: 1, is_claimed: 1 }, 'completed'],
  [{ is_completed: 1, user_task_status: 10 }, 'reward'],
  [{ is_expired: 1, user_task_status: 2 }, 'waiting'],
  [{ is_claimed: 1 }, 'claimed'],
  [{}, 'available'],
])('offers for %j: %s', (task, state) => expect(dailyActionOf(taskOf(task)).state).toBe(state))

it('takes only names of icons', () =>
  expect(['bi-gift', 'gift', 'Gift', ''].map((icon) => ownIconOf({ icon }))).toEqual(['bi-gift', 'gift', '', '']))

it('keeps the daily tasks when an answer is empty, and marks what was joined', async () => {
  const answers = {
    'GET /tasks': {
      list: [
        { id: 1, reward: 5, is_completed: true },
        { id: 2, reward: 8 },
      ],
    } as object,
    'POST /tasks/2/claim': {},
  }
  platform.api(answers)
  const page = useDailyTasks()
  await page.load()
  answers['GET /tasks'] = { list: [] }
  platform.api(answers)
  await page.load()
  await page.claim(page.tasks.value[1]!)
  expect(page.tasks.value).toMatchObject([{ id: 1 }, { id: 2, user_task_status: 1 }])
  expect(page.progress.value).toEqual({ completed: 1, total: 2, earned: 5, percent: 50 })
})

it('names the new day above its tasks when the page was left open overnight', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-05-01T23:59:00+08:00') })
  platform.api({ 'GET /tasks': { list: [{ id: 1, reward: 5 }] } })
  const page = await openPage(DailyPage)
  expect(page.text()).toContain('5 月 1 日')
  vi.setSystemTime(Date.now() + 120_000)
  await callHook(page, 'show')
  expect(page.text()).toContain('5 月 2 日')
})

it('opens one step after the other', async () => {
  platform.api({ 'GET /home/newbie-tasks': { is_newbie: true, list: [{ id: 1, is_done: 1, reward: 5 }, { id: 2, name: 'B' }, { id: 3 }] } })
  const page = useNewbieTasks()
  await page.load()
  expect(page.steps.value.map(({ isLocked, isCurrent, item }) => [isLocked, isCurrent, item.title])).toEqual([
    [false, false, '任务'],
    [false, true, 'B'],
    [true, false, '任务'],
  ])
  platform.api({ 'GET /home/newbie-tasks': { is_newbie: false, list: [{ id: 1 }] } })
  await page.load()
  expect(page.steps.value).toEqual([])
})

it('leads to a first task that was joined before', async () => {
  vi.useFakeTimers()
  platform.api({
    'GET /home/newbie-tasks': { list: [{ id: 1 }] },
    'POST /tasks/apply': () => {
      throw new Error('请勿重复领取')
    },
  })
  const page = useNewbieTasks()
  await page.load()
  await page.claim(page.items.value[0]!)
  await flushPromises()
  await vi.advanceTimersByTimeAsync(600)
  expect(platform.calls('navigateTo')[0]).toMatchObject({ url: '/pages/task/detail?id=1' })
})
