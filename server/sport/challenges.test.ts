import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { balanceOf } from '../eggs/ledger'
import { CREATOR, NEWCOMER, PLAIN_MEMBER, STUDENT, TEA_HOUSE_ANALYST } from '../samples/members'
import { openServer, type TestServer } from '../testing'
import { DAY, HOUR, MINUTE } from '../time'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

type Member = ReturnType<TestServer['logIn']>
let runs = 0
/** So many metres to the north; returns what the phone calls it. */
async function ride(member: Member, metres = 1200, seconds = 900, client_track_id = `gps-${++runs}`): Promise<string> {
  server.pass(HOUR)
  const points = Array.from({ length: metres / 20 + 1 }, (_, step) => [120.1 + runs / 1000, 30.3 + (step * 20) / 111_195])
  await member.post('/ride/track', { client_track_id, points, duration_s: seconds })
  return client_track_id
}
const count = (member: Member, id: number, client_track_id: string) =>
  member.post(`/challenge/${id}/ride`, { distance_km: 99, client_track_id })

it('counts rides as the server measured them, once each and so many a day', async () => {
  const member = server.logIn(TEA_HOUSE_ANALYST)
  const before = balanceOf(server.db, TEA_HOUSE_ANALYST)
  const first = await ride(member)
  await expect(count(member, 1, first)).rejects.toMatchObject({ message: '先报名，再记录' })
  server.pass(MINUTE)
  expect(await member.post('/challenge/1/join')).toEqual({ audit_status: 1, message: '报名成功' })
  await expect(count(member, 1, first)).rejects.toMatchObject({ message: '报名之前的运动不计入' })

  const track = await ride(member)
  const answer = await count(member, 1, track)
  expect(answer).toMatchObject({ distance_km: 1.2, score: 12, integral: 15, message: '已计入挑战，得到徽章「运河骑手」' })
  expect(await count(member, 1, track)).toEqual(answer)
  expect(balanceOf(server.db, TEA_HOUSE_ANALYST)).toBe(before + 15)

  await expect(count(member, 1, await ride(member, 400))).rejects.toMatchObject({ message: '单次至少 0.5 公里，这次不计入' })
  await expect(count(member, 1, await ride(member, 1200, 30))).rejects.toMatchObject({ message: expect.stringContaining('60 公里') })
  expect((await count(member, 1, await ride(member, 3000))).message).toBe('已计入挑战')
  expect((await member.get('/challenge/1')).mine).toMatchObject({
    audit_status: 1,
    distance_km: 4.2,
    checkin_days: 2,
    score: 42,
    today_records: 2,
    can_record_today: false,
  })
  await expect(count(member, 1, await ride(member))).rejects.toMatchObject({ message: '当天的次数已经用完' })
  // Whoever went on after one was counted still reads that it was.
  expect(await count(member, 1, await ride(member, 3000, 2000, track))).toMatchObject({ distance_km: 1.2, message: answer.message })
  server.pass(DAY)
  expect((await server.logIn(TEA_HOUSE_ANALYST).get('/challenge/1')).mine).toMatchObject({ today_records: 0, can_record_today: true })
  expect((await server.visitor.get('/challenge/1/ranking?limit=2')).list).toMatchObject([
    { id: 8, distance_km: 4.2 },
    { id: 1, distance_km: expect.any(Number) },
  ])
})

it('lets members into a checked challenge after a while, and whoever was refused tries again', async () => {
  const member = server.logIn(TEA_HOUSE_ANALYST)
  expect(await member.post('/challenge/2/join')).toMatchObject({ audit_status: 0 })
  const early = await ride(server.logIn(TEA_HOUSE_ANALYST), 2400)
  expect((await server.logIn(TEA_HOUSE_ANALYST).get('/challenge/my')).list[0]).toMatchObject({ challenge_id: 2, audit_status: 1 })
  // The open page reads again by it.
  expect(server.db.all("SELECT route FROM notification WHERE member_id = 8 AND title = '挑战报名通过了'")).toEqual([
    { route: '/pages/challenge/detail?id=2' },
  ])
  expect(await count(server.logIn(TEA_HOUSE_ANALYST), 2, early)).toMatchObject({
    integral: 12,
    message: '已计入挑战，门店券放进了你的券包',
  })

  const refused = server.logIn(PLAIN_MEMBER)
  expect((await refused.get('/challenge/3')).mine.audit_status).toBe(2)
  expect(await refused.post('/challenge/3/join')).toMatchObject({ audit_status: 0 })
  server.pass(2 * MINUTE)
  expect((await refused.get('/challenge/3')).mine.audit_status).toBe(1)
})

it('promises no coupon that has run out', async () => {
  const promised = async () => (await server.visitor.get('/challenge/2')).reward_config.coupon_id
  expect(await promised()).toBe(1)
  server.db.run('UPDATE coupon SET total = 1 WHERE id = 1')
  expect(await promised()).toBeUndefined()
})

