import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { lastVisits } from '../../brands/store-visits'
import { NEW_TIPS } from '../../eggs/given-eggs'
import { balanceOf, book, freeBalanceOf } from '../../eggs/ledger'
import { settlePayment } from '../../eggs/payments'
import {
  NEWCOMER,
  PLAIN_MEMBER,
  POTTERY_ADMIN,
  POTTERY_ANALYST,
  POTTERY_OWNER,
  TEA_HOUSE_ADMIN,
  TEA_HOUSE_OWNER,
} from '../../samples/members'
import { openServer, uploaded, type TestServer } from '../../testing'
import { MINUTE, momentOf } from '../../time'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

/** Runs the tea house, to which the billiard table belongs. */
const OWNER = TEA_HOUSE_OWNER
const TABLE = 1
const [ANNE, BEN] = [NEWCOMER, POTTERY_ADMIN]
const person = (id: number) => server.logIn(id)
const start = (who: number, venue_id = TABLE, hourly_rate?: number) =>
  person(who).post('/venue-scan/confirm', { venue_id, user_id: OWNER, hourly_rate })
const pay = (who: number, order_id: number) => person(who).post('/venue-scan/end', { order_id, pay_type: 'wechat' })
const read = (who: number, id: number) => person(who).get(`/venue/order/detail?order_id=${id}`)
const eggs = async (memberId: number) => (await server.logIn(memberId).get('/integral/account')).available_integral

it('lets one of two start a table, charges started minutes, and is paid only once the money has come', async () => {
  // The shop has raised the price since the page was opened.
  expect((await start(ANNE, TABLE, 44)).code).toBe(REFUSED.priceChanged)
  const [mine, again, other] = [await start(ANNE, TABLE, 45), await start(ANNE), await start(BEN)]
  expect(again).toEqual(mine)
  expect(other).toMatchObject({ code: REFUSED.conflict, message: other.msg })
  const id = mine.data.order_id
  server.pass(61 * MINUTE + 1)
  expect(await read(ANNE, id)).toMatchObject({ amount: 46.5, end_time: '' })
  const [owner, member] = [await eggs(OWNER), await eggs(ANNE)]
  const { data } = await pay(ANNE, id)
  expect(data).toMatchObject({ duration_minutes: 62, amount: 46.5, points_earned: 0 })

  // Another quarter of an hour at the till costs nothing, but whoever owes starts nothing else. The table is free.
  settlePayment(server.db, data.pay_params.payment_no, 'cancelled', server.now())
  server.pass(15 * MINUTE)
  expect(await read(ANNE, id)).toMatchObject({ order_status: 0, pay_status: 0, amount: 46.5 })
  expect((await start(ANNE, 3)).code).toBe(409)
  // The code of the same table doesn't say that the clock still runs.
  const scanned = await person(ANNE).post('/venue-scan/handle', { venue_id: TABLE })
  expect(scanned.data).toMatchObject({ order: null, obstacle: '上一场还没有付款，付完再开始', open_order: { id } })
  expect(await start(BEN)).toMatchObject({ code: 0 })

  const retry = (await pay(ANNE, id)).data.pay_params
  for (let i = 0; i < 2; i++) expect(settlePayment(server.db, retry.payment_no, 'paid', server.now())).toBe('paid')
  expect(await read(ANNE, id)).toMatchObject({ order_status: 1, pay_status: 1, first_scan_points: 10, consume_points: 46 })
  expect([await eggs(OWNER), await eggs(ANNE)]).toEqual([owner - 56, member + 56])
  expect((await pay(ANNE, id)).data).not.toHaveProperty('pay_params')
})

it('shows a session to its member and the merchant alone, and only the merchant ends it without money', async () => {
  const id = (await start(ANNE, 3)).data.order_id
  await expect(read(BEN, id)).rejects.toMatchObject({ code: REFUSED.orderMissing })
  expect((await pay(BEN, id)).code).toBe(REFUSED.orderMissing)
  const [anne, owner] = [person(ANNE), server.logIn(OWNER)]
  expect((await anne.post('/venue/order/cancel', { order_id: id })).code).toBe(REFUSED.barred)
  expect((await anne.post('/venue-scan/end', { order_id: id })).code).toBe(REFUSED.barred)
  expect((await owner.get('/venue/orders?order_status=0')).data[0]).toMatchObject({ id, can_manage: true })

  server.pass(30 * MINUTE)
  const { pay_params } = (await pay(ANNE, id)).data
  expect((await owner.post('/venue/order/cancel', { order_id: id })).code).toBe(0)
  expect(settlePayment(server.db, pay_params.payment_no, 'paid', server.now())).toBe('refunded')
  expect(await read(ANNE, id)).toMatchObject({ order_status: 2, amount: 0, points_earned: 0 })
})

