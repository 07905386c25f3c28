/*
 * Orders goods at a machine over HTTP and follows them through payment, codes, fetching, lapsing
 * and calling off, with looks into the database for stock, refunds and ledger. One server serves
 * all tests, so orders, stock and the clock that server.pass moves on carry over from one to the
 * next; amounts are therefore often read before a step and compared after it. wish builds the body
 * of an order, pay settles it, and the codes then come from the pickup-code page.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { COUPON_REFUSED } from '@/api/codes/coupon'
import { ORDER } from '@/api/codes/order'
import { CREATOR, NEWCOMER, PLAIN_MEMBER, POTTERY_OWNER } from '../../samples/members'
import { DAY, HOUR } from '../../time'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

const DEVICE = 2
const [TEA, COFFEE, DUCK] = [24, 27, 29]
const items = (...ids: number[]) => ids.map((goods_id) => ({ firm_product_id: goods_id, goods_id, quantity: 1 }))
const wish = (...ids: number[]) => ({ device_id: DEVICE, scene: 'device', payment_mode: 'full_points_cash', items: items(...ids) })
const stock = () =>
  [TEA, COFFEE].map((id) => server.db.value<number>(`SELECT stock FROM device_stock WHERE device_id = ${DEVICE} AND product_id = ${id}`)!)
/**
 * The member only opens the payment. The signed call then reports it as paid, as a provider would,
 * and the order changes through that.
 */
const pay = async (member: ReturnType<TestServer['logIn']>, order_id: number) => {
  const { payment_no } = await member.post('/payment/create', { order_id, order_type: 'device_popup', channel: 'wechat' })
  await server.app.inject(server.signed('POST', '/dev/sandbox-pay', { payment_no, result: 'paid' }))
}

it('makes one order with one payment of two goods, and gives a code for each once it is paid', async () => {
  const member = server.logIn(POTTERY_OWNER)
  const balance = async () => (await member.get('/integral/account')).available_integral
  const [before, eggs] = [stock(), await balance()]
  // One of them is not there: none is ordered.
  await member.post('/device-orders', { ...wish(), items: [...items(TEA), { goods_id: DUCK, quantity: 3 }] }).then(
    () => expect.unreachable(),
    (error) => expect(error.code).toBe(REFUSED.soldOut),
  )
  // Tea could be had, three ducks could not. Neither the tea nor its eggs may be gone after the
  // refusal.
  expect([stock(), await balance()]).toEqual([before, eggs])

  // Both requests run at once with one key, so they must end in one order and get the same answer.
  const [{ order_id }, again] = await Promise.all(
    [1, 2].map(() => member.post('/device-orders', { ...wish(TEA, COFFEE), idempotency_key: 'one' })),
  )
  expect(again).toEqual({ order_id })
  const open = await member.get(`/device-orders/${order_id}/pickup-code`)
  // 70 eggs for the tea and 100 eggs with 3 yuan for the coffee. There is no code before the
  // payment.
  expect(open).toMatchObject({ pickup_code: '', status: 'unpaid', order: { integral_amount: 170, cash_amount: 3, pickup_codes: [] } })
  const { order_no } = open.order
  // The member's own word does not settle an order on which cash is due: confirmFree finds the 3
  // yuan open and refuses.
  await expect(member.post('/device-orders/payment-callback', { order_no, transaction_id: 'ZERO_1' })).rejects.toMatchObject({
    code: REFUSED.paymentMissing,
  })
  await expect(server.logIn(CREATOR).get(`/device-orders/${order_id}/pickup-code`)).rejects.toMatchObject({ code: REFUSED.orderMissing })

  await pay(member, order_id)
  const { order, pay_status } = await member.get(`/device-orders/${order_id}/pickup-code`)
  const codes = order.pickup_codes.map(({ pickup_code }: { pickup_code: string }) => pickup_code)
  expect([pay_status, order.status, new Set(codes).size, order.items.length]).toEqual([2, 'pending_pickup', 2, 2])
  expect((await member.get('/popup-stores?my_orders=1')).list.map(({ id }: { id: number }) => id)).toEqual([order_id])

  // It is one order everywhere, with both codes.
  for (const { list } of [await member.get('/orders?status=shipped'), await member.get('/exchanges/orders?status=2')])
    expect(list.filter(({ channel }: { channel: string }) => channel === 'device')).toMatchObject([
      { id: order_id, order_no, total_points: 170, total_cash: 3, pickup_codes: [{ pickup_code: codes[0] }, { pickup_code: codes[1] }] },
    ])
  expect(await member.get(`/orders/${order_id}`)).toMatchObject({ items: [{}, {}], pickup_codes: [{}, {}], cash_amount: 3 })

  // Such a code opens the machine, once, and nothing in a shop.
  await expect(member.post('/coupons/verify', { code: codes[0] })).rejects.toMatchObject({ code: COUPON_REFUSED.codeOver })
  // The visitor stands for the machine, which calls without a member. Codes come in the order of
  // the rows, so the first is the tea's.
  expect(await server.visitor.post('/devices/verify-pickup', { code: codes[0] })).toMatchObject({ product_id: TEA, quantity: 1 })
  await expect(server.visitor.post('/devices/verify-pickup', { code: codes[0] })).rejects.toMatchObject({ code: REFUSED.notNow })

  // The other waits for a day, then it lies in the machine again.
  server.pass(DAY + HOUR)
  const { order: late } = await member.get(`/device-orders/${order_id}/pickup-code`)
  // The returned coffee no longer counts in status, name and sum, so only the fetched tea with its
  // 70 eggs remains. items still lists both.
  expect([late.status, late.product_name, late.integral_amount]).toEqual(['completed', '桂花乌龙奶茶，四百毫升', 70])
  expect(late.items).toMatchObject([
    { is_taken: 1, is_returned: 0 },
    { is_taken: 0, is_returned: 1, integral_amount: 100, cash_amount: 3 },
  ])
  // With the week's task to exchange something.
  expect(await balance()).toBe(eggs - 70 + 30)
  // Each good is a purchase row of its own, and the coffee's comes after the tea's, whose id is
  // the order_id. 300 is the 3 yuan in fen, refunded once.
  expect(server.db.all('SELECT amount FROM refund WHERE order_id > :order_id', { order_id })).toEqual([{ amount: 300 }])
  expect(stock()).toEqual([before[0]! - 1, before[1]])

  // What was ordered at once is told at once.
  const owner = server.logIn(POTTERY_OWNER)
  await pay(owner, (await owner.post('/device-orders', wish(TEA, COFFEE))).order_id)
  server.pass(DAY + HOUR)
  const { list } = await server.logIn(POTTERY_OWNER).get('/notifications/list')
  const notices = (list as { title: string; content: string }[]).filter(({ title }) => title === '商品没有取走')
  // Newest first: the order of which nothing was fetched names both goods in one notice, the
  // earlier one only the coffee.
  expect(notices.map(({ content }) => content.includes('等 2 种'))).toEqual([true, false])
})

