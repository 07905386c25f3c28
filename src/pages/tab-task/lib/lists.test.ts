import { beforeEach, expect, it, vi } from 'vitest'
import { callHook, openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { useUserStore } from '@/stores/user'
import { clearSession, saveSession } from '@/utils/auth'
import { takeBrandChannel } from './brand-channel'
import { openEntry, placeOf } from './quick-entries'
import { useMyTasks } from './useMyTasks'
import { useTaskList } from './useTaskList'
import { useTaskTab } from './useTaskTab'

const titlesOf = ({ items }: { items: { value: { title: string }[] } }) => items.value.map(({ title }) => title)
const query = (path: string) => Object.fromEntries(new URLSearchParams(path.split('?')[1]))
beforeEach(() => saveSession('a.b.c', { id: 1 }))

it('shows the newest choice, whatever comes late, and paints from what this member saw last', async () => {
  const answers = new Map<string, (rows: object) => void>()
  platform.api({
    'GET /tasks': ({ data }: { data: { task_type?: string } }) => new Promise((resolve) => answers.set(data.task_type ?? 'brand', resolve)),
  })
  const { tasks, filters, selectTaskFilter, applyTaskFilters } = useTaskList(() => true)
  const slow = selectTaskFilter(2)
  const quick = applyTaskFilters({ type: 'game' })
  await vi.waitFor(() => expect([...answers.keys()]).toEqual(['brand', 'game']))
  answers.get('game')!({ list: [{ id: 1, title: '玩一局' }] })
  await quick
  answers.get('brand')!({ list: [{ id: 2, title: '喝一杯' }] })
  await slow
  expect([titlesOf(tasks), tasks.state.value, filters.value.type]).toEqual([['玩一局'], 'end', 'game'])

  const open = async () => {
    const list = useTaskList(() => true)
    await list.selectTaskFilter(0)
    void list.loadTaskList(true)
    return titlesOf(list.tasks)
  }
  platform.storage.set('task_list_cache_v1_all', platform.storage.get('task_list_cache_v1_game'))
  expect(await open()).toEqual(['玩一局'])
  saveSession('a.b.c', { id: 2 })
  expect(await open()).toEqual([])
})

it.each([
  ['platform', '/tasks', { task_category: 1 }],
  ['high_reward', '/home/high-reward-tasks', { limit: 10 }],
  ['daily', '/tasks', { task_period: 'daily' }],
  ['game', '/tasks', { task_type: 'game' }],
])('asks for %s as every server knows it', async (type, path, query) => {
  const answer = vi.fn(() => [])
  platform.api({ [`GET ${path}`]: answer })
  await useTaskList(() => true).chooseType(type)
  expect(answer).toHaveBeenCalledWith(expect.objectContaining({ data: expect.objectContaining(query) }))
})

it('tells once that a list did not load, and keeps what it shows', async () => {
  const rows = Array.from({ length: 10 }, (_, id) => ({ id: id + 1, title: `${id}` }))
  platform.api({ 'GET /tasks': ({ data }: { data: { page: number } }) => (data.page === 1 ? { list: rows } : fail(500, '出错了', 500)) })
  const { tasks, loadTaskList } = useTaskList(() => true)
  await loadTaskList()
  await tasks.loadMore()
  expect([tasks.items.value.length, tasks.state.value, platform.calls('showToast').at(-1).title]).toEqual([10, 'error', '加载失败'])
})

it('joins the states of a tab, each record once, and drops the answer for the tab before', async () => {
  platform.api({
    'GET /user/tasks': ({ data }: { data: { status: string } }) =>
      ({
        claimed: {
          list: [{ id: 1, title: '旧' }, { id: 2, title: '二' }, { title: '没有编号' }],
          pagination: { current_page: 1, last_page: 1 },
        },
        submitted: { list: [{ id: 9, record_id: 1, title: '新' }], pagination: { current_page: 1, last_page: 2 } },
        completed: [{ id: 5, title: '五' }],
      })[data.status],
  })
  const { mine, loadMyTaskTab } = useMyTasks()
  await Promise.all([loadMyTaskTab('done'), loadMyTaskTab('doing')])
  expect([titlesOf(mine), mine.state.value]).toEqual([['新', '二'], 'more'])
})

it.each([
  [
    { id: 3, brand_id: 2, task_type: 'store_visit', task_config: { store_poi_id: 0, store_id: 6 } },
    '/pages/square/store-detail?id=6&store_id=6&brand_id=2',
  ],
  [{ id: 3, task_type: 'store_visit', task_config: { store_id: 0 }, target_url: ' /pages/game/index ' }, '/pages/game/index'],
  [{ id: 3, target_url: 'native://x', merchant_id: 4 }, '/pages/task/detail?id=3&brand_id=4'],
])('does the task %j at %s', (task, place) => {
  expect(placeOf(task)).toBe(place)
})

it('opens an entry’s task, or the list of its kind', async () => {
  platform.api({ 'GET /tasks/detail/8': { id: 8, target_url: 'https://pembrik.cn/a' }, 'GET /tasks/detail/9': fail(404, '', 404) })
  const showType = vi.fn()
  const entry = { id: 1, name: '', available: true, task_id: 0, filter_type: 'game' }
  await openEntry({ ...entry, available: false }, showType)
  await openEntry(entry, showType)
  await openEntry({ ...entry, task_id: 8 }, showType)
  await openEntry({ ...entry, task_id: 9 }, showType)
  await openEntry({ ...entry, filter_type: '', link: '/pages/task/center' }, showType)
  expect(showType.mock.calls).toEqual([['game']])
  expect(platform.calls('navigateTo').map(({ url }) => url.split('?')[0] + JSON.stringify(query(url)))).toEqual([
    '/pages/user/webview/index{"url":"https://pembrik.cn/a"}',
    '/pages/task/detail{"id":"9","brand_id":""}',
    '/pages/task/center{}',
  ])
})

it('lists the tasks of the brand whose page sent the member here, once, until another kind is chosen', async () => {
  const askedBrands: unknown[] = []
  platform.api({
    'GET /tasks': ({ data }: { data: { brand_id?: number } }) => {
      askedBrands.push(data.brand_id)
      return { list: [] }
    },
  })
  platform.storage.set('pending_task_channel', { channel: 'announcement', brand_id: 7, merchant_id: 7, brand_name: '一盏茶社' })
  const list = useTaskList(() => true)
  await list.showBrand(takeBrandChannel()!)
  expect(takeBrandChannel()).toBeUndefined()
  await list.selectTaskFilter(0)
  expect([askedBrands, list.brand.value]).toEqual([[7, undefined], undefined])
})

it('keeps the tasks that a visitor has scrolled through when they log in, and none of a member for the next', async () => {
  const rows = (page: number) => Array.from({ length: 10 }, (_, i) => ({ id: page * 10 + i }))
  platform.api({ 'GET /tasks': ({ data }: { data: { page: number } }) => ({ list: rows(data.page) }) })
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const query = { in: () => query, select: () => ({ boundingClientRect: () => query }), exec: (found: (rects: []) => void) => found([]) }
  vi.spyOn(uni, 'createSelectorQuery').mockReturnValue(query as never)
  clearSession()
  const { page, model } = await openModel(() => useTaskTab(() => {}))
  await model.shown.value.loadMore()
  const comeBackAs = async (id: number) => {
    clearSession()
    saveSession('a.b.c', { id })
    useUserStore().init()
    const back = callHook(page, 'show')
    const atOnce = model.shown.value.items.value.length
    await back
    return [atOnce, model.shown.value.items.value.length]
  }
  expect([await comeBackAs(1), await comeBackAs(2)]).toEqual([
    [20, 20],
    [0, 10],
  ])
})
