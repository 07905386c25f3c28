/*
 * Checks `planTransit` on the sample places of one shared test server. The first test goes from
 * one place to nearer and farther ones, the second moves the start north, away from the stations.
 * Lines and station names are those of the sample data, so other stations or speeds can change
 * what is expected.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { openServer, type TestServer } from '../testing'
import { placeById } from '../places/places'
import { planTransit } from './transit'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

const BRIDGE = 1
const LAKE = 6
const WUKANG = 7
const named = (id: number) => placeById(server.db, id)

it('goes on foot where it is near, by metro or bus where it is not, and nowhere by metro to another city', () => {
  expect(planTransit(server.db, named(BRIDGE), named(101)).routes[0]).toMatchObject({ transfer_count: 0, steps: [{ type: 'walk' }] })
  const plan = planTransit(server.db, named(BRIDGE), named(LAKE))
  // A walk has no `line`, so the default stands in for it.
  expect(plan.routes[0]!.steps.map(({ line = 'walk' }) => line)).toEqual(['walk', '5号线', '1号线', 'walk'])
  expect(plan.routes[0]!.steps[0]).toMatchObject({ hint: '到拱宸桥东站上车' })
  expect(plan.routes[0]!.duration_min).toBe(plan.routes[0]!.steps.reduce((sum, { duration_min }) => sum + duration_min, 0))
  expect(plan.nearest_stations?.[0]).toMatchObject({ name: '龙翔桥站' })
  expect(planTransit(server.db, named(BRIDGE), named(WUKANG))).toMatchObject({ routes: [], note: expect.stringMatching(/公里/) })
})

it('says where the nearest station is to whom none is near, and goes on foot where nothing is quicker', () => {
  const { latitude, longitude } = named(BRIDGE)
  // A tenth of a degree north is about 11 km, beyond both `STATION_M` and `LONG_WALK_M`, so no
  // route is left. 0.03 is about 3.3 km, still within `LONG_WALK_M`.
  const plan = (north: number, to: number) => planTransit(server.db, { latitude: latitude + north, longitude }, named(to))
  expect(plan(0.1, LAKE)).toMatchObject({ routes: [], note: expect.stringMatching(/^离起点最近的车站是.+，有 [\d.]+ 公里/) })
  // That station is where one wants to go.
  expect(plan(0.1, BRIDGE)).toMatchObject({ routes: [], note: expect.stringContaining('可以打车或骑车') })
  expect(plan(0.03, BRIDGE).routes).toMatchObject([{ steps: [{ type: 'walk' }] }])
})
