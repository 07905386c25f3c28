import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { ORDER } from '@/api/codes/order'
import { CREATOR, PLAIN_MEMBER, POTTERY_OWNER, STUDENT, TEA_HOUSE_ADMIN, TEA_HOUSE_MANAGER } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'

const HOUR = 3600_000

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

it('lists orders by status and by word, and what is paid for at once as one, which is called off as one', async () => {
  const member = server.logIn(POTTERY_OWNER)
  const { order_id } = await member.post('/exchanges/brand-orders/batch', {
    items: [
      { product_id: 104, quantity: 2 },
      { product_id: 103, quantity: 1 },
    ],
  })
  const { amount } = await member.post('/payment/create', { order_id, order_type: 'merchant' })
  const { list, status_counts } = await member.get('/orders?status=pending')
  expect(list).toMatchObject([{ id: order_id, quantity: 3, cash_amount: expect.closeTo(amount), products: [{ id: 104 }, { id: 103 }] }])
  // Her paid voucher waits for her, like a parcel on its way.
  expect(status_counts).toMatchObject({ pending: 1, processing: 0, shipped: 1, completed: 1, cancelled: 0 })
  expect((await member.get(`/orders?keyword=${encodeURIComponent(list[0].order_no)}`)).list).toHaveLength(1)
  expect((await member.get('/orders?keyword=%25')).list).toEqual([])
  await member.post(`/orders/${order_id}/cancel`)
  expect((await member.get('/orders?status=cancelled')).list).toHaveLength(1)
  expect((await member.get('/orders?status=pending')).list).toEqual([])
})

it('counts for the list of the mall only what stands there', async () => {
  const member = server.logIn(CREATOR)
  const total = async (query = '') => (await member.get(`/exchanges/order-status-counts${query}`)).total
  const { pagination } = await member.get('/exchanges/orders')
  expect([await total('?mall=1'), await total()]).toEqual([pagination.total, (await member.get('/orders')).pagination.total])
  expect(await total()).toBeGreaterThan(pagination.total)
})

it('lists the orders at one brand', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  const names = async (query: string) =>
    (await member.get(`/orders?${query}`)).list.map((order: { product_name: string }) => order.product_name)
  expect(await names('brand_id=1')).toEqual([expect.stringContaining('慢渡咖啡')])
  expect(await names('brand_id=12&status=paid')).toEqual([])
})

it('follows a parcel from the shop to the door, and says when there is none', async () => {
  const member = server.logIn(TEA_HOUSE_ADMIN)
  const { order_id } = await member.post('/exchanges/orders', { product_id: 15 })
  const way = () => member.get(`/orders/${order_id}/logistics`)
  expect(await way()).toMatchObject({ is_coming: true, steps: [] })
  await expect(member.post(`/orders/${order_id}/confirm`)).rejects.toMatchObject({ code: REFUSED.notNow })

  server.pass(2 * HOUR)
  expect(await way()).toMatchObject({ latest_status: '快件已揽收' })
  server.pass(7 * HOUR)
  const { steps, tracking_number } = await way()
  expect(steps.filter(({ time }: { time: string }) => time)).toHaveLength(2)
  expect(await member.get(`/orders/${order_id}`)).toMatchObject({ status: 2, tracking_number })
  await expect(server.logIn(TEA_HOUSE_MANAGER).get(`/orders/${order_id}/logistics`)).rejects.toMatchObject({ code: REFUSED.orderMissing })

  await member.post(`/orders/${order_id}/confirm`)
  const { steps: all } = await way()
  expect(all.every(({ time }: { time: string }) => time)).toBe(true)
})

it('shows what was exchanged from the platform itself, which is no brand', async () => {
  const { order_id } = await server.logIn(TEA_HOUSE_ADMIN).post('/exchanges/orders', { product_id: 48 })
  expect(await server.logIn(TEA_HOUSE_ADMIN).get(`/orders/${order_id}`)).toMatchObject({ status: 1, brand_id: 0 })
})

it('shows the code of a voucher until the order is called off', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  const code = async () => (await member.get('/exchanges/orders')).list.find(({ id }: { id: number }) => id === 5).verify_code
  expect(await code()).toMatch(/^\d{12}$/)
  expect(await member.get('/orders/5/logistics')).toMatchObject({ is_coming: false, steps: [] })
  await member.post('/orders/5/cancel')
  expect(await code()).toBe('')
})

it('sends a key for each piece of what is redeemed elsewhere', async () => {
  const member = server.logIn(TEA_HOUSE_ADMIN)
  const { order_id } = await member.post('/exchanges/orders', { product_id: 26, quantity: 2 })
  server.pass(HOUR)
  const { delivery_info } = await member.get(`/orders/${order_id}`)
  expect(new Set(delivery_info.code.split('\n')).size).toBe(2)
})

it('hears names, numbers and the numbers of the order centre', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  const statuses = async (query: string) => {
    const { list } = await member.get(`/orders?limit=50&${query}`)
    return [...new Set((list as { status: number | string }[]).map(({ status }) => status))]
  }
  expect(await statuses('status=completed')).toEqual([3])
  expect(await statuses('status=3')).toEqual([3])
  expect(await statuses('status=2&type=all')).toEqual([])
  expect(await statuses('status=3&type=all')).toEqual(['pending_ship', 'pending_receive'])
  expect(await statuses('status=0&type=all')).toContain('completed')
  expect(await statuses('status=0&type=exchange&channel=device')).toEqual(['pending_ship', 'completed'])
  expect(await statuses('status=0&type=food&channel=online')).toEqual([])
})

it('keeps trials and offers apart in the order centre, and applications out of the list of orders', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  const names = async (query: string) => {
    const { list } = await member.get(`/orders?limit=50&${query}`)
    return (list as { type: string; products: { name: string }[] }[]).map(({ type, products }) => `${type}: ${products[0]!.name}`)
  }
  const trials = await names('status=0&type=trial&channel=online')
  expect(trials).toHaveLength(5)
  expect(await names('status=0&type=trial&channel=device')).toEqual(['trial: 罗勒种子一小包'])
  expect(await names('status=0&type=all')).toEqual(expect.arrayContaining(trials))
  expect(await names('')).not.toEqual(expect.arrayContaining([trials[0]]))
  await member.post('/seckill/rush/4', { merchant_id: 4 })
  expect(await names('status=1&type=activity&channel=online')).toEqual([expect.stringContaining('activity: ')])
})

it('tells of what is tried at home as of an order, with the eggs and the money that are due', async () => {
  const member = server.logIn(STUDENT)
  const receiver = { receiver_name: '小满', receiver_phone: '13800000003', receiver_address: '杭州市西湖区学院路 77 号' }
  const { application_id: id } = await member.post('/brand/9/trials/7/apply', { ...receiver, spec_id: 71, price: 0 })
  const shown = () => member.get(`/orders/${id}`)
  expect(await shown()).toMatchObject({ type: 'trial', status: ORDER.unpaid, total_price: 80, total_cash: 5, can_return: false })
  server.db.run("UPDATE trial_application SET state = 'rejected' WHERE id = :id", { id })
  expect(await shown()).toMatchObject({ status: ORDER.cancelled })
})

it('lists set meals that are paid for beside other orders, with their code', async () => {
  const member = server.logIn(1)
  const { list } = await member.get('/orders?keyword=' + encodeURIComponent('双人午后茶点'))
  expect(list).toMatchObject([{ status: ORDER.paid, total_cash: 98, verify_code: '530070000072' }])
  expect(await member.get(`/orders/${list[0].id}`)).toMatchObject({ product_name: '双人午后茶点', verify_code: '530070000072' })
})
