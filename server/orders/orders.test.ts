import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { ORDER } from '@/api/codes/order'
import { openServer, type TestServer } from '../testing'
import { balanceOf } from '../eggs/ledger'
import {
  CREATOR,
  PLAIN_MEMBER,
  POTTERY_ANALYST,
  POTTERY_MANAGER,
  POTTERY_OWNER,
  TEA_HOUSE_ADMIN,
  TEA_HOUSE_ANALYST,
  TEA_HOUSE_MANAGER,
  TEA_HOUSE_OWNER,
} from '../samples/members'
import { placeOrders } from './placing'
import { ownOrder } from './order'
import { cancelFee } from './shared-parcels'
import { DAY } from '../time'
import { claimGift } from './handing-over'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

const eggs = (memberId: number) => [balanceOf(server.db, memberId), balanceOf(server.db, memberId, 'frozen')]
const stockOf = (id: number) => server.db.value<number>('SELECT stock FROM product WHERE id = :id', { id })!
const pay = async (payment_no: string, result = 'paid') =>
  (await server.app.inject({ method: 'POST', url: '/dev/sandbox-pay', payload: { payment_no, result } })).json()

it('asks the same price in list, cart, order and book, for a level-three member too', async () => {
  const member = server.logIn()
  const { price_points_payable: points, price_cash_payable: cash, cash_price } = await member.get('/exchanges/products/4')
  expect(cash).toBeLessThan(cash_price)

  await member.post('/exchanges/cart', { product_id: 4, quantity: 2 })
  const {
    items: [line],
  } = await member.get('/exchanges/cart')
  expect(line).toMatchObject({ quantity: 2, product: { integral_price: points, cash_price: cash } })

  const [before] = eggs(PLAIN_MEMBER)
  const { order_id, orders } = await member.post('/exchanges/orders', { cart_ids: String(line.id), product_source: 'integral' })
  expect(orders).toMatchObject([{ integral_amount: points, cash_amount: cash, status: 0, verify_code: '' }])
  expect(eggs(PLAIN_MEMBER)).toEqual([before! - 2 * points, 2 * points])
  await expect(member.post('/exchanges/orders', { cart_ids: [line.id] })).rejects.toMatchObject({ code: REFUSED.notNow })

  const { payment_no, amount } = await member.post('/payment/create', { order_id, order_type: 'exchange', channel: 'wechat' })
  expect(amount).toBeCloseTo(2 * cash)
  await pay(payment_no, 'cancelled')
  expect(await member.get(`/orders/${order_id}`)).toMatchObject({ status: 0 })
  await pay((await member.post('/payment/create', { order_id })).payment_no)
  expect(await member.get(`/orders/${order_id}`)).toMatchObject({ status: 1, verify_code: expect.stringMatching(/^\d{12}$/) })
  expect(eggs(PLAIN_MEMBER)).toEqual([before! - 2 * points, 0])
})

it('changes nothing when eggs, pieces or the variant are missing', async () => {
  const member = server.logIn(TEA_HOUSE_ANALYST)
  const before = [...eggs(TEA_HOUSE_ANALYST), stockOf(9), stockOf(10), stockOf(1)]
  await expect(member.post('/exchanges/orders', { product_id: 10, sku_key: '10-1' })).rejects.toMatchObject({
    code: REFUSED.eggsShort,
    message: '金蛋余额不足',
  })
  await expect(member.post('/exchanges/orders', { product_id: 1 })).rejects.toMatchObject({ code: REFUSED.choiceMissing })
  await expect(member.post('/exchanges/orders', { product_id: 1, sku_name: '炭灰 / 600 毫升' })).rejects.toMatchObject({
    code: REFUSED.soldOut,
  })
  await expect(member.post('/exchanges/orders', { product_id: 9 })).rejects.toMatchObject({ code: REFUSED.notNow })
  for (const items of [[], [null]]) await expect(member.post('/exchanges/orders', { items })).rejects.toMatchObject({ status: 200 })
  await expect(member.post('/exchanges/orders', { product_id: 3, quantity: -1 })).rejects.toMatchObject({ code: REFUSED.badRequest })
  await expect(
    member.post('/exchanges/orders', {
      items: [
        { product_id: 14, quantity: 1 },
        { product_id: 17, quantity: 1 },
      ],
    }),
  ).rejects.toMatchObject({ code: REFUSED.soldOut })
  expect([...eggs(TEA_HOUSE_ANALYST), stockOf(9), stockOf(10), stockOf(1)]).toEqual(before)
})

