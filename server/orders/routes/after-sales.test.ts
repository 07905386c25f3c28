import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { AFTER_SALE, SERVICE, SERVICE_REASON } from '@/api/codes/after-sales'
import { ORDER } from '@/api/codes/order'
import { balanceOf, book } from '../../eggs/ledger'
import { rememberMember } from '../../members/former-logins'
import { erase } from '../../members/leaving'
import {
  CREATOR,
  PLAIN_MEMBER,
  POTTERY_ADMIN,
  POTTERY_ANALYST,
  POTTERY_MANAGER,
  POTTERY_OWNER,
  STUDENT,
  TEA_HOUSE_ADMIN,
  TEA_HOUSE_ANALYST,
  TEA_HOUSE_MANAGER,
  TEA_HOUSE_OWNER,
} from '../../samples/members'
import { placeOrders } from '../placing'
import { claimGift, useUpCode } from '../handing-over'
import { TRAVEL } from '../parcels'
import { openServer, type TestServer, uploaded } from '../../testing'
import { DAY, HOUR, lastMoment } from '../../time'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

const DECIDED = 2 * 60_000
const stockOf = (id: number) => server.db.value<number>('SELECT stock FROM product WHERE id = :id', { id })!
const growthOf = (id: number) => server.db.value<number>('SELECT growth FROM member WHERE id = :id', { id })!
const actions = () => server.db.value<number>("SELECT COUNT(*) FROM action WHERE name = 'exchange' AND member_id = 2")!
const wish = (order_id: number, service_type: number = SERVICE.return, reason_type: number = SERVICE_REASON.quality) => ({
  order_id,
  service_type,
  reason_type,
  description: '缝线松了',
  images: [uploaded()],
})

/** An order of the shop with eggs, money and the fee for its parcel, on its way. */
async function sent(memberId: number, product_id = 105, coupon_id = 0) {
  const member = server.logIn(memberId)
  const { order_id } = await member.post('/exchanges/brand-orders', { product_id, coupon_id })
  const { payment_no } = await member.post('/payment/create', { order_id, order_type: 'merchant' })
  await server.app.inject({ method: 'POST', url: '/dev/sandbox-pay', payload: { payment_no, result: 'paid' } })
  server.pass(2 * HOUR)
  await member.get('/orders')
  return { member, order_id: order_id as number, statusOf: async () => (await member.get(`/orders/${order_id}`)).status }
}

/** The carrier was quick. */
const arrive = (order_id: number) => server.db.update('purchase', order_id, { sent_at: server.now() - TRAVEL })

it('takes a parcel back once, and with it all that the order has brought', async () => {
  const before = [balanceOf(server.db, CREATOR), stockOf(105), growthOf(2), actions()]
  const { member, order_id, statusOf } = await sent(CREATOR)
  const { total_cash, total_points } = await member.get(`/orders/${order_id}`)
  arrive(order_id)
  await member.post(`/orders/${order_id}/confirm`)
  await member.post('/exchanges/products/105/reviews', { quality: 5, service: 5, reputation: 5, content: '好看' })

  const tries = await Promise.allSettled([wish(order_id), wish(order_id)].map((body) => member.post('/after-sales/apply', body)))
  expect(tries.map(({ status }) => status).sort()).toEqual(['fulfilled', 'rejected'])
  const [{ id, apply_amount, cash_amount }] = (await member.get('/after-sales/records?status=pending')).list
  expect([apply_amount, cash_amount, await statusOf()]).toEqual([total_points, total_cash, ORDER.refunding])
  await expect(server.logIn(POTTERY_ANALYST).get(`/after-sales/${id}/progress`)).rejects.toMatchObject({ code: REFUSED.notThere })

  server.pass(DECIDED)
  expect(await member.get(`/after-sales/${id}/progress`)).toMatchObject({ status: 'processing', order_id, timeline: [{}, {}] })
  // Nobody keeps both: a courier may have the goods by now.
  expect((await member.get('/after-sales/records?status=pending')).list).toMatchObject([{ id, can_cancel: false }])
  await expect(member.post(`/after-sales/${id}/cancel`)).rejects.toMatchObject({ code: REFUSED.notNow })
  server.pass(DAY)
  expect(await member.get(`/after-sales/${id}/progress`)).toMatchObject({ status: 'success' })
  expect([balanceOf(server.db, CREATOR), stockOf(105), growthOf(2), actions(), await statusOf()]).toEqual([...before, ORDER.refunded])
  expect(server.db.all('SELECT member_id, amount FROM refund WHERE order_id = :order_id', { order_id })).toEqual([
    { member_id: CREATOR, amount: Math.round(total_cash * 100) },
  ])
  await expect(member.post('/after-sales/apply', wish(order_id))).rejects.toMatchObject({ code: REFUSED.notNow })
  await expect(member.post(`/after-sales/${id}/cancel`)).rejects.toMatchObject({ code: REFUSED.notNow })
})