it('counts a fetched good no longer once its money went back', async () => {
  const member = server.logIn(POTTERY_OWNER)
  const { order_id } = await member.post('/device-orders', wish(TEA, COFFEE))
  await pay(member, order_id)
  const { order: paid } = await member.get(`/device-orders/${order_id}/pickup-code`)
  for (const { pickup_code: code } of paid.pickup_codes) await server.visitor.post('/devices/verify-pickup', { code })
  // The coffee's row is set to refunded directly, after both were fetched. linesOf then leaves it
  // out of quantity and sums.
  server.db.update('purchase', order_id + 1, { status: ORDER.refunded })
  const { order } = await member.get(`/device-orders/${order_id}/pickup-code`)
  expect(order).toMatchObject({ status: 'completed', quantity: 1, integral_amount: 70, cash_amount: 0, items: [{}, { is_returned: 1 }] })
})

it.each([
  ['the first was fetched, the rest lapsed', [0], 'lapse'],
  ['the second was fetched, the rest lapsed', [1], 'lapse'],
  ['the first was fetched, the rest called off', [0], 'cancel'],
  ['the second was fetched, the rest called off', [1], 'cancel'],
  ['both were fetched', [0, 1], ''],
  ['both lapsed', [], 'lapse'],
])('has one number for both goods on every page when %s', async (_case, fetched, end) => {
  const member = () => server.logIn(POTTERY_OWNER)
  // Whoever leaves things lying again and again gets none for a while: what was before lies months back.
  server.db.run(
    `UPDATE purchase SET created_at = created_at - ${60 * DAY}, changed_at = changed_at - ${60 * DAY} WHERE status = ${ORDER.cancelled}`,
  )
  const { order_id } = await member().post('/device-orders', wish(TEA, COFFEE))
  const ids = [order_id, order_id + 1]
  const shown = async () => {
    const lists = ['/orders?page_size=50', '/exchanges/orders', '/popup-stores?my_orders=1', '/consumer-report-cards/mine']
    const answers = await Promise.all([
      ...ids.flatMap((id) => [member().get(`/orders/${id}`), member().get(`/device-orders/${id}/pickup-code`)]),
      ...lists.map((path) => member().get(path)),
      member().get('/user/exchange-records'),
    ])
    // The answers have three shapes: a list, a record under order, or the record itself. The id
    // and the number go by different names too, and order_id is asked before id, which may be that
    // of another thing.
    return answers
      .flatMap(({ list, order, ...record }) => list ?? [order ?? record])
      .filter((each) => ids.includes(each.order_id ?? each.orderId ?? each.id))
      .map((each) => each.order_no ?? each.orderNo)
  }
  const [order_no] = await shown()
  await pay(member(), order_id)
  const { order } = await member().get(`/device-orders/${order_id}/pickup-code`)
  for (const which of fetched) await server.visitor.post('/devices/verify-pickup', { code: order.pickup_codes[which].pickup_code })
  // 1 - fetched[0] is the place of the other good: with 0 fetched, ids[1] is called off.
  if (end === 'cancel') await member().post(`/orders/${ids[1 - fetched[0]!]}/cancel`)
  if (end === 'lapse') server.pass(DAY + HOUR)
  const numbers = await shown()
  // The two pages of each good give four at most, so at least three must come from the lists. It
  // also keeps the next check from passing on too few results.
  expect(numbers.length).toBeGreaterThan(6)
  expect(new Set(numbers)).toEqual(new Set([order_no]))
  const { list } = await member().get(`/orders?keyword=${order_no}`)
  // A fetched good and one that is over are two entries, as are two fetched ones. Where both
  // lapsed, fetched.length is 0 and one entry remains.
  expect(list.length).toBe(end && fetched.length ? 2 : fetched.length || 1)
})

