import { afterAll, beforeAll, expect, it } from 'vitest'
import { ORDER } from '@/api/codes/order'
import { openServer, type TestServer } from '../testing'
import { book } from '../eggs/ledger'
import { DAY, HOUR } from '../time'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

it('keeps only a little from others for whoever does not pay', async () => {
  const member = server.logIn(2)
  const order = (product_id: number, quantity = 1) => {
    server.pass(1)
    return member.post('/exchanges/orders', { product_id, quantity, payment_mode: 'full_cash', sku_name: product_id === 12 ? 'F' : '' })
  }
  await expect(order(4, 11)).rejects.toMatchObject({ code: 50002, message: expect.stringContaining('10 件') })
  // A large cart is one order for whoever pays.
  await member.post('/exchanges/orders', { items: [4, 7, 4, 7, 4, 7].map((product_id) => ({ product_id, quantity: 1 })) })
  const orders = [await order(4), await order(7), await order(12), await order(12)]
  await expect(order(4)).rejects.toMatchObject({ code: 50002, message: expect.stringContaining('5 次') })
  // What takes eggs alone keeps nothing waiting.
  await member.post('/exchanges/orders', { product_id: 19 })

  await member.post(`/orders/${orders[0].order_id}/cancel`)
  for (let times = 1; times < 5; times++) await member.post(`/orders/${(await order(4)).order_id}/cancel`)
  await expect(order(4)).rejects.toMatchObject({ code: 50002, message: expect.stringContaining('明天') })
  await order(7)
})

it('keeps nothing for ever for whoever pays and takes it back day after day, but lets people change their mind', async () => {
  book(server.db, { memberId: 5, amount: 20_000, kind: 'task', title: '', source: 'test' }, server.now())
  const order = () => server.logIn(5).post('/devices/orders', { product_id: 29, device_id: 2, quantity: 1 })
  // Twice a day is one change of mind.
  for (const times of [2, 2, 1]) {
    for (let i = 0; i < times; i++) await server.logIn(5).post(`/devices/orders/${(await order()).order_id}/cancel`)
    server.pass(23 * HOUR)
  }
  await expect(order()).rejects.toMatchObject({ code: 50002, message: expect.stringMatching(/先留给别人，\d+ 天后再来/) })
  // Regulars may go on, who have kept some of it.
  const last = server.db.value<number>('SELECT MAX(id) FROM purchase WHERE member_id = 5')!
  server.db.update('purchase', last, { status: ORDER.completed })
  await server.logIn(5).post(`/devices/orders/${(await order()).order_id}/cancel`)
  server.db.update('purchase', last, { status: ORDER.cancelled })
  await expect(order()).rejects.toMatchObject({ code: 50002 })
  server.pass(30 * DAY)
  await order()
})