it('gets back the rewards that came with an order, though their eggs were spent, and opens the task again', async () => {
  server.db.run("UPDATE ledger SET balance = 0 WHERE id = (SELECT MAX(id) FROM ledger WHERE member_id = 8 AND account = 'eggs')")
  // What they wait for in a group-buy would do the task as well.
  server.db.run("UPDATE offer SET taken = quota WHERE kind = 'group'")
  const member = () => server.logIn(TEA_HOUSE_ANALYST)
  await member().post('/tasks/26/claim')
  const { order_id } = await member().post('/exchanges/brand-orders', { product_id: 106, payment_mode: 'full_cash' })
  const { payment_no } = await member().post('/payment/create', { order_id, order_type: 'merchant' })
  await server.app.inject({ method: 'POST', url: '/dev/sandbox-pay', payload: { payment_no, result: 'paid' } })
  server.pass(2 * HOUR)
  expect(await member().post('/tasks/26/verify')).toMatchObject({ verified: true })
  arrive(order_id)
  await member().post(`/orders/${order_id}/confirm`)
  await member().post('/exchanges/products/106/reviews', { quality: 5, service: 5, reputation: 5, content: '好看' })
  // With the first step of the day, which goes with the task.
  expect(balanceOf(server.db, TEA_HOUSE_ANALYST)).toBe(50 + 5)

  // Set aside in time, they would stay with whoever sends back what was paid for in money.
  book(server.db, { memberId: TEA_HOUSE_ANALYST, amount: -30, kind: 'withdraw', title: '', source: 'test:out' }, server.now())
  await member().post('/after-sales/apply', wish(order_id))
  server.pass(DECIDED)
  await member().get('/orders')
  server.pass(DAY)
  await member().get('/orders')
  expect(balanceOf(server.db, TEA_HOUSE_ANALYST)).toBe(0)
  book(server.db, { memberId: TEA_HOUSE_ANALYST, amount: 30, kind: 'refund', title: '', source: 'test:in' }, server.now())
  expect(balanceOf(server.db, TEA_HOUSE_ANALYST)).toBe(0)
  book(server.db, { memberId: TEA_HOUSE_ANALYST, amount: 7, kind: 'signin', title: '', source: 'test:new' }, server.now())
  expect(balanceOf(server.db, TEA_HOUSE_ANALYST)).toBe(7)
  expect(await member().post('/tasks/26/claim')).toMatchObject({ status: 1 })
})

