import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { rememberMember } from '../../members/former-logins'
import { balanceOf } from '../../eggs/ledger'
import { CREATOR, POTTERY_ADMIN, POTTERY_ANALYST, POTTERY_OWNER, samplePhone, STUDENT, TEA_HOUSE_MANAGER } from '../../samples/members'
import { handInReport, markReviewed, ownApplication } from '../trial-applications'
import { openServer, type TestServer } from '../../testing'
import { MINUTE, timeText } from '../../time'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

const eggs = (memberId: number) => [balanceOf(server.db, memberId), balanceOf(server.db, memberId, 'frozen')]
const taken = (id: number) => server.db.value<number>('SELECT applied FROM trial WHERE id = :id', { id })!
const till = async (payment_no: string, result = 'paid') =>
  (await server.app.inject({ method: 'POST', url: '/dev/sandbox-pay', payload: { payment_no, result } })).json().data.status
const merchant = (id: number, approve: boolean, reason = '') =>
  server.app.inject({ method: 'POST', url: '/dev/review', payload: { kind: 'trial', id, approve, reason } })

const receiver = (memberId: number) => ({
  receiver_name: '阿栗',
  receiver_phone: samplePhone(memberId),
  receiver_address: `杭州市西湖区学院路 ${memberId} 号`,
})
/** Costs money and eggs, in three variants. */
const pen = (memberId: number, more: object = {}) =>
  server.logIn(memberId).post('/brand/9/trials/7/apply', { ...receiver(memberId), spec_id: 71, price: 0, ...more })

it('goes on with the application that was not paid, and pays its report once', async () => {
  const member = server.logIn(CREATOR)
  const [before] = eggs(CREATOR)
  const first = await pen(CREATOR)
  expect(first).toMatchObject({ need_pay: 1, pay_cash: 5 })
  expect(eggs(CREATOR)).toEqual([before! - 80, 80])
  expect([(await pen(CREATOR, { spec_id: 72 })).application_id, taken(7)]).toEqual([first.application_id, 10])

  // Nothing but the provider's notice pays.
  const { application_id } = first
  await expect(member.post('/brand/trials/apply/confirm', { application_id, pay_no: 'paid' })).rejects.toMatchObject({
    code: REFUSED.paymentMissing,
  })
  await expect(member.post('/trial/pay', { id: application_id, method: 'integral' })).rejects.toMatchObject({ code: REFUSED.notNow })
  const create = () => member.post('/payment/create', { order_id: application_id, order_type: 'brand_trial' })
  await till((await create()).payment_no, 'cancelled')
  expect(await member.get('/trial/progress?product_id=7')).toMatchObject({ status: 'unpaid', application_id, spec_id: 71 })
  await till((await create()).payment_no)
  await member.post('/brand/trials/apply/confirm', { application_id })
  await expect(pen(CREATOR)).rejects.toMatchObject({ code: REFUSED.notNow })
  await expect(server.logIn(POTTERY_ANALYST).get(`/orders/${application_id}`)).rejects.toMatchObject({ code: REFUSED.orderMissing })

  server.pass(2 * MINUTE)
  expect(await member.get(`/orders/${application_id}`)).toMatchObject({ express: { status: 'shipping' }, tracks: [{}] })
  expect(eggs(CREATOR)).toEqual([before! - 80, 0])
  const application = () => ownApplication(server.db, application_id, CREATOR)
  expect(() => handInReport(server.db, application(), 77, server.now())).toThrow('送到以后')
  server.pass(34 * 60 * MINUTE)
  handInReport(server.db, application(), 77, server.now())
  expect(() => handInReport(server.db, application(), 78, server.now())).toThrow()
  expect(() => markReviewed(server.db, application(), server.now())).toThrow()
  server.pass(MINUTE)
  await member.get('/trial/my/applications')
  server.pass(MINUTE)
  expect((await member.get('/trial/my/applications?status=completed')).list[0]).toMatchObject({ id: application_id, can_review: 1 })
  expect(eggs(CREATOR)).toEqual([before! - 80 + 50, 0])
})

it('gives the last place to one of two, and back when the merchant says no', async () => {
  const tries = await Promise.allSettled([3, 5].map((id) => server.logIn(id).post('/brand/5/trials/4/apply', receiver(id))))
  expect(tries.map(({ status }) => status).sort()).toEqual(['fulfilled', 'rejected'])

  const before = [...eggs(POTTERY_OWNER), taken(7)]
  const { application_id } = await pen(POTTERY_OWNER)
  const { payment_no } = await server.logIn(POTTERY_OWNER).post('/payment/create', { order_id: application_id, order_type: 'brand_trial' })
  await till(payment_no)
  await merchant(application_id, false, '名额给了第一次来的人')
  await merchant(application_id, false)
  expect([...eggs(POTTERY_OWNER), taken(7)]).toEqual(before)
  expect(server.db.all("SELECT order_id, amount FROM refund WHERE kind = 'trial'")).toEqual([{ order_id: application_id, amount: 500 }])
  await expect(pen(POTTERY_OWNER)).rejects.toMatchObject({ code: REFUSED.notNow })
})

