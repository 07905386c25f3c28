import { afterAll, beforeAll, expect, it } from 'vitest'
import { relayOwnTarget } from '@/game-kit/rules/relay'
import { CREATOR, NEWCOMER, POTTERY_ADMIN, POTTERY_MANAGER, STUDENT } from '../samples/members'
import { addMember } from '../members/members'
import { openServer, type TestServer } from '../testing'
import { mondayOf } from '../time'

const DAY = 86_400_000
let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

async function run(memberId: number, stage: number, score = relayOwnTarget(stage), { settledAfter = 100_000 } = {}) {
  const { session_id } = await server.logIn(memberId).post('/game/play/start', { game_type: 'reunion_relay', stage })
  server.pass(settledAfter)
  return server.logIn(memberId).post('/game/play/finish', { session_id, stage, score, result: 'win' })
}
const standing = (memberId: number) => server.logIn(memberId).get('/game/stats?game_type=reunion_relay')
const statuses = async (memberId: number) =>
  (await server.logIn(memberId).get('/marketing/reunion/rules')).rewards.map(({ status_text }: { status_text: string }) => status_text)
const paid = (memberId: number) =>
  server.db
    .all<{ amount: number; bound: number }>("SELECT amount, bound FROM ledger WHERE member_id = :memberId AND source GLOB 'relay:*'", {
      memberId,
    })
    .map(({ amount, bound }) => [amount, bound])

it('pays the legs of a week when it has ended, each once for a member', async () => {
  const [vip, before] = await Promise.all([server.logIn(NEWCOMER).get('/user/profile'), server.logIn(NEWCOMER).get('/lucky-wheel/config')])
  // Nobody skips a leg, and a score that is too low wins none.
  await run(NEWCOMER, 4)
  await run(NEWCOMER, 1, 340)
  expect(await standing(NEWCOMER)).toMatchObject({ round: 1, my_score: 340, team_score: 490, target_score: 500, members: 11 })
  for (const leg of [1, 2, 3, 4]) await run(NEWCOMER, leg)
  expect(await standing(NEWCOMER)).toMatchObject({ round: 5, my_score: 0, target_score: 1300 })
  expect(paid(NEWCOMER)).toEqual([])
  expect(await statuses(NEWCOMER)).toEqual(['下周一发', '下周一发', '下周一发', '下周一发'])

  server.pass(7 * DAY)
  const member = server.logIn(NEWCOMER)
  await member.get('/user/profile')
  expect(paid(NEWCOMER)).toEqual([50, 100, 200, 500].map((eggs) => [eggs, eggs]))
  expect([vip.is_vip, (await member.get('/user/profile')).is_vip]).toEqual([false, true])
  expect((await member.get('/lucky-wheel/config')).remaining_free).toBe(before.remaining_free + 1)
  expect((await member.get('/lucky-wheel/records?type=all')).list[0]).toMatchObject({ prize_name: '限量柚子礼盒', prize_status: 0 })

  const { route } = server.db.one<{ route: string }>("SELECT route FROM notification WHERE member_id = 12 AND route LIKE '%needAddress%'")!
  const recordId = /recordId=(\d+)/.exec(route)![1]
  await member.post('/lucky-wheel/address', { recordId, name: '小满', phone: '13800000012', address: '运河路 1 号' })

  // The next week's relay begins anew, and brings these no second time.
  expect(await standing(NEWCOMER)).toMatchObject({ round: 1 })
  await run(NEWCOMER, 1)
  expect(await statuses(NEWCOMER)).toEqual(['已到账', '已到账', '已到账', '已到账'])
  server.pass(7 * DAY)
  await server.logIn(NEWCOMER).get('/user/profile')
  expect(paid(NEWCOMER)).toHaveLength(4)
})

it('keeps the gift boxes for others where an account with the same address has one', async () => {
  const { phone } = server.db.one<{ phone: string }>('SELECT phone FROM address WHERE member_id = :id', { id: CREATOR })!
  server.db.run('UPDATE address SET phone = :phone WHERE member_id = :id', { phone, id: STUDENT })
  for (const member of [CREATOR, STUDENT]) for (const leg of [1, 2, 3]) await run(member, leg)
  server.pass(7 * DAY)
  await server.visitor.get('/marketing/reunion/rules')
  expect(server.db.all('SELECT member_id FROM draw WHERE prize_id = 101 AND member_id IN (2, 9)')).toHaveLength(1)
  expect(paid(STUDENT)).toHaveLength(3)
})

it('pays many players some at a time, each once', async () => {
  const players = Array.from({ length: 45 }, (_, i) => addMember(server.db, { phone: `1990000${1000 + i}` }, {}, server.now()).id)
  for (const member_id of players)
    server.db.insert('relay_leg', { member_id, monday: mondayOf(server.now()), leg: 1, score: relayOwnTarget(1) })
  const payments = async (later: number) => {
    server.pass(later)
    await server.visitor.get('/marketing/reunion/rules')
    return players.flatMap(paid).length
  }
  expect([await payments(7 * DAY), await payments(6000), await payments(6000)]).toEqual([40, 45, 45])
})

it('counts a leg for the week in which it was run, however late its score comes', async () => {
  await run(POTTERY_MANAGER, 1)
  await run(POTTERY_MANAGER, 2, 100)
  await run(POTTERY_MANAGER, 2, relayOwnTarget(2), { settledAfter: 7 * DAY })
  server.pass(5000)
  expect(await standing(POTTERY_MANAGER)).toMatchObject({ round: 1 })
  expect(paid(POTTERY_MANAGER)).toEqual([50, 100].map((eggs) => [eggs, eggs]))
})

it('shows no points of the team match as those of the relay', async () => {
  const member = server.logIn(POTTERY_ADMIN)
  const { session_id } = await member.post('/game/play/start', { game_type: 'team_match3' })
  server.pass(100_000)
  await member.post('/game/play/finish', { session_id, score: 900, result: 'win' })
  expect(await standing(POTTERY_ADMIN)).toMatchObject({ team_score: 0, teamScore: 0 })
})

it('keeps a spin that was given until it is used', async () => {
  const member = server.logIn(NEWCOMER)
  const { remaining_free } = await member.get('/lucky-wheel/config')
  let spins = 0
  while ((await member.post('/lucky-wheel/draw', { draw_type: 'free' })).remaining_free) spins++
  expect(spins + 1).toBeGreaterThanOrEqual(remaining_free)
  server.pass(DAY)
  expect((await member.get('/lucky-wheel/config')).remaining_free).toBe(1)
})