it('leaves order and parcel as they were when the member thinks again, or wants to keep what is only unwanted', async () => {
  const { member, order_id } = await sent(POTTERY_ANALYST)
  const both = async () => [await member.get(`/orders/${order_id}`), await member.get(`/orders/${order_id}/logistics`)]
  const before = await both()
  const apply = () => member.post('/after-sales/apply', { ...wish(order_id), idempotency_key: 'one' })
  const { id } = await apply()
  expect(await apply()).toEqual({ id })
  await expect(server.logIn(CREATOR).post(`/after-sales/${id}/cancel`)).rejects.toMatchObject({ code: REFUSED.notThere })
  await expect(member.post(`/orders/${order_id}/confirm`)).rejects.toMatchObject({ code: REFUSED.notNow })
  await member.post(`/after-sales/${id}/cancel`)
  expect(await both()).toEqual(before)
  // Asked for anew, it is another one.
  const next = await apply()
  expect(next.id).toBeGreaterThan(id)
  await member.post(`/after-sales/${next.id}/cancel`)

  const keep = member.post('/after-sales/apply', wish(order_id, SERVICE.refund, SERVICE_REASON.unwanted))
  await expect(keep).rejects.toThrow('需要退货')
  expect(await both()).toEqual(before)
})

it('grants within minutes what the member keeps, once, pays when the parcel has come, and sends an exchanged one anew', async () => {
  const keptOrder = await sent(POTTERY_OWNER)
  const hasCome = server.now() + TRAVEL
  await keptOrder.member.post(`/orders/${keptOrder.order_id}/confirm`)
  const { id: first_id } = await keptOrder.member.post(
    '/after-sales/apply',
    wish(keptOrder.order_id, SERVICE.refund, SERVICE_REASON.damaged),
  )
  server.pass(DECIDED)
  expect(await keptOrder.member.get(`/after-sales/${first_id}/progress`)).toMatchObject({ status: 'processing' })
  // Not again and again, also before the first is paid back: all would be had for nothing.
  const more = await sent(POTTERY_OWNER)
  const { id } = await more.member.post('/after-sales/apply', wish(more.order_id, SERVICE.refund, SERVICE_REASON.damaged))
  server.pass(DECIDED)
  expect(await more.member.get(`/after-sales/${id}/progress`)).toMatchObject({
    status: 'rejected',
    reject_reason: expect.stringMatching('最近'),
  })
  // Nor with a new account.
  const { phone } = server.db.one<{ phone: string }>('SELECT phone FROM member WHERE id = 4')!
  rememberMember(server.db, POTTERY_OWNER, server.now())
  server.db.update('member', 4, { phone: null })
  server.db.update('member', 3, { phone })
  const anew = await sent(POTTERY_ANALYST)
  await anew.member.post('/after-sales/apply', wish(anew.order_id, SERVICE.refund, SERVICE_REASON.damaged))
  server.pass(DECIDED)
  expect(await anew.statusOf()).toBe(ORDER.shipped)
  // Whoever confirms a parcel as soon as it leaves doesn't have it yet.
  const stock = stockOf(105)
  server.pass(hasCome - server.now() - 1)
  expect(await keptOrder.statusOf()).toBe(ORDER.refunding)
  server.pass(6000)
  expect([await keptOrder.statusOf(), stockOf(105)]).toEqual([ORDER.refunded, stock])

  const { member, order_id, statusOf } = await sent(TEA_HOUSE_ADMIN)
  await member.post(`/orders/${order_id}/confirm`)
  const way = () => member.get(`/orders/${order_id}/logistics`)
  const first = await way()
  await member.post('/after-sales/apply', wish(order_id, SERVICE.exchange))
  const question = { message: '我的订单到哪了', idempotency_key: 'where' }
  expect((await member.post('/ai/chat', question)).reply).toContain('：换货中')
  server.pass(DECIDED)
  await member.get('/orders')
  server.pass(DAY)
  expect(await statusOf()).toBe(ORDER.refunding)
  server.pass(TRAVEL)
  expect(await statusOf()).toBe(ORDER.shipped)
  const [news] = (await member.get('/notifications/list')).list
  expect(news).toMatchObject({ title: '换货完成', route: `/pages/trade/order/detail?id=${order_id}` })
  const { steps, tracking_number } = await way()
  expect(tracking_number).not.toBe(first.tracking_number)
  expect(await way()).toMatchObject({ latest_status: '快件已揽收' })
  // The dates stay those of the new parcel once it has come.
  server.pass(HOUR)
  await member.post(`/orders/${order_id}/confirm`)
  expect((await way()).steps[0]).toEqual(steps[0])
})

