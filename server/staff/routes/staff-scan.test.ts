import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { COUPON_REFUSED } from '@/api/codes/coupon'
import {
  CREATOR,
  PLAIN_MEMBER,
  POTTERY_ANALYST,
  POTTERY_CLERK,
  POTTERY_OWNER,
  TEA_HOUSE_ADMIN,
  TEA_HOUSE_ANALYST,
  TEA_HOUSE_CLERK,
  TEA_HOUSE_MANAGER,
  TEA_HOUSE_OWNER,
} from '../../samples/members'
import type { Brand } from '../../brands/brands'
import { balanceOf, book } from '../../eggs/ledger'
import { charge, returnCharge } from '../../memberships/stored-value'
import { openServer, type TestServer } from '../../testing'
import { DAY } from '../../time'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

/** The tea house: its two stores are 11 and 20. */
const [OWNER, MANAGER, ANALYST, CLERK, GUEST, POTTER] = [
  TEA_HOUSE_OWNER,
  TEA_HOUSE_MANAGER,
  TEA_HOUSE_ANALYST,
  TEA_HOUSE_CLERK,
  CREATOR,
  POTTERY_OWNER,
]
const BRAND = 7

const eggs = async (memberId: number) => (await server.logIn(memberId).get('/integral/account')).available_integral
const money = async () => (await server.logIn(GUEST).get(`/stored-value/account?brand_id=${BRAND}`)).available_amount
const code = (at: Record<string, unknown> = {}) => {
  const made = String(server.db.value<number>('SELECT MAX(id) + 910000000000 AS id FROM purchase')!)
  const rest = server.db.one<Record<string, string | number>>('SELECT * FROM purchase WHERE id = 5')!
  const id = server.db.insert('purchase', {
    ...rest,
    id: null,
    brand_id: BRAND,
    store_id: 0,
    member_id: GUEST,
    payer_id: GUEST,
    status: 1,
    used_at: null,
    code: made,
    order_no: made,
    ...at,
  })
  return { id, code: made }
}
const verify = (memberId: number, body: object) =>
  server.logIn(memberId).post('/staff/brand/verify', { brand_id: BRAND, action: 'redeem_verify', amount: 0, ...body })
async function pass() {
  const member = server.logIn(GUEST)
  await member.post('/brand/membership/join', { brand_id: BRAND }).catch(() => undefined)
  const { issuePass } = await import('../../memberships/brand-passes')
  return issuePass(server.db, BRAND, GUEST, server.now()).qr
}

it('knows everybody who works for a brand, and tells a code to its own people alone', async () => {
  const me = (id: number) => server.logIn(id).get(`/staff/brand/me?brand_id=${BRAND}`)
  expect(await me(OWNER)).toMatchObject({ is_staff: true, role: 'owner', permissions: ['*'], store_id: 0 })
  expect(await me(CLERK)).toMatchObject({ role: 'staff', store_id: 11, brand_name: '一盏茶社', staff: { brand_id: BRAND } })
  expect(await me(POTTER)).toMatchObject({ is_staff: false, permissions: [] })
  expect(await server.logIn(POTTER).get('/staff/brand/me')).toMatchObject({ is_staff: true, brand_id: 4 })

  const [anywhere, elsewhere] = [code().code, code({ store_id: 20 }).code]
  const resolve = (id: number, code: string) => server.logIn(id).post('/staff/brand/scan-resolve', { code })
  // Typed in groups, as it is printed.
  expect(await resolve(CLERK, anywhere.replace(/\d{4}/g, '$& '))).toMatchObject({
    type: 'redeem',
    status: 'available',
    actions: ['redeem_verify'],
    brand_id: BRAND,
  })
  expect(await resolve(OWNER, elsewhere)).toMatchObject({ type: 'redeem' })
  expect(await resolve(CLERK, elsewhere)).toEqual(await resolve(CLERK, '404'))
  expect(await resolve(POTTER, anywhere)).toMatchObject({ type: 'unknown' })
  for (const id of [ANALYST, GUEST]) await expect(resolve(id, anywhere)).rejects.toMatchObject({ code: REFUSED.barred })

  await expect(verify(ANALYST, { code: anywhere })).rejects.toMatchObject({ code: REFUSED.notAllowed })
  await expect(verify(POTTER, { code: anywhere })).rejects.toMatchObject({ code: REFUSED.notAllowed })
  await expect(verify(POTTER, { code: anywhere, brand_id: 4 })).rejects.toMatchObject({ code: REFUSED.notThere })
  await expect(verify(CLERK, { code: elsewhere })).rejects.toMatchObject({ code: REFUSED.notThere })
})

