/*
 * Walks made-up rounds on a test server and reads back what they won: eggs, map and ranking. A
 * square block is drawn as track points, recorded as a track, and claimed by that track's id. All
 * tests share one server, database and clock, so order counts: the weakening test needs the ground
 * that the first test left.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { balanceOf } from '../eggs/ledger'
import { POTTERY_ADMIN, POTTERY_MANAGER, STUDENT, TEA_HOUSE_ANALYST } from '../samples/members'
import { openServer, type TestServer } from '../testing'
import { DAY, HOUR } from '../time'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
  // Squares go first, since the subquery finds them through their claims.
  for (const table of ['ground_square', 'ground_claim'])
    server.db.run(`DELETE FROM ${table} WHERE run_id IN (SELECT run_id FROM ground_claim WHERE zone_key = 'gz-dongshan')`)
})
afterAll(() => server.close())

type Member = ReturnType<TestServer['logIn']>
/** Round a block of so many metres, beside 东山口, where nobody holds any ground. */
function round(east: number, side = 200): [number, number][] {
  const corners = [
    [0, 0],
    [1, 0],
    [1, 1],
    [0, 1],
    [0, 0],
  ] as const
  // Each side gives 20 points and leaves out its end, where the next one starts: 80 points in all,
  // stopping one step short of closing, 10 m for a side of 200.
  return corners.slice(1).flatMap(([x, y], index) =>
    Array.from({ length: 20 }, (_, step): [number, number] => {
      const [fromX, fromY] = corners[index]!
      const [atX, atY] = [fromX + ((x - fromX) * step) / 20, fromY + ((y - fromY) * step) / 20]
      return [113.2935 + (east + atX * side) / 102_300, 23.1247 + (atY * side) / 111_195]
    }),
  )
}
let runs = 0
async function run(member: Member, points: [number, number][], seconds = 900) {
  server.pass(HOUR)
  const { track_id } = await member.post('/ride/track', { client_track_id: `gps-${++runs}`, points, duration_s: seconds })
  // The distance sent here must count for nothing: in the first test 99,999 m would bring 21 eggs,
  // all the day has left, where the track's 0.8 km brings 1.
  return member.post('/territory/run', { track_id, sport_type: 'walk', points: [], distance_m: 99_999, duration_s: seconds })
}

it('gives the ground inside a run, and pays for the same ground once a week', async () => {
  const member = server.logIn(TEA_HOUSE_ANALYST)
  const before = balanceOf(server.db, TEA_HOUSE_ANALYST)
  const first = await run(member, round(0))
  expect(first).toMatchObject({ ok: true, zone_key: 'gz-dongshan', area_points: 39, distance_points: 1, points: 40, weakened: 0 })
  expect(await member.post('/territory/run', { track_id: first.run_id, sport_type: 'walk' })).toEqual(first)
  expect(balanceOf(server.db, TEA_HOUSE_ANALYST)).toBe(before + 40)

  // A shift of 0.1 m falls on squares already paid this week, so just the distance pays, and the
  // earlier claim counts as renewed.
  expect(await run(member, round(0.1))).toMatchObject({ area_points: 0, distance_points: 1 })
  const map = await member.get('/territory/map')
  expect(map).toMatchObject({ week_points: 41, today_points: 41, league: { tier: '青铜', streak_weeks: 1 }, focus_zone_key: 'gz-dongshan' })
  expect(map.polygons).toHaveLength(1)
  expect(map.total_area_m2).toBe(first.area_m2)

  // A smaller round inside takes nothing away.
  await run(member, round(10, 150))
  // 150 by 150 m is 56% of the earlier block, below the 75% that renews it, so both stay held.
  expect((await member.get('/territory/map')).total_area_m2).toBe(first.area_m2)

  server.pass(7 * DAY)
  const later = server.logIn(TEA_HOUSE_ANALYST)
  expect(await run(later, round(0.2))).toMatchObject({ area_points: 39 })
  expect((await later.get('/territory/map')).league).toMatchObject({ tier: '白银', progress: '再守 1 周升级', streak_weeks: 2 })
})

it('weakens the ground of whoever held it, and ranks who took the most this week', async () => {
  const [holder, rival] = [server.logIn(TEA_HOUSE_ANALYST), server.logIn(STUDENT)]
  expect(await run(rival, round(100))).toMatchObject({ weakened: 1 })
  expect((await holder.get('/territory/map')).polygons[0].strength).toBe(70)
  // Going round it again takes nothing more from them this week.
  expect(await run(rival, round(101))).toMatchObject({ weakened: 0 })
  await run(rival, round(400, 100))
  const { list, stat } = await server.visitor.get('/territory/zone/gz-dongshan')
  expect(list).toMatchObject([
    { rank: 1, owner_user_id: 9, blocks: 2, takeovers: 1 },
    { rank: 2, owner_user_id: 8, blocks: 1, takeovers: 0 },
  ])
  expect(stat).toMatchObject({ participants: 2, contests: 1 })
  // The two blocks share about 100 by 200 m, which the total counts once.
  expect(stat.total_area_m2).toBeLessThan(list[0].area_m2 + list[1].area_m2)
})

it('says why a round won no ground', async () => {
  const member = server.logIn(POTTERY_MANAGER)
  // The first 30 of 80 points make a side and a half; 40 km east lies beyond the 5 km reach of a
  // quarter.
  const [here, away] = [await run(member, round(0).slice(0, 30)), await run(member, round(40_000))]
  expect([here, away]).toMatchObject([
    { ok: true, polygon_id: 0, message: '没有围成一块地，这次只算里程' },
    { ok: true, polygon_id: 0, message: '附近还没有开放的街区，这次只算里程' },
  ])
})

it('pays no more than a day allows, and nothing for a train', async () => {
  const member = server.logIn(POTTERY_ADMIN)
  const paid = [await run(member, round(0, 250)), await run(member, round(300, 250)), await run(member, round(600, 250))]
  // 50 for the ground, the most a run brings, and 1 for the distance; 60 − 51 leaves 9, which go
  // to the ground first; then nothing is left.
  expect(paid.map(({ points }) => points)).toEqual([51, 9, 0])
  expect(paid[2]).toMatchObject({ ok: true, message: '今天的运动金蛋已经领满' })
  expect(await run(member, round(0), 60)).toMatchObject({ ok: false, points: 0, message: expect.stringContaining('12') })
})