it('sells the last piece once, and refunds a cancelled order once', async () => {
  server.db.run('UPDATE product SET stock = 1 WHERE id = 14')
  const gained = () => server.db.one('SELECT SUM(growth) AS growth, (SELECT COUNT(*) FROM action) AS actions FROM member')
  const had = gained()
  const tries = await Promise.allSettled([2, 3, 4].map((id) => server.logIn(id).post('/exchanges/orders', { product_id: 14 })))
  expect(tries.map(({ status }) => status).sort()).toEqual(['fulfilled', 'rejected', 'rejected'])

  const buyer = tries.findIndex(({ status }) => status === 'fulfilled') + 2
  const [before] = eggs(buyer)
  const { order_id } = (tries[buyer - 2] as PromiseFulfilledResult<{ order_id: number }>).value
  await expect(server.logIn(TEA_HOUSE_ADMIN).post(`/orders/${order_id}/cancel`)).rejects.toMatchObject({ code: REFUSED.orderMissing })
  const cancels = await Promise.allSettled([1, 2].map(() => server.logIn(buyer).post(`/orders/${order_id}/cancel`)))
  expect(cancels.map(({ status }) => status).sort()).toEqual(['fulfilled', 'rejected'])
  expect([eggs(buyer)[0], stockOf(14)]).toEqual([before! + 150, 1])
  // Nobody rises by ordering and cancelling.
  expect(gained()).toEqual(had)
})

it('counts for a task once it has left, so that nobody keeps the eggs of a task and the price of the order', async () => {
  const member = server.logIn()
  await member.post('/tasks/26/claim')
  const verify = async () => (await member.post('/tasks/26/verify', {})).verified
  const umbrella = { product_id: 2, sku_name: '湖蓝' }
  const { order_id } = await member.post('/exchanges/orders', umbrella)
  expect(await verify()).toBe(false)
  await member.post(`/orders/${order_id}/cancel`)
  const { order_id: next } = await member.post('/exchanges/orders', umbrella)
  server.pass(2 * 3600_000)
  expect(await verify()).toBe(true)
  await expect(member.post(`/orders/${next}/cancel`)).rejects.toMatchObject({ code: REFUSED.notNow })
})

it('places an order once, however often it is asked for because the answer got lost', async () => {
  const [before] = eggs(TEA_HOUSE_ADMIN)
  const ask = (idempotency_key: string) => server.logIn(TEA_HOUSE_ADMIN).post('/exchanges/orders', { product_id: 19, idempotency_key })
  const [first, again, other] = [await ask('a'), await ask('a'), await ask('b')]
  expect(again).toEqual(first)
  expect([other.order_id === first.order_id, eggs(TEA_HOUSE_ADMIN)[0]]).toEqual([false, before! - 220])
  await server.logIn(TEA_HOUSE_ADMIN).post(`/orders/${first.order_id}/cancel`)
  const anew = await ask('a')
  expect([anew.order_id > other.order_id, await ask('a'), eggs(TEA_HOUSE_ADMIN)[0]]).toEqual([true, anew, before! - 220])
})

it('sells the last piece once, to an order, a gift or a cart', async () => {
  server.db.run('UPDATE product SET stock = 1 WHERE id = 103')
  const { cart_id } = await server.logIn(POTTERY_OWNER).post('/exchanges/brand-cart', { product_id: 103 })
  const tries = await Promise.allSettled([
    server.logIn(CREATOR).post('/exchanges/brand-orders', { product_id: 103 }),
    server
      .logIn(POTTERY_ANALYST)
      .post('/exchanges/gifts', { product_id: 103, product_source: 'merchant', quantity: 1, cover: 'cv1', blessing: '祝好' }),
    server.logIn(POTTERY_OWNER).post('/exchanges/brand-orders/batch', { cart_ids: [cart_id] }),
  ])
  expect(tries.map((each) => (each.status === 'rejected' ? each.reason.code : 200)).sort()).toEqual([200, REFUSED.soldOut, REFUSED.soldOut])
  server.db.run('UPDATE product SET stock = 30 WHERE id = 103')
})

it('gives everything back after 15 unpaid minutes, and money that comes later too', async () => {
  const member = server.logIn(POTTERY_MANAGER)
  const before = [...eggs(POTTERY_MANAGER), stockOf(20)]
  const { order_id } = await member.post('/exchanges/orders', { product_id: 20 })
  const { payment_no } = await member.post('/payment/create', { order_id })
  server.pass(15 * 60_000)
  expect(await member.get(`/orders/${order_id}`)).toMatchObject({ status: 4 })
  expect([...eggs(POTTERY_MANAGER), stockOf(20)]).toEqual(before)
  expect(await pay(payment_no)).toMatchObject({ data: { status: 'refunded' } })
  expect((await member.get('/notifications/list')).list[0]).toMatchObject({ title: '付款已退回' })
})

