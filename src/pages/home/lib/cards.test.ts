import { expect, test } from 'vitest'
import { fail, platform } from '@tests/platform'
import { nextStep, normalizeNewbie } from './feed-rows'
import { enrichTrial, normalizeHomeActivity } from './activities'
import { zoneCard } from './discovery'
import { blocksOf, chooseTabs, type Layout, type Tabs } from './modules'
import { normalizeBenefit, normalizeHomeProduct } from './products'
import { weekOf } from '@/components/common/week'
import { buildTrialRoute } from '@/subjects/trials/trials'
import { useExchangeList } from './useExchangeList'

test('cards say what is known, in words of ours where it is not', () => {
  expect(normalizeHomeProduct({ id: 1, fulfillment_methods: ['store_pickup', 'store_consume'], integral_price: 300 })).toMatchObject({
    name: '金蛋商品',
    fulfillmentLabel: '到店核销',
    source: 'integral',
    points: 300,
    lp: { points: 300, cash: 0 },
  })
  expect(normalizeBenefit({ id: 1, kind: 'exchange', points: 0, cash: 9.9 })).toMatchObject({ points: 0, cash: 9.9 })
  expect(zoneCard({ zone_key: 'a', name: '湖滨', city: '杭州', counts: { sights: 3 } })).toMatchObject({
    subtitle: '杭州',
    meta: '3 景点',
    heat: 0,
  })
  expect(buildTrialRoute({ id: 3, type: 'device', device_id: 'a b' })).toBe('/pages/trial/device/detail?id=3&device_id=a%20b')
  expect([buildTrialRoute(), buildTrialRoute({ id: 3, source: 'brand' })]).toEqual([
    '/pages/trial/index',
    '/pages/trial/online/detail?id=3&source=brand',
  ])
})

test('the first trial among the activities shows a product that can be tried', async () => {
  const cards = [
    { id: 1, activity_type: 'seckill' },
    { id: 2, activity_type: 'trial', title: '试用' },
  ].map(normalizeHomeActivity)
  platform.api({
    'GET /trials/category-products': [],
    'GET /trials/hot-products': [{ id: 5, type: 'device', name: '挂耳咖啡', price_text: '免费试用' }],
  })
  expect((await enrichTrial(cards))[1]).toMatchObject({
    title: '挂耳咖啡',
    description: '附近设备领取 · 免费试用',
    route: '/pages/trial/device/detail?id=5',
  })
  platform.api({ 'GET /trials/category-products': [], 'GET /trials/hot-products': [] })
  expect(await enrichTrial(cards)).toBe(cards)
})

const layout = (...codes: [string, number?][]) =>
  Object.fromEntries(codes.map(([code, sort_order]) => [code, { enabled: true, sort_order, title: '', config: {}, items: [] }])) as Layout

test('blocks follow the order of the server, and the endless one is always the last', () => {
  expect(blocksOf(layout(['exchange_products', 0], ['home_games', 1], ['hot_task', 2]))).toEqual([
    'games',
    'tasks',
    'discovery',
    'exchange',
  ])
  expect(blocksOf(undefined)).toEqual(['tasks', 'discovery', 'activities', 'games', 'rankings', 'trials', 'exchange'])
})

test('a tab that is alone is chosen; without the game center its ranking counts as off', () => {
  const tabs: Tabs = { task: 'newbie', ranking: 'points', trial: 'online' }
  chooseTabs(tabs, layout(['hot_task'], ['rank_game'], ['trial_device']), false)
  expect(tabs).toEqual({ task: 'hot', ranking: 'points', trial: 'device' })
  chooseTabs(tabs, layout(['rank_game']), true)
  expect(tabs.ranking).toBe('game')
})

