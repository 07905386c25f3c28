import { flushPromises } from '@vue/test-utils'
import { expect, it, onTestFinished, vi } from 'vitest'
import { callHook, openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import type { CitywalkZone } from '@/api/modules/citywalk'
import { foodApi } from '@/api/modules/food'
import { cityState } from '@/stores/city'
import { clearSession, saveSession } from '@/utils/auth'
import { marksIn, NO_MARKS, turned } from './marks'
import { feedIn, quarterIn } from './quarter-record'
import { distanceText, hoursLines, neighboursOf, reviewedIn, sourcesOf, spotPageIn, starWidth } from './spot-facts'
import { useQuarter } from './useQuarter'
import { useSpot } from './useSpot'
import { useSpotReview } from './useSpotReview'
import { useWalkHome } from './useWalkHome'
import { useWalkSearch } from './useWalkSearch'
import { useZoneFoods } from './useZoneFoods'
import { mapZone, metresTo, zonesFor, zonesIn } from './zones'

const zone = (zone_key: string, more: object = {}) => ({ zone_key, name: zone_key, ...more })

it('orders quarters by how far they are, whatever an answer tells it by', () => {
  expect([50, 0, undefined, 812.4].map((radius) => mapZone(zone('a', { radius })).radius)).toEqual([100, 600, 600, 812])
  const ownPlace = { lat: 30, lng: 120 }
  const zones = [zone('nowhere'), zone('b', { km: '1.2 公里' }), zone('c', { lat: 30.001, lng: 120 }), zone('d', { distance_m: 0 })]
  expect(zonesFor([...zones], { district: '', name: '', order: 'near', own: ownPlace }).map(({ name }) => name)).toEqual([
    'd',
    'c',
    'b',
    'nowhere',
  ])
  expect(metresTo({ km: '1.2' })).toBe(1200)
  expect(zonesFor([zone('湖滨', { district: '上城区' }), zone('武林')], { district: '', name: ' 上城 ', order: 'heat' })).toHaveLength(1)
})

it('reads quarters, places and marks in all forms of their answers', () => {
  const spots = { sight: [{ id: 7, name: '断桥', lat: '30.26', lng: 120.15 }], mall: null }
  const listed = [{ kind: 'sight', list: spots.sight }]
  for (const answer of [{ zone_key: 'a', spots }, { data: { zone_key: 'a', spots: listed, lines: null, venue_info: null } }])
    expect(quarterIn(answer)).toMatchObject({
      zone_key: 'a',
      spots: [{ kind: 'sight', list: [{ id: 7, lat: 30.26, themes: [] }] }],
      lines: { night: { points: [] } },
      venue_info: { events: [], tickets: [] },
    })
  expect([quarterIn({}), quarterIn(null)]).toEqual([undefined, undefined])
  expect(zonesIn({ data: { list: [{ key: 'b', distance_m: '80' }, { key: 'c', distance_m: '' }, { name: '无名' }] } })).toEqual([
    { key: 'b', zone_key: 'b', distance_m: 80 },
    { key: 'c', zone_key: 'c', distance_m: undefined },
  ])

  const page = spotPageIn({ data: { spot: { id: 4, enrichment: null, intro_src: null, events: null }, nearby: null } })!
  expect([page.nearby, sourcesOf(page.spot), hoursLines(page.spot.enrichment)]).toEqual([[], [], []])
  expect(spotPageIn({ spot: { id: 4, enrichment: { rating: '4.5' } } })?.spot.enrichment?.rating).toBe(4.5)
  expect(spotPageIn({ zone: {} })).toBeUndefined()

  const addresses = ['http://cdn.test/a.png', 'http://127.0.0.1:3100/b.png', '/c.png']
  expect(feedIn({ list: [{ id: 1, images: addresses }, { id: 2 }] })).toMatchObject([
    { images: ['https://cdn.test/a.png', ...addresses.slice(1)], related: [] },
    { images: [] },
  ])

  // A write that is answered with nothing has worked.
  expect(turned({ ...NO_MARKS, like_count: 2 }, 'like', null)).toMatchObject({ my_like: true, like_count: 3 })
  expect(turned({ ...NO_MARKS }, 'like', { my_like: 0, like_count: '2' })).toMatchObject({ my_like: false, like_count: 2 })
  expect(marksIn({ data: { target_id: '9' } }, { ...NO_MARKS, my_visit: true })).toMatchObject({ target_id: 9, my_visit: true })
})

it('reads the facts of a place as far as they are known', () => {
  expect([999, 1500, undefined, -1].map((distance_m) => distanceText({ distance_m }))).toEqual(['距这里约 999m', '距这里约 1.5km', '', ''])
  expect([1, 2, 3, 4, 5].map((star) => starWidth(3.5, star))).toEqual([100, 100, 100, 50, 0])
  expect([reviewedIn('parking').title, reviewedIn('toString').scores[0]!.name]).toEqual(['设施评价', '观赏价值'])
  expect(hoursLines({ opening_hours: { weekdayDescriptions: ['', '周一 9:00'], raw: 'x' } })).toEqual(['周一 9:00'])
  expect(sourcesOf({ intro_src: '馆志|https://a.cn', enrichment: { source_url: 'https://b.cn' } }).map(({ name }) => name)).toEqual([
    '馆志',
    '查看来源',
  ])
  const nearby = ['parking', 'parking', 'parking', 'parking', 'sight'].map((kind, id) => ({ id, kind, name: kind }))
  expect([neighboursOf('mall', nearby).facilities.length, neighboursOf('metro', nearby).facilities.length]).toEqual([3, 0])
})

it('shows only what the newest search has found, places first', async () => {
  const places = (key: string) => ({ groups: [{ key, count: 1, items: [{ id: 1, title: key }] }] })
  platform.api({
    'GET /citywalk/search': ({ data }: { data?: { keyword?: string } }) => places(data!.keyword === '茶' ? 'mall' : 'sight'),
    'GET /search': ({ data }: { data?: { type?: string } }) =>
      data!.type === 'task'
        ? { list: [{ type: 'task', id: 3, title: '喝茶', brand: '一盏', reward_integral: 30, reward_cash: 2 }] }
        : fail(400),
  })
  const { groups, word, search, isMoreComing } = useWalkSearch(() => '杭州')
  word.value = '湖'
  const old = search()
  word.value = '茶'
  await Promise.all([old, search()])
  expect(groups.value.map(({ key }) => key)).toEqual(['mall', 'task'])
  expect(groups.value[1]!.items[0]).toMatchObject({ subtitle: '一盏 · 30 金蛋 + ¥2', placeholder: '任' })
  expect(isMoreComing.value).toBe(false)
})

it('shows what a search has found, however late it comes', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const late = () => new Promise((resolve) => setTimeout(resolve, 7000, { groups: [{ key: 'sight', items: [{ id: 1, title: '断桥' }] }] }))
  platform.api({ 'GET /citywalk/search': late, 'GET /search': {} })
  const { groups, word, search, hasFailed } = useWalkSearch(() => '杭州')
  word.value = '桥'
  await Promise.all([search(), vi.advanceTimersByTimeAsync(6500)])
  expect([groups.value.length, hasFailed.value]).toEqual([0, true])
  await vi.advanceTimersByTimeAsync(1000)
  expect([groups.value.length, hasFailed.value]).toEqual([1, false])
})