it('keeps venues to their merchant, and what is in use out of the form', async () => {
  const owner = server.logIn(OWNER)
  const form = { venue_type_id: 9, venue_name: '新球桌', venue_no: '', capacity: '4', hourly_rate: '40.5', description: '', status: 1 }
  expect((await owner.post('/venue/create', { ...form, hourly_rate: '' })).code).toBe(400)
  const { id } = (await owner.post('/venue/create', form)).data
  await start(ANNE, id)
  expect((await owner.post('/venue/update', { ...form, status: undefined, venue_id: id, hourly_rate: 50 })).code).toBe(0)
  expect((await owner.get(`/venue/detail?id=${id}`)).data).toMatchObject({ status: 2, hourly_rate: 50 })
  expect((await owner.get('/venue/list?status=2')).data.map((venue: { id: number }) => venue.id)).toContain(id)

  // The cinema's room is none of the tea house's.
  expect(await owner.get('/venue/detail?id=7')).toMatchObject({ code: REFUSED.notThere })
  expect(await owner.get('/venue/detail?id=999')).toMatchObject({ code: REFUSED.notThere })
  expect((await owner.post('/venue/update', { ...form, venue_id: 7 })).code).toBe(404)
  await expect(person(ANNE).get('/venue/list')).rejects.toMatchObject({ code: REFUSED.notAllowed })
})

it('lets whoever paid for a table write about one store of the brand, and knows where that of a single store stands', async () => {
  const [ADMIN, GUEST] = [TEA_HOUSE_ADMIN, POTTERY_ANALYST]
  const play = async () => {
    const { order_id } = (await start(GUEST, 3)).data
    server.pass(30 * MINUTE)
    expect(await server.logIn(ADMIN).post('/venue-scan/end', { order_id })).toMatchObject({ code: 0 })
  }
  const visited = () => lastVisits(server.db, GUEST, server.now()).flatMap(({ store_id, at }) => (at === server.now() ? store_id : []))
  await play()
  expect(visited()).toEqual([11, 20])
  await server.logIn(GUEST).post('/review/store', { store_id: 20, rating: 5, content: '球台平，灯也亮' })
  expect(visited()).toEqual([20])

  server.db.run('DELETE FROM store WHERE id = 20')
  await play()
  expect(server.db.value('SELECT store_id FROM staff_act WHERE member_id = :GUEST ORDER BY id DESC', { GUEST })).toBe(11)
})

it("gives no more of the owner's eggs than staff may give, and promises only what is there", async () => {
  const [ADMIN, FRIEND, GUEST] = [TEA_HOUSE_ADMIN, PLAIN_MEMBER, POTTERY_OWNER]
  const admin = server.logIn(ADMIN)
  const form = { venue_type_id: 9, venue_name: '贵桌', capacity: 4, hourly_rate: 1001, status: 1 }
  expect((await admin.post('/venue/create', form)).code).toBe(400)
  const { id } = (await admin.post('/venue/create', { ...form, hourly_rate: 1000 })).data
  const order_id = (await start(FRIEND, id)).data.order_id
  server.pass(60 * MINUTE)
  const owned = balanceOf(server.db, OWNER)
  expect((await admin.post('/venue-scan/end', { order_id })).data).toMatchObject({ amount: 1000, points_earned: 500 })
  expect(balanceOf(server.db, OWNER)).toBe(owned - 500)
  expect(
    server.db.one('SELECT points FROM staff_act WHERE staff_id = :ADMIN AND member_id = :FRIEND ORDER BY id DESC', { ADMIN, FRIEND }),
  ).toEqual({
    points: 500,
  })
  const ownersNews = async () => (await server.logIn(OWNER).get('/notifications/list')).list[0].content as string
  expect(await ownersNews()).toContain('送出 500 枚金蛋')
  // Nor does an admin play for nothing, or a friend of theirs without the owner's knowledge.
  const owed = await Promise.all([ADMIN, FRIEND].map(async (who, i) => (await start(who, i ? id : 3)).data.order_id as number))
  server.pass(6 * MINUTE)
  const cancelled = await Promise.all(owed.map((order_id) => admin.post('/venue/order/cancel', { order_id })))
  expect(cancelled.map(({ code }) => code)).toEqual([REFUSED.barred, 0])
  expect(await ownersNews()).toContain('的 100 元，客人不用付')
  await admin.post('/venue-scan/end', { order_id: owed[0] })
  const scan = async (who: number) => (await person(who).post('/venue-scan/handle', { venue_id: id, user_id: 0 })).data.points_rule
  expect(await scan(FRIEND)).toEqual({ first_scan_points: 0, consume_points_per_yuan: 0, most_points: 0 })

  // Eggs that the owner may only spend stay where they are.
  const row = { memberId: OWNER, title: '', kind: 'transfer' } as const
  book(server.db, { ...row, amount: 900, bound: true, source: 'test:bound' }, server.now())
  book(server.db, { ...row, amount: 30 - freeBalanceOf(server.db, OWNER), source: 'test:rest' }, server.now())
  expect(await scan(GUEST)).toMatchObject({ most_points: 30 })
  const bound = balanceOf(server.db, OWNER) - 30
  const session = (await start(GUEST, id)).data.order_id
  server.pass(6 * MINUTE)
  settlePayment(server.db, (await pay(GUEST, session)).data.pay_params.payment_no, 'paid', server.now())
  expect(await read(GUEST, session)).toMatchObject({ points_earned: 30, amount: 100 })
  expect([balanceOf(server.db, OWNER), freeBalanceOf(server.db, OWNER)]).toEqual([bound, 0])
  expect(await scan(ANNE)).toMatchObject({ first_scan_points: 0, consume_points_per_yuan: 0 })
})