it('keeps the money of one phone when two have paid for the same order', async () => {
  const member = server.logIn(POTTERY_MANAGER)
  const { order_id } = await member.post('/exchanges/orders', { product_id: 20 })
  const [first, second] = [await member.post('/payment/create', { order_id }), await member.post('/payment/create', { order_id })]
  const statuses = [await pay(first.payment_no), await pay(second.payment_no), await pay(second.payment_no)].map(({ data }) => data.status)
  expect(statuses).toEqual(['paid', 'refunded', 'refunded'])
  expect(await member.get(`/orders/${order_id}`)).toMatchObject({ status: 1 })
})

it('takes as many eggs as wished and the rest in money, with coupon and parcel, and gives all of it back', async () => {
  const member = server.logIn(CREATOR)
  const {
    price_points_payable: points,
    price_retail: retail,
    shipping_templates: [usual],
  } = await member.get('/exchanges/brand-product-detail/104')
  const couponId = server.db.insert('held_coupon', { coupon_id: 5, member_id: CREATOR, received_at: 0, expires_at: Date.now() * 2 })
  server.db.run('UPDATE coupon SET brand_id = 4, type = 3, value = 500, min_purchase = 0 WHERE id = 5')
  const before = [...eggs(CREATOR), stockOf(104)]
  const wish = {
    product_id: 104,
    quantity: 1,
    payment_mode: 'topup',
    use_points: points - 200,
    coupon_id: couponId,
    shipping_template_id: usual.id + 1,
    address_id: 2,
  }
  await expect(member.post('/exchanges/brand-orders', { ...wish, coupon_id: 99 })).rejects.toMatchObject({ code: REFUSED.notNow })
  const items = [wish, { ...wish, product_id: 103 }]
  await expect(member.post('/exchanges/brand-orders', { ...wish, items })).rejects.toMatchObject({ message: '优惠券一次只能用于一件商品' })

  const { order_id } = await member.post('/exchanges/brand-orders', wish)
  const order = await member.get(`/exchanges/brand-orders/${order_id}`)
  expect(order).toMatchObject({ integral_amount: points - 200, shipping_fee: 12, coupon_discount: 5 })
  expect(order.cash_amount).toBeCloseTo(retail - (points - 200) / 100 - 5 + 12)
  await expect(member.post('/exchanges/brand-orders', wish)).rejects.toMatchObject({ code: REFUSED.notNow })

  const { payment_no, amount } = await member.post('/payment/create', { order_id, order_type: 'merchant' })
  expect(amount).toBeCloseTo(order.cash_amount)
  await pay(payment_no)
  await member.post(`/exchanges/merchant-orders/${order_id}/cancel`)
  expect([...eggs(CREATOR), stockOf(104)]).toEqual(before)
  expect(server.db.one('SELECT amount FROM refund WHERE order_id = :order_id', { order_id })).toEqual({ amount: Math.round(amount * 100) })
  expect(server.db.one('SELECT used_at, order_id FROM held_coupon WHERE id = :couponId', { couponId })).toEqual({
    used_at: null,
    order_id: 0,
  })
})

it('asks once for all that one shop sends together', async () => {
  const member = server.logIn(POTTERY_ANALYST)
  const add = async (product_id: number) => (await member.post('/exchanges/brand-cart', { product_id, quantity: 2 })).cart_id
  const [cups, vase, drip] = [await add(103), await add(104), await add(102)]
  await expect(member.post('/exchanges/brand-orders/batch', { cart_ids: `${cups},${drip}` })).rejects.toMatchObject({
    code: REFUSED.badRequest,
  })
  // Whatever else the request says: what counts is what is ordered.
  await expect(member.post('/exchanges/brand-orders/batch', { cart_ids: [cups, drip], items: [] })).rejects.toMatchObject({
    code: REFUSED.badRequest,
  })
  const { list } = await member.get('/exchanges/brand-cart')
  const chosen: Record<string, number>[] = list.filter(({ cart_id }: { cart_id: number }) => cart_id !== drip)
  const sum = (price: string) => chosen.reduce((total, line) => total + line.quantity! * line[price]!, 0)
  const due = sum('price_cash_payable')
  const order = (cash_amount: number) =>
    member.post('/exchanges/brand-orders/batch', {
      cart_ids: `${cups},${vase}`,
      use_points: sum('price_points_payable'),
      cash_amount,
    })
  await expect(order(due - 1)).rejects.toMatchObject({ code: REFUSED.priceChanged })
  const { order_id, orders } = await order(due)
  expect((await member.get(`/exchanges/brand-orders/${order_id}`)).cash_amount).toBeCloseTo(due)
  await pay((await member.post('/payment/create', { order_id, order_type: 'merchant' })).payment_no)
  expect(orders).toHaveLength(1)
  const { list: sent } = await member.get('/orders?status=processing')
  expect(sent).toHaveLength(2)
  for (const { id } of sent)
    expect(await member.get(`/exchanges/brand-orders/${id}`)).toMatchObject({
      status: 1,
      paid_together: { cash_amount: expect.closeTo(due), quantity: 4 },
    })
})