it('has what cost more than 50 yuan fetched before it is paid back, also where only a refund was asked for', async () => {
  const member = server.logIn(TEA_HOUSE_OWNER)
  const { order_id } = await member.post('/exchanges/brand-orders', { product_id: 105, quantity: 3, payment_mode: 'full_cash' })
  const { payment_no } = await member.post('/payment/create', { order_id, order_type: 'merchant' })
  await server.app.inject({ method: 'POST', url: '/dev/sandbox-pay', payload: { payment_no, result: 'paid' } })
  server.pass(2 * HOUR)
  const stock = stockOf(105)
  expect(await member.get(`/orders/${order_id}`)).toMatchObject({ must_come_back: true })
  const { id } = await member.post('/after-sales/apply', wish(order_id, SERVICE.refund, SERVICE_REASON.damaged))
  server.pass(DECIDED)
  expect(await member.get(`/after-sales/${id}/progress`)).toMatchObject({
    status: 'processing',
    service_type_text: '退货退款',
    product_spec: '×3',
  })
  expect((await member.get('/after-sales/records')).list[0].product_title).toBe('多肉拼盘 ×3')
  server.pass(DAY)
  expect(await member.get(`/after-sales/${id}/progress`)).toMatchObject({ status: 'processing' })
  expect(stockOf(105)).toBe(stock)
  // It has to come before it can go back.
  server.pass(TRAVEL)
  expect(await member.get(`/after-sales/${id}/progress`)).toMatchObject({ status: 'success' })
  expect(stockOf(105)).toBe(stock + 3)
})

it('gives a giver the price of what friends keep once, however many friends there are', async () => {
  const keep = async (friendId: number) => {
    const [order] = placeOrders(server.db, STUDENT, [{ productId: 15, quantity: 1 }], { gift: true }, server.now())
    claimGift(server.db, order!.id, friendId, { consignee: '小禾', phone: '13800000003', full_address: '杭州市' }, '', server.now())
    server.pass(2 * HOUR)
    const friend = server.logIn(friendId)
    await friend.get('/orders')
    const { id } = await friend.post('/after-sales/apply', wish(order!.id, SERVICE.refund, SERVICE_REASON.damaged))
    server.pass(TRAVEL + DECIDED)
    return (await friend.get(`/after-sales/${id}/progress`)).status
  }
  book(server.db, { memberId: STUDENT, amount: 5000, kind: 'task', title: '', source: 'test:9' }, server.now())
  expect([await keep(POTTERY_ADMIN), await keep(POTTERY_MANAGER)]).toEqual(['success', 'rejected'])
})

it('takes back what was fetched lately, and nothing that was used or is long there', async () => {
  const member = server.logIn(TEA_HOUSE_MANAGER)
  const fetched = async (product_id: number) => {
    const { order_id } = await member.post('/exchanges/orders', { product_id })
    useUpCode(server.db, order_id, server.now())
    expect(() => useUpCode(server.db, order_id, server.now())).toThrow('已经用过')
    return order_id as number
  }
  const [bread, drink] = [await fetched(19), await fetched(14)]
  await expect(member.post('/after-sales/apply', wish(drink))).rejects.toMatchObject({ code: REFUSED.notNow })
  const { id } = await member.post('/after-sales/apply', wish(bread))
  await member.post(`/after-sales/${id}/cancel`)
  server.pass(7 * DAY)
  await expect(server.logIn(TEA_HOUSE_MANAGER).post('/after-sales/apply', wish(bread))).rejects.toMatchObject({ code: REFUSED.notNow })
})

