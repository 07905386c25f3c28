/*
 * Writes marks, recordings and check-ins straight into the tables, then asks for the annual report
 * as the member and compares the figures. The tests share one server, so each works with a new
 * member of its own. The clock stands at 20 December 2026, which makes 2026 the year that is
 * reported when none is named.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { addMember } from '../members/members'
import { momentOf } from '../time'
import { openServer, type TestServer } from '../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer(momentOf('2026-12-20 10:00:00'))))
afterAll(() => server.close())

/** Somebody who has not walked anywhere yet. */
const join = (phone: string) => addMember(server.db, { phone }, {}, server.now()).id
/** From 拱宸桥 to 小河直街 it is 780 m, to 外滩 much more than 5 km. */
const WAY: [day: string, spot_id: number][] = [
  ['2026-03-01 09:00:00', 1],
  ['2026-03-01 10:00:00', 2],
  ['2026-03-01 18:00:00', 8],
  ['2026-03-02 09:00:00', 10],
  ['2026-03-03 09:00:00', 15],
  ['2025-12-31 23:00:00', 18],
]
/**
 * Gives a member the same set of marks each time: five lights in 2026, one in the last hour of
 * 2025 that must not count, and a check-in that names only a quarter.
 */
function walk(member_id: number): void {
  for (const [day, spot_id] of WAY)
    server.db.insert('footprint_light', { member_id, spot_id, seq: 100 * member_id + spot_id, reward: 0, created_at: momentOf(day) })
  // Said while standing there, so no way of its own.
  server.db.insert('zone_checkin', { member_id, zone_key: 'hz-canal', day: '2026-03-01', created_at: momentOf('2026-03-01 10:30:00') })
}
const reportOf = async (member: number, year = '') => (await server.logIn(member).get(`/footprint/annual${year}`)).report

it('adds up a year: what the member did in it, by the day, and no way longer than somebody walks', async () => {
  const member = join('19800000001')
  // With nothing done, only the title that asks for 0 check-ins fits.
  expect(await reportOf(member)).toMatchObject({ year: 2026, title_name: '初次见面', lights: 0, km_walk: 0 })
  walk(member)
  // On 1 March the first way gives 780 × 1.3 = 1014 m and the second is cut to 5000 × 1.3 = 6500
  // m. Together that is 7514 m, rounded to 7.5 km. The other days have one mark each and add
  // nothing.
  expect(await reportOf(member)).toMatchObject({
    title_name: '候鸟',
    cities: 4,
    lights: 5,
    zones: 4,
    km_walk: 7.5,
    data: {
      title_basis: '这一年到过 4 座城市，满 4 就是「候鸟」',
      cities: [{ city: '杭州', zones_visited: 1, zones_total: 9 }, { city: '上海' }, { city: '苏州' }, { city: '广州' }],
      longest_day: { day: '2026-03-01', km: 7.5 },
    },
  })
})

it('counts what was recorded on foot, and no way of a day twice', async () => {
  const member = join('19800000002')
  walk(member)
  // The way counts for the day on which it ended, so only `ended_at` has to be real here.
  const record = (id: number, sport_type: string, distance_m: number, day: string) => {
    const row = { id, member_id: member, client_track_id: `gps-${id}`, sport_type, distance_m, ended_at: momentOf(`${day} 20:00:00`) }
    server.db.insert('sport_run', { ...row, way: [], point_count: 5, fingerprint: '', duration_s: 3600, started_at: 0, is_settled: true })
  }
  record(1, 'walk', 3000, '2026-05-01')
  // A ride is no way on foot: its 30 km would otherwise outweigh the walk of the same day.
  record(2, 'ride', 30_000, '2026-05-01')
  // On this day the marks tell of 7.5 km already.
  record(3, 'run', 5000, '2026-03-01')
  // 1 March keeps its 7514 m, as the run of 5000 m is shorter, and 1 May adds 3000 m: 10.5 km.
  expect((await reportOf(member)).km_walk).toBe(7.5 + 3)
})

it('gives the points that the page works out, and the titles in their order', async () => {
  const member = join('19800000003')
  walk(member)
  // Twenty check-ins are just enough for a title of their own, so the order of the titles has to
  // decide.
  for (let i = 0; i < 20; i++)
    server.db.insert('check_in', { member_id: member, store_id: 1, day: `2026-04-${i}`, points: 0, created_at: momentOf('2026-04-01') + i })
  const { title_name, score, data } = await reportOf(member)
  // 4 of 8 cities come before 20 check-ins.
  expect(title_name).toBe('候鸟')
  // Written out again instead of imported, so a change of the points in the report makes this test
  // fail.
  const most = { cities: 25, km: 25, favorites: 20, lights: 20, checkins: 10 }
  // `gate` arrives as text and is parsed first. 4 of 8 cities give 0.5 × 25 = 12.5, rounded to 13.
  const points = data.dims.map(({ key, value, gate }: { key: keyof typeof most; value: number; gate: string }) =>
    Math.round(Math.min(value / parseFloat(gate), 1) * most[key]),
  )
  // Each figure is rounded before the sum; rounding only the total could differ by a point or
  // more.
  expect([points.length, score]).toEqual([5, points.reduce((sum: number, each: number) => sum + each, 0)])
})

it('knows no year before the member came, and none that has not begun', async () => {
  const member = join('19800000004')
  // In 2012 the member had not joined, and 2027 begins after the server's present time.
  expect([await reportOf(member, '?year=2012'), await reportOf(member, '?year=2027')]).toEqual([undefined, undefined])
  await expect(server.visitor.get('/footprint/annual')).rejects.toMatchObject({ code: REFUSED.loginMissing })
})