it('takes the parcel of what stays alone out of the refund', async () => {
  const member = server.logIn(TEA_HOUSE_MANAGER)
  const refunded = () => server.db.value<number>('SELECT SUM(amount) FROM refund WHERE member_id = 6')! / 100

  const feeOf = async (id?: number) => (await member.get(`/orders/${id}`)).cancel_fee as number

  const items = [105, 106].map((product_id) => ({ product_id, quantity: 1 }))
  const { order_id, orders } = await member.post('/exchanges/brand-orders/batch', { items })
  expect([orders.length, await feeOf(order_id)]).toEqual([1, 0])
  const { payment_no, amount } = await member.post('/payment/create', { order_id, order_type: 'merchant' })
  await pay(payment_no)

  expect([amount, await feeOf(order_id)]).toEqual([expect.closeTo(orders[0].total_cash), 6])
  await member.post(`/orders/${order_id}/cancel`)
  const { list } = await member.get('/orders?status=processing')
  expect(await member.get(`/orders/${list[0].id}`)).toMatchObject({
    shipping_fee: 6,
    // Only what this order has cost is still paid.
    paid_together: { quantity: 1, cash_amount: expect.closeTo(amount - refunded()) },
  })
  expect(await member.get(`/orders/${order_id}`)).toMatchObject({ status: ORDER.cancelled, paid_together: { product_name: list[0].name } })
  await member.post(`/orders/${list[0].id}/cancel`)
  expect(await member.get(`/orders/${order_id}`)).not.toHaveProperty('paid_together')
  expect(refunded()).toBeCloseTo(amount)
})

it('keeps no fee for a parcel that has come back, nor for what the shop never sent', async () => {
  const member = server.logIn(TEA_HOUSE_MANAGER)
  const items = [105, 106].map((product_id) => ({ product_id, quantity: 1 }))
  const { order_id } = await member.post('/exchanges/brand-orders/batch', { items })
  await pay((await member.post('/payment/create', { order_id, order_type: 'merchant' })).payment_no)
  const feeOf = (other: number, daysAgo: number) => {
    server.db.update('purchase', order_id + 1, { status: other })
    server.db.update('purchase', order_id, { changed_at: server.now() - daysAgo * DAY })
    return cancelFee(server.db, [ownOrder(server.db, order_id, TEA_HOUSE_MANAGER)], server.now())
  }
  expect([feeOf(ORDER.shipped, 0), feeOf(ORDER.refunded, 0), feeOf(ORDER.shipped, 3)]).toEqual([600, 0, 0])
})

it('lets nobody have a parcel free by ordering something for eggs with it and then not paying, but lets that be called off', async () => {
  const member = server.logIn(TEA_HOUSE_MANAGER)
  server.db.run('UPDATE product SET cash = 0, points = 1 WHERE id = 106')
  const order = async () => {
    const items = [105, 106].map((product_id) => ({ product_id, quantity: 1 }))
    const { order_id } = await member.post('/exchanges/brand-orders/batch', { items })
    return [order_id, order_id + 1] as const
  }
  const statusOf = async (id: number) => (await member.get(`/orders/${id}`)).status
  const [unpaid, cheap] = await order()
  expect(await statusOf(cheap)).toBe(ORDER.unpaid)
  await member.post(`/orders/${unpaid}/cancel`)
  expect(await statusOf(cheap)).toBe(ORDER.cancelled)

  const [first, other] = await order()
  await pay((await member.post('/payment/create', { order_id: first, order_type: 'merchant' })).payment_no)
  await member.post(`/orders/${other}/cancel`)
  await member.post(`/orders/${first}/cancel`)
  const sums = server.db.one<{ paid: number; back: number }>(
    `SELECT (SELECT amount FROM payment WHERE order_id = :first AND order_type = 'merchant') AS paid,
      (SELECT SUM(amount) FROM refund WHERE order_id IN (:first, :other)) AS back`,
    { first, other },
  )!
  expect(sums.back).toBe(sums.paid)
})