it('uses a voucher up once, whoever does it, and no order can be called off then', async () => {
  const before = await eggs(GUEST)
  const first = code()
  const [one, two] = await Promise.allSettled([verify(CLERK, first), verify(MANAGER, first)])
  expect([one.status, two.status]).toEqual(['fulfilled', 'rejected'])
  expect((await server.logIn(GUEST).get('/notifications/list?page=1')).list).toContainEqual(
    expect.objectContaining({ title: '店员核销了你的码' }),
  )
  await expect(server.logIn(GUEST).post('/coupons/verify', { code: first.code })).rejects.toMatchObject({ code: COUPON_REFUSED.codeOver })
  await expect(server.logIn(GUEST).post(`/orders/${first.id}/cancel`)).rejects.toMatchObject({ code: REFUSED.notNow })
  // With the week's task to exchange something, the third of the day.
  expect(await eggs(GUEST)).toBe(before + 10 + 30 + 15)

  // At home it brings nothing, and staff can't use it again.
  const second = code()
  expect(await server.logIn(GUEST).post('/coupons/verify', { code: second.code })).toMatchObject({ points: 0 })
  await expect(verify(CLERK, second)).rejects.toMatchObject({ code: COUPON_REFUSED.codeOver })
  // With the week's task to exchange something, the third of the day.
  expect(await eggs(GUEST)).toBe(before + 10 + 30 + 15)
})

it('takes a coupon only when no order holds it, and lets nobody try one number after the other', async () => {
  const [member, code, brand_id] = [server.logIn(PLAIN_MEMBER), '53001286', BRAND]
  const read = (code: string) => server.logIn(TEA_HOUSE_ADMIN).post('/staff/brand/scan-resolve', { code, brand_id })
  const { order_id } = await member.post('/exchanges/brand-orders', { product_id: 113, coupon_id: 1 })
  expect(await read(code)).toMatchObject({ status: 'blocked', message: '这张券在待付款的订单里，取消那一单就能用' })
  await member.post(`/orders/${order_id}/cancel`)
  expect(await read(code)).toMatchObject({ status: 'available' })

  for (let i = 0; i < 50; i++) await read(`${i}`)
  await expect(read(code)).rejects.toMatchObject({ code: REFUSED.overLimit })
  await expect(verify(TEA_HOUSE_ADMIN, { code, action: 'coupon_verify' })).rejects.toMatchObject({ code: REFUSED.overLimit })
})

it('charges once for one wish, never more than there is, and pays the eggs from the owner', async () => {
  const charge = (code: string, amount: number, idempotency_key: string, by = CLERK) =>
    verify(by, { code, amount, idempotency_key, action: 'stored_value_consume' })
  const read = (code: string, by = CLERK) => server.logIn(by).post('/staff/brand/scan-resolve', { code, brand_id: BRAND })
  const [had, theirs, owners] = [await money(), await eggs(GUEST), await eggs(OWNER)]
  const qr = await pass()
  expect(await read(qr)).toMatchObject({ type: 'member_pass', balance: had, actions: ['stored_value_consume', 'stored_value_topup'] })
  const answer = await charge(qr, 60.5, 'a')
  expect(answer).toMatchObject({ points: 60 })
  // Its answer got lost, or a colleague read the same phone.
  expect(await charge(qr, 60.5, 'a')).toEqual(answer)
  await expect(charge(qr, 60.5, 'b')).rejects.toMatchObject({ code: COUPON_REFUSED.codeOver })
  expect([await money(), await eggs(GUEST), await eggs(OWNER)]).toEqual([had - 60.5, theirs + 60, owners - 60])
  const [heard] = (await server.logIn(GUEST).get('/notifications/list')).list
  expect(heard).toMatchObject({ title: '到店付款 ¥60.50', content: `一盏茶社的储值还有 ¥${(had - 60.5).toFixed(2)}，送你 60 枚金蛋。` })

  const next = await pass()
  // Whoever saw no answer sees at the next code what was charged.
  expect(await read(next)).toMatchObject({ last_charge: { amount: 60.5 } })
  for (const amount of [0, -1, 1.234, 1e6]) await expect(charge(next, amount, `${amount}`)).rejects.toThrow()
  await expect(charge(next, 1, 'c', POTTER)).rejects.toMatchObject({ code: REFUSED.notAllowed })
  // Read in time, it serves that person for five minutes.
  await read(next)
  server.pass(4 * 60_000)
  await expect(charge(next, 1, 'd', MANAGER)).rejects.toMatchObject({ code: COUPON_REFUSED.codeOver })
  await charge(next, 1, 'e')
  const late = await pass()
  server.pass(3 * 60_000)
  expect(await read(late)).toMatchObject({ status: 'expired', actions: [] })
})

