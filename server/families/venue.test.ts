/*
 * Plays the renting of tables by the minute from the first scan to the settled payment, and checks
 * who may see, end or change what. Members and the merchant speak to one test server through its
 * client, while payments are settled directly in its database, in place of a provider. Database
 * and clock are shared by all tests here: what one leaves behind, and the time it lets pass, is
 * still there in the next.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { settlePayment } from '../domain/payments'
import { openServer, type TestServer } from '../testing'

let server: TestServer
// `void` drops the assigned server, so the hook itself resolves to undefined.
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

const MINUTE = 60_000
/** Runs the tea house, to which the billiard table belongs. */
const OWNER = 7
const TABLE = 1
const [ANNE, BEN] = [12, 10]
const person = (id: number) => server.logIn(id)
/**
 * `user_id` names the merchant of the venue; who starts the session follows from the login.
 */
const start = (who: number, venue_id = TABLE) => person(who).post('/venue-scan/confirm', { venue_id, user_id: OWNER })
/**
 * The first call ends the session and fixes the amount. Calling it again while money is owed gives
 * a new payment for the same order.
 */
const pay = (who: number, order_id: number) => person(who).post('/venue-scan/end', { order_id, pay_type: 'wechat' })
const read = (who: number, id: number) => person(who).get(`/venue/order/detail?order_id=${id}`)
const eggs = async (memberId: number) => (await server.logIn(memberId).get('/integral/account')).available_integral

it('lets one of two start a table, charges started minutes, and is paid only once the money has come', async () => {
  // One after the other, not at once: the table must be ANNE's before BEN asks. Her second scan
  // gives back the session she has instead of opening another.
  const [mine, again, other] = [await start(ANNE), await start(ANNE), await start(BEN)]
  expect(again).toEqual(mine)
  expect(other).toMatchObject({ code: 409, message: other.msg })
  const id = mine.data.order_id
  // One millisecond past 61 minutes begins the 62nd, which is charged in full: 62 × 0.75 = 46.5,
  // at 45 an hour.
  server.pass(61 * MINUTE + 1)
  // Read before the payment, so that the end of the test can compare differences and needs no
  // fixed balances.
  const [owner, member] = [await eggs(OWNER), await eggs(ANNE)]
  const { data } = await pay(ANNE, id)
  expect(data).toMatchObject({ duration_minutes: 62, amount: 46.5, points_earned: 0 })

  // Another quarter of an hour at the till costs nothing, but whoever owes starts nothing else. The table is free.
  settlePayment(server.db, data.pay_params.payment_no, 'cancelled', server.now())
  server.pass(15 * MINUTE)
  expect(await read(ANNE, id)).toMatchObject({ order_status: 0, pay_status: 0, amount: 46.5 })
  expect((await start(ANNE, 3)).code).toBe(409)
  expect(await start(BEN)).toMatchObject({ code: 0 })

  const retry = (await pay(ANNE, id)).data.pay_params
  // A provider may report the same payment twice. Both reports are answered with 'paid', but the
  // eggs must move once.
  for (let i = 0; i < 2; i++) expect(settlePayment(server.db, retry.payment_no, 'paid', server.now())).toBe('paid')
  expect(await read(ANNE, id)).toMatchObject({ order_status: 1, pay_status: 1, first_scan_points: 10, consume_points: 46 })
  // 10 for the first scan and 46 for the whole units of 46.5 make 56, which the merchant gives and
  // the member gets. Booked twice, it would be 112.
  expect([await eggs(OWNER), await eggs(ANNE)]).toEqual([owner - 56, member + 56])
  expect((await pay(ANNE, id)).data).not.toHaveProperty('pay_params')
})

it('shows a session to its member and the merchant alone, and only the merchant ends it without money', async () => {
  const id = (await start(ANNE, 3)).data.order_id
  // The same refusal rejects in `read` but comes back as an answer in `pay`, so each needs its own
  // kind of check.
  await expect(read(BEN, id)).rejects.toMatchObject({ code: 50001 })
  expect((await pay(BEN, id)).code).toBe(50001)
  const [anne, owner] = [person(ANNE), server.logIn(OWNER)]
  expect((await anne.post('/venue/order/cancel', { order_id: id })).code).toBe(403)
  // Without a `pay_type` this asks to end the session with no money, which a member may not do.
  expect((await anne.post('/venue-scan/end', { order_id: id })).code).toBe(403)
  expect((await owner.get('/venue/orders?order_status=0')).data[0]).toMatchObject({ id, can_manage: true })

  server.pass(30 * MINUTE)
  // The payment must be opened before the merchant cancels: the point is money that arrives for an
  // order no longer standing, which goes back.
  const { pay_params } = (await pay(ANNE, id)).data
  expect((await owner.post('/venue/order/cancel', { order_id: id })).code).toBe(0)
  expect(settlePayment(server.db, pay_params.payment_no, 'paid', server.now())).toBe('refunded')
  expect(await read(ANNE, id)).toMatchObject({ order_status: 2, amount: 0, points_earned: 0 })
})

it('keeps venues to their merchant, and what is in use out of the form', async () => {
  const owner = server.logIn(OWNER)
  // Numbers are given as text here, the way form fields hold them; a blank rate is refused just
  // below.
  const form = { venue_type_id: 9, venue_name: '新球桌', venue_no: '', capacity: '4', hourly_rate: '40.5', description: '', status: 1 }
  expect((await owner.post('/venue/create', { ...form, hourly_rate: '' })).code).toBe(400)
  const { id } = (await owner.post('/venue/create', form)).data
  await start(ANNE, id)
  // The status is left out while ANNE is playing. The new rate is taken, and the venue stays at 2,
  // in use.
  expect((await owner.post('/venue/update', { ...form, status: undefined, venue_id: id, hourly_rate: 50 })).code).toBe(0)
  expect((await owner.get(`/venue/detail?id=${id}`)).data).toMatchObject({ status: 2, hourly_rate: 50 })
  expect((await owner.get('/venue/list?status=2')).data.map((venue: { id: number }) => venue.id)).toContain(id)

  // The cinema's room is none of the tea house's.
  expect(await owner.get('/venue/detail?id=7')).toMatchObject({ code: 404 })
  // A foreign venue and one that doesn't exist get the same answer, so nobody learns from it which
  // ids are taken.
  expect(await owner.get('/venue/detail?id=999')).toMatchObject({ code: 404 })
  expect((await owner.post('/venue/update', { ...form, venue_id: 7 })).code).toBe(404)
  await expect(person(ANNE).get('/venue/list')).rejects.toMatchObject({ code: 403 })
})