it.each([
  ['one piece alone', [{ product_id: 105, quantity: 1 }]],
  [
    'one piece on two lines',
    [
      { product_id: 105, quantity: 1 },
      { product_id: 105, quantity: 1, sku_key: 'made-up' },
    ],
  ],
])('asks for the parcel of %s, in a batch too', async (_, items) => {
  const member = server.logIn(TEA_HOUSE_MANAGER)
  const [{ shipping_fee }] = (await member.post('/exchanges/brand-orders/batch', { items })).orders
  expect(shipping_fee).toBeGreaterThan(0)
})

it("takes out of a shop's cart what was ordered by itself", async () => {
  const member = server.logIn(TEA_HOUSE_OWNER)
  for (const [product_id, quantity] of [
    [110, 1],
    [111, 3],
  ])
    await member.post('/exchanges/brand-cart', { product_id, quantity })
  for (const product_id of [110, 111]) await member.post('/exchanges/brand-orders', { product_id, quantity: 1 })
  expect((await member.get('/exchanges/brand-cart')).list).toMatchObject([{ product_id: 111, quantity: 3 }])
})

it('hands a gift to one friend, and sends it back when nobody takes it', async () => {
  const [points, friend] = [520, { consignee: '小禾', phone: '13800000003', full_address: '杭州市文二路 1 号' }]
  const before = [eggs(POTTERY_OWNER)[0]!, stockOf(2)]
  const gift = () =>
    placeOrders(server.db, POTTERY_OWNER, [{ productId: 2, quantity: 1, skuName: '湖蓝' }], { gift: true }, server.now())[0]!
  const [first, second] = [gift(), gift()]
  expect([eggs(POTTERY_OWNER)[0], stockOf(2)]).toEqual([before[0]! - 2 * points, before[1]! - 2])
  await expect(server.logIn(POTTERY_OWNER).post(`/orders/${first.id}/cancel`)).rejects.toMatchObject({ code: REFUSED.notNow })
  expect(() => claimGift(server.db, first.id, POTTERY_OWNER, friend, '', server.now())).toThrow('自己')

  claimGift(server.db, first.id, POTTERY_ANALYST, friend, '黑', server.now())
  expect(() => claimGift(server.db, first.id, TEA_HOUSE_ADMIN, friend, '', server.now())).toThrow('已被收下')
  expect(await server.logIn(POTTERY_ANALYST).get(`/orders/${first.id}`)).toMatchObject({
    sku_name: '黑',
    consignee_name: '小禾',
    integral_amount: 0,
  })

  server.pass(25 * 3600_000)
  expect(() => claimGift(server.db, second.id, TEA_HOUSE_ADMIN, friend, '', server.now())).toThrow('已过期')
  await server.logIn(POTTERY_OWNER).get('/exchanges/orders')
  // What was taken has finished the week's task, and the first step of the day.
  expect([eggs(POTTERY_OWNER)[0], stockOf(2)]).toEqual([before[0]! - points + 30 + 5, before[1]! - 1])
})

it('sends an order to another of the member’s addresses until it is paid for', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  const { id: other } = await member.post('/user/addresses', {
    consignee: '阿远',
    phone: '13900000001',
    province: '浙江省',
    city: '杭州市',
    district: '西湖区',
    detail_address: '和平里 9 号',
  })
  const { order_id } = await member.post('/exchanges/orders', { product_id: 7, quantity: 1 })
  const change = (by: number) => server.logIn(by).post(`/orders/${order_id}/address`, { address_id: other })
  await expect(change(CREATOR)).rejects.toMatchObject({ code: REFUSED.orderMissing })
  await change(PLAIN_MEMBER)
  expect(await member.get(`/orders/${order_id}`)).toMatchObject({ consignee_name: '阿远' })
  await pay((await member.post('/payment/create', { order_id })).payment_no)
  await expect(change(PLAIN_MEMBER)).rejects.toMatchObject({ code: REFUSED.notNow })
})

it('lets nobody keep a shop’s phone ringing with orders that they pay for and call off', async () => {
  const member = server.logIn(POTTERY_OWNER)
  const order = (count = 1): Promise<{ orders: { id: number }[] }> => {
    server.pass(1)
    return member.post('/exchanges/brand-orders', { items: Array.from({ length: count }, () => ({ product_id: 109 })) })
  }
  // What was ordered at once counts once.
  for (const count of [5, 1, 1, 1, 1]) {
    for (const { id } of (await order(count)).orders) {
      await pay((await member.post('/payment/create', { order_id: id, order_type: 'merchant' })).payment_no)
      await member.post(`/orders/${id}/cancel`)
    }
  }
  await expect(order()).rejects.toThrow('够多了')
})
