import { expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { CREATOR } from '../../samples/members'
import { openServer } from '../../testing'

it('credits the eggs that were paid for, once, to whoever bought them', async () => {
  const server = await openServer()
  const member = server.logIn()
  const balance = async () => (await member.get('/integral/account')).available_integral
  const before = await balance()
  for (const amount of [9.99, 10_000.01, 19.999, 'x'])
    await expect(member.post('/wallet/recharge', { amount, pay_method: 'wechat' })).rejects.toThrow()

  const { record_id } = await member.post('/wallet/recharge', { amount: 19.99, pay_method: 'wechat' })
  const status = () => member.get(`/wallet/recharge/status?record_id=${record_id}`)
  const order = { order_id: record_id, order_type: 'recharge', channel: 'wechat', trade_type: 'JSAPI', scene: 'miniapp' }
  const settle = async (result: string, payment_no: string) =>
    (await server.app.inject({ method: 'POST', url: '/dev/sandbox-pay', payload: { payment_no, result } })).json().data.status
  const [first, second] = [await member.post('/payment/create', order), await member.post('/payment/create', order)]
  expect(first.amount).toBe(19.99)
  await settle('cancelled', first.payment_no)
  expect([await status(), await balance()]).toEqual([{ status: 'pending' }, before])

  // The provider tells twice, and another window was open.
  const settled = [await settle('paid', second.payment_no), await settle('paid', second.payment_no), await settle('paid', first.payment_no)]
  expect(settled).toEqual(['paid', 'paid', 'refunded'])
  expect([await status(), await balance()]).toEqual([{ status: 'success', total_integral: 1999 }, before + 1999])

  const other = server.logIn(CREATOR)
  await expect(other.get(`/wallet/recharge/status?record_id=${record_id}`)).rejects.toMatchObject({ code: REFUSED.orderMissing })
  await expect(other.post('/payment/create', order)).rejects.toMatchObject({ code: REFUSED.orderMissing })
  await server.close()
})
