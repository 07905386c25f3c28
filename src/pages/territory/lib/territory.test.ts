/*
 * Checks the plain helpers of the territory pages first, then the map and race models on top of
 * them. The models are opened through openModel against replies set with platform.api. beforeEach
 * logs a member in and sets a full map, and a test that needs something else overrides single
 * paths before it opens its model.
 */
import { beforeEach, expect, it } from 'vitest'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { buildRuleLines, signupOf, territoryColor, zonesFor } from './territory'
import { useRaces } from './useRaces'
import { useTerritoryMap } from './useTerritoryMap'

it('gives a quarter one colour, and its neighbours others', () => {
  // Without a key the sum is 0, which gives the first colour. The letters of 'tianhelu' add up to
  // 858, and 858 % 5 = 3 picks the fourth; index 1 makes it 859 and picks the fifth.
  const colours = [territoryColor({}), ...[0, 1].map((index) => territoryColor({ zone_key: 'tianhelu' }, index))]
  expect(colours).toEqual(['#0E6B5B', '#C25B43', '#4C7A8C'])
})

it('says how ground pays, once the server has told', () => {
  // 1000 × 0.001 gives the 1 gold egg for 1,000 m², and a ratio of 0.7 leaves 30% lost.
  const rule = { points_per_m2: 0.001, max_area_m2_per_run: 50_000, max_points_per_run: 50, max_points_per_week: 200 }
  expect(buildRuleLines({ ...rule, daily_points_cap_shared: 60, weaken_ratio: 0.7 })).toEqual([
    '每 m² 0.001 分（1,000 m² = 1 金蛋）',
    '单次最多 50,000 m² / 50 金蛋，每周 200 金蛋',
    '与里程共用每日 60 金蛋上限',
    '被抢时削弱 30%，不清零',
  ])
  // Limits that were not told drop their lines altogether, and the missing ratio counts as 0.5, so
  // 50% is lost.
  expect(buildRuleLines({ points_per_m2: 0.001 })).toEqual(['每 m² 0.001 分（1,000 m² = 1 金蛋）', '被抢时削弱 50%，不清零'])
  expect(buildRuleLines({ points_per_m2: 0 })).toEqual([])
})

/**
 * A null latitude makes a quarter without a centre, which cannot be offered because the map would
 * have nowhere to go.
 */
const zone = (zone_key: string, city: string, has_territory = false, center_lat: number | null = 30) => ({
  zone_key,
  name: zone_key,
  city,
  has_territory,
  center_lat,
  center_lng: 120,
})
/**
 * 'b' is there twice, with the city written in two ways, and must come out once. 'e' has ground
 * and lies in the right city, but has no centre and is dropped.
 */
const ZONES = [
  zone('a', '广州'),
  zone('b', '杭州市'),
  zone('c', '杭州'),
  zone('d', '广州', true),
  zone('e', '杭州', true, null),
  zone('b', '杭州'),
]

// 'd' leads both lists because it has ground, whatever its city. No quarter lies in the second
// city, so only 'd' is left there.
it.each([
  ['杭州市', ['d', 'b', 'c']],
  ['厦门', ['d']],
])('offers the quarters of %s, after those where one has ground', (city, keys) =>
  expect(zonesFor(ZONES, city).map(({ zone_key }) => zone_key)).toEqual(keys),
)

/**
 * The id shifts the latitude, so each piece has a place of its own.
 */
const polygon = (id: number, zone_key: string) => ({
  id,
  zone_key,
  zone_name: zone_key,
  area_m2: 10_000,
  strength: 100,
  week_no: 'w',
  points_awarded: 10,
  distance_m: 500,
  center: { lat: 30 + id, lng: 120 },
  points: [{ latitude: 30 + id, longitude: 120 }],
})
/**
 * Piece 3 lies in 'x', which is missing from both zones and available_zones, so whatever is shown
 * of it has to come from the piece itself.
 */
const MAP = {
  polygons: [polygon(1, 'd'), polygon(2, 'd'), polygon(3, 'x')],
  zones: [{ zone_key: 'd', name: 'd', area_m2: 20_000, blocks: 2, first_week: 'first' }],
  available_zones: ZONES,
  total_area_m2: 30_000,
}

beforeEach(() => {
  saveSession('token', {})
  platform.api({
    'GET /citywalk/cities': { list: [] },
    'GET /citywalk/locate-city': { city: '广州市' },
    'GET /territory/rule': { rule: { points_per_m2: 0.001 } },
    'GET /territory/map': MAP,
  })
})