it('opens on the first walk that has stops, and drops guides to other quarters', async () => {
  const points = (count: number) => ({ points: Array(count).fill({}), distance_m: 0, duration_min: 0 })
  platform.api({
    'GET /citywalk/zone/a': {
      ...zone('a'),
      lines: { half_day: points(0), full_day: points(0), night: points(1) },
      interactions: { target_id: 4 },
    },
    'GET /citywalk/zone/b': { ...zone('b'), lines: {} },
    'GET /citywalk/guides': {
      list: [
        { id: 1, zone_key: 'a' },
        { id: 2, zone_key: 'b' },
      ],
    },
  })
  const { model } = await openModel(useQuarter)
  await model.open('a')
  await flushPromises()
  expect([model.line.value, model.guides.value.map(({ id }) => id), model.marks.value]).toMatchObject([
    'night',
    [1],
    { target_id: 4, my_like: false },
  ])
  await model.open('b')
  expect(model.line.value).toBe('half_day')
  await model.open('')
  expect(model.state.value).toBe('missing')
})

it('shows a mark that was set although its answer got lost', async () => {
  saveSession('a.b.c', { id: 7 })
  const answer = (my_like: boolean) => ({ 'GET /citywalk/zone/a': { ...zone('a'), interactions: { target_id: 4, my_like } } })
  platform.api({ ...answer(false), 'POST /citywalk/interact': fail(504, '', 504) })
  const { model } = await openModel(useQuarter)
  await model.open('a')
  platform.api(answer(true))
  await model.toggleLike()
  await vi.waitFor(() => expect(model.marks.value.my_like).toBe(true))
})