it('is the same trial for whoever closed an account and comes back', async () => {
  const apply = (memberId: number) => server.logIn(memberId).post('/trial/apply', { ...receiver(memberId), trial_id: 8 })
  const { application_id } = await apply(STUDENT)
  await merchant(application_id, true)
  const phone = server.db.value<string>('SELECT phone FROM member WHERE id = 9')!
  rememberMember(server.db, STUDENT, server.now())
  server.db.update('member', 9, { phone: null })
  server.db.update('member', 10, { phone })
  const before = taken(8)
  await expect(apply(POTTERY_ADMIN)).rejects.toMatchObject({ code: REFUSED.notNow })
  expect(await server.logIn(POTTERY_ADMIN).get('/trial/product/detail?product_id=8')).toMatchObject({ has_applied: 1 })
  expect(taken(8)).toBe(before)
})

it('sends one parcel of a trial to each number and address, whoever asks', async () => {
  const apply = (memberId: number, more: object) =>
    server.logIn(memberId).post('/trial/apply', { ...receiver(memberId), trial_id: 3, ...more })
  const { application_id } = await apply(CREATOR, { receiver_address: '杭州市西湖区学院路 2 号 A 座' })
  const before = taken(3)
  for (const same of [
    ...['138 0000 0002', '+86 13800000002', '008613800000002', '１３８０００００００２'].map((receiver_phone) => ({ receiver_phone })),
    ...['杭州市西湖区学院路2号a座', '杭州市西湖区学院路２号Ａ座'].map((receiver_address) => ({ receiver_address })),
  ])
    await expect(apply(STUDENT, same)).rejects.toMatchObject({ code: REFUSED.notNow })
  expect(taken(3)).toBe(before)
  await merchant(application_id, false)
  await apply(STUDENT, receiver(CREATOR))
})

it('keeps a place for a quarter of an hour, and three times, before others come first', async () => {
  const before = [...eggs(TEA_HOUSE_MANAGER), taken(7)]
  for (let time = 0; time < 3; time++) {
    // From the same page, which sends the same key.
    const { application_id } = await pen(TEA_HOUSE_MANAGER, { idempotency_key: 'page' })
    const { payment_no } = await server
      .logIn(TEA_HOUSE_MANAGER)
      .post('/payment/create', { order_id: application_id, order_type: 'brand_trial' })
    server.pass(15 * MINUTE)
    expect(await server.logIn(TEA_HOUSE_MANAGER).get('/trial/progress?product_id=7')).toEqual({})
    expect(await till(payment_no)).toBe('refunded')
  }
  await expect(pen(TEA_HOUSE_MANAGER)).rejects.toMatchObject({ code: REFUSED.notNow })
  const { can_apply_from } = await server.logIn(TEA_HOUSE_MANAGER).get('/trial/product/detail?product_id=7')
  const lapsed = (await server.logIn(TEA_HOUSE_MANAGER).get('/trial/my/applications?status=rejected')).list.filter(
    ({ good_id }: { good_id: number }) => good_id === 7,
  )
  expect(lapsed).toMatchObject([{ progress: 'ended', can_apply: 0 }])
  // Ten times as long as it was held, from the end of the first time.
  const until = timeText(server.now() + (10 * 3 - 2) * 15 * MINUTE)
  expect([lapsed[0].can_apply_from, can_apply_from]).toEqual([until, until])
  expect(server.db.all("SELECT id FROM notification WHERE member_id = 6 AND title = '试用申请已结束'")).toHaveLength(3)
  expect([...eggs(TEA_HOUSE_MANAGER), taken(7)]).toEqual(before)
})

it('takes eggs for the money of a platform trial, or the money', async () => {
  const [member, [before]] = [server.logIn(POTTERY_ANALYST), eggs(POTTERY_ANALYST)]
  expect(await member.get('/trial/my/order-detail?id=9&spec_id=91')).toMatchObject({ id: 9, amount: 9.9, integral: 100 })
  const wish = { id: 9, spec_id: 91, method: 'wechat' }
  await expect(member.post('/trial/pay', { ...wish, spec_id: 0 })).rejects.toMatchObject({ code: REFUSED.choiceMissing })
  const { application_id, pay_params } = await member.post('/trial/pay', wish)
  expect(await member.get('/trial/my/order-detail?id=9')).toMatchObject({
    id: application_id,
    progress: 'unpaid',
    product: { spec: '湖蓝' },
  })
  for (let time = 0; time < 2; time++)
    expect(await member.post('/trial/pay', { id: application_id, method: 'integral' })).toEqual({ application_id, paid: true })
  expect(eggs(POTTERY_ANALYST)).toEqual([before! - 1090, 1090])
  expect(await till(pay_params.payment_no)).toBe('refunded')
  await merchant(application_id, false)
  expect(eggs(POTTERY_ANALYST)).toEqual([before, 0])
})

it.each([7, 9])('leaves what a shop gives to try to its guests, not to member %i who works there', async (memberId) => {
  const member = server.logIn(memberId)
  server.db.run('UPDATE trial SET applied = 0 WHERE id = 5')
  expect(await member.get('/trial/product/detail?product_id=5')).toMatchObject({ is_available: 0 })
  await expect(member.post('/brand/7/trials/5/apply', receiver(memberId))).rejects.toThrow('留给客人')
})
