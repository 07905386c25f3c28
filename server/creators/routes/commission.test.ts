/*
 * Follows a creator's commission from booking through waiting and release to a payout, or back
 * again when the payout is refused. Earnings are booked by calling bookCommission directly, while
 * summaries and withdrawals go through the routes. The functions count in fen and the routes in
 * yuan, hence the factors of 100. One server with its database and clock serves the whole file, so
 * the tests use different members and compare balances with what they read beforehand.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { DAREN_REFUSED } from '@/api/codes/daren'
import { CREATOR, NEWCOMER, POTTERY_ANALYST, POTTERY_MANAGER, POTTERY_OWNER, TEA_HOUSE_OWNER } from '../../samples/members'
import { bookCommission, commissionOf } from '../commission'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

const wish = (amount: number, account_type = 'wechat') => ({ amount, account_type, account_info: { method: account_type } })
const summary = async (member: ReturnType<TestServer['logIn']>) => (await member.get('/daren/earnings')).summary

it('releases what work brought after a while, and pays for it once', async () => {
  const member = server.logIn(POTTERY_OWNER)
  const before = await summary(member)
  const work = { event: 'application:900', fen: 1001, title: '测试', multiplier: 1.2 }
  // 1001 fen times 1.2 is 1201.2, booked as 1201 whole fen.
  expect(bookCommission(server.db, POTTERY_OWNER, work, server.now())).toBe(1201)
  // The same event a second time throws instead of paying again.
  expect(() => bookCommission(server.db, POTTERY_OWNER, work, server.now())).toThrow('已经入账')
  expect(await summary(member)).toMatchObject({ pending: 12.01, available: before.available })
  const { list, week_trend } = await member.get('/daren/earnings?type=task')
  // Commission that is still pending already counts in the last point of the trend.
  expect([list[0], week_trend.at(-1)]).toMatchObject([
    { amount: 12.01, status: 'pending', desc: '含等级加成 ×1.2' },
    { label: '5-1', value: 12.01 },
  ])
  server.pass(5 * 60_000)
  expect(await summary(member)).toMatchObject({ pending: 0, available: before.available + 12.01 })
})

it('lets the whole commission leave once, however often it is asked for at the same time', async () => {
  const member = server.logIn(POTTERY_ANALYST)
  const { available } = await summary(member)
  // Refused for different reasons: 9.99 is too little, 10.001 has a fraction of a fen, -20 is
  // negative. None of them may take anything, as the balance read above is compared again below.
  for (const [body, code] of [
    [wish(9.99), REFUSED.overLimit],
    [wish(10.001), REFUSED.overLimit],
    [wish(-20), REFUSED.overLimit],
    [wish(20, 'bank'), 400],
    [wish(5000), REFUSED.overLimit],
  ] as const)
    await expect(member.post('/daren/withdraw', body)).rejects.toMatchObject({ code })
  // Twice that much is not there.
  const tries = await Promise.allSettled([1, 2].map(() => member.post('/daren/withdraw', wish(200))))
  // Sorted, because either of the two may win.
  expect(tries.map(({ status }) => status).sort()).toEqual(['fulfilled', 'rejected'])
  // One payout of 200 yuan is 20,000 fen.
  expect(commissionOf(server.db, POTTERY_ANALYST, server.now()).available).toBe(available * 100 - 20_000)

  // Both calls carry the same key, so the second gets the first one's answer and 50 yuan leave
  // once.
  const take = () => server.logIn(CREATOR).post('/daren/withdraw', { ...wish(50), idempotency_key: 'a' })
  const paid = commissionOf(server.db, CREATOR, server.now()).available
  expect(await take()).toEqual(await take())
  expect(commissionOf(server.db, CREATOR, server.now()).available).toBe(paid - 5000)
})

it('gives back what a refused payout took', async () => {
  const member = server.logIn(POTTERY_MANAGER)
  const before = await summary(member)
  await member.post('/daren/withdraw', wish(100))
  // While the payout waits, the amount has left what is available but does not count as withdrawn
  // yet.
  expect(await summary(member)).toMatchObject({ available: before.available - 100, withdrawn: before.withdrawn, total: before.total })
  // The newest payout is the one just asked for.
  const id = server.db.value<number>('SELECT MAX(id) AS id FROM commission_payout')!
  const review = (approve: boolean) =>
    server.app.inject({ method: 'POST', url: '/dev/review', payload: { kind: 'payout', id, approve, reason: '名字不一致' } })
  // Order matters: the refusal settles the payout, so the approval after it finds nothing to
  // decide.
  expect([(await review(false)).json().code, (await review(true)).json().code]).toEqual([200, 404])
  expect(await summary(member)).toEqual(before)
  // The money comes back as an income entry of its own.
  expect((await member.get('/daren/commission')).list[0]).toMatchObject({ type: 'income', amount: 100 })
})

it('pays only people who have shown who they are', async () => {
  const member = server.logIn(TEA_HOUSE_OWNER)
  // 5000 fen, released after the wait, cover the 20 yuan, so the refusal below is not about the
  // balance.
  bookCommission(server.db, TEA_HOUSE_OWNER, { event: 'application:901', fen: 5000, title: '测试' }, server.now())
  server.pass(5 * 60_000)
  await expect(member.post('/daren/withdraw', wish(20))).rejects.toMatchObject({ code: REFUSED.applicationState })
  // The 7 has to be the id of TEA_HOUSE_OWNER, or the same request would be refused again.
  server.db.update('member', 7, { verified: 2 })
  expect(await member.post('/daren/withdraw', wish(20))).toMatchObject({ withdraw_no: expect.stringMatching(/^C/) })
})

it('has nothing for whoever is no creator and has earned nothing', async () => {
  for (const path of ['/daren/commission', '/daren/earnings'])
    await expect(server.logIn(NEWCOMER).get(path)).rejects.toMatchObject({ code: DAREN_REFUSED.notCreator })
  await expect(server.logIn(NEWCOMER).post('/daren/withdraw', wish(20))).rejects.toMatchObject({ code: DAREN_REFUSED.notCreator })
})