it('lights a place only with a position, and says what it brought', async () => {
  saveSession('a.b.c', { id: 7 })
  platform.api({
    'GET /citywalk/spot/4': { spot: { id: 4, name: '断桥', kind: 'sight', events: [] }, nearby: [] },
    // Nobody has lit it yet.
    'GET /footprint/point-info': { exists: false, total_users: 0, my_seq: 0 },
    'POST /footprint/light': { ok: true, seq_no: 3, reward: 0, capped: 1 },
  })
  const { model } = await openModel(useSpot)
  await model.open(4)
  await flushPromises()
  expect(model.canLight.value).toBe(true)
  platform.fails('getLocation', 'auth deny')
  await model.light()
  expect(platform.calls('showToast').at(-1).title).toBe('需要定位权限才能点亮')
  expect(platform.requests.some(({ path }) => path === '/footprint/light')).toBe(false)
  platform.answers('getLocation', { latitude: 30.26, longitude: 120.15 })
  await model.light()
  expect(platform.requests.find(({ path }) => path === '/footprint/light')?.data).toEqual({
    spot_type: 'spot',
    spot_id: 4,
    lat: expect.closeTo(30.26, 1),
    lng: expect.closeTo(120.15, 1),
  })
  expect(platform.calls('showToast').at(-1).title).toContain('今天的 5 次金蛋已经领完')
  // Places without eggs.
  platform.api({ 'POST /footprint/light': { ok: true, seq_no: 3, reward: 0 } })
  await model.light()
  expect(platform.calls('showToast').at(-1).title).toBe('你是第 3 个点亮这里的人')
})

it('lets the restaurants be looked for beyond their quarter, and says what did not load', async () => {
  const groups = ['上城区', '西湖区'].map((district, index) => ({ district, children: [{ zone_key: 'ab'[index]!, name: district }] }))
  const answer = { list: [{ id: 1 }], total: 2, pages: 2, filters: { zone_groups: [{ district: '上城' }, ...groups] } }
  platform.api({ 'GET /citywalk/food/list': answer })
  const { model, page } = await openModel(() => useZoneFoods(() => zone('a') as CitywalkZone))
  const lastQuery = () => platform.requests.at(-1)!.data
  await model.load()
  expect([lastQuery(), model.wish.district]).toMatchObject([{ zone_key: 'a' }, '上城区'])
  model.choose('district', '西湖区')
  await model.load()
  expect(lastQuery()).toMatchObject({ zone_key: '', district: '西湖区' })

  // Liked on its own page, while half a word stands in the field.
  model.wish.keyword = '面'
  platform.api({ 'GET /citywalk/food/list': { ...answer, list: [{ id: 1, my_like: true }] }, 'POST /citywalk/food/shop/1/interact': {} })
  await foodApi.interactFoodShop(1, 'like')
  await callHook(page, 'show')
  expect([model.foods.value, lastQuery()]).toMatchObject([[{ my_like: true }], { keyword: '', district: '西湖区' }])

  platform.api({ 'GET /citywalk/food/list': fail(500) })
  await model.more()
  expect([model.foods.value.length, model.state.value]).toEqual([1, 'error'])
})

it('lists all quarters of a city, however the answer tells that there are more', async () => {
  const rows = (page: number) => Array.from({ length: 6 }, (_, index) => zone(`${page} ${index}`))
  let more: object = {}
  platform.api({
    'GET /citywalk/zones': ({ data }: { data?: { page?: number } }) => ({ list: rows(data!.page!), total: 18, ...more }),
    'GET /citywalk/zones/map': { city: '杭州', list: [zone('a', { district: '西湖区' })] },
  })
  const { model } = await openModel(useWalkHome)
  await model.open('杭州')
  expect(model.districts.value).toEqual(['西湖区'])
  await model.readMore()
  expect(model.list.state.value).toBe('more')
  more = { has_more: false }
  await model.readMore()
  expect([model.list.items.value.length, model.list.state.value]).toEqual([18, 'end'])
})

it('looks for the city again with another try, while the usual one stands in', async () => {
  Object.assign(uni, { getAppAuthorizeSetting: () => ({ locationAuthorized: 'authorized' }) })
  Object.assign(cityState, { cities: [], done: false, result: { city: '', label: '', supported: false } })
  platform.api(Object.fromEntries(['cities', 'locate-city', 'zones'].map((path) => [`GET /citywalk/${path}`, fail(500)])))
  const { model } = await openModel(useWalkHome)
  await model.open()
  expect([model.city.value, model.list.state.value]).toEqual(['广州', 'error'])
  platform.api({ 'GET /citywalk/cities': { list: [{ city: '杭州' }] }, 'GET /citywalk/locate-city': { city: '杭州市' } })
  await model.readMore()
  expect([model.city.value, model.isLocated.value]).toEqual(['杭州', true])
})

