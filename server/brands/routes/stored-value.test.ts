import { afterAll, beforeAll, expect, it } from 'vitest'
import { book } from '../../eggs/ledger'
import { settlePayment } from '../../eggs/payments'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
  // Whoever works there gets no eggs for it.
  server.db.run('DELETE FROM brand_staff WHERE member_id = 5')
  // Whatever else keeps an account open may be named first.
  server.db.run('DELETE FROM commission WHERE member_id = 5')
})
afterAll(() => server.close())

const OWNER = 7
const MEMBER = 5
const eggs = async (memberId: number) => {
  const { available_integral, withdrawable_integral, frozen_integral } = await server.logIn(memberId).get('/integral/account')
  return { all: available_integral, free: withdrawable_integral, frozen: frozen_integral }
}
const topUp = (key: string) =>
  server.logIn(MEMBER).post('/stored-value/purchase', { brand_id: 7, package_id: 71, payment_channel: 'wechat', idempotency_key: key })
/** Leaves the owner so many eggs. */
const leave = async (left: number, source: string) =>
  book(server.db, { memberId: OWNER, kind: 'task', title: '', amount: left - (await eggs(OWNER)).all, source }, server.now())
const balance = async () => (await server.logIn(MEMBER).get('/stored-value/account?brand_id=7')).available_amount

it('credits what was paid once, and lets the eggs that came with it buy things alone', async () => {
  const [owner, member] = [await eggs(OWNER), await eggs(MEMBER)]
  const { pay_params } = await topUp('a')
  expect((await topUp('a')).pay_params).toEqual(pay_params)
  expect([await balance(), await eggs(OWNER)]).toEqual([0, { all: owner.all - 300, free: owner.free - 300, frozen: owner.frozen + 300 }])
  for (let i = 0; i < 2; i++) expect(settlePayment(server.db, pay_params.payment_no, 'paid', server.now())).toBe('paid')
  expect([await balance(), await eggs(OWNER)]).toEqual([315, { all: owner.all - 300, free: owner.free - 300, frozen: owner.frozen }])
  expect(await eggs(MEMBER)).toMatchObject({ all: member.all + 300, free: member.free })

  const all = server.logIn(MEMBER).post('/donate', { target_user_id: 2, amount: member.free + 1, idempotency_key: 'b' })
  await expect(all).rejects.toMatchObject({ code: 30001 })
})

it('gives the owner the eggs back when nobody pays, and the money back when it comes too late', async () => {
  const [owner, before] = [await eggs(OWNER), await balance()]
  const { pay_params } = await topUp('c')
  settlePayment(server.db, pay_params.payment_no, 'cancelled', server.now())
  await topUp('d')
  expect((await eggs(OWNER)).all).toBe(owner.all - 300)
  server.pass(20 * 60_000)
  expect([await eggs(OWNER), await balance()]).toEqual([owner, before])
  expect(settlePayment(server.db, pay_params.payment_no, 'paid', server.now())).toBe('refunded')
  expect(await balance()).toBe(before)
})

it('keeps bound eggs bound through an order that is cancelled', async () => {
  book(server.db, { memberId: MEMBER, amount: 100, kind: 'activity', title: '', source: 'bound' }, server.now())
  const before = await eggs(MEMBER)
  const row = { memberId: MEMBER, kind: 'exchange', title: '' } as const
  book(server.db, { ...row, amount: -100, source: 'x' }, server.now())
  expect(await eggs(MEMBER)).toEqual({ ...before, all: before.all - 100 })
  book(server.db, { ...row, amount: 100, kind: 'refund', source: 'x:refund', returns: 'x' }, server.now())
  expect(await eggs(MEMBER)).toEqual(before)
})

it('keeps an account open while money of it lies with a brand', async () => {
  settlePayment(server.db, (await topUp('e')).pay_params.payment_no, 'paid', server.now())
  const close = (member: number) => server.logIn(member).post('/user/account/delete', { confirm: 1, phone_tail: `000${member}` })
  await expect(close(MEMBER)).rejects.toMatchObject({ message: '你在品牌里还有没用完的储值，先到店花完再注销账号' })
  expect(await close(6)).toHaveProperty('request_no')
})

it('says that packages are sold out while the owner lacks the eggs for them', async () => {
  const offers = () => server.visitor.get('/stored-value/packages?brand_id=7')
  expect(await offers()).toMatchObject({ sold_out: false })
  await leave(0, 'y')
  expect(await offers()).toEqual({ sold_out: true, list: [] })
})

it('offers the last package again to whoever did not pay for it', async () => {
  await leave(300, 'z')
  const { pay_params } = await topUp('last')
  const seen = async (memberId: number) => (await server.logIn(memberId).get('/stored-value/packages?brand_id=7')).list.length
  const payment = async () => (await server.logIn(MEMBER).get('/stored-value/account?brand_id=7')).latest_payment
  // The owner's eggs are for guests alone, so the manager, 6, needs none.
  expect([await seen(MEMBER), await seen(2), await seen(6), await payment()]).toEqual([2, 0, 3, 'open'])
  settlePayment(server.db, pay_params.payment_no, 'failed', server.now())
  expect(await payment()).toBe('failed')
  await topUp('again')
})
