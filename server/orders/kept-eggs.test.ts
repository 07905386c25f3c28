import { afterAll, beforeAll, expect, it } from 'vitest'
import { openServer, type TestServer } from '../testing'
import { balanceOf } from '../eggs/ledger'
import { PLAIN_MEMBER } from '../samples/members'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

it('gives the eggs back to who pays in money alone, and money back once when the order is cancelled', async () => {
  const member = server.logIn()
  const before = balanceOf(server.db, PLAIN_MEMBER)
  const { order_id } = await member.post('/exchanges/orders', { product_id: 4 })
  const { integral_amount: points, cash_amount: cash } = await member.get(`/orders/${order_id}`)
  expect(points).toBeGreaterThan(0)

  const { payment_no, amount } = await member.post('/payment/create', { order_id, payment_mode: 'full_cash' })
  expect(amount).toBeCloseTo(cash + points / 100)
  await server.app.inject({ method: 'POST', url: '/dev/sandbox-pay', payload: { payment_no, result: 'paid' } })
  expect(await member.get(`/orders/${order_id}`)).toMatchObject({ status: 1, integral_amount: 0, cash_amount: amount })
  expect([balanceOf(server.db, PLAIN_MEMBER), balanceOf(server.db, PLAIN_MEMBER, 'frozen')]).toEqual([before, 0])

  await member.post(`/orders/${order_id}/cancel`)
  expect(server.db.all('SELECT amount FROM refund WHERE order_id = :order_id', { order_id })).toEqual([
    { amount: Math.round(amount * 100) },
  ])
  expect(balanceOf(server.db, PLAIN_MEMBER)).toBe(before)
})
