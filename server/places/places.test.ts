/*
 * Checks the catalogue of places first, then the functions that search it, then the two routes
 * through which a visitor looks for a place. The tests share one server. Direct calls read its
 * database, while `server.visitor` asks through the routes.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { openServer, type TestServer } from '../testing'
import { placesIn, placesNamed, placesNear, quarterAt, QUARTERS } from './places'
import { distance } from './distance'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

it('has in each quarter what a day there needs', () => {
  for (const quarter of QUARTERS) {
    const places = placesIn(server.db, quarter.zone_key)
    const count = (fits: (place: (typeof places)[number]) => boolean) => places.filter(fits).length
    // An indoor sight counts for rainy days only, and a hotel does not help to fill that number.
    const found = {
      outdoors: count(({ kind, indoor }) => !indoor && (kind === 'sight' || kind === 'street')),
      indoors: count(({ kind, indoor }) => !!indoor && kind !== 'hotel'),
      hotels: count(({ kind }) => kind === 'hotel'),
      stations: count(({ kind }) => kind === 'metro'),
      help: count(({ kind }) => kind === 'restroom' || kind === 'parking'),
    }
    const needed = { outdoors: 5, indoors: 5, hotels: 2, stations: 3, help: 2 }
    // Keeps the kinds that fall short, so that a failure names them beside the quarter.
    const missing = Object.entries(needed).filter(([kind, least]) => found[kind as keyof typeof found] < least)
    expect(missing, quarter.name).toEqual([])
    for (const place of places) {
      // Stations may lie beyond the radius of their quarter.
      if (place.kind !== 'metro') expect(distance(quarter, place), place.name).toBeLessThanOrEqual(quarter.radius)
    }
  }
})

it('finds places by name, and around a point the nearest first', () => {
  // Names that contain the keyword come first, the shortest leading, so the full name yields the
  // bridge itself.
  const [bridge] = placesNamed(server.db, '拱宸桥', '杭州')
  expect(bridge).toMatchObject({ id: 1, name: '拱宸桥' })
  const near = placesNear(server.db, bridge!, 300, ['sight', 'street'])
  expect(near[0]).toMatchObject({ id: 1, distance_m: 0 })
  // `map` makes a new array, so sorting it leaves the order under test untouched.
  expect(near.map(({ distance_m }) => distance_m)).toEqual(near.map(({ distance_m }) => distance_m).sort((one, other) => one - other))
  expect(quarterAt(bridge!)?.zone_key).toBe('hz-canal')
  // Some quarter is always the nearest, but this point lies outside its radius.
  expect(quarterAt({ latitude: 30.1, longitude: 119.5 })).toBeUndefined()
})

it('knows where a typed name lies, also among other words', async () => {
  const find = (keyword: string) =>
    server.visitor.get(`/citywalk/geocode?city=${encodeURIComponent('杭州市')}&keyword=${encodeURIComponent(keyword)}`)
  expect(await find('去拱宸桥东边的码头')).toMatchObject({ match_name: '拱宸桥' })
  expect(await find('武林')).toMatchObject({ match_name: expect.stringContaining('武林') })
  await expect(find('火星')).rejects.toMatchObject({ code: REFUSED.notThere })
  const search = async (keyword: string) =>
    (await server.visitor.get(`/citywalk/place-search?city=${encodeURIComponent('杭州')}&keyword=${encodeURIComponent(keyword)}`)).list
  expect((await search('慢渡'))[0]).toMatchObject({ kind: 'food', lat: expect.any(Number) })
  // The city may stand before the name, with or without a blank.
  for (const words of ['杭州拱宸桥', '杭州 拱宸桥']) expect((await search(words))[0]).toMatchObject({ name: '拱宸桥' })
})
