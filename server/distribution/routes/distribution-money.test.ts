/*
 * Plays the distribution pages through a test server: first the way from application to
 * distributor, then the sums on several pages and a withdrawal. Both tests share one server with
 * its database and clock, so the second starts with the team member and the later time that the
 * first has left behind. Passing time on the server settles what is pending, applications as well
 * as payouts, without any real waiting.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { DISTRIBUTION_REFUSED } from '@/api/codes/distribution'
import { bookCommission } from '../../creators/commission'
import { PLAIN_MEMBER, TEA_HOUSE_ADMIN } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'
import { DAY, MINUTE } from '../../time'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

/**
 * A form that would be accepted; each test overrides just the field it is about.
 */
const wish = (more: object = {}) => ({ real_name: '周以安', phone: '13800000005', wechat: 'yian', reason: '', invite_code: '', ...more })
/**
 * Sends the same reason for either decision; the first test expects to read it back after the
 * rejection.
 */
const review = (id: number, approve: boolean) =>
  server.app.inject({ method: 'POST', url: '/dev/review', payload: { kind: 'distribution', id, approve, reason: '微信号不对' } })

it('lets a member apply once at a time, and decides after a while', async () => {
  const member = server.logIn(TEA_HOUSE_ADMIN)
  expect(await member.get('/distribution/application-status')).toMatchObject({ status: '' })
  await expect(member.get('/distribution/stats')).rejects.toMatchObject({ code: DISTRIBUTION_REFUSED.notDistributor })
  // All of these fail before anything is stored, or else the count of applications further down
  // would be more than one.
  for (const wrong of [{ real_name: ' ' }, { phone: '23800000005' }, { wechat: '' }, { invite_code: 'NOBODY' }])
    await expect(member.post('/distribution/apply', wish(wrong))).rejects.toMatchObject({ code: REFUSED.badRequest })

  const send = (more?: object) => member.post('/distribution/apply', wish(more))
  // The second form differs, yet gets the standing of the first and is not stored.
  expect([await send(), await send({ wechat: 'other' })]).toMatchObject([{ status: 'pending' }, { status: 'pending' }])
  const ids = server.db.all<{ id: number }>('SELECT id FROM distributor_application WHERE member_id = 5')
  expect(ids).toHaveLength(1)
  // The calls run one after the other: the rejection succeeds, and the approval then finds nothing
  // pending.
  expect([(await review(ids[0]!.id, false)).json().code, (await review(ids[0]!.id, true)).json().code]).toEqual([200, 404])
  expect(await member.get('/distribution/application-status')).toEqual({ status: 'rejected', reject_reason: '微信号不对' })

  // Possible again after the rejection. The code is in small letters on purpose, and two minutes
  // are exactly the time after which an application is due.
  await send({ invite_code: 'egg001' })
  server.pass(2 * MINUTE)
  expect(await member.get('/distribution/application-status')).toMatchObject({ status: 'approved' })
  // Whoever came alone has joined a team with the application, and can't apply again.
  expect((await server.logIn(PLAIN_MEMBER).get('/distribution/team?level=1')).list.map(({ id }: { id: number }) => id)).toContain(5)
  expect(await send()).toMatchObject({ status: 'approved' })
})

it('says the same sums on every page, and pays them out', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  const read = (path: string) => member.get(`/distribution/${path}`)
  const [stats, summary, team, orders, results, records] = await Promise.all([
    ...['stats', 'commission-summary', 'team-stats', 'commissions', 'invite-stats'].map(read),
    member.get('/user/invite/records'),
  ])
  // What is available already lacks the sample withdrawal, so adding its ¥10 gives back all that
  // was booked.
  const { total, frozen, available } = summary
  // In the sample world ¥10 have left before.
  const released = Math.round((available + 10) * 100) / 100
  expect(total).toBeGreaterThan(10)
  // Five pages work out the total, and frozen shares count in it as well as booked ones.
  expect([stats.total_commission, team.total_commission, results.total_commission, Number(records.totalCommission)]).toEqual(
    Array(4).fill(total),
  )
  expect(orders.stats).toMatchObject({ pending: frozen, settled: released })
  expect(stats).toMatchObject({ order_count: results.total_purchases, invite_count: team.level1_count, info: { rank: 1 } })
  // Adding yuan as fractions leaves crumbs, as 0.1 + 0.2 does, so the sum is rounded to whole fen.
  const sum = (amounts: number[]) => Math.round(amounts.reduce((all, amount) => all + amount, 0) * 100) / 100
  expect(sum(summary.list.map(({ type, amount }: { type: string; amount: number }) => (type === 'income' ? amount : 0)))).toBe(total)
  expect(sum(summary.team.map(({ contributed }: { contributed: number }) => contributed))).toBe(total)

  expect((await member.get('/daren/commission')).summary.available_commission).toBe(available)
  server.db.update('member', 1, { verified: 2 })
  // Other income in the book takes nothing from this, nor fills it up again.
  bookCommission(server.db, PLAIN_MEMBER, { event: 'test', fen: 100_00, title: '测试' }, server.now() - DAY)
  // Naming the programme makes the payout draw on its share first, so the ¥100 booked above can't
  // cover for it.
  await member.post('/daren/withdraw', { amount: 10, account_type: 'wechat', programme: 'distribution' })
  server.pass(2 * MINUTE)
  expect(await read('withdrawable-balance')).toEqual({ balance: Math.round((available - 10) * 100) / 100, frozen_balance: frozen })
  // One is the sample withdrawal, the other the one just made; both have arrived.
  expect((await read('withdraw-list')).list).toMatchObject(
    Array(2).fill({ amount: 10, status: 3, arrive_time: expect.stringMatching(/^2026/) }),
  )
  expect((await read('commission-summary')).list[0]).toMatchObject({ type: 'withdraw', amount: 10, desc: '提现到微信零钱，已到账' })
})
