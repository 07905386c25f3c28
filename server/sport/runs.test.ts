/*
 * Sends made-up ways to a test server and checks which run each one lands in, what it measures and
 * which are turned down. Most ways come from north, go out through send and are read back from the
 * database by runOf. The clock is moved by server.pass, because the time since a member's last run
 * limits how much of the next one counts. The tests share one server, so the runs of earlier ones
 * are still there.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { NEWCOMER, STUDENT, TEA_HOUSE_ANALYST, TEA_HOUSE_OWNER } from '../samples/members'
import { openServer, type TestServer } from '../testing'
import { HOUR, MINUTE } from '../time'
import { checkRun, metresOf, ownRun, settleRun, wayOf } from './runs'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

/** Some 11 metres north each. */
const north = (count: number, from = 0, longitude = 120.13) =>
  Array.from({ length: count }, (_, index): [number, number] => [longitude, 30.3 + (from + index) / 10_000])
/**
 * The 99 km are there to be ignored: the distance is worked out from the points.
 */
const send = (member: ReturnType<TestServer['logIn']>, client_track_id: string, points: unknown[], duration_s = 600) =>
  member.post('/ride/track', { client_track_id, points, duration_s, distance_km: 99 }).then(({ track_id }) => track_id as number)
const runOf = (id: number, member = TEA_HOUSE_ANALYST) => ownRun(server.db, member, id)

it('measures the way itself: standing still counts nothing, a gap neither, a straight line all', () => {
  const points = (list: [number, number][]) => list.map(([longitude, latitude]) => ({ latitude, longitude }))
  let seed = 1
  // Strays by at most 1/14000 degree, some 8 metres, to each side, so two positions are at most
  // about 21 metres apart, under the 25 of a step. The fixed seed gives the same positions each
  // time.
  const noise = () => ((seed = (seed * 16807) % 2147483647) / 2147483647 - 0.5) / 7000
  const standing = Array.from({ length: 1800 }, (): [number, number] => [120.13 + noise(), 30.3 + noise()])
  expect(metresOf(wayOf(points(standing)))).toBe(0)
  expect(metresOf(wayOf(points(north(91))))).toBeCloseTo(1000, -2)
  const paused = wayOf(points([...north(46), ...north(46, 500)]))
  expect(paused).toHaveLength(2)
  expect(metresOf(paused)).toBeCloseTo(1000, -2)
})

it('keeps one run however often it is sent, with what was added since; once it was paid, that is a run of its own', async () => {
  const member = server.logIn(TEA_HOUSE_ANALYST)
  server.pass(HOUR)
  const id = await send(member, 'gps-1', north(50))
  expect(await send(member, 'gps-1', north(50))).toBe(id)
  expect(await send(member, 'gps-other', north(50))).toBe(id)
  await send(member, 'gps-few', north(5))
  // Two rows match now, one by the name and one by the fingerprint of the 50 points; the
  // fingerprint goes first.
  expect(await send(member, 'gps-few', north(50))).toBe(id)
  server.pass(5 * MINUTE)
  expect(await send(member, 'gps-1', north(100), 900)).toBe(id)
  expect(runOf(id)).toMatchObject({ point_count: 100, duration_s: 900, client_track_id: 'gps-1' })
  settleRun(server.db, id, 'walk')
  expect(await send(member, 'gps-1', north(100), 900)).toBe(id)
  server.pass(5 * MINUTE)
  // The first 100 points were paid, so the other 100 become a run of 1200 - 900 = 300 seconds.
  const next = await send(member, 'gps-1', north(200), 1200)
  expect(await send(member, 'gps-1', north(200), 1200)).toBe(next)
  expect(runOf(id)).toMatchObject({ point_count: 100, sport_type: 'walk' })
  expect(runOf(next)).toMatchObject({ point_count: 100, duration_s: 300 })
  expect(() => ownRun(server.db, TEA_HOUSE_OWNER, id)).toThrow()
})

it('takes the longest way that the app sends, also where it comes with the claim', async () => {
  const member = server.logIn(STUDENT)
  const points = Array.from({ length: 20_000 }, (_, index) => [-122.123456, (30_123_451 + (index % 9)) / 1e6])
  const track_id = await send(member, 'gps-longest', points)
  expect(await member.post('/territory/run', { track_id, sport_type: 'ride', points })).toMatchObject({ run_id: track_id })
})

it('counts no train, and no second way at the same time', async () => {
  const member = server.logIn(STUDENT)
  server.pass(2 * HOUR)
  const train = runOf(await send(member, 'gps-train', north(900), 300), STUDENT)
  // Some 10 km in 300 seconds are about 120 km an hour, twice what a ride may have.
  expect(() => checkRun(train, 'ride')).toThrow('60')
  server.pass(10 * MINUTE)
  const walk = runOf(await send(member, 'gps-walk', north(60, 0, 120.2), 600), STUDENT)
  expect(() => checkRun(walk, 'walk')).not.toThrow()
  server.pass(MINUTE)
  const second = runOf(await send(member, 'gps-second', north(60, 0, 120.3), 600), STUDENT)
  // It claims 600 seconds, but the walk ended a minute ago, so 60 are left to it.
  expect(() => checkRun(second, 'walk')).toThrow('另一条')
})

it('keeps so many runs a day, and goes on taking those that it knows', async () => {
  // Of the others some went out today, by the day of the week.
  const member = server.logIn(NEWCOMER)
  // Each run starts one step further north; with equal points they would all be one run.
  for (let run = 0; run < 50; run++) await send(member, `gps-${run}`, north(5, run))
  await expect(send(member, 'gps-more', north(9))).rejects.toMatchObject({ message: '今天的运动记录太多，明天再来' })
  // A name that is known gets past the limit of 50, as it adds no row.
  await send(member, 'gps-1', north(9))
})

it.each([
  ['too few points', { points: north(4) }],
  ['a place that is none', { points: [...north(5), [300, 30]] }],
  ['no name of its own', { client_track_id: '' }],
])('refuses %s', async (_, more) => {
  await expect(
    server.logIn(TEA_HOUSE_ANALYST).post('/ride/track', { client_track_id: 'gps-bad', points: north(9), duration_s: 60, ...more }),
  ).rejects.toMatchObject({ code: REFUSED.badRequest })
})