it('tops up once with the codes of one page, which then still pay, and nobody for oneself', async () => {
  const { issuePass } = await import('../../memberships/brand-passes')
  const { qr, bars } = issuePass(server.db, BRAND, GUEST, server.now())
  const { packages } = await server.logIn(CLERK).get(`/staff/brand/stored-value/packages?brand_id=${BRAND}`)
  const before = await money()
  const topUp = (idempotency_key: string, by = CLERK, code = qr) =>
    server.logIn(by).post('/staff/brand/stored-value/topup', { code, brand_id: BRAND, package_id: packages[0].id, idempotency_key })
  expect(await topUp('t')).toEqual(await topUp('t'))
  await expect(topUp('u', MANAGER, bars)).rejects.toMatchObject({
    code: COUPON_REFUSED.codeOver,
    message: '这个会员码已经充过值了，要再充请会员刷新',
  })
  const all = before + packages[0].principal_amount + packages[0].bonus_amount
  const seen = await server.logIn(CLERK).post('/staff/brand/scan-resolve', { code: qr, brand_id: BRAND })
  expect(seen).toMatchObject({ balance: all, actions: ['stored_value_consume'] })
  await verify(CLERK, { code: qr, amount: 1, action: 'stored_value_consume' })
  expect(await money()).toBe(all - 1)
  const ownCode = issuePass(server.db, BRAND, CLERK, server.now()).qr
  await expect(
    server.logIn(CLERK).post('/staff/brand/stored-value/topup', { code: ownCode, brand_id: BRAND, package_id: packages[0].id }),
  ).rejects.toMatchObject({ code: REFUSED.badEntry })
})

it('counts the eggs of charges into what a clerk may give in a day: the guest pays, and the owner hears of it', async () => {
  const rest = server.db.one<Record<string, string | number>>('SELECT * FROM staff_act ORDER BY id DESC')!
  const many = {
    id: null,
    staff_id: MANAGER,
    member_id: POTTERY_ANALYST,
    action_type: 'stored_value_consume',
    points: 4990,
    created_at: server.now(),
  }
  // What was given the day before makes no room for more when it comes back.
  const brand = server.db.one<Brand>('SELECT * FROM brand WHERE id = 7')!
  const yesterday = charge(server.db, { brand, storeId: 11, staffId: MANAGER, memberId: GUEST }, 2000, server.now() - DAY)
  returnCharge(server.db, yesterday.id, server.now())
  // Nor does what the guest has spent by then, until it is paid back; equal bills of one charge count once each.
  const counter = { brand, storeId: 11, staffId: MANAGER, memberId: GUEST }
  const today = [200, 200].map((amount) => charge(server.db, counter, amount, server.now()))
  const spent = { memberId: GUEST, amount: -balanceOf(server.db, GUEST), kind: 'exchange', title: '', source: 'spent' } as const
  book(server.db, spent, server.now())
  for (const { id } of today) returnCharge(server.db, id, server.now())
  server.db.insert('staff_act', { ...rest, ...many })
  expect(await verify(MANAGER, { code: await pass(), amount: 30, action: 'stored_value_consume' })).toMatchObject({ points: 6 })
  const notice = server.db.value<string>('SELECT content FROM notification WHERE member_id = 7 ORDER BY id DESC')
  expect(notice).toMatch(/138\*\*\*\*0002 扣款，少送了 24 枚金蛋。$/)
})