it('shows all ground, one quarter, or one piece of it', async () => {
  const { model } = await openModel(useTerritoryMap)
  await model.load()
  // The total of 30,000 m² is shown in units of 万, which is 10,000.
  expect([model.places.length, model.total, model.focus, model.zoneToOpen]).toEqual([3, '3.00 万 m²', undefined, 'd'])

  model.chooseZone('d')
  expect([model.places.length, model.detail]).toEqual([2, { name: 'd', area: 20_000, blocks: 2, firstWeek: 'first' }])
  model.choosePolygon(3)
  // There is no summary for 'x', yet its detail still counts the one piece.
  expect([model.zoneKey, model.focus?.zoom, model.detail?.blocks]).toEqual(['x', 17, 1])
  // Nothing there yet: the map goes to the quarter itself.
  model.chooseZone('a')
  expect([model.places.length, model.focus?.centre.latitude, model.detail?.firstWeek]).toEqual([0, 30, undefined])
  model.showAll()
  expect([model.places.length, model.detail]).toEqual([3, undefined])
  // Fingers may have moved the map: it goes back there.
  const shown = model.view.length
  model.showAll()
  // Showing all while all is shown must still change the view, or the map would see no difference
  // and stay where it was moved.
  expect(model.view.length).not.toBe(shown)
  model.choosePolygon(3)
  const { focus } = model
  model.choosePolygon(3)
  // toBe compares identity: choosing the same piece again has to give a new focus object, even
  // with equal contents.
  expect(model.focus).not.toBe(focus)
})

it('shows pieces of which a server says little', async () => {
  const points = [{ latitude: 31, longitude: 121 }]
  // Piece 2 has neither corners nor a centre, and both zone lists are objects instead of arrays.
  platform.api({ 'GET /territory/map': { polygons: [{ id: 1, points }, { id: 2 }], zones: {}, available_zones: {} } })
  const { model } = await openModel(useTerritoryMap)
  await model.load()
  // Without a centre, the first corner stands in for it.
  expect(model.places[0]).toMatchObject({ latitude: 31, longitude: 121 })
  expect([model.areas.length, model.polygons[1]?.strength, model.zones]).toEqual([2, 0, []])
})

it('knows the city that was chosen for trips', async () => {
  // Stored before the model opens. It has to win over the located city from beforeEach, which
  // would have offered 'd' and 'a' instead.
  uni.setStorageSync('kx_city', '杭州市')
  const { model } = await openModel(useTerritoryMap)
  await model.load()
  expect(model.zones.map(({ zone_key }) => zone_key)).toEqual(['d', 'b', 'c'])
})

it.each([
  ['令牌无效', '登录状态已失效，请重新登录'],
  ['赛季结算中', '赛季结算中'],
])('says what keeps the ground away: %s', async (reason, shown) => {
  // Both cases share one code, so only the text can tell them apart: the first mentions the token
  // and becomes the login message, the second is shown as it came.
  platform.api({ 'GET /territory/map': fail(50001, reason) })
  const { model } = await openModel(useTerritoryMap)
  await model.load()
  expect([model.state, model.problem]).toEqual(['error', shown])
})

it('asks nobody for ground without a session, but says how it pays', async () => {
  saveSession('', {})
  // Set to fail, so that a map request made by mistake would not go unnoticed.
  platform.api({ 'GET /territory/map': fail(500, 'no') })
  const { model } = await openModel(useTerritoryMap)
  await model.load()
  // The two lines are the rate and the share lost, as the rule in beforeEach tells no limits.
  expect([model.isGuest, model.ruleLines.length]).toEqual([true, 2])
  expect(platform.requests.some(({ path }) => path === '/territory/map')).toBe(false)
})

it('reads how a sign-up stands', () => {
  // A 0 is a real status and must not be taken for a missing one; empty and absent both give NaN,
  // which toEqual treats as equal to itself.
  expect([{ status: '1' }, { my_status: 0 }, { status: '' }, {}].map(signupOf)).toEqual([1, 0, NaN, NaN])
})

/**
 * The cast lets a race with just these two fields stand in for the full type.
 */
const race = { id: 7, title: '晨跑' } as never
it.each([
  ['报名成功', { status: 'signed' }],
  ['订单已创建，支付通道待配置', { status: 'pending_pay', pay_ready: false }],
  ['支付未完成', { status: 'pending_pay', pay_ready: true, pay_params: { package: 'x' } }],
])('says %s, and reads the races again', async (words, answer) => {
  // Any payment that is started ends as cancelled, which is what the third case expects to be
  // told.
  platform.fails('requestPayment', 'cancel')
  platform.api({ 'GET /territory/events': { list: [] }, 'POST /territory/event/7/signup': answer })
  const { model } = await openModel(useRaces)
  await model.open('')
  await model.signUp(race)
  expect(platform.calls('showToast').at(-1).title).toBe(words)
  // open reads the list once, so more than one request proves that signUp read it again, even
  // after a payment that was not completed.
  expect(platform.requests.filter(({ path }) => path === '/territory/events').length).toBeGreaterThan(1)
})