it('leaves what an order has brought while broken goods are replaced, until that is called off', async () => {
  const member = () => server.logIn(CREATOR)
  const had = () => [growthOf(2), actions()]
  const before = had()
  const { order_id } = await member().post('/exchanges/orders', { product_id: 19 })
  useUpCode(server.db, order_id, server.now())
  const brought = had()
  expect(brought).not.toEqual(before)
  const exchange = async () => {
    await member().post('/after-sales/apply', wish(order_id, SERVICE.exchange))
    for (const time of [DECIDED, DAY]) {
      server.pass(time)
      await member().get('/orders')
    }
    expect(had()).toEqual(brought)
  }
  await exchange()
  useUpCode(server.db, order_id, server.now())
  await exchange()
  await member().post(`/orders/${order_id}/cancel`)
  expect(had()).toEqual(before)
})

it('gives what a gift has cost back to the giver, and never names it to the friend', async () => {
  const [friend, giverHad] = [server.logIn(PLAIN_MEMBER), balanceOf(server.db, CREATOR)]
  server.db.update('purchase', 18, { sent_at: server.now() })
  const { id } = await friend.post('/after-sales/apply', wish(18))
  expect(await friend.get(`/after-sales/${id}/progress`)).toMatchObject({ amount: 0, cash_amount: 0, product_price: 0 })
  // Nobody looks in between, and it goes on all the same.
  server.pass(TRAVEL + DAY)
  expect(await friend.get(`/after-sales/${id}/progress`)).toMatchObject({ status: 'success' })
  expect(balanceOf(server.db, CREATOR)).toBe(giverHad + 280)
  expect(server.db.one('SELECT status FROM after_sale WHERE id = :id', { id })).toEqual({ status: AFTER_SALE.done })
})

it.each(['never', 'at once', 'late'])('takes back what came within a week, also when that is confirmed %s', async (when) => {
  const { order_id } = await sent(POTTERY_ANALYST)
  const canReturn = async () => (await server.logIn(POTTERY_ANALYST).get(`/orders/${order_id}`)).can_return
  const confirm = () => server.logIn(POTTERY_ANALYST).post(`/orders/${order_id}/confirm`)
  if (when === 'at once') await confirm()
  server.pass(8 * DAY)
  if (when === 'late') await confirm()
  expect(await canReturn()).toBe(true)
  server.pass(DAY)
  expect(await canReturn()).toBe(false)
})

it.each([
  ['what was to be exchanged', 8, SERVICE.exchange, true],
  ['what was just said to be broken, and has to come back,', 9, SERVICE.refund, false],
])('pays back %s for somebody who leaves', async (_, who, service, isDecided) => {
  const { member, order_id } = await sent(who)
  const { id } = await member.post('/after-sales/apply', wish(order_id, service))
  if (isDecided) server.pass(DECIDED)
  await member.get('/orders')
  erase(server.db, who, server.now())
  expect(server.db.value('SELECT service FROM after_sale WHERE id = :id', { id })).toBe(SERVICE.return)
  server.pass(TRAVEL + DAY)
  await server.logIn(PLAIN_MEMBER).get('/orders')
  expect(server.db.value('SELECT status FROM purchase WHERE id = :order_id', { order_id })).toBe(ORDER.refunded)
})

it('gives a coupon back that can be used to the end of a day, though its last day has passed meanwhile', async () => {
  server.db.run('UPDATE coupon SET brand_id = 5 WHERE id = 2')
  const couponId = server.db.insert('held_coupon', {
    coupon_id: 2,
    member_id: CREATOR,
    received_at: 0,
    expires_at: lastMoment(server.now(), 1),
  })
  const { member, order_id } = await sent(CREATOR, 105, couponId)
  arrive(order_id)
  await member.post('/after-sales/apply', wish(order_id))
  server.pass(DECIDED + DAY)
  const { list } = await server.logIn(CREATOR).get('/exchanges/available-coupons?product_id=105&amount=19')
  expect(list).toMatchObject([{ id: couponId, expire_at: expect.stringContaining('23:59:59') }])
})
