/*
 * Plays the life of one paid race through the server, against its sample data and a clock that the
 * test moves on. One long test carries it, and its steps build on each other: the last place is
 * held, lapses, goes to somebody else, is paid for and given back. After that the clock passes the
 * closing time. The order of the steps can't be changed, since each relies on the places and
 * payments left by those before.
 */
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { CREATOR, POTTERY_ADMIN, POTTERY_MANAGER } from '../samples/members'
import { openServer, type TestServer } from '../testing'
import { DAY, MINUTE } from '../time'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

let race: { id: number; signup_count: number }
const paidRace = async () =>
  (await server.visitor.get('/territory/events?zone_key=hz-canal')).list.find((one: { fee_cents: number }) => one.fee_cents)
// Looked up anew, as the id depends on the week of the server's clock.
beforeEach(async () => {
  race = await paidRace()
})
const signUp = (member: number) => server.logIn(member).post(`/territory/event/${race.id}/signup`, { openid: '' })
const pay = (payment_no: string) =>
  server.app
    .inject({ method: 'POST', url: '/dev/sandbox-pay', payload: { payment_no, result: 'paid' } })
    .then((answer) => answer.json().data.status)
const mine = (member: number) =>
  server
    .logIn(member)
    .get('/territory/event-mine')
    .then(({ list }) => list[0])

it('gives the last place to one, who may go on paying, then to the next, and pays back once whoever leaves in time', async () => {
  const { pay_params, ...answer } = await signUp(POTTERY_ADMIN)
  expect(answer).toMatchObject({ status: 'pending_pay', pay_ready: true })
  await expect(signUp(POTTERY_MANAGER)).rejects.toMatchObject({ message: '名额已满' })
  expect(await signUp(POTTERY_ADMIN)).toMatchObject({ status: 'pending_pay' })
  expect(await mine(POTTERY_ADMIN)).toMatchObject({ status: 0, bib_no: '' })

  // One minute more than a place is held, so the first sign-up lapses and its place is free.
  server.pass(16 * MINUTE)
  // Both calls find the same sign-up but make a payment each. Only one can count, so the other is
  // paid back below.
  const [second, another] = [await signUp(POTTERY_MANAGER), await signUp(POTTERY_MANAGER)]
  expect(await pay(pay_params.payment_no)).toBe('refunded')
  expect(await pay(second.pay_params.payment_no)).toBe('paid')
  expect(await pay(another.pay_params.payment_no)).toBe('refunded')
  expect((await server.logIn(POTTERY_MANAGER).get('/notifications/list')).list[0].content).toBe('订单已经支付。¥39 会原路退回。')
  // The lapsed sign-up stays cancelled in spite of the late payment. Seven sample members wear 1
  // to 7, so the next number is 8.
  expect([await mine(POTTERY_ADMIN), await mine(POTTERY_MANAGER)]).toMatchObject([
    { status: 3 },
    { status: 1, bib_no: '008', amount_yuan: '39' },
  ])
  expect(await signUp(POTTERY_MANAGER)).toMatchObject({ status: 'signed' })

  const leave = (member: number) => server.logIn(member).post(`/territory/event/${race.id}/cancel`)
  expect(await leave(POTTERY_MANAGER)).toEqual({ message: '已退赛，¥39 会原路退回' })
  await expect(leave(POTTERY_MANAGER)).rejects.toMatchObject({ message: '你没有报名这场赛事' })
  // Two attempts to leave, but only one refund for the race.
  expect(server.db.all("SELECT * FROM refund WHERE kind = 'race'")).toHaveLength(1)
  expect(await mine(POTTERY_MANAGER)).toMatchObject({ status: 2 })

  const closed = race.id
  server.pass(2 * DAY)
  await expect(leave(CREATOR)).rejects.toMatchObject({ message: '报名已截止，不能退赛了' })
  await expect(signUp(POTTERY_ADMIN)).rejects.toMatchObject({ message: '报名已截止' })
  // One of a later year, which nobody has seen yet.
  race = { ...race, id: race.id + 1000 }
  // A hundred weeks ahead the id can be computed, but the race is not among the coming ones.
  await expect(signUp(POTTERY_ADMIN)).rejects.toMatchObject({ code: REFUSED.notThere })
  expect((await server.visitor.get('/territory/events')).list.every(({ id }: { id: number }) => id !== closed)).toBe(true)
})
