import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it } from 'vitest'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { TASK_REFUSED } from '@/api/codes/task'
import { saveSession } from '@/utils/auth'
import { taskOf } from '@/subjects/tasks/task'
import { listedTask, listStatusOf } from './listed-task'
import { categoryQuery, inOrder, useTaskBrowser } from './useTaskBrowser'
import { useTaskCategories, type Filter } from './useTaskCategories'
import { offerOf, resolvedStatus, useTaskListView } from './useTaskListView'

beforeEach(() => saveSession('a.b.c', { id: 1 }))

const NOW = Date.parse('2026-12-22T12:00:00+08:00')

it.each([
  [{ end_time: '0000-00-00 00:00:00', can_participate: 1 }, 'available'],
  [{ end_time: '2026-12-22 11:59:00', can_participate: 1 }, 'ended'],
  [{ end_time: '2026-12-22 12:01:00', can_participate: 1 }, 'available'],
  [{ task_locked: true, can_participate: true }, 'locked'],
  [{ task_locked: true, user_task_status: 1 }, 'claimed'],
  [{ can_participate: 1, user_has_task: true }, 'claimed'],
  [{ participate_status: 'full', can_participate: false }, 'full'],
  [{ participate_status: 'expired', user_task_status: 12, user_has_task: true }, 'ended'],
  [{ user_task_status: 12, task_period: 'weekly', can_participate: true }, 'available'],
  [{ user_task_status: 10 }, 'claimable'],
  [{ user_task_status: 5 }, 'rejected'],
  [{ user_task_status: 7 }, 'completed'],
  [{ user_task_status: 6, participate_status: 'pending_review' }, 'submitted'],
  [{ status: 'expired' }, 'expired'],
  [{}, 'available'],
])('reads %j as %s', (task, status) => {
  expect(listStatusOf(taskOf(task), NOW)).toBe(status)
})

it.each([
  ['12', { category: '12' }],
  ['weekly', { task_period: 'weekly' }],
  ['newbie', { task_type: 'newbie' }],
  ['', {}],
])('asks for category "%s" by %j', (category, query) => {
  expect(categoryQuery(category)).toEqual(query)
})

it('puts tasks in order where the server does not', () => {
  const tasks = [
    { id: 1, reward: 9, taken_count: 2, end_time: '2026-12-22 11:00:00' },
    { id: 2, reward: 3, taken_count: 8 },
    { id: 3, reward: 5, taken_count: 4, end_time: '2026-12-23 12:00:00' },
  ].map(listedTask)
  const ids = (sort: string) => inOrder(tasks, sort, NOW).map(({ id }) => id)
  expect(['latest', 'reward', 'popularity', 'deadline'].map(ids)).toEqual([
    [1, 2, 3],
    [3, 2, 1],
    [2, 3, 1],
    [3, 2, 1],
  ])
})

it('joins a task where it stands, leaves it as it was when that fails, and marks it where only the answer got lost', async () => {
  const list = [4, 5, 6].map((id) => ({ id, can_participate: true }))
  const join = (index: number) => Object.assign(list[index]!, { task_locked: true, user_task_status: 1 })
  platform.api({
    'GET /tasks': { list },
    'POST /tasks/4/claim': () => join(0),
    'POST /tasks/5/claim': fail(TASK_REFUSED.full, '名额已满'),
    'POST /tasks/6/claim': () => {
      join(2)
      throw new Error('timeout')
    },
  })
  const { model: browser } = await openModel(useTaskBrowser, { category: 'hot', brandId: '1 OR 1' })
  await browser.choose('status', 'completed')
  expect(platform.requests.at(-1)!.data).toEqual({ page: 1, per_page: 10, sort: 'latest', task_type: 'hot', status: 'completed' })
  for (const task of [...browser.items.value]) await browser.act(task)
  await flushPromises()
  expect(browser.items.value.map(({ status }) => status)).toEqual(['claimed', 'available', 'claimed'])
  expect(platform.requests.filter(({ method }) => method === 'POST').length).toBe(3)
})