test('the week shows what was signed, missed, and what a full streak brings', () => {
  const status = {
    has_signed_today: false,
    continuous_days: 1,
    total_days: 9,
    signed_dates: ['2026-05-05'],
    base_points: 10,
    today_reward: 10,
    continuous_reward: 0,
    rewards: [
      // Waits to be claimed, whether or not one signs in.
      { days: 1, points: 20, claimed: false },
      { days: 3, points: 30, claimed: false },
    ],
  }
  const now = Date.parse('2026-05-06T09:00:00+08:00')
  const week = weekOf(status, now)
  expect(week.map(({ state }) => state)).toEqual(['missed', 'signed', 'open', 'coming', 'coming', 'coming', 'coming'])
  expect(weekOf({ ...status, signed_dates: [] }, now)[1]!.state).toBe('signed')
  expect(week.slice(2, 5).map(({ reward }) => reward)).toEqual([10, 40, 0])
})

test('the exchange list grows by what it does not hold yet, ends with a short page, and stays as long when it is read again', async () => {
  const rows = (from: number, count: number) => Array.from({ length: count }, (_, i) => ({ id: from + i }))
  const list = useExchangeList({ isOn: () => true, source: () => undefined, place: () => ({}) })
  platform.api({ 'GET /exchanges/products': ({ data }: { data: { page: number } }) => (data.page === 1 ? rows(1, 10) : rows(10, 4)) })
  await list.loadExchangeFirstPage()
  await Promise.all([list.loadMoreExchange(), list.loadMoreExchange()])
  await list.loadMoreExchange()
  expect([list.products.items.length, list.products.hasMore, platform.requests.length]).toEqual([13, false, 2])
  await list.loadExchangeFirstPage(true)
  expect([list.products.items.length, list.products.hasMore]).toEqual([13, false])
})

test('the exchange list offers another try after a further page that failed, and goes on where its end was reached while it was read anew', async () => {
  const rows = ({ data: { page } }: { data: { page: number } }) => Array.from({ length: 10 }, (_, i) => ({ id: page * 10 + i }))
  const list = useExchangeList({ isOn: () => true, source: () => undefined, place: () => ({}) })
  platform.api({ 'GET /exchanges/products': rows })
  await list.loadExchangeFirstPage()
  platform.api({ 'GET /exchanges/products': fail(500) })
  await list.loadMoreExchange()
  expect(list.products).toMatchObject({ hasFailed: true, hasMore: true })
  platform.api({ 'GET /exchanges/products': rows })
  await list.loadMoreExchange()
  expect([list.products.items.length, list.products.hasFailed]).toEqual([20, false])
  await Promise.all([list.loadExchangeFirstPage(), list.loadMoreExchange()])
  expect(list.products.items).toHaveLength(30)
  await Promise.all([list.loadMoreExchange(), list.loadExchangeFirstPage()])
  expect(list.products.items).toHaveLength(40)
})

test.each([
  [[1, 0, 0], 2],
  // Its name is being checked: what comes after it is closed until then.
  [[1, 3, 0], undefined],
  [[0, 1, 0], 1],
])('a newcomer is offered a step that is open: %j', (steps, id) => {
  const list = steps.map((step, at) => ({ id: at + 1, title: '', is_done: step === 1, user_task_status: step }))
  expect(nextStep(normalizeNewbie({ is_newbie: true, list } as never))?.id).toBe(id)
})

test('a newcomer’s steps are read as their own page reads them', () => {
  const steps = normalizeNewbie({ list: [{ id: 1, name: '认识金蛋', desc: '看一看', reward: 20 }] } as never)
  expect(nextStep(steps)).toMatchObject({ title: '认识金蛋', description: '看一看', reward_integral: 20 })
})

test.each([{ is_done: 1 }, { is_completed: true }, { done: true }, { status: 'completed' }])('a newcomer’s step is done: %j', (step) => {
  expect(nextStep(normalizeNewbie({ is_newbie: true, list: [{ id: 1, ...step }, { id: 2 }] } as never))?.id).toBe(2)
})
