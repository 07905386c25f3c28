/*
 * Orders, cancels and orders again through the routes until checkUnpaid or checkGivenUp refuses,
 * and shows which cases must not count. Time is moved by server.pass or by changing rows. All
 * tests share one server, and the last three also one member: they stay apart because checkGivenUp
 * looks at one product at a time, and each of them orders a different one.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { ORDER } from '@/api/codes/order'
import { openServer, type TestServer } from '../testing'
import { book } from '../eggs/ledger'
import { CREATOR, TEA_HOUSE_ADMIN } from '../samples/members'
import { DAY, HOUR } from '../time'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

it('keeps only a little from others for whoever does not pay', async () => {
  const member = server.logIn(CREATOR)
  const order = (product_id: number, quantity = 1) => {
    // checkUnpaid counts distinct created_at, so two orders of the same moment would pass for one.
    server.pass(1)
    return member.post('/exchanges/orders', { product_id, quantity, payment_mode: 'full_cash', sku_name: product_id === 12 ? 'F' : '' })
  }
  await expect(order(4, 11)).rejects.toMatchObject({ code: REFUSED.notNow, message: expect.stringContaining('10 件') })
  // A large cart is one order for whoever pays.
  await member.post('/exchanges/orders', { items: [4, 7, 4, 7, 4, 7].map((product_id) => ({ product_id, quantity: 1 })) })
  // With the cart these make five open orders, which is still allowed. The next would be the
  // sixth. Pieces play no part: of product 4 there are four so far, three of them in the cart.
  const orders = [await order(4), await order(7), await order(12), await order(12)]
  await expect(order(4)).rejects.toMatchObject({ code: REFUSED.notNow, message: expect.stringContaining('5 次') })
  // What takes eggs alone keeps nothing waiting.
  await member.post('/exchanges/orders', { product_id: 19 })

  // Four remain open, so one more makes five again.
  await member.post(`/orders/${orders[0].order_id}/cancel`)
  await order(4)
})

it('keeps nothing for ever for whoever pays and takes it back day after day, but lets people change their mind', async () => {
  book(server.db, { memberId: TEA_HOUSE_ADMIN, amount: 20_000, kind: 'task', title: '', source: 'test' }, server.now())
  const member = () => server.logIn(TEA_HOUSE_ADMIN)
  const order = () => member().post('/devices/orders', { product_id: 29, device_id: 2, quantity: 1 })
  // `time` is how long the goods are set aside, which checkGivenUp reads as the span from
  // created_at to changed_at.
  const giveUp = async (time: number) => {
    const { order_id } = await order()
    server.pass(time)
    await member().post(`/orders/${order_id}/cancel`)
    return order_id
  }
  for (let times = 0; times < 2; times++) await giveUp(23 * HOUR)
  // The third long stretch without keeping anything; the order after it is refused.
  const last = await giveUp(23 * HOUR)
  await expect(order()).rejects.toMatchObject({ code: REFUSED.notNow, message: expect.stringContaining('先让给别人') })
  // Regulars may go on, who have kept some of it.
  server.db.update('purchase', last, { status: ORDER.completed })
  await giveUp(1)
  // Without a kept order among them, the same stretches count against the member again.
  server.db.update('purchase', last, { status: ORDER.cancelled })
  await expect(order()).rejects.toMatchObject({ code: REFUSED.notNow })
  server.pass(30 * DAY)
  // What is called off at once was kept from nobody.
  for (let times = 0; times < 4; times++) await giveUp(1)
})

it('blames nobody for a shop that sends nothing', async () => {
  const order = async () => (await server.logIn(TEA_HOUSE_ADMIN).post('/exchanges/orders', { product_id: 19 })).order_id
  for (let times = 0; times < 3; times++) {
    const id = await order()
    // Three days are exactly SHOP_PATIENCE, and the comparison includes the limit, so a paid
    // parcel cancelled now is left out of the count.
    server.db.run('UPDATE purchase SET created_at = created_at - :days WHERE id = :id', { id, days: 3 * DAY })
    await server.logIn(TEA_HOUSE_ADMIN).post(`/orders/${id}/cancel`)
  }
  // A fourth order goes through, where three stretches of the member's own making would have
  // stopped it.
  await order()
})

it('blames nobody for friends who accept no gift', async () => {
  const umbrella = { product_id: 2, sku_name: '湖蓝', cover: 'cv2', blessing: '晴雨都好', sender_name: '以安' }
  const give = () => server.logIn(TEA_HOUSE_ADMIN).post('/exchanges/gifts', umbrella)
  for (let friends = 0; friends < 3; friends++) {
    await give()
    // A paid order with a gift on it is exempt once it is cancelled or refunded, however long it
    // lay.
    server.pass(DAY)
  }
  await give()
})