it('shows in the list that somebody else has taken the last place', async () => {
  const task = { id: 5, can_participate: true, participate_status: 'can_participate' }
  const full = { ...task, can_participate: false, participate_status: 'full' }
  platform.api({ 'GET /tasks': { list: [task] }, 'POST /tasks/5/claim': fail(TASK_REFUSED.full, '名额已满') })
  const [{ model: browser }, { model: view }] = [await openModel(useTaskBrowser), await openModel(useTaskListView)]
  platform.api({ 'GET /tasks': { list: [full] } })
  await browser.act(browser.items.value[0]!)
  view.onTaskAction(view.items.value[0]!)
  await flushPromises()
  expect([browser.items.value[0]!.status, offerOf(view.items.value[0]!).act]).toEqual(['full', undefined])
})

it('leads nobody to a task who has left the list before it was joined', async () => {
  platform.api({ 'GET /tasks': { list: [{ id: 4, can_participate: true }] }, 'POST /tasks/4/claim': () => (page.unmount(), {}) })
  const { page, model: browser } = await openModel(useTaskBrowser)
  await browser.act(browser.items.value[0]!)
  await flushPromises()
  expect(platform.calls('navigateTo')).toEqual([])
})

it.each([
  [{ participate_status: 'in_progress', status: 'available' }, 'in_progress', 'taskListViewPage.actionGoTask'],
  [{ status: 'available', user_has_task: true }, 'can_participate', 'taskListViewPage.actionJoin'],
  [{ user_has_task: true }, 'completed', 'taskListViewPage.statusCompleted'],
  [{ participate_status: 'completed', task_period: 'daily' }, 'completed', 'taskListViewPage.actionTomorrow'],
  [{ participate_status: 'completed', task_period: 'yearly' }, 'completed', 'taskListViewPage.statusCompleted'],
  [{ participate_status: 'can_participate', end_time: '2020-01-01 00:00:00' }, 'expired', 'taskListViewPage.statusExpired'],
  [{ status: 'completed', end_time: '2020-01-01 00:00:00' }, 'completed', 'taskListViewPage.statusCompleted'],
  [{ participate_status: 'odd' }, 'odd', 'taskListViewPage.actionJoin'],
  [{ participate_status: 'can_participate', task_locked: true }, 'can_participate', 'taskListPage.viewDetail'],
])('offers for %j, which is %s, %s', (task, status, button) => {
  expect([resolvedStatus(taskOf(task)), offerOf(taskOf(task)).button]).toEqual([status, button])
})

it('joins from the list by kind, and says why when it cannot', async () => {
  platform.api({
    'GET /tasks': {
      list: [{ id: 4 }, { id: 5 }, { id: 6, user_task_status: 4, participate_status: 'can_participate' }],
    },
    'GET /user/tasks/stats': { today_earnings: 33 },
    'POST /tasks/4/claim': {},
    'POST /tasks/5/claim': fail(TASK_REFUSED.joined, '重复'),
  })
  const view = useTaskListView()
  await view.refresh()
  expect(view.todayEarned.value).toBe(33)
  for (const task of [...view.items.value]) {
    view.onTaskAction(task)
    view.onTaskAction(task)
    await flushPromises()
  }
  expect(platform.requests.filter(({ method }) => method === 'POST').map(({ path }) => path)).toEqual(['/tasks/4/claim', '/tasks/5/claim'])
  expect(platform.calls('showToast').map(({ title }) => title)).toContain('你已经参加了')
})

it('shows some of the kinds, or all', async () => {
  platform.api({ 'GET /tasks/categories': [...'ABCDEFGH'].map((code, i) => ({ code, task_count: 2, avg_reward: i ? 10 : 0 })) })
  const { filter, shown, popular, taskCount, avgReward, open } = useTaskCategories()
  await open()
  const codes = (next: Filter) => {
    filter.value = next
    return shown.value.map(({ code }) => code).join('')
  }
  expect([codes('recommended'), codes('hot'), codes('all'), popular.value.length, taskCount.value, avgReward.value]).toEqual([
    'ABCD',
    'CDEF',
    'ABCDEFGH',
    6,
    16,
    10,
  ])
})

it('goes on with the tasks that are listed while the next words are typed', async () => {
  platform.api({
    'GET /tasks': ({ data: { page, keyword = '' } }: { data: { page: number; keyword?: string } }) => ({
      list: keyword ? [] : [{ id: page }],
      pagination: { last_page: 2 },
    }),
  })
  const { model } = await openModel(useTaskBrowser)
  await flushPromises()
  model.keyword.value = '茶'
  await model.loadMore()
  expect(model.items.value.map(({ id }) => id)).toEqual([1, 2])
})