it('ends by itself what was forgotten, when the shop closes', async () => {
  const evening = await openServer(momentOf('2026-05-01 20:30:00'))
  const guest = evening.logIn(ANNE)
  const { order_id } = (await guest.post('/venue-scan/confirm', { venue_id: TABLE })).data
  // A pause keeps new guests out, and changes nothing for who sits there; nor do other hours.
  evening.db.run("UPDATE store SET is_paused = 1, closes = '20:00'")
  evening.pass(16 * 24 * 60 * MINUTE)
  const later = evening.logIn(ANNE)
  expect(await later.get(`/venue/order/detail?order_id=${order_id}`)).toMatchObject({
    order_status: 0,
    end_time: '2026-05-01 22:00:00',
    duration_minutes: 90,
    amount: 67.5,
  })
  expect((await later.get('/notifications/list')).list[0]).toMatchObject({ title: '这一场自动结束了' })
  const notices = evening.db.all<{ content: string }>(
    "SELECT content FROM notification WHERE member_id = :OWNER AND biz_type = 'shop_order'",
    { OWNER },
  )
  expect(notices.filter(({ content }) => content === '「后院台球桌」的计时自动停了，客人要付 67.5 元。')).toHaveLength(1)
  evening.db.run("UPDATE store SET is_paused = 0, closes = '22:00'")
  expect((await evening.logIn(BEN).post('/venue-scan/confirm', { venue_id: TABLE })).code).toBe(0)
  await evening.close()
})

it('lets a new owner pay one guest no more in a day, however many sessions there are', async () => {
  const shop = await openServer()
  shop.db.update('member', OWNER, { growth: 0 })
  shop.db.run('DELETE FROM tip')
  const [owner, guest] = [shop.logIn(OWNER), shop.logIn(ANNE)]
  const earned: number[] = []
  for (const minutes of [30, 60, 30]) {
    const { order_id } = (await guest.post('/venue-scan/confirm', { venue_id: TABLE })).data
    shop.pass(minutes * MINUTE)
    earned.push((await owner.post('/venue-scan/end', { order_id })).data.points_earned)
  }
  expect(earned).toEqual([32, NEW_TIPS - 32, 0])
  await shop.close()
})

it('leaves room at the table for the reward of work that waits for a new owner', async () => {
  const shop = await openServer()
  shop.db.update('member', OWNER, { growth: 0 })
  shop.db.run('DELETE FROM tip')
  const [owner, guest] = [shop.logIn(OWNER), shop.logIn(ANNE)]
  const { id } = await owner.post('/merchant/tasks', { taskType: 'content', title: '拍一杯茶', points: '30', quantity: '1' })
  await guest.post(`/tasks/${id}/claim`)
  await guest.post(`/tasks/${id}/proof`, { images: [uploaded()], content: '好喝' })
  const { order_id } = (await guest.post('/venue-scan/confirm', { venue_id: TABLE })).data
  shop.pass(60 * MINUTE)
  expect((await owner.post('/venue-scan/end', { order_id })).data.points_earned).toBe(NEW_TIPS - 30)
  const { list } = await owner.get('/merchant/task-applications?status=0')
  const work = list.find(({ task_id }: { task_id: number }) => task_id === id)
  await expect(owner.post(`/merchant/task-applications/${work.id}/approve`)).resolves.toBeTruthy()
  await shop.close()
})
