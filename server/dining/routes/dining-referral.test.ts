import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { brandById } from '../../brands/brands'
import { STEPS, takeStep } from '../dining-desk'
import { noteFirstOrder } from '../dining-referral'
import type { Duty } from '../../staff/staff-duty'
import { erase } from '../../members/leaving'
import { openServer, type TestServer } from '../../testing'
import { DAY } from '../../time'
import { MEAL } from '@/api/codes/dining'
import {
  CREATOR,
  PLAIN_MEMBER,
  POTTERY_ANALYST,
  POTTERY_OWNER,
  TEA_HOUSE_ADMIN,
  TEA_HOUSE_ANALYST,
  TEA_HOUSE_MANAGER,
  TEA_HOUSE_OWNER,
} from '../../samples/members'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
  // Nobody has eaten anywhere yet, nor works where they eat.
  server.db.run('DELETE FROM brand_staff')
  for (const table of ['meal', 'receipt', 'combo_order', 'dish_order']) server.db.run(`UPDATE ${table} SET member_id = 0`)
})
afterAll(() => server.close())

/** Two restaurants; the second pays 20 %. Inviters and friends whom the sample world has not bound there. */
const [TEA, DUMPLINGS] = [7, 13]
const bind = (friend: number, inviter: number, merchant_id: number) =>
  server
    .logIn(friend)
    .post('/dining/referral/bind', { invite_code: `EGG${String(inviter).padStart(3, '0')}`, merchant_id, brand_id: 0, homepage_id: 0 })
const account = (member: number, merchant: number) => server.logIn(member).get(`/dining/referral/account?merchant_id=${merchant}`)
const records = async (member: number, merchant: number) =>
  (await server.logIn(member).get(`/dining/referral/records?merchant_id=${merchant}`)).list
let orders = 0
const eat = (memberId: number, merchantId: number, yuan: number) =>
  noteFirstOrder(server.db, { memberId, merchantId, fen: yuan * 100, orderNo: `T${++orders}`, source: 'receipt' }, server.now())

it('binds a friend to whoever invited first, and nobody to themselves', async () => {
  expect(await bind(TEA_HOUSE_ADMIN, 5, DUMPLINGS)).toEqual({ bound: false, changed: false })
  await expect(
    server.logIn(TEA_HOUSE_ADMIN).post('/dining/referral/bind', { invite_code: 'NOBODY', merchant_id: DUMPLINGS }),
  ).rejects.toThrow('没有找到')
  const answers = await Promise.all([
    bind(TEA_HOUSE_ADMIN, 2, DUMPLINGS),
    bind(TEA_HOUSE_ADMIN, 4, DUMPLINGS),
    bind(TEA_HOUSE_ADMIN, 2, DUMPLINGS),
  ])
  expect(answers).toEqual([
    { bound: true, changed: true },
    { bound: false, changed: false },
    { bound: true, changed: false },
  ])
  expect(await bind(CREATOR, 5, DUMPLINGS)).toEqual({ bound: false, changed: false })
  // The link without a merchant counts where nobody else invited.
  expect(await bind(TEA_HOUSE_ADMIN, 4, 0)).toEqual({ bound: true, changed: true })
  expect([(await account(POTTERY_OWNER, DUMPLINGS)).invited_count, (await account(POTTERY_OWNER, TEA)).invited_count]).toEqual([0, 1])
  expect(await bind(TEA_HOUSE_ADMIN, 2, TEA)).toEqual({ bound: false, changed: false })

  const { body } = await server.app.inject({ url: '/h5web/brand/invite?invite_code=%22%3EEGG' })
  expect(body).toContain('url=/pages/dining-referral/invite?invite_code=%22%3EEGG"')
})

it("offers it to guests, and not to the shop's own people, who never earn by it there", async () => {
  const offers = [account(PLAIN_MEMBER, TEA), account(TEA_HOUSE_OWNER, TEA), account(TEA_HOUSE_OWNER, DUMPLINGS)]
  expect((await Promise.all(offers)).map(({ enabled }) => enabled)).toEqual([true, false, true])
})