it('counts nothing before a challenge begins or after it ended, nor one run twice', async () => {
  const member = server.logIn(STUDENT)
  await member.post('/challenge/4/join')
  await member.post('/challenge/1/join')
  const track = await ride(member)
  await expect(count(member, 4, track)).rejects.toMatchObject({ message: '挑战还没开始' })
  await expect(member.post('/challenge/5/join')).rejects.toMatchObject({ message: '挑战已经结束' })
  await count(member, 1, track)
  server.pass(7 * DAY)
  await expect(count(server.logIn(STUDENT), 4, track)).rejects.toMatchObject({ message: '挑战还没开始' })
  await expect(count(server.logIn(STUDENT), 4, await ride(server.logIn(STUDENT), 80, 0))).rejects.toMatchObject({
    message: '单次至少 0.1 公里，这次不计入',
  })
  expect((await server.visitor.get('/challenge/list')).list.map(({ id }: { id: number }) => id)).not.toContain(5)
})

it.each([
  { who: NEWCOMER, ways: [1200, 1240, 4200], counted: [1.2, 1.2, 2.96] },
  // The first part had only brought ground.
  { who: CREATOR, ways: [3000, 4000, 4000], hasGround: true, counted: [undefined, 3, 0.96] },
])('counts what one runs on after a part was paid, but no few steps: $ways', async ({ who, ways, hasGround, counted }) => {
  const member = () => server.logIn(who)
  await member().post('/challenge/1/join')
  const answers = []
  for (const [index, metres] of ways.entries()) {
    server.pass(HOUR)
    const points = Array.from({ length: metres / 20 + 1 }, (_, step) => [120.05, 30.3 + (step * 20) / 111_195])
    const run = { client_track_id: 'gps-on', points, duration_s: metres }
    const { track_id } = await member().post('/ride/track', run)
    const isGround = hasGround && !index
    if (isGround) await member().post('/territory/run', { track_id, sport_type: 'ride' })
    answers.push(isGround ? undefined : (await count(member(), 1, 'gps-on')).distance_km)
  }
  expect(answers).toEqual(counted)
})

it('counts a trip for each challenge once all its stops were reached', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  const plans = server.db.all<{ id: number; open: number }>(
    "SELECT plan_id AS id, SUM(arrived_at = 0 AND kind <> 'hotel') AS open FROM trip_item i JOIN trip_plan p ON p.id = i.plan_id WHERE p.member_id = 1 GROUP BY plan_id",
  )
  const open = plans.find((plan) => plan.open)!
  await expect(count(member, 1, `citywalk-${open.id}-20260501`)).rejects.toMatchObject({ message: '行程还没走完，不计入挑战' })
  const at = server.now()
  server.db.run('UPDATE trip_item SET arrived_at = :at WHERE plan_id = :id', { at, id: open.id })
  const answer = await count(member, 1, `citywalk-${open.id}-20260501`)
  expect(answer).toMatchObject({ integral: 15 })
  expect(await count(member, 1, `citywalk-${open.id}-20260502`)).toEqual(answer)
  await expect(count(member, 1, 'citywalk-99999-20260501')).rejects.toMatchObject({ code: REFUSED.notThere })
})

it("sells the brand's own things for gold eggs, once for each key", async () => {
  const member = server.logIn(CREATOR)
  const { list, balance } = await member.get('/challenge/1/shop')
  expect(list).toMatchObject([{ title: '半日单车券', score: 300 }])
  const wish = { product_id: list[0].id, qty: 1, idempotency_key: 'one' }
  await member.post('/challenge/1/shop/exchange', wish)
  await member.post('/challenge/1/shop/exchange', wish)
  const after = { balance: balance - 300, list: [{ stock: list[0].stock - 1 }] }
  expect(await member.get('/challenge/1/shop')).toMatchObject(after)
  // What was called off is exchanged anew, not only said to be.
  await member.post(`/orders/${(await member.get('/exchanges/orders')).list[0].id}/cancel`)
  await member.post('/challenge/1/shop/exchange', wish)
  expect(await member.get('/challenge/1/shop')).toMatchObject(after)
  await expect(member.post('/challenge/1/shop/exchange', { product_id: 5, qty: 1 })).rejects.toMatchObject({ message: '这件商品已经下架' })
})

it('calls nobody to a challenge that ended while the server was off', async () => {
  expect(await server.logIn(TEA_HOUSE_ANALYST).post('/challenge/3/join')).toMatchObject({ audit_status: 0 })
  server.db.run('DELETE FROM notification')
  server.pass(100 * 24 * 3600_000)
  await server.visitor.get('/votes')
  expect(server.db.has("SELECT 1 FROM notification WHERE title = '挑战报名通过了'")).toBe(false)
})
