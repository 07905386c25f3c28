import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { CREATOR, PLAIN_MEMBER, POTTERY_ANALYST, TEA_HOUSE_ADMIN, TEA_HOUSE_MANAGER } from '../../samples/members'
import { DAY } from '../../time'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

const TABLE = { store_id: 1, table_no: 'A3' }

it('takes an order at a table once, at the prices of the menu, beside all other orders', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  const { dishes } = await server.visitor.get('/dining/menu?store_id=1')
  const named = (name: string) => dishes.find((dish: { name: string }) => dish.name === name)
  const [rice, juice] = [named('河虾仁炒饭'), named('鲜榨橙汁')]
  const wish = {
    ...TABLE,
    items: [
      { id: rice.id, quantity: 2, price: 0.01 },
      { id: juice.id, quantity: 1 },
    ],
    idempotency_key: 'k1',
  }
  const answer = await member.post('/dining/orders', wish)
  expect(answer.total).toBe(71)
  expect(await member.post('/dining/orders', wish)).toEqual(answer)

  const { id } = await member.post('/exchanges/orders', { product_id: 5, quantity: 1 })
  expect(id).toBeGreaterThan(answer.order_id)
  expect((await member.get('/orders')).list.slice(0, 2).map((order: { id: number }) => order.id)).toEqual([id, answer.order_id])
  expect((await member.get('/orders?type=food&status=1')).list).toMatchObject([
    { id: answer.order_id, status: 'pending_pay', total_cash: 71 },
  ])
  expect(await member.get(`/orders/${answer.order_id}`)).toMatchObject({ type: 'food', status: 0, cash_amount: 71, is_own: false })
  for (const call of [
    server.logIn(CREATOR).get(`/orders/${answer.order_id}`),
    // Only the counter takes the money.
    member.post('/payment/create', { order_id: answer.order_id, order_type: 'exchange', channel: 'wechat' }),
  ])
    await expect(call).rejects.toMatchObject({ code: REFUSED.orderMissing })

  await member.post(`/orders/${answer.order_id}/cancel`)
  expect(await member.get(`/orders/${answer.order_id}`)).toMatchObject({ status: 4 })
  expect((await member.post('/dining/orders', wish)).order_id).toBeGreaterThan(id)
})

it('takes none without a table, of what is not there, or where nobody eats, and forgets who never came to pay', async () => {
  const member = server.logIn(POTTERY_ANALYST)
  const items = [{ id: 1, quantity: 1 }]
  for (const wish of [
    { store_id: 1, items },
    { ...TABLE, items: [{ id: 99, quantity: 1 }] },
    // Tea, from another brand's kitchen.
    { ...TABLE, items: [{ id: 10, quantity: 1 }] },
    { store_id: 10, table_no: '1', items },
    { ...TABLE, items: [] },
  ])
    await expect(member.post('/dining/orders', wish)).rejects.toThrow()
  for (let i = 0; i < 5; i++) await member.post('/dining/orders', { ...TABLE, items })
  await expect(member.post('/dining/orders', { ...TABLE, items })).rejects.toThrow('付清')
  server.pass(DAY + 60_000)
  await expect(server.logIn(POTTERY_ANALYST).post('/dining/orders', { ...TABLE, items })).resolves.toMatchObject({ total: 28 })
  expect(
    server.db.all("SELECT 1 FROM notification WHERE title LIKE '%：点的菜取消了' AND content LIKE '下单一小时没有付款%'"),
  ).not.toHaveLength(0)
})

it('sells what is left in this store, and puts back what nobody paid for', async () => {
  const [member, stock] = [server.logIn(TEA_HOUSE_ADMIN), () => server.db.value<number>('SELECT stock FROM store_dish WHERE id = 1806')!]
  server.db.run('INSERT INTO store_dish VALUES (1806, 18, 6, 2400, 0, 3, 0, 1)')
  server.db.run('INSERT INTO menu VALUES (13, 6, 0, 0, 0)')
  const order = (quantity: number) => member.post('/dining/orders', { store_id: 18, table_no: '2', items: [{ id: 6, quantity }] })
  await expect(order(4)).rejects.toThrow('没有那么多')
  const { order_id } = await order(3)
  await expect(order(1)).rejects.toThrow('撤下')
  await member.post(`/orders/${order_id}/cancel`)
  expect(stock()).toBe(3)
  await order(2)
  // The staff ran out before the guest went home.
  server.db.run('UPDATE store_dish SET stock = 0, stock_before = 1 WHERE id = 1806')
  server.pass(DAY + 60_000)
  await member.get('/orders')
  expect(stock()).toBe(0)
  server.db.run('UPDATE store SET is_paused = 1 WHERE id = 18')
  await expect(order(1)).rejects.toThrow('暂停')
})

it('lets nobody keep a shop’s phone ringing with meals that they call off', async () => {
  const member = server.logIn(TEA_HOUSE_MANAGER)
  const order = () => member.post('/dining/orders', { ...TABLE, items: [{ id: 1, quantity: 1 }] })
  for (let time = 0; time < 5; time++) await member.post(`/orders/${(await order()).order_id}/cancel`)
  await expect(order()).rejects.toThrow('够多了')
})
