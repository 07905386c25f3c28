import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { UNLOCK_REFUSED } from '@/api/codes/level'
import { NEWCOMER, TEA_HOUSE_ANALYST, TEA_HOUSE_MANAGER, TEA_HOUSE_OWNER } from '../../samples/members'
import { balanceOf } from '../ledger'
import { openServer, type TestServer } from '../../testing'
import { HOUR, momentOf } from '../../time'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

const settle = (payment_no: string, result: string) =>
  server.app.inject({ method: 'POST', url: '/dev/sandbox-pay', payload: { payment_no, result } })

it('opens the membership for gold eggs at once, with all that it promises, until the day it ends', async () => {
  const member = server.logIn(TEA_HOUSE_MANAGER)
  const before = balanceOf(server.db, TEA_HOUSE_MANAGER)
  const buy = () => member.post('/user/buy-vip', { type: 'month', pay_method: 'integral', idempotency_key: 'a' })
  const bought = await buy()
  expect(await buy()).toEqual(bought)
  expect(bought).toMatchObject({ record_id: bought.order_id, payment_status: 1, status_text: 'paid', points_amount: 990, cash_amount: 0 })
  expect(balanceOf(server.db, TEA_HOUSE_MANAGER)).toBe(before - 990)
  expect(await member.get('/user/profile')).toMatchObject({ is_vip: true, vip_level: 1, vip_expire_time: bought.expire_at })
  await expect(member.post('/user/buy-vip', { type: 'year', pay_method: 'integral' })).rejects.toMatchObject({ code: REFUSED.eggsShort })
  expect((await member.get('/user/vip-records')).list).toHaveLength(1)

  const { rules } = await member.get('/wallet/withdraw-rules/all')
  expect(rules.every(({ fee_rate }: { fee_rate: number }) => fee_rate === 0)).toBe(true)
  expect(await member.post('/signin')).toMatchObject({ points_earned: 15 })
  expect((await member.get('/user/growth-logs?page=1&limit=9')).list).toContainEqual(expect.objectContaining({ growth_value: 10 }))

  const gifts = () =>
    member
      .get('/user/privileges')
      .then(({ list }) => list.filter(({ status }: { status: number }) => status === 0).map(({ id }: { id: number }) => id))
  expect(await gifts()).toEqual([1, 2])
  expect(await member.post('/user/privileges/2/claim')).toMatchObject({ integral: 100 })
  await expect(member.post('/user/privileges/2/claim')).rejects.toMatchObject({ code: UNLOCK_REFUSED })
  await expect(server.logIn(NEWCOMER).post('/user/privileges/1/claim')).rejects.toMatchObject({ code: UNLOCK_REFUSED })
  expect(await gifts()).toEqual([1])

  // The pages name its last day.
  server.pass(momentOf(`${bought.expire_at.slice(0, 10)} 23:00:00`) - server.now())
  expect(await server.logIn(TEA_HOUSE_MANAGER).get('/user/profile')).toMatchObject({ is_vip: true })
  server.pass(HOUR)
  expect(await server.logIn(TEA_HOUSE_MANAGER).get('/user/profile')).toMatchObject({ is_vip: false, vip_level: 0 })
  expect((await server.logIn(TEA_HOUSE_MANAGER).get('/user/privileges')).list[1]).toMatchObject({ unlocked: false, status: 2 })
})

it('marks a cash order paid only when the provider says so, and renews where the membership ends', async () => {
  const member = server.logIn(TEA_HOUSE_OWNER)
  const { order_id, payment_status } = await member.post('/user/buy-vip', { type: 'quarter', pay_method: 'wechat' })
  expect(payment_status).toBe(0)
  const pay = () => member.post('/payment/create', { order_id, order_type: 'vip' })
  const record = () => member.get(`/user/vip-records/${order_id}`)

  await settle((await pay()).package.replace('prepay_id=', ''), 'cancelled')
  expect(await record()).toMatchObject({ payment_status: 0, status_text: 'pending' })
  expect(await member.get('/user/profile')).toMatchObject({ is_vip: false })

  await expect(server.logIn(TEA_HOUSE_ANALYST).post('/payment/create', { order_id, order_type: 'vip' })).rejects.toMatchObject({
    code: REFUSED.orderMissing,
  })
  await expect(server.logIn(TEA_HOUSE_ANALYST).get(`/user/vip-records/${order_id}`)).rejects.toMatchObject({ code: REFUSED.orderMissing })

  const { amount, payment_no } = await pay()
  expect(amount).toBe(90)
  await settle(payment_no, 'paid')
  const first = await record()
  expect(first).toMatchObject({ payment_status: 1, cash_amount: 90 })
  await expect(pay()).rejects.toMatchObject({ code: REFUSED.notNow })

  expect(await member.post('/user/buy-vip', { type: 'month', pay_method: 'integral' })).toMatchObject({ valid_start: first.expire_at })
})
