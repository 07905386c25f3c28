import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { CREATOR, NEWCOMER, PLAIN_MEMBER, POTTERY_ANALYST } from '../../samples/members'
import { HOUR } from '../../time'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

const receiver = { consignee: '阿青', phone: '13800000003', address: '杭州市小河路 8 号' }
const stockLeft = async (id: number) => {
  const { total_quantity, sold_count } = await server.visitor.get(`/seckill/detail/${id}`)
  return total_quantity - sold_count
}
const pay = async (payment_no: string) =>
  (await server.app.inject({ method: 'POST', url: '/dev/sandbox-pay', payload: { payment_no, result: 'paid' } })).json().data

it('gives the last piece to one of all who rush, and to others again when it was not paid for', async () => {
  expect(await stockLeft(4)).toBe(1)
  const rush = (id: number) => server.logIn(id).post('/seckill/rush/4', { merchant_id: 4, price: 1, seckill_price: 0.01 })
  const tries = await Promise.allSettled([2, 3, 4, 5, 6, 7, 8, 9, 10, 11].map(rush))
  const winner = tries.findIndex(({ status }) => status === 'fulfilled') + 2
  expect(tries.filter(({ status }) => status === 'fulfilled')).toHaveLength(1)
  const order = (tries[winner - 2] as PromiseFulfilledResult<{ order_id: number }>).value
  expect(await rush(winner)).toEqual(order)
  expect(await server.logIn(winner).get(`/orders/${order.order_id}`)).toMatchObject({ cash_amount: 39, shipping_fee: 0 })

  server.pass(15 * 60_000)
  expect(await stockLeft(4)).toBe(1)
  expect((await rush(winner === 2 ? 3 : 2)).order_id).not.toBe(order.order_id)
  server.pass(15 * 60_000)
  expect((await rush(winner)).order_id).not.toBe(order.order_id)
})

it('sells only while the sale runs, at its own price, and sends nothing without an address', async () => {
  await expect(server.logIn(PLAIN_MEMBER).post('/seckill/rush/6')).rejects.toMatchObject({ message: '活动还没有开始' })
  await expect(server.logIn(PLAIN_MEMBER).post('/seckill/rush/7')).rejects.toMatchObject({ message: '活动已经结束' })
  await expect(server.logIn(PLAIN_MEMBER).post('/seckill/rush/5')).rejects.toMatchObject({ code: REFUSED.soldOut })

  const member = server.logIn(NEWCOMER)
  const { order_id, order_no } = await member.post('/seckill/rush/1')
  // Neither from the sale nor from "my orders".
  await expect(member.post('/payment/create', { order_id })).rejects.toMatchObject({ code: REFUSED.addressMissing })
  await expect(member.post('/seckill/order/pay', { order_id, ...receiver, phone: '1' })).rejects.toMatchObject({ code: REFUSED.badRequest })
  await expect(server.logIn(POTTERY_ANALYST).post('/seckill/order/pay', { order_id, ...receiver })).rejects.toMatchObject({
    code: REFUSED.orderMissing,
  })
  const { pay_params } = await member.post('/seckill/order/pay', { order_id, ...receiver })
  expect(pay_params).toMatchObject({ amount: 59, out_trade_no: order_no })

  await expect(member.post('/seckill/order/pay-confirm', { order_no })).rejects.toMatchObject({ message: '付款正在确认' })
  expect(await pay(pay_params.payment_no)).toEqual({ status: 'paid' })
  expect(await member.post('/seckill/order/pay-confirm', { order_no })).toEqual({ message: '支付成功' })
  expect(await member.get(`/orders/${order_id}`)).toMatchObject({ status: 1, consignee_address: receiver.address })
  await expect(member.post('/seckill/rush/1')).rejects.toMatchObject({ code: REFUSED.notNow })
})

it('sends it to the usual address unless the order was given another, and begins anew the next day', async () => {
  const member = server.logIn(CREATOR)
  const { order_id, address } = await member.post('/seckill/rush/1')
  expect(address).toContain('文三路')
  const other = {
    consignee: '阿青',
    phone: '13800000003',
    province: '浙江省',
    city: '杭州市',
    district: '拱墅区',
    detail_address: '小河路 8 号',
  }
  const { id: address_id } = await member.post('/user/addresses', other)
  // Whoever changes it among the orders finds it changed in the sale as well.
  await member.post(`/orders/${order_id}/address`, { address_id })
  expect(await member.post('/seckill/rush/1')).toMatchObject({ order_id, address: expect.stringContaining('小河路') })
  await pay((await member.post('/payment/create', { order_id })).payment_no)
  expect((await member.get(`/orders/${order_id}`)).consignee_address).toContain('小河路')
  server.pass(24 * HOUR)
  expect(await stockLeft(1)).toBeGreaterThan(30)
  expect((await member.post('/seckill/rush/1')).order_id).not.toBe(order_id)
})