it('tells why a suggested cover did not arrive', async () => {
  saveSession('a.b.c', { id: 7 })
  platform.answers('chooseImage', { tempFilePaths: ['tmp/a.jpg'] })
  platform.answers('uploadFile', { statusCode: 200, data: '{"code":73003,"message":"图片太大"}' })
  const { model } = await openModel(useQuarter)
  await model.suggestCover()
  expect(platform.calls('uploadFile')[0].formData).toEqual({ category: 'citywalk_ugc' })
  expect(platform.calls('showToast').at(-1).title).toBe('图片太大')
})

it('offers to light a place whose standing did not arrive', async () => {
  platform.api({
    'GET /citywalk/spot/4': { spot: { id: 4, name: '断桥', kind: 'sight' }, nearby: [] },
    'GET /footprint/point-info': fail(500),
  })
  const { model } = await openModel(useSpot)
  await model.open(4)
  await flushPromises()
  expect(model.canLight.value).toBe(true)
})

it('begins with the earlier review, also where the reviews did not load at first', async () => {
  saveSession('a.b.c', { id: 7 })
  platform.api({ 'GET /citywalk/spot/4/reviews': fail(500) })
  const { model } = await openModel(() =>
    useSpotReview(
      () => 4,
      () => 'sight',
    ),
  )
  await model.load()
  platform.api({ 'GET /citywalk/spot/4/reviews': { my_review: { id: 1, rating: 3, content: '上次写的' } } })
  await model.write()
  expect(model.editor).toMatchObject({ isOpen: true, form: { content: '上次写的' } })
})

it('keeps check-ins from whoever uses the phone next', async () => {
  saveSession('a.b.c', { id: 7 })
  platform.api({ 'GET /citywalk/zone/a': zone('a'), 'GET /citywalk/zone/a/checkin': { checked_today: true, total: 3 } })
  const { model, page } = await openModel(useQuarter)
  await model.open('a')
  await flushPromises()
  expect(model.standing.value?.total).toBe(3)
  clearSession()
  await callHook(page, 'show')
  expect(model.standing.value).toBeUndefined()
})

it('offers the check-in of a new day where the page was left open overnight', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-05-01T23:50:00+08:00') })
  saveSession('a.b.c', { id: 7 })
  platform.api({ 'GET /citywalk/zone/a': zone('a'), 'GET /citywalk/zone/a/checkin': { checked_today: true, total: 3 } })
  const { model, page } = await openModel(useQuarter)
  await model.open('a')
  await flushPromises()
  expect(model.standing.value?.checked_today).toBe(true)
  // Until then nobody is asked where they are.
  await model.checkIn(() => {})
  expect([platform.calls('getLocation').length, platform.calls('showToast').map(({ title }) => title)]).toEqual([0, ['今天已打卡']])
  platform.api({ 'GET /citywalk/zone/a/checkin': { checked_today: false, total: 3 } })
  vi.setSystemTime(Date.now() + 12 * 60_000)
  await callHook(page, 'show')
  vi.useRealTimers()
  expect(model.standing.value?.checked_today).toBe(false)
})

it('keeps a review that was begun, for its own place, until it has been sent or another one stands', async () => {
  saveSession('a', {})
  const begin = async (id: number, ownReview?: object) => {
    platform.api({ [`GET /citywalk/spot/${id}/reviews`]: { my_review: ownReview }, [`POST /citywalk/spot/${id}/review`]: {} })
    const { model } = await openModel(() =>
      useSpotReview(
        () => id,
        () => 'sight',
      ),
    )
    await model.load()
    model.write()
    return model.editor
  }
  const first = await begin(7)
  Object.assign(first.form, { content: '清晨人少，值得早起', images: ['/a.png'] })
  for (const { id } of reviewedIn('sight').scores) first.setScore(id, 4)
  await flushPromises()
  expect((await begin(8)).form.content).toBe('')
  const ownReview = { id: 1, rating: 3, content: '上次写的' }
  const changed = await begin(7, ownReview)
  expect(changed.form).toMatchObject({ rating: 3, content: '上次写的', images: [] })
  changed.form.content = '这次更好'
  await flushPromises()
  expect((await begin(7, ownReview)).form).toMatchObject({ rating: 3, content: '这次更好' })

  const again = await begin(7)
  expect(again.form).toEqual(first.form)
  await again.submit()
  expect(platform.requests.at(-2)?.data).toMatchObject({ content: '清晨人少，值得早起', images: ['/a.png'] })
  expect((await begin(7)).form.content).toBe('')
})
