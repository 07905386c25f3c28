import { afterAll, beforeAll, expect, it } from 'vitest'
import { SIGNIN_REFUSED } from '@/api/codes/signin'
import { openServer, type TestServer } from '../testing'
import { dayAfter, dayText } from '../time'
import { balanceOf } from '../eggs/ledger'
import { addMember } from '../members/members'
import { CREATOR, PLAIN_MEMBER } from '../samples/members'
import { signIn } from './signin'

const DAY = 24 * 3600_000
let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

it('signs in once a day, pays each tier once in a streak, and makes up all chosen days or none', async () => {
  const member = server.logIn()
  const earned = () => server.db.value<number>("SELECT SUM(amount) FROM ledger WHERE member_id = 1 AND kind = 'signin'")!
  const before = earned()
  expect(await member.get('/signin/status')).toMatchObject({ has_signed_today: false, continuous_days: 4 })
  const tries = await Promise.allSettled([1, 2].map(() => member.post('/signin')))
  expect(tries.map(({ status }) => status).sort()).toEqual(['fulfilled', 'rejected'])
  await expect(member.post('/signin')).rejects.toMatchObject({ code: SIGNIN_REFUSED.already, message: expect.stringContaining('已经签到') })
  expect(await member.get('/signin/status')).toMatchObject({ has_signed_today: true, continuous_days: 5 })

  await expect(member.post('/signin/claim-reward', { days: 7 })).rejects.toMatchObject({ code: SIGNIN_REFUSED.tooFewDays })
  server.pass(DAY)
  expect(await member.post('/signin')).toMatchObject({ points_earned: 10 })
  server.pass(DAY)
  const promised = { today_reward: 40, continuous_reward: 30 }
  expect(await member.get('/signin/status')).toMatchObject(promised)
  expect(await member.post('/signin')).toMatchObject({ points_earned: 40, bonus_points: 30, continuous_days: 7 })
  expect(await member.get('/signin/status')).toMatchObject(promised)
  await expect(member.post('/signin/claim-reward', { days: 7 })).rejects.toMatchObject({ code: SIGNIN_REFUSED.rewardClaimed })
  expect(earned()).toBe(before + 10 + 10 + 40)
  expect((await member.get('/signin/history')).list[0]).toMatchObject({ points: 40 })

  server.pass(2 * DAY)
  // A new streak promises only what it will bring.
  const { continuous_days, rewards } = await member.get('/signin/status')
  expect([continuous_days, rewards.map(({ claimed }: { claimed: boolean }) => claimed)]).toEqual([0, [true, true, false, false]])

  const today = dayText(server.now())
  const missed = dayAfter(today, -1)
  const balance = balanceOf(server.db, PLAIN_MEMBER)
  for (const dates of [[missed, missed], [missed, dayAfter(today, 1)], [missed, dayAfter(today, -3)], []])
    await expect(member.post('/signin/makeup', { dates })).rejects.toMatchObject({ code: SIGNIN_REFUSED.notMendable })
  expect(balanceOf(server.db, PLAIN_MEMBER)).toBe(balance)

  expect(await member.post('/signin/makeup', { dates: [missed] })).toMatchObject({ new_continuous_days: 8 })
  // It is the fiftieth day in all.
  expect(balanceOf(server.db, PLAIN_MEMBER)).toBe(balance - 20 + 100)
  await expect(member.post('/signin/claim-reward', { days: 3 })).rejects.toMatchObject({ code: SIGNIN_REFUSED.rewardClaimed })
})

it('promises a member of a higher level for coming days what signing in brings them', async () => {
  const member = server.logIn(CREATOR)
  const { base_points } = await member.get('/signin/status')
  const { points_earned, bonus_points } = await member.post('/signin')
  expect([base_points, bonus_points]).toEqual([12, points_earned - 12])
})

it('brings nobody more for leaving a day out', () => {
  const { db, now } = server
  const earn = (leftOut: number) => {
    const { id } = addMember(db, { phone: `1980000${1000 + leftOut}` }, {}, now())
    const before = balanceOf(db, id)
    for (let day = 1; day <= 93; day++) if (!leftOut || day % leftOut) signIn(db, id, now() + day * DAY)
    return balanceOf(db, id) - before
  }
  const daily = earn(0)
  for (const leftOut of [4, 8, 15, 31]) expect(earn(leftOut), `each ${leftOut}th day`).toBeLessThan(daily)
})
