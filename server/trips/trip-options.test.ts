/*
 * Checks what a planner is offered before there is a trip: weather, districts, sights,
 * recommendations and advice drawn from free text. One server, opened before the tests and closed
 * after them, answers the requests of a visitor who isn't logged in. `forecastOf` and `understand`
 * are also called directly, so their results can be checked without a request.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { openServer, type TestServer } from '../testing'
import { understand } from './concierge'
import { forecastOf } from './weather'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

const at = (path: string, query: Record<string, string>) => `${path}?${new URLSearchParams(query)}`

it('has the same weather for all who ask, and says which days are wet', async () => {
  // The long name must come back as the short one. The forecasts are equal only while the test
  // server's today is 2026-05-01.
  const [one, other] = [await server.visitor.get(at('/trip/weather', { city: '广东省广州市' })), forecastOf('广州', '2026-05-01')]
  expect(one).toEqual({ city: '广州', future: other })
  const month = forecastOf('杭州', '2026-06-01', 200)
  expect(month.every(({ rain, day_weather }) => rain === day_weather.includes('雨'))).toBe(true)
  const wet = month.filter(({ rain }) => rain).length
  // Of 200 days, 36 to 64 may be wet, which is 18 to 32 per cent.
  expect(wet).toBeGreaterThan(35)
  expect(wet).toBeLessThan(65)
})

it('finds what there is to see, by district, word or number', async () => {
  const { items: districts } = await server.visitor.get(at('/trip/options/districts', { city: '杭州' }))
  expect(districts[0].spots).toBeGreaterThanOrEqual(districts.at(-1).spots)
  const find = async (query: object) => (await server.visitor.get(at('/trip/options/spots', { city: '杭州', limit: '20', ...query }))).items
  // `findSpots` wants each word of the keyword to fit the same place, so two words narrow the
  // result and one miss empties it.
  expect(await find({ district: '拱墅区', keyword: '博物馆 桥西' })).toEqual([])
  expect((await find({ district: '拱墅区', keyword: '运河博物馆' })).map(({ name }: { name: string }) => name)).toEqual(['运河博物馆'])
  expect(await find({ district: '西湖区', keyword: '运河博物馆' })).toEqual([])
  // Arrays must agree in length here too, so the unknown 99999 has to be dropped, and 6 stays
  // before 1 as asked.
  expect(await server.visitor.get('/trip/options/spots?ids=6,99999,1')).toMatchObject({
    items: [
      { spot_id: 6, city: '杭州' },
      { spot_id: 1, city: '杭州' },
    ],
  })
})

it('recommends what fits and lies near what was picked, which it does not name again', async () => {
  const recommend = (prefs: string, exclude: string) =>
    server.visitor.get(at('/trip/recommend/spots', { city: '杭州', prefs, exclude, limit: '6' }))
  const { items } = await recommend('展馆,亲子', '1')
  expect(items).toHaveLength(6)
  // `themesOf` keeps the order of the place's own themes, not that of `prefs`.
  expect(items[0].match).toBe('展馆、亲子')
  const forAnyWeather = await recommend('', '')
  // Half of six, rounded up, is kept for roofs. The other three are simply the next best and might
  // be indoor as well, so exactly 3 also depends on the sample places.
  expect(forAnyWeather.items.filter(({ indoor }: Record<string, unknown>) => indoor)).toHaveLength(3)
  // Without themes all places fit equally, and distance to place 1 alone decides.
  const near = await recommend('', '1')
  expect(near.items.every(({ spot_id, zone_name }: Record<string, unknown>) => spot_id !== 1 && zone_name === '拱宸桥和小河直街')).toBe(
    true,
  )
})

// Fields that a row leaves out aren't compared. Per head and day the budgets come to 250 for
// economy, about 667 and 500 for comfort, and about 833 and 1500 for quality. Parents or a
// girlfriend count in addition to the one who writes.
it.each([
  [
    '下周末去广州两天，带爸妈少走路，预算1500',
    { city: '广州', days: 2, people: 3, budget_level: 'economy', interests: ['少走路'], warnings: [] },
  ],
  ['和女朋友去杭州看展喝咖啡，3天，人均2000', { city: '杭州', days: 3, people: 2, budget_level: 'comfort', interests: ['展馆', '咖啡'] }],
  ['一家三口去上海，预算1万，玩4天', { city: '上海', people: 3, days: 4, budget_level: 'quality' }],
  [
    "Two days in Xi'an with my parents, museums, little walking, budget 9,000",
    { city: '西安', days: 2, people: 3, budget_level: 'quality', interests: ['展馆', '少走路'] },
  ],
  ['杭州三日游，预算每天500人民币', { days: 3, people: 1, budget_level: 'comfort' }],
  ['5月3日想出去走走', { city: '', days: 1, people: 1, budget_level: '', warnings: [expect.any(String), expect.any(String)] }],
])('understands "%s"', (text, intent) => expect(understand({ text })).toMatchObject(intent))

it('names no quarter before it knows the city', async () => {
  const { stay, booking } = await server.visitor.post('/trip/concierge', { text: '带娃出去玩两天' })
  expect([stay.items, booking]).toEqual([[], []])
  const advice = await server.visitor.post('/trip/concierge', { text: '2天 预算300 标间2床', city: '杭州', days: 2, people: 1 })
  expect(advice.stay.items).toHaveLength(3)
  expect(advice.booking[0].links[0].url).toContain(encodeURIComponent('杭州'))
})
