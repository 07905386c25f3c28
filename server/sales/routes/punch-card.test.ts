import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { priceWithCard } from '@/subjects/sales/punch-card'
import { POTTERY_ANALYST, STUDENT, TEA_HOUSE_ADMIN, TEA_HOUSE_ANALYST, TEA_HOUSE_OWNER } from '../../samples/members'
import { PUNCH_CARDS } from '../../samples/punch-cards'
import { DAY } from '../../time'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

const settle = async (payment_no: string) =>
  (await server.app.inject({ method: 'POST', url: '/dev/sandbox-pay', payload: { payment_no, result: 'paid' } })).json().data
const mine = async (id: number) => (await server.logIn(id).get('/punch-card/my-list?status=available')).list
const eggs = async (id: number) => (await server.logIn(id).get('/payment/user-integral')).integral

it.each([
  [10_000, { current_discount: 8.5 }, 8500],
  [1999, { current_discount: '8.5' }, 1699],
  [1990, { current_discount: 8.5 }, 1692],
  [10_000, { current_discount: 8.88 }, 8880],
  [10_000, { current_discount: 10 }, 10_000],
  [10_000, {}, 10_000],
  [300, { reward_type: 'cash', discount_value: 5 }, 0],
  [1999, { reward_type: 'cash', discount_value: 5 }, 1499],
  [1999, { reward_type: 'points', discount_value: 5 }, 1999],
])('makes %i fen with %o cost %i', (amount, benefit, payable) => {
  expect(priceWithCard(amount, benefit)).toEqual({ amount, payable, discount: amount - payable })
})

it('gives back no more eggs than a card costs', () => {
  for (const { reward_type, uses, value, points, cash } of PUNCH_CARDS)
    if (reward_type === 'points') expect(uses * value).toBeLessThanOrEqual(points + cash)
})

it('has a card for money once the provider tells of it, and takes the money once', async () => {
  const member = server.logIn(TEA_HOUSE_ADMIN)
  const first = await member.post('/punch-card/purchase', { card_id: 1, total_price: 0 })
  expect(first).toMatchObject({ need_pay: true, pay_params: { amount: 19.9 } })
  const again = await member.post('/punch-card/purchase', { card_id: 1 })
  expect(again.order_no).toBe(first.order_no)
  expect(await mine(TEA_HOUSE_ADMIN)).toEqual([])
  await expect(member.post(`/punch-card/use/${first.order_no}`, { original_price: 20 })).rejects.toMatchObject({ code: REFUSED.notThere })

  expect(await settle(first.pay_params.payment_no)).toEqual({ status: 'paid' })
  expect(await settle(again.pay_params.payment_no)).toEqual({ status: 'refunded' })
  expect(await mine(TEA_HOUSE_ADMIN)).toMatchObject([{ id: Number(first.order_no), remaining_uses: 10, current_discount: 8.5 }])
})

it('takes eggs at once, gives them back use by use, and hands out a free card once', async () => {
  const member = server.logIn(POTTERY_ANALYST)
  const before = await eggs(POTTERY_ANALYST)
  const body = { card_id: 5, idempotency_key: 'tea-1' }
  const { order_no } = await member.post('/punch-card/purchase', body)
  expect((await member.post('/punch-card/purchase', body)).order_no).toBe(order_no)
  expect(await eggs(POTTERY_ANALYST)).toBe(before - 300)
  expect(await member.post(`/punch-card/use/${order_no}`, { original_price: 38 })).toMatchObject({ use_number: 1, final_price: 38 })
  expect(await eggs(POTTERY_ANALYST)).toBe(before - 270)

  await member.post('/punch-card/purchase', { card_id: 4 })
  await expect(member.post('/punch-card/purchase', { card_id: 4 })).rejects.toMatchObject({ code: REFUSED.notNow })
})

it('is used by its owner, as often and as long as it says', async () => {
  const member = server.logIn(TEA_HOUSE_OWNER)
  const { order_no } = await member.post('/punch-card/purchase', { card_id: 4 })
  const use = (who = member, price = 19.99) => who.post(`/punch-card/use/${order_no}`, { original_price: price })
  await expect(use(server.logIn(TEA_HOUSE_ANALYST))).rejects.toMatchObject({ code: REFUSED.notThere })
  await expect(use(member, 0)).rejects.toMatchObject({ code: REFUSED.badRequest })
  const tries = await Promise.allSettled([use(), use(), use(), use()])
  expect(tries.filter(({ status }) => status === 'fulfilled')).toHaveLength(3)
  expect((await member.get(`/punch-card/my/${order_no}`)).records).toHaveLength(3)

  const late = await server.logIn(STUDENT).post('/punch-card/purchase', { card_id: 4 })
  server.pass(31 * DAY)
  await expect(server.logIn(STUDENT).post(`/punch-card/use/${late.order_no}`, { original_price: 10 })).rejects.toMatchObject({
    message: '这张次卡已经过期',
  })
})