it('counts a guest who scans a staff code once for each visit, as new the first time, and nobody from the shop', async () => {
  const clerk = server.logIn(CLERK)
  const figures = async () => (await clerk.get('/staff/my-performance')).daily
  const { qrcode } = await clerk.get('/staff/my-qrcode')
  const before = await figures()
  const [newcomer, colleague] = [server.logIn(POTTERY_CLERK), server.logIn(MANAGER)]
  // Whoever has paid there is no newcomer.
  server.db.run('DELETE FROM meal WHERE member_id = 12')
  const visit = (member: typeof clerk, request_id: string, place = {}) =>
    member.post('/staff/reception', { scan_key: qrcode.qr_code_key, request_id, ...place })
  const here = { lat: 30.3222, lng: 120.1391 }
  expect(await visit(newcomer, 'a', here)).toEqual({ lbs_ok: 1, merchant_id: BRAND, brand_id: BRAND, homepage_id: BRAND })
  await visit(newcomer, 'a', here)
  expect(await figures()).toMatchObject({ new_customers: before.new_customers + 1, old_customers: before.old_customers })
  expect(await visit(colleague, 'b', { lat: 1, lng: 1 })).toMatchObject({ lbs_ok: 0 })
  expect(await newcomer.post('/staff/reception', { staff_id: qrcode.scene.slice(1), request_id: 'c' })).not.toHaveProperty('lbs_ok')
  expect(server.db.all("SELECT 1 FROM staff_act WHERE action_type = 'reception' AND member_id IN (6, 12)")).toHaveLength(2)
  await expect(newcomer.post('/staff/reception', { scan_key: '0'.repeat(32), request_id: 'd' })).rejects.toMatchObject({
    code: REFUSED.notAllowed,
  })
})

it('shows the log and the money of the counter to those who may, of their own store', async () => {
  const today = await server.logIn(CLERK).get(`/staff/brand/logs?brand_id=${BRAND}&action_type=stored_value_consume`)
  expect(today.list[0]).toMatchObject({ action_type: 'stored_value_consume', store_id: 11, guest: expect.stringContaining('138****0002') })
  expect(today.summary.total).toBe(today.list.length)
  const seen = await server.logIn(ANALYST).get(`/staff/brand/logs?brand_id=${BRAND}`)
  expect(seen.list[0]).toMatchObject({ guest: '' })
  const money = await server.logIn(MANAGER).get(`/staff/brand/stored-value/reconcile?brand_id=${BRAND}&date_from=2026-04-25`)
  expect(money).toMatchObject({ reconcile: { matched: true, diff: 0 }, trend: { length: 7 } })
  await expect(server.logIn(CLERK).get(`/staff/brand/stored-value/reconcile?brand_id=${BRAND}`)).rejects.toMatchObject({
    code: REFUSED.notAllowed,
  })
  await expect(server.logIn(GUEST).get('/staff/my-qrcode')).rejects.toMatchObject({ code: REFUSED.notAllowed })
})

it('lets nobody top up colleagues or one guest without end, and tells the owner of each, also without eggs', async () => {
  const { issuePass } = await import('../../memberships/brand-passes')
  const notices = () =>
    server.db.all<{ content: string }>("SELECT content FROM notification WHERE member_id = 7 AND content LIKE '%给同事%'")
  const topUp = (guest = MANAGER) => {
    server.pass(60_000)
    const code = issuePass(server.db, BRAND, guest, server.now()).qr
    return server.logIn(CLERK).post('/staff/brand/stored-value/topup', { code, brand_id: BRAND, package_id: 71 })
  }
  await topUp()
  await expect(topUp()).rejects.toMatchObject({ code: REFUSED.overLimit })
  expect(notices()).toEqual([{ content: expect.stringMatching(/138\*\*\*\*0006 充了 ¥300。$/) }])
  // Nor a little each day.
  for (let day = 1; day < 10; day++) {
    server.pass(86_400_000)
    await topUp()
  }
  server.pass(86_400_000)
  await expect(topUp()).rejects.toMatchObject({ message: '你近 30 天给同事充的储值到上限了，请老板来充' })

  server.db.update('stored_value_package', 71, { amount: 150_000, eggs: 0 })
  await topUp(POTTERY_ANALYST)
  await expect(topUp(POTTERY_ANALYST)).rejects.toMatchObject({ message: '你今天给这位会员充的储值到上限了，请同事或老板来充' })
  await topUp(GUEST)
})
