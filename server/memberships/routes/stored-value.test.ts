/*
 * Follows stored value at brand 7 from payment to refund, together with the owner's eggs that go
 * along with it. A top-up holds eggs of the owner, its settlement credits the guest, a charge
 * spends the balance, and closing an account or a shop pays back what remains. All tests share one
 * server, database and clock, so they must run in this order: the last one returns a charge made
 * in the fourth. Routes are used where a guest would use them; settling, charging and returning
 * are called directly.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { book } from '../../eggs/ledger'
import { settlePayment } from '../../eggs/payments'
import { openServer, type TestServer } from '../../testing'
import { DAY } from '../../time'
import type { Brand } from '../../brands/brands'
import { charge, returnCharge } from '../stored-value'
import { closeShops, erase } from '../../members/leaving'
import {
  CREATOR,
  NEWCOMER,
  POTTERY_OWNER,
  TEA_HOUSE_ADMIN,
  TEA_HOUSE_ANALYST,
  TEA_HOUSE_MANAGER,
  TEA_HOUSE_OWNER,
} from '../../samples/members'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
  // Whoever works there gets no eggs for it.
  server.db.run('DELETE FROM brand_staff WHERE member_id IN (5, 8)')
  // Whatever else keeps an account open may be named first.
  server.db.run('DELETE FROM commission')
})
afterAll(() => server.close())

const OWNER = TEA_HOUSE_OWNER
const MEMBER = TEA_HOUSE_ADMIN
/**
 * `all` is what can be spent, `free` the part that can be withdrawn, and `frozen` what is held for
 * payments still open.
 */
const eggs = async (memberId: number) => {
  const { available_integral, withdrawable_integral, frozen_integral } = await server.logIn(memberId).get('/integral/account')
  return { all: available_integral, free: withdrawable_integral, frozen: frozen_integral }
}
/**
 * The key decides whether this is a new purchase: the same one gives back the same payment, so
 * tests that want another need another key.
 */
const topUp = (key: string) =>
  server.logIn(MEMBER).post('/stored-value/purchase', { brand_id: 7, package_id: 71, payment_channel: 'wechat', idempotency_key: key })
/** Leaves the owner so many eggs. */
const leave = async (rest: number, source: string) =>
  book(server.db, { memberId: OWNER, kind: 'task', title: '', amount: rest - (await eggs(OWNER)).all, source }, server.now())
const balance = async () => (await server.logIn(MEMBER).get('/stored-value/account?brand_id=7')).available_amount

it('credits what was paid once, and lets the eggs that came with it buy things alone', async () => {
  const [owner, member] = [await eggs(OWNER), await eggs(MEMBER)]
  const { pay_params } = await topUp('a')
  expect((await topUp('a')).pay_params).toEqual(pay_params)
  // Asked twice under one key, yet only 300 eggs move from available to frozen, and nothing is
  // credited before the payment is settled.
  expect([await balance(), await eggs(OWNER)]).toEqual([0, { all: owner.all - 300, free: owner.free - 300, frozen: owner.frozen + 300 }])
  // Word of a payment may come twice. Both calls answer "paid", but the balance below is 315 and
  // not 630.
  for (let i = 0; i < 2; i++) expect(settlePayment(server.db, pay_params.payment_no, 'paid', server.now())).toBe('paid')
  expect([await balance(), await eggs(OWNER)]).toEqual([315, { all: owner.all - 300, free: owner.free - 300, frozen: owner.frozen }])
  expect(await eggs(MEMBER)).toMatchObject({ all: member.all + 300, free: member.free })

  // One egg more than is free, though the member holds at least 300 beyond that: the refusal shows
  // that the bound ones do not count for a donation.
  const all = server.logIn(MEMBER).post('/donate', { target_user_id: CREATOR, amount: member.free + 1, idempotency_key: 'b' })
  await expect(all).rejects.toMatchObject({ code: REFUSED.eggsShort })
})

