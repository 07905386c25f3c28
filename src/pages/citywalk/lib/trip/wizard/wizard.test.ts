import { beforeEach, expect, it, vi } from 'vitest'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { estimateOf, packingOf } from './advice'
import { useTripWizard } from './useTripWizard'
import { newWish, partyOf, requestOf, startOf, titleOf, type PickedSpot, type TripWish } from './wish'

const spot = (spot_id: number, more = {}) => ({
  spot_id,
  name: `景点${spot_id}`,
  kind: 'sight',
  indoor: false,
  match: '',
  city: '广州',
  ...more,
})
const ADVISED = [1, 2, 3, 4].map((id) => spot(id, { indoor: true }))
const answers = {
  'GET /trip/weather': { city: '广州', future: [{ date: '2026-05-01', day_weather: 'Showers', night_temp: 18, day_temp: 24, rain: true }] },
  'GET /trip/options/districts': { items: [{ district: '荔湾区', spots: 18 }] },
  'GET /trip/options/spots': { items: [spot(5)] },
  'GET /trip/recommend/spots': { items: ADVISED, basis: '从近的挑起' },
  'POST /trip/concierge': { stay: { items: [{ zone_name: '沙面', why: '酒店 12 家' }] } },
  'POST /trip/plans': { id: 7 },
  'POST /trip/plans/7/generate': { legs: {}, paused_seconds: 0 },
}
const sent = (path: string) => platform.requests.filter((request) => request.path === path)
const settle = () => new Promise((resolve) => setTimeout(resolve, 20))
beforeEach(() => platform.api(answers))

const wishFor = (wish: Partial<TripWish>): TripWish => ({ ...newWish(), ...wish })
const picks = (count: number) => Array.from({ length: count }, (_, id) => spot(id) as PickedSpot)

it('estimates what a trip costs', () => {
  const figures = (wish: Partial<TripWish>) => {
    const { food, rides, hotel, total, each } = estimateOf(wishFor(wish))
    return [food, rides, hotel, total, each]
  }
  expect(figures({})).toEqual([320, 16, 300, 636, 636])
  expect(figures({ travelerTypes: ['couple'], picked: picks(3) })).toEqual([640, 48, 300, 988, 494])
  expect(estimateOf(wishFor({ travelerTypes: ['elders'] })).heads).toBe(1)
  expect(requestOf(wishFor({ travelerTypes: ['elders', 'solo'] })).people).toBe(3)
  expect(requestOf(wishFor({ travelerTypes: ['solo', 'kids'] })).people).toBe(1)
})

it.each([
  ['08:00', '2026-05-02', '', '09:30'],
  ['13:40', '2026-05-02', '', '14:00'],
  ['13:40', '2026-05-03', '', '09:30'],
  ['13:40', '2026-05-02', '13:45', '13:45'],
  ['23:50', '2026-05-02', '', '23:50'],
])('sets out at %s for %s, asked for "%s", at %s', (now, startDate, startTime, start) => {
  vi.useFakeTimers({ now: Date.parse(`2026-05-02T${now}:00+08:00`), toFake: ['Date'] })
  expect(startOf({ startDate, startTime })).toBe(start)
  vi.useRealTimers()
})

it('names a trip after its party, and packs for the weather', () => {
  expect(titleOf(wishFor({ travelerTypes: ['couple', 'kids'] }))).toBe('广州 2 天 · 两人 + 带娃')
  expect([titleOf(wishFor({})), partyOf(wishFor({ travelerTypes: [] }))]).toEqual(['广州 2 天', '独行'])
  const names = (wish: Partial<TripWish>, wet?: Parameters<typeof packingOf>[1]) => packingOf(wishFor(wish), wet).map(({ name }) => name)
  expect(names({ days: 1 })).toEqual(['手机 + 充电宝', '水 500 ml'])
  expect(names({ days: 1, picked: picks(1) })).toContain('折叠伞 / 雨衣')
  expect(names({ days: 1 }, { label: '明天', date: '', text: 'Showers', temp: '', wind: '', rain: true })).toContain('折叠伞 / 雨衣')
})

it.each([
  [{ minutes: '2880' }, { days: 2, durationMin: 2880 }],
  [{ minutes: '600' }, { days: 1, durationMin: 600 }],
  [{ minutes: '10' }, { durationMin: 30 }],
  [{ minutes: '10000' }, { days: 5 }],
  [
    { city: 'Guangzhou', traveler: 'kids', themes: ' 老街 ,,水边' },
    { city: '广州', travelerTypes: ['kids'], prefs: ['老街', '水边'] },
  ],
  [{ spot_ids: '5' }, { picked: [{ spot_id: 5 }], city: '广州' }],
])('reads %o from a link', async (query, wish) => {
  const { model } = await openModel(useTripWizard)
  await model.open(query)
  expect(model.wish).toMatchObject(wish)
})

it('goes on with a route only once its places have come, in its city', async () => {
  const there = { ...answers, 'GET /trip/weather': { future: [] } }
  platform.api({ ...there, 'GET /trip/options/spots': fail(500) })
  const { model } = await openModel(useTripWizard)
  await model.open({ spot_ids: '5', city: '杭州' })
  model.choose(1)
  await settle()
  expect([model.step.value, model.wish.city, model.route.areMissing.value]).toEqual([0, '杭州', true])
  platform.api({ ...there, 'GET /trip/options/spots': { items: [spot(5, { city: '杭州' })] } })
  model.choose(1)
  model.choose(1)
  await settle()
  expect([model.step.value, model.wish.city, model.wish.picked.length, model.route.areMissing.value]).toEqual([1, '杭州', 1, false])
})

