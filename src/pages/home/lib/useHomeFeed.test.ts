import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { cacheKeyOf } from '@/utils/page-config'
import { requestClient } from '@/utils/request'
import { HOME_MODULES } from './modules'
import { SNAPSHOT_KEY } from './snapshot'
import { useHomeFeed } from './useHomeFeed'

const task = (id: number) => ({ id, title: `任务 ${id}`, reward_integral: 10 })
const ANSWERS = {
  'GET /home/newbie-tasks': { is_newbie: true, list: [{ id: 1, title: '第一步' }] },
  'GET /home/hot-tasks': [task(2)],
  'GET /home/high-reward-tasks': [task(3)],
  'GET /home/notices': [
    { id: 1, title: '旧', is_top: 0, created_at: '2026-05-01 08:00:00' },
    { id: 2, title: '新', is_top: 0, created_at: '2026-05-02 08:00:00' },
    { id: 3, title: '置顶', is_top: 1, created_at: '2026-01-01 08:00:00' },
  ],
  'GET /home/hot-activities': [{ id: 1, activity_type: 'promotion', title: '推广', route: '/pages/other', image: ' || /a.png' }],
  'GET /home/hot-games': [{ game_id: 'sudoku', game_type: 'sudoku' }],
  'GET /integral/ranking': { list: [{ user_id: 1, nickname: '阿栗', total_integral: 9 }], user_rank: '?', user_total_integral: 3 },
  'GET /game/game-ranking': [
    { user_id: 1, total_games: 1, total_score: 90 },
    { user_id: 2, total_games: 8, total_score: 10 },
  ],
  'GET /trials/online': [],
  'GET /trials/hot-products': [],
}
const layoutOf = (codes: string[]) => ({ modules: codes.map((module_code, sort_order) => ({ module_code, enabled: true, sort_order })) })
const cacheLayout = (codes: string[], age = 0) => platform.storage.set(cacheKeyOf('home'), { data: layoutOf(codes), ts: Date.now() - age })
const feedOf = (member = '') => useHomeFeed({ member: () => member, guard: () => {}, alongside: () => {} })
const askedPaths = () => platform.requests.map(({ path }) => path.split('?')[0])

beforeEach(() => {
  vi.useFakeTimers({ now: Date.parse('2026-05-03T10:00:00+08:00') })
  platform.api(ANSWERS)
})
afterEach(() => void vi.useRealTimers())

test('loads the tasks first, then every other block, each in its own order', async () => {
  const feed = feedOf()
  const loading = feed.loadHomeData(true)
  expect(feed.loading.main).toBe(true)
  await loading
  expect(askedPaths().slice(0, 2).sort()).toEqual(['/home/hot-tasks', '/home/newbie-tasks'])
  expect(feed.lists.homeNotices.map(({ title }) => title)).toEqual(['置顶', '新', '旧'])
  expect(feed.lists.hotActivities[0]).toMatchObject({ route: '/pages/activity/promotion', image: expect.stringMatching(/\/a\.png$/) })
  expect(feed.rankings).toMatchObject({ myRank: 0, myPoints: 3, games: [{ id: 2 }, { id: 1 }] })
  expect([feed.tabs.task, feed.loading.main, feed.loading.trials]).toEqual(['newbie', false, false])
})

test('asks only for the blocks that the server has switched on', async () => {
  cacheLayout(['high_reward_task', 'rank_points'])
  await feedOf().loadHomeData()
  expect(askedPaths().sort()).toEqual(['/home/high-reward-tasks', '/home/notices', '/integral/ranking'])
})

test('blocks that the server has switched off stay away when a newer layout does not come', async () => {
  cacheLayout(['high_reward_task'])
  const feed = feedOf()
  vi.setSystemTime(Date.now() + 1_800_001)
  platform.api({ ...ANSWERS, 'GET /page-config/home': fail(500, '', 500) })
  const loading = feed.loadHomePageConfig()
  await vi.runAllTimersAsync()
  await loading
  expect(Object.keys(feed.layout.value ?? {})).toEqual(['high_reward_task'])
})

test.each([
  ['too old', HOME_MODULES.slice(0, 1), 1_800_001],
  ['of a block that this build does not know', ['hot_task', 'news_of_tomorrow'], 0],
])('a stored layout is not painted when it is %s', (_, codes, age) => {
  cacheLayout([...codes], age)
  expect(feedOf().layout.value).toBeUndefined()
})

describe('without a network', () => {
  beforeEach(() => platform.api(Object.fromEntries(Object.keys(ANSWERS).map((path) => [path, () => new Promise(() => {})]))))

  test('the tasks are waited for at most eight seconds; what was stored stays', async () => {
    platform.storage.set(SNAPSHOT_KEY, {
      ts: Date.now(),
      member: '7',
      data: { hotTasks: [task(1)], hotActivities: [{ id: 1 }], hotGames: [] },
    })
    const feed = feedOf('7')
    void feed.loadHomeData(true)
    expect([feed.loading.main, feed.loading.activities]).toEqual([false, false])
    await vi.advanceTimersByTimeAsync(7999)
    expect(feed.hasFailed.value).toBe(false)
    await vi.advanceTimersByTimeAsync(1)
    expect([feed.hasFailed.value, feed.lists.hotTasks.length, feed.lists.hotActivities.length]).toEqual([true, 1, 1])
  })
})

test('is outdated as soon as another page has changed something, until it has loaded again', async () => {
  platform.api({ 'POST /exchange': {} })
  const feed = feedOf()
  await feed.loadHomeData()
  expect(feed.isOutdated()).toBe(false)
  await requestClient.post('/exchange')
  expect(feed.isOutdated()).toBe(true)
  await feed.loadHomeData()
  expect(feed.isOutdated()).toBe(false)
})

test('nothing stored for one member is shown to another', () => {
  platform.storage.set(SNAPSHOT_KEY, { ts: Date.now(), member: '7', data: { hotTasks: [task(1)] } })
  expect(feedOf('8').lists.hotTasks).toEqual([])
  expect(feedOf('').lists.hotTasks).toEqual([])
})

test('no tasks at all are an answer, too', async () => {
  const feed = feedOf()
  await feed.loadHomeData()
  platform.api({ ...ANSWERS, 'GET /home/newbie-tasks': () => null, 'GET /home/hot-tasks': () => null })
  await feed.loadHomeData()
  expect([feed.hasFailed.value, feed.lists.newbieData.list, feed.lists.hotTasks]).toEqual([false, [], []])
})

test('a block that fails keeps what it shows, and answers for a member who left are dropped', async () => {
  const feed = feedOf()
  await feed.loadHomeData()
  platform.api({ ...ANSWERS, 'GET /home/high-reward-tasks': fail(500, '', 500) })
  await feed.loadHomeData()
  expect(feed.lists.highTasks).toHaveLength(1)

  const late = feed.loadHomeData()
  feed.resetFeed()
  await late
  expect(feed.lists.hotTasks).toEqual([])
})