it('pays once for the first meal, which can be withdrawn a week later', async () => {
  await bind(TEA_HOUSE_ADMIN, 4, TEA)
  eat(TEA_HOUSE_ADMIN, TEA, 400)
  eat(TEA_HOUSE_ADMIN, TEA, 400)
  expect(await account(POTTERY_OWNER, TEA)).toMatchObject({ frozen: 20, available: 0, total: 20, first_order_count: 1 })
  expect(await records(POTTERY_OWNER, TEA)).toMatchObject([{ commission_amount: 20, rate: 5, status: 0, invitee_nickname: '周以安' }])
  server.pass(7 * DAY)
  expect(await account(POTTERY_OWNER, TEA)).toMatchObject({ frozen: 0, available: 20 })
  expect(await server.logIn(POTTERY_OWNER).post('/dining/referral/withdraw', { merchant_id: TEA, amount: 20 })).toMatchObject({
    withdraw_note: expect.stringContaining('没有开放'),
  })
  expect(await account(POTTERY_OWNER, TEA)).toMatchObject({ available: 20 })
  // Somebody else's account shows none of it.
  expect(await records(TEA_HOUSE_MANAGER, TEA)).toEqual([])
})

it('pays nothing for guests of old, and keeps large commissions back until somebody has looked', async () => {
  eat(TEA_HOUSE_ANALYST, DUMPLINGS, 60)
  server.pass(1000)
  await bind(TEA_HOUSE_ANALYST, 2, DUMPLINGS)
  eat(TEA_HOUSE_ANALYST, DUMPLINGS, 60)
  expect(await account(CREATOR, DUMPLINGS)).toMatchObject({ total: 0, first_order_count: 0 })

  await bind(TEA_HOUSE_ADMIN, 2, DUMPLINGS)
  eat(TEA_HOUSE_ADMIN, DUMPLINGS, 900)
  const [waiting] = await records(CREATOR, DUMPLINGS)
  expect(waiting).toMatchObject({ commission_amount: 100, cap_applied: 1, status: 4 })
  const review = (approve: number) =>
    server.app.inject({ method: 'POST', url: '/dev/review', payload: { kind: 'dining-commission', id: waiting.id, approve } })
  await review(1)
  expect(await account(CREATOR, DUMPLINGS)).toMatchObject({ frozen: 100 })
  // Its order was called off.
  await review(0)
  expect(await account(CREATOR, DUMPLINGS)).toMatchObject({ frozen: 0, total: 0 })
  expect((await review(1)).json()).toMatchObject({ code: REFUSED.notThere })
})

it('never pays more than the day allows', async () => {
  for (const friend of [4, 6, 7, 9, 11, 12]) {
    await bind(friend, 3, DUMPLINGS)
    eat(friend, DUMPLINGS, 480)
  }
  const amounts = (await records(POTTERY_ANALYST, DUMPLINGS)).map((record: { commission_amount: number }) => record.commission_amount)
  expect(amounts).toEqual([20, 96, 96, 96, 96, 96])
  // Large ones wait to be looked at, though not for ever.
  const states = async () => new Set((await records(POTTERY_ANALYST, DUMPLINGS)).map(({ status }: { status: number }) => status))
  expect(await states()).toEqual(new Set([0, 4]))
  server.pass(3 * DAY)
  expect(await states()).toEqual(new Set([0]))
})

it('counts a meal at the table once it is over, unless the guest had eaten there before the invitation', async () => {
  const duty = { brand: brandById(server.db, TEA), storeId: 0, job: { store_id: 0 } } as Duty
  const [inviter, friend, former] = [TEA_HOUSE_ADMIN, PLAIN_MEMBER, TEA_HOUSE_OWNER]
  const finish = (memberId: number, paid_at: number) => {
    const id = server.db.value<number>('SELECT id FROM meal WHERE brand_id = :TEA ORDER BY id LIMIT 1', { TEA })!
    server.db.update('meal', id, { member_id: memberId, paid_at, status: MEAL.served, final_amount: 100_00 })
    takeStep(server.db, duty, id, STEPS.complete!, '', server.now())
  }
  await bind(friend, inviter, TEA)
  await bind(former, inviter, TEA)
  finish(former, server.now() - DAY)
  expect(await records(inviter, TEA)).toEqual([])
  finish(friend, server.now() + 1)
  expect(await records(inviter, TEA)).toMatchObject([{ order_amount: 100, commission_amount: 5 }])
})

it('leaves a friend to whoever invites them next once the inviter has closed their account', async () => {
  expect(await bind(PLAIN_MEMBER, TEA_HOUSE_ADMIN, DUMPLINGS)).toMatchObject({ changed: true })
  erase(server.db, TEA_HOUSE_ADMIN, server.now())
  expect(await bind(PLAIN_MEMBER, CREATOR, DUMPLINGS)).toEqual({ bound: true, changed: true })
})
