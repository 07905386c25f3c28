import { beforeEach, expect, it } from 'vitest'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import type { TripRoute } from '@/api/modules/trip-route'
import { getAccessToken, saveSession } from '@/utils/auth'
import { booksByQuarter, fits, type RouteLength } from './route'
import { usePlaza } from './usePlaza'
import { useRoute } from './useRoute'
import { quartersIn, useRouteForm } from './useRouteForm'

const settle = () => new Promise((resolve) => setTimeout(resolve, 20))
const toasts = () => platform.calls('showToast').map(({ title }) => title)
const sent = (path: string) => platform.requests.filter((request) => request.path === path)
const route = (id: number, more: Partial<TripRoute> = {}) =>
  ({ id, title: `路线 ${id}`, source: 'creator', walk_min: 40, ...more }) as TripRoute

it.each([
  [30, ['all', 'short']],
  [31, ['all', 'half']],
  [240, ['all', 'half']],
  ['241', ['all', 'day']],
  [undefined, ['all', 'short']],
])('finds a walk of %s minutes under %j', (walk_min, names) => {
  const lengths: RouteLength[] = ['all', 'short', 'half', 'day']
  expect(lengths.filter((length) => fits(route(1, { walk_min: walk_min as number }), length, false))).toEqual(names)
})

it('sorts route books by their quarter, and numbers those that have no number by their place', () => {
  const books = [
    { guide_key: 'a', zone_key: ' canal ', issue_no: 12 },
    { guide_key: 'b', zone_key: '' },
    { guide_key: 'c', zone_key: 'canal', issue_no: 0, cover_poster: '/c.png' },
  ]
  expect(booksByQuarter(books)).toEqual({
    canal: [expect.objectContaining({ key: 'a', volume: '12' }), expect.objectContaining({ key: 'c', volume: '03', cover: '/c.png' })],
  })
})

it('goes on to the next page while nothing fits, and keeps the order when there is no position', async () => {
  const pages = [Array.from({ length: 20 }, (_, id) => route(id + 1)), [route(21, { label: '有顶' })]]
  platform.api({
    'GET /trip/plaza': ({ data }: { data: { page: number } }) => ({ items: pages[Number(data.page) - 1], total: 21 }),
    'GET /citywalk/guides': { list: [] },
  })
  const { model: plaza } = await openModel(usePlaza)
  await settle()
  expect(plaza.routes.value).toHaveLength(20)
  plaza.needsRoof.value = true
  await settle()
  expect(plaza.routes.value.map(({ id }) => id)).toEqual([21])

  platform.fails('getLocation', 'auth deny')
  await plaza.toggleNear()
  expect([plaza.isNear.value, toasts()]).toEqual([false, ['拿不到位置，保持热度排序']])
})

it('offers the login to whoever follows with a session that has ended', async () => {
  saveSession('token', { id: 8 })
  platform.api({
    'GET /trip/routes/3': {
      route: { ...route(3, { city: '杭州' }), owner_user_id: 7, stops: [{ spot_id: 5 }, { spot_id: 0 }, { spot_id: 6 }] },
    },
    'POST /trip/routes/3/follow': fail(40001, '未授权'),
    'POST /trip/routes/3/walked': fail(500, '', 500),
  })
  const { model: page } = await openModel(useRoute)
  await page.open('3')
  expect(page.canFollow.value).toBe(true)
  await page.walk()
  expect(platform.calls('navigateTo')[0].url).toBe(
    `/pages/citywalk/trip-create?city=${encodeURIComponent('杭州')}&spot_ids=5%2C6&minutes=480`,
  )
  await page.follow()
  expect(getAccessToken()).toBe('')
  expect(platform.calls('showModal')[0]).toMatchObject({ title: '需要登录', content: '登录已过期，请重新登录后关注' })
})

const spots = (...ids: number[]) => ({
  items: ids.map((spot_id) => ({ spot_id, name: `点 ${spot_id}`, kind_text: '景点', indoor: false })),
})
beforeEach(() =>
  platform.api({
    'GET /trip/plaza': {
      items: [{ zone_key: 'canal', zone_name: '运河' }, { zone_key: 'canal' }, { zone_key: 'lake', title: '湖边' }, {}],
    },
    'GET /trip/route-spots': ({ data }: { data: { zone_key: string } }) =>
      data.zone_key === 'canal' ? spots(1, 2, 3, 4, 5, 6, 7, 8, 9) : spots(21, 22, 23),
    'POST /trip/route-submit': {},
  }),
)

it('says all that a route still lacks, and sends it once with its places in their order', async () => {
  saveSession('token', { id: 8 })
  const { form, ...page } = (await openModel(useRouteForm)).model
  await page.open()
  await settle()
  expect([page.quarters.value, form.quarter]).toEqual([
    quartersIn([
      { zone_key: 'canal', zone_name: '运河' },
      { zone_key: 'lake', title: '湖边' },
    ]),
    'canal',
  ])

  page.toggle(3)
  Object.assign(form, { title: ' 三个字 ', summary: '相约桥头' })
  await page.submit()
  expect(page.problems.value).toHaveLength(3)
  for (const id of [1, 2, 4, 5, 6, 7, 8, 9]) page.toggle(id)
  expect([form.picked, toasts(), page.problems.value]).toEqual([[3, 1, 2, 4, 5, 6, 7, 8], ['最多 8 个点位'], []])
  for (const id of [3, 4, 5, 6, 7]) page.toggle(id)

  Object.assign(form, { title: ' 运河边上 ', summary: '在桥头见' })
  platform.api({ 'POST /trip/route-submit': fail(400, '到点 8 之前的 1.5 公里没有补给') })
  await page.submit()
  expect(page.problems.value).toEqual(['到点 8 之前的 1.5 公里没有补给'])
  expect(sent('/trip/route-submit').map(({ data }) => data)).toEqual([
    expect.objectContaining({ title: '运河边上', zone_key: 'canal', spot_ids: [1, 2, 8] }),
  ])

  platform.api({ 'POST /trip/route-submit': fail(40001, '未授权') })
  await page.submit()
  expect([getAccessToken(), form.title, form.picked]).toEqual(['', ' 运河边上 ', [1, 2, 8]])
  expect(platform.calls('navigateTo').at(-1)!.url).toMatch('/pages/login/index')

  const later = (await openModel(useRouteForm)).model
  await later.open()
  await settle()
  expect(later.form).toMatchObject({ quarter: 'canal', picked: [1, 2, 8], title: ' 运河边上 ', summary: '在桥头见' })
})

it('takes over what footprints propose, but neither a title that stands nor places of another quarter', async () => {
  saveSession('token', { id: 8 })
  const draft = {
    spot_ids: [23, 99, 21],
    zone_key: 'far',
    zone_name: '远方',
    title: '我走过的路',
    stops_n: 3,
    km: 1.2,
    walk_min: 20,
    passes_gate: true,
  }
  platform.api({ 'POST /trip/route-draft': { draft, message: '' } })
  const { form, ...page } = (await openModel(useRouteForm)).model
  await page.open()
  form.title = '已经想好了'
  await page.draftFromFootprints()
  expect([form.picked, form.title, page.advice.value]).toEqual([[23, 21], '已经想好了', '远方 · 3 站 · 1.2 公里 · 步行 20 分（预检通过）'])

  platform.api({ 'POST /trip/route-draft': { draft: null, message: '再走走' } })
  await page.draftFromFootprints()
  expect(page.advice.value).toBe('再走走')
})