it('goes on without a route whose places the server never has', async () => {
  platform.api({ ...answers, 'GET /trip/weather': { future: [] }, 'GET /trip/options/spots': fail(500) })
  const { model } = await openModel(useTripWizard)
  await model.open({ spot_ids: '5', city: '杭州' })
  for (let taps = 0; taps < 2; taps++) {
    model.choose(1)
    await settle()
  }
  expect([model.step.value, model.route.areMissing.value]).toEqual([1, false])
})

it('knows the places of a route by their own pages where the server names others', async () => {
  platform.api({
    ...answers,
    'GET /trip/weather': { future: [] },
    'GET /citywalk/spot/77': { spot: { id: 77, name: '断桥', kind: 'sight' } },
  })
  const { model } = await openModel(useTripWizard)
  await model.open({ spot_ids: '77,5', city: '杭州' })
  expect([model.wish.picked, model.wish.city]).toMatchObject([[{ spot_id: 77, name: '断桥' }, { spot_id: 5 }], '杭州'])
})

it('reads what the step in front shows anew for another city', async () => {
  platform.api({ ...answers, 'GET /trip/weather': { future: [] } })
  const { model } = await openModel(useTripWizard)
  await model.open({ step: '5', city: '广州' })
  model.moveTo('杭州')
  await settle()
  expect(sent('/trip/concierge').map(({ data }) => (data as { city: string }).city)).toEqual(['广州', '杭州'])
  expect(model.stay.areas.value).toHaveLength(1)
})

it('shows no sights of the city that one has left, however late they come', async () => {
  const late = async ({ data }: { data: { city: string } }) => {
    if (data.city === '广州') await settle()
    return { items: [spot(data.city === '广州' ? 5 : 6)] }
  }
  platform.api({ ...answers, 'GET /trip/weather': { future: [] }, 'GET /trip/options/spots': late })
  const { model } = await openModel(useTripWizard)
  void model.open({ city: '广州' })
  await vi.waitFor(() => expect(sent('/trip/options/spots')).toHaveLength(1))
  model.moveTo('杭州')
  await settle()
  await settle()
  expect(model.spots.found.value.map(({ spot_id }) => spot_id)).toEqual([6])
})

it('keeps the districts of a city that the weather service calls otherwise', async () => {
  platform.api({ ...answers, 'GET /trip/weather': { city: '广东省广州市', future: [] } })
  const { model } = await openModel(useTripWizard)
  await model.open({ city: '广州' })
  await settle()
  expect([model.wish.city, model.spots.district.value]).toEqual(['广东省广州', '荔湾区'])
})

it('picks what was recommended for who picks nothing, and says when there is nothing yet', async () => {
  platform.api({ ...answers, 'GET /trip/recommend/spots': fail(500) })
  const { model } = await openModel(useTripWizard)
  await model.open({ step: '3' })
  await settle()
  model.choose(3)
  expect(model.step.value).toBe(2)
  platform.api(answers)
  await model.spots.recommend()
  model.choose(3)
  expect([model.step.value, model.wish.picked.length, model.forecast.wet.value?.text]).toEqual([3, 3, 'Showers'])
})

it.each([
  [1, 'indoor', [4, 5, 6]],
  [2, 'indoor', [1, 4, 5]],
  [2, 'keep', [1, 2, 3]],
] as const)('picks for %i days with rain on the first, told to %s, what the plan will hold', async (days, rainMode, ids) => {
  const items = [1, 2, 3, 4, 5, 6].map((id) => spot(id, { indoor: id > 3 }))
  platform.api({ ...answers, 'GET /trip/recommend/spots': { items } })
  const { model } = await openModel(useTripWizard)
  await model.open({ step: '3' })
  await settle()
  Object.assign(model.wish, { days, rainMode, startDate: '2026-05-01' })
  model.choose(3)
  expect(model.wish.picked.map(({ spot_id }) => spot_id)).toEqual(ids)
})

it('keeps what a visitor filled in over the login, for half an hour, and makes one plan of it', async () => {
  const { model } = await openModel(useTripWizard)
  await model.open({ step: '8', traveler: 'couple' })
  model.wish.customTravelers.push('小狗')
  await model.create()
  expect(sent('/trip/plans')).toEqual([])
  expect(decodeURIComponent(platform.calls('navigateTo').at(-1).url)).toContain('resume_create=1')

  saveSession('a', {})
  platform.api({ ...answers, 'POST /trip/plans/7/generate': fail(401, '', 401) })
  const later = (await openModel(useTripWizard)).model
  await later.open({ resume_create: '1' })
  expect([later.step.value, later.wish.customTravelers, later.wish.travelerTypes]).toEqual([7, ['小狗'], ['couple']])
  await later.create()

  saveSession('b', {})
  platform.api(answers)
  const last = (await openModel(useTripWizard)).model
  await last.open({ resume_create: '1' })
  await last.create()
  const keys = sent('/trip/plans').map(({ data }) => (data as { idempotency_key: string }).idempotency_key)
  expect([keys.length, new Set(keys).size]).toEqual([2, 1])
  expect(sent('/trip/plans/7/generate')).toHaveLength(2)
  expect(platform.storage.has('trip_create_draft')).toBe(false)

  saveSession('', {})
  await last.create()
  expect(platform.storage.has('trip_create_draft')).toBe(true)
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 31 * 60_000)
  const late = (await openModel(useTripWizard)).model
  await late.open({ resume_create: '1' })
  expect(late.step.value).toBe(0)
})