it('gives the owner the eggs back when nobody pays, and the money back when it comes too late', async () => {
  const [owner, before] = [await eggs(OWNER), await balance()]
  const { pay_params } = await topUp('c')
  // Cancelling "c" has to release its eggs. Only then is the owner short of 300, and not 600, once
  // "d" is open.
  settlePayment(server.db, pay_params.payment_no, 'cancelled', server.now())
  await topUp('d')
  expect((await eggs(OWNER)).all).toBe(owner.all - 300)
  // Nobody settles "d"; the twenty minutes alone must bring its eggs back to the owner.
  server.pass(20 * 60_000)
  expect([await eggs(OWNER), await balance()]).toEqual([owner, before])
  // This is the payment of "c", which was cancelled above. Its money arrives after all and is
  // refunded, not credited, as the eggs for it are no longer held.
  expect(settlePayment(server.db, pay_params.payment_no, 'paid', server.now())).toBe('refunded')
  expect(await balance()).toBe(before)
})

it('keeps bound eggs bound through an order that is cancelled', async () => {
  book(server.db, { memberId: MEMBER, amount: 100, kind: 'activity', title: '', source: 'bound' }, server.now())
  const before = await eggs(MEMBER)
  const row = { memberId: MEMBER, kind: 'exchange', title: '' } as const
  // The spending is taken from the bound eggs first, so `all` falls by 100 while `free` stays.
  book(server.db, { ...row, amount: -100, source: 'x' }, server.now())
  expect(await eggs(MEMBER)).toEqual({ ...before, all: before.all - 100 })
  // `returns` names the booking that is undone. Through it the eggs come back as bound as they
  // were; otherwise `free` could end up higher than before.
  book(server.db, { ...row, amount: 100, kind: 'refund', source: 'x:refund', returns: 'x' }, server.now())
  expect(await eggs(MEMBER)).toEqual(before)
})

it('pays back what is left of each payment when the account closes, and takes the gifts back, but no money that only a clerk has seen', async () => {
  // The tail has four digits only for ids below 10, so this helper fits those alone.
  const close = (member: number) => server.logIn(member).post('/user/account/delete', { confirm: 1, phone_tail: `000${member}` })
  await expect(close(POTTERY_OWNER)).rejects.toMatchObject({ message: expect.stringContaining('先到店花完') })
  await expect(close(OWNER)).rejects.toMatchObject({ message: expect.stringContaining('顾客到店充的储值') })

  // The owner's eggs are noted before the two purchases, since the sum at the end counts from
  // here.
  const [guest, owner] = [TEA_HOUSE_ANALYST, await eggs(OWNER)]
  const buy = async (package_id: number) => {
    const { pay_params } = await server.logIn(guest).post('/stored-value/purchase', { brand_id: 7, package_id, payment_channel: 'wechat' })
    settlePayment(server.db, pay_params.payment_no, 'paid', server.now())
    server.pass(1000)
  }
  // The two packages take 100 and 300 eggs from the owner. What is spent keeps 100 + 85 of them
  // with the guest, so 215 return on closing; the 191 are one for each full yuan of the 19,194 fen
  // charged.
  await buy(70)
  await buy(71)
  // All of the first and 85 yuan of the second, with their share of the bonus.
  const brand = server.db.one<Brand>('SELECT * FROM brand WHERE id = 7')!
  charge(server.db, { brand, storeId: 11, staffId: OWNER, memberId: guest }, 19_194, server.now())
  // Read before the account closes, as this is the amount that the refund is compared with.
  const { principal_balance } = await server.logIn(guest).get('/stored-value/account?brand_id=7')
  await close(guest)
  // The refund is looked for only after sixteen days and one more request, whose own answer is not
  // used.
  server.pass(16 * DAY)
  await server.visitor.get('/brand/list')
  // One row and no more: the first payment was spent whole, so it leaves no refund, not even one
  // of 0. The balance is in yuan and the refund in fen.
  expect(server.db.all("SELECT amount FROM refund WHERE kind = 'stored_value'")).toEqual([{ amount: principal_balance * 100 }])
  expect(server.db.one('SELECT SUM(principal) AS money, SUM(bonus) AS bonus FROM stored_value_entry WHERE member_id = 8')).toEqual({
    money: 0,
    bonus: 0,
  })
  // Those that came with what was spent, and for the payment at the counter.
  expect((await eggs(OWNER)).all).toBe(owner.all - 100 - 85 - 191)
})

