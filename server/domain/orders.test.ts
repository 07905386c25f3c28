/*
 * Orders, pays and cancels through the server's requests, and compares eggs and stock before and
 * after. An order moves eggs from the free balance to the frozen one; payment uses them up, while
 * a cancellation or 15 unpaid minutes bring them back. The tests share one server, so its stock,
 * orders and clock carry over, and figures are compared with a state read just before.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { openServer, type TestServer } from '../testing'
import { balanceOf } from './ledger'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

/**
 * The free eggs first, then the frozen ones.
 */
const eggs = (memberId: number) => [balanceOf(server.db, memberId), balanceOf(server.db, memberId, 'frozen')]
const stockOf = (id: number) => server.db.one<{ stock: number }>('SELECT stock FROM product WHERE id = :id', { id })!.stock
/**
 * Plays the part of the payment service. It returns the plain body, so a refusal shows as a `code`
 * in it and not as a rejected promise.
 */
const pay = async (payment_no: string, result = 'paid') =>
  (await server.app.inject({ method: 'POST', url: '/dev/sandbox-pay', payload: { payment_no, result } })).json()

it('asks the same price in list, cart, order and book, for a level-three member too', async () => {
  const member = server.logIn()
  const { price_points_payable: points, price_cash_payable: cash, cash_price } = await member.get('/exchanges/products/4')
  expect(cash).toBeLessThan(cash_price)

  await member.post('/exchanges/cart', { product_id: 4, quantity: 2 })
  const { items: [line] } = await member.get('/exchanges/cart')
  expect(line).toMatchObject({ quantity: 2, product: { integral_price: points, cash_price: cash } })

  const [before] = eggs(1)
  const { order_id, orders } = await member.post('/exchanges/orders', { cart_ids: String(line.id), product_source: 'integral' })
  // The list tells the price of one piece, while the next line finds the eggs of both frozen.
  expect(orders).toMatchObject([{ integral_amount: points, cash_amount: cash, status: 0, verify_code: '' }])
  expect(eggs(1)).toEqual([before! - 2 * points, 2 * points])
  // The same cart line cannot be ordered a second time.
  await expect(member.post('/exchanges/orders', { cart_ids: [line.id] })).rejects.toMatchObject({ code: 50002 })

  const { payment_no, amount } = await member.post('/payment/create', { order_id, order_type: 'exchange', channel: 'wechat' })
  // Amounts in yuan can have fractions, so they are not compared for exact equality.
  expect(amount).toBeCloseTo(2 * cash)
  await pay(payment_no, 'cancelled')
  // A payment broken off leaves the order open and its eggs frozen, and a new payment can be made
  // for it.
  expect(await member.get(`/orders/${order_id}`)).toMatchObject({ status: 0 })
  await pay((await member.post('/payment/create', { order_id })).payment_no)
  // The code of twelve digits appears with the payment; before it the field was empty.
  expect(await member.get(`/orders/${order_id}`)).toMatchObject({ status: 1, verify_code: expect.stringMatching(/^\d{12}$/) })
  // The frozen eggs are gone and the free ones have not come back: they are spent.
  expect(eggs(1)).toEqual([before! - 2 * points, 0])
})

it('changes nothing when eggs, pieces or the variant are missing', async () => {
  const member = server.logIn(8)
  // Read before the refusals and compared after them all, so one that kept eggs or pieces back
  // would show at the end.
  const before = [...eggs(8), stockOf(9), stockOf(10), stockOf(1)]
  await expect(member.post('/exchanges/orders', { product_id: 10, sku_key: '10-1' })).rejects.toMatchObject({ code: 30001, message: '金蛋余额不足' })
  await expect(member.post('/exchanges/orders', { product_id: 1 })).rejects.toMatchObject({ code: 50002 })
  await expect(member.post('/exchanges/orders', { product_id: 1, sku_name: '炭灰 / 600 毫升' })).rejects.toMatchObject({ code: 50003 })
  await expect(member.post('/exchanges/orders', { product_id: 9 })).rejects.toMatchObject({ code: 50002 })
  await expect(member.post('/exchanges/orders', { product_id: 3, quantity: -1 })).rejects.toMatchObject({ code: 400 })
  // Two products in one request: when it is refused, no eggs may stay frozen for either of them.
  await expect(member.post('/exchanges/orders', { items: [{ product_id: 14, quantity: 1 }, { product_id: 17, quantity: 1 }] })).rejects.toMatchObject({ code: 50003 })
  expect([...eggs(8), stockOf(9), stockOf(10), stockOf(1)]).toEqual(before)
})

it('sells the last piece once, and refunds a cancelled order once', async () => {
  server.db.run('UPDATE product SET stock = 1 WHERE id = 14')
  const tries = await Promise.allSettled([2, 3, 4].map((id) => server.logIn(id).post('/exchanges/orders', { product_id: 14 })))
  expect(tries.map(({ status }) => status).sort()).toEqual(['fulfilled', 'rejected', 'rejected'])

  // The members tried are 2, 3 and 4, so index 1 means member 3.
  const buyer = tries.findIndex(({ status }) => status === 'fulfilled') + 2
  // Read after the purchase, when the 150 eggs are already out of the free balance.
  const [before] = eggs(buyer)
  const { order_id } = (tries[buyer - 2] as PromiseFulfilledResult<{ order_id: number }>).value
  await expect(server.logIn(5).post(`/orders/${order_id}/cancel`)).rejects.toMatchObject({ code: 50001 })
  const cancels = await Promise.allSettled([1, 2].map(() => server.logIn(buyer).post(`/orders/${order_id}/cancel`)))
  expect(cancels.map(({ status }) => status).sort()).toEqual(['fulfilled', 'rejected'])
  // A second refund would show as 300 eggs more and a stock of 2.
  expect([eggs(buyer)[0], stockOf(14)]).toEqual([before! + 150, 1])
})

it('gives everything back after 15 unpaid minutes, and takes no money for it later', async () => {
  const member = server.logIn(11)
  const before = [...eggs(11), stockOf(20)]
  const { order_id } = await member.post('/exchanges/orders', { product_id: 20 })
  // The payment is opened in time, so that it is at hand when the order has lapsed.
  const { payment_no } = await member.post('/payment/create', { order_id })
  // Exactly 15 minutes are already too late.
  server.pass(15 * 60_000)
  expect(await member.get(`/orders/${order_id}`)).toMatchObject({ status: 4 })
  expect([...eggs(11), stockOf(20)]).toEqual(before)
  // The late payment is answered with a refusal, after eggs and stock have gone back.
  expect(await pay(payment_no)).toMatchObject({ code: 50007 })
})
