import { afterAll, beforeAll, expect, it } from 'vitest'
import { openServer, type TestServer } from '../testing'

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