it('waits for a yes also where eggs pay for all, and takes money for those that are missing', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  const { order_id } = await member.post('/device-orders', wish(TEA))
  const { order } = await member.get(`/device-orders/${order_id}/pickup-code`)
  expect(order).toMatchObject({ status: 'unpaid', cash_amount: 0 })
  await expect(member.post('/payment/create', { order_id, order_type: 'device_popup' })).rejects.toMatchObject({ code: REFUSED.notNow })
  const yes = () => member.post('/device-orders/payment-callback', { order_no: order.order_no, transaction_id: 'ZERO_1' })
  // Two at once must both succeed: the later one meets a paid order, and confirmFree returns
  // without doing anything.
  await Promise.all([yes(), yes()])
  expect(await member.get(`/device-orders/${order_id}/pickup-code`)).toMatchObject({ status: 'pending_pickup' })
  // What was frozen for the order and what was released cancel out; a release done twice would
  // leave another sum than 0.
  expect(
    server.db.all("SELECT SUM(amount) AS held FROM ledger WHERE account = 'frozen' AND source LIKE :source", {
      source: `order:${order_id}:%`,
    }),
  ).toEqual([{ held: 0 }])

  const poor = server.logIn(NEWCOMER)
  const { available_integral: eggs } = await poor.get('/integral/account')
  // One piece more than the eggs pay for, at 70 each: 200 eggs give 3 pieces for 210. topup then
  // takes all 200 eggs and 0.1 yuan for the missing 10.
  const quantity = Math.floor(eggs / 70) + 1
  const short = await poor.post('/device-orders', { ...wish(), items: undefined, goods_id: TEA, quantity, payment_mode: 'topup' })
  expect((await poor.get(`/device-orders/${short.order_id}/pickup-code`)).order).toMatchObject({
    integral_amount: eggs,
    cash_amount: (quantity * 70 - eggs) / 100,
  })
})

it('finds running stores within reach, the nearest first, also for visitors', async () => {
  const near = (query: string) => server.visitor.get(`/popup-stores?lat=22.5431&lng=114.0579&radius=3&running=1${query}`)
  const { list, brands } = await near('')
  expect(list.map(({ id }: { id: number }) => id)).toEqual([5, 6])
  expect((await near(`&brand_id=${brands.at(-1).id}`)).list.map(({ id }: { id: number }) => id)).toEqual([6])
  const goods = await server.visitor.get('/devices/6/products')
  // Sold-out goods stay in the machine's list, after those in stock.
  expect(goods.list.at(-1)).toMatchObject({ goods_id: DUCK, stock: 0 })
  expect(await server.visitor.get('/popup-stores/5')).toMatchObject({ device: { id: 5 }, merchant: { name: '慢渡咖啡' }, product_count: 9 })
  await expect(server.visitor.get('/popup-stores?my_orders=1')).rejects.toMatchObject({ status: 401 })
})