it('keeps back from a refund the eggs that were spent, also those of a charge that was returned', async () => {
  const { db } = server
  const brand = db.one<Brand>('SELECT * FROM brand WHERE id = 7')!
  const { pay_params } = await server
    .logIn(NEWCOMER)
    .post('/stored-value/purchase', { brand_id: 7, package_id: 70, payment_channel: 'wechat' })
  settlePayment(db, pay_params.payment_no, 'paid', server.now())
  const { id } = charge(db, { brand, storeId: 11, staffId: OWNER, memberId: NEWCOMER }, 8000, server.now())
  // Spends every egg, the 100 of the package and the 80 of the charge, so that none can be taken
  // back when the charge is returned.
  book(db, { memberId: NEWCOMER, amount: -(await eggs(NEWCOMER)).all, kind: 'exchange', title: '', source: 'all' }, server.now())
  returnCharge(db, id, server.now())
  // Called directly, which spares the test the wait that closing through the route has.
  erase(db, NEWCOMER, server.now())
  // The whole 10,000 fen is unspent again after the return, but each missing egg costs one fen:
  // 10,000 - 180 = 9,820.
  expect(db.value(`SELECT amount FROM refund WHERE kind = 'stored_value' AND member_id = ${NEWCOMER}`)).toBe(10_000 - 100 - 80)
})

it('says that packages are sold out while the owner lacks the eggs for them', async () => {
  const offers = () => server.visitor.get('/stored-value/packages?brand_id=7')
  expect(await offers()).toMatchObject({ sold_out: false })
  await leave(0, 'y')
  expect(await offers()).toEqual({ sold_out: true, list: [] })
  // Neither the till nor the owner takes it for a missing offer.
  await expect(server.logIn(TEA_HOUSE_MANAGER).get('/staff/brand/stored-value/packages?brand_id=7')).rejects.toThrow('金蛋不够')
  // The three are the packages of this brand, as many as the manager is shown in the next test.
  const { waiting } = await server.logIn(OWNER).get('/merchant/dashboard')
  expect(waiting).toContainEqual({ kind: 'eggs', count: 3, since: '' })
})

it('offers the last package again to whoever did not pay for it', async () => {
  await leave(300, 'z')
  // This holds the owner's last 300 eggs. The member who opened the payment still sees the
  // packages that those would cover, while another guest sees none.
  const { pay_params } = await topUp('last')
  const seen = async (memberId: number) => (await server.logIn(memberId).get('/stored-value/packages?brand_id=7')).list.length
  const payment = async () => (await server.logIn(MEMBER).get('/stored-value/account?brand_id=7')).latest_payment
  // The owner's eggs are for guests alone, so the manager, 6, needs none.
  expect([await seen(MEMBER), await seen(CREATOR), await seen(TEA_HOUSE_MANAGER), await payment()]).toEqual([2, 0, 3, 'open'])
  // The failed payment frees the eggs, so a top-up under a new key goes through again.
  settlePayment(server.db, pay_params.payment_no, 'failed', server.now())
  expect(await payment()).toBe('failed')
  await topUp('again')
})

it('pays back once at most when a shop closes, also what came back after its guest had left', () => {
  const { db } = server
  const paidBack = () =>
    db.all<{ amount: number }>("SELECT amount FROM refund WHERE kind = 'stored_value' AND member_id = 8 ORDER BY order_id")
  // The one refund so far, for what was left of the second payment when member 8 closed the
  // account.
  const [before] = paidBack()
  const id = db.value<number>("SELECT id FROM stored_value_entry WHERE member_id = 8 AND title = '到店付款' ORDER BY id DESC LIMIT 1")!
  // Puts the 19,194 fen back to a guest whose account is already gone, so there is something left
  // for closeShops to deal with.
  returnCharge(db, id, server.now())
  closeShops(db, OWNER, server.now())
  // The first payment had no refund yet and now gets its full 10,000 fen. The second has had one,
  // which stays as it was and gets no other beside it.
  expect(paidBack()).toEqual([{ amount: 10_000 }, before])
})
