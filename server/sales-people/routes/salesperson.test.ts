import { REFUSED } from '@/api/codes'
import type { SalespersonQrCode } from '@/api/modules/salesperson'
import { afterEach, beforeEach, expect, it } from 'vitest'
import { bookCommission } from '../../creators/commission'
import { DISTRIBUTION_REFUSED } from '@/api/codes/distribution'
import { ORDER } from '@/api/codes/order'
import { addMember } from '../../members/members'
import { POTTERY_MANAGER, STUDENT, TEA_HOUSE_ANALYST } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'
import { DAY, HOUR } from '../../time'

let server: TestServer
beforeEach(async () => void (server = await openServer()))
afterEach(() => server.close())

const join = (phone: string, inviteCode = '') => addMember(server.db, { phone }, { inviteCode }, server.now()).id
const codeOf = async (seller: number) => (await server.logIn(seller).get('/salesperson/qrcode')) as Required<SalespersonQrCode>

/** Something that is used up in a store, paid for in money alone. */
async function buy(memberId: number, quantity = 2) {
  const buyer = server.logIn(memberId)
  const { order_id } = await buyer.post('/exchanges/orders', { product_id: 4, quantity, payment_mode: 'full_cash' })
  const { payment_no } = await buyer.post('/payment/create', { order_id, payment_mode: 'full_cash' })
  await server.app.inject({ method: 'POST', url: '/dev/sandbox-pay', payload: { payment_no, result: 'paid' } })
  const goods = server.db.value<number>('SELECT cash - shipping FROM purchase WHERE id = :order_id', { order_id })!
  return { order_id: order_id as number, part: (percent: number) => Math.floor((goods * percent) / 100) / 100 }
}
const typesOf = async (seller: number, since: number) =>
  (await server.logIn(seller).get('/salesperson/commission')).list
    .slice(0, since)
    .map(({ type_desc, commission_amount }: Record<string, unknown>) => [type_desc, commission_amount])

it('binds whoever scans to the first salesperson, and counts each scan, but that of a guest who joins once', async () => {
  const [ownCode, other] = [await codeOf(STUDENT), await codeOf(POTTERY_MANAGER)]
  const scan = (caller = server.visitor, key = ownCode.qr_code_key) => caller.post('/salesperson/scan', { key })
  await scan()
  await scan()
  expect(await codeOf(STUDENT)).toMatchObject({ scan_count: ownCode.scan_count + 1, unique_user_count: ownCode.unique_user_count })
  const friend = join('13911110001')
  await scan(server.logIn(friend))
  await scan(server.logIn(friend), other.qr_code_key)
  expect(await codeOf(STUDENT)).toMatchObject({ scan_count: ownCode.scan_count + 1, unique_user_count: ownCode.unique_user_count + 1 })
  await scan(server.logIn(friend))
  expect(await codeOf(STUDENT)).toMatchObject({ scan_count: ownCode.scan_count + 2, unique_user_count: ownCode.unique_user_count + 1 })
  await scan(server.logIn(STUDENT))
  await scan(server.visitor, 'nobody')
  const customers = (seller: number) => server.logIn(seller).get('/salesperson/customers?keyword=13911110001')
  expect((await customers(STUDENT)).list).toMatchObject([{ id: friend, phone: '139****0001', status: 'new', has_ordered: false }])
  expect((await customers(POTTERY_MANAGER)).list).toEqual([])
  expect(server.db.has('SELECT 1 FROM sales_customer WHERE member_id = 9')).toBe(false)
  // Whose salesperson has left the store is free for the next one.
  server.db.run('DELETE FROM brand_staff WHERE member_id = 9')
  await scan(server.logIn(friend), other.qr_code_key)
  expect((await customers(POTTERY_MANAGER)).list).toMatchObject([{ id: friend }])
})

it('pays for orders of customers, more for the first one, and for whom they bring', async () => {
  const customer = join('13911110002')
  await server.logIn(customer).post('/salesperson/scan', { key: (await codeOf(POTTERY_MANAGER)).qr_code_key })
  const first = await buy(customer, 10)
  expect(await typesOf(POTTERY_MANAGER, 9)).toEqual([
    ['新客奖励', first.part(2)],
    ['订单提成', first.part(3)],
  ])
  await buy(customer)
  const invited = join('13911110003', server.db.value<string>('SELECT invite_code FROM member WHERE id = :customer', { customer }))
  await buy(invited)
  await buy(invited)
  expect((await typesOf(POTTERY_MANAGER, 9)).map(([name]: string[]) => name).sort()).toEqual(
    ['新客奖励', '订单提成', '订单提成', '邀请奖励'].sort(),
  )
  const home = await server.logIn(POTTERY_MANAGER).get('/salesperson/home')
  expect(home).toMatchObject({ rank: 1, today: { new_customers: 1, new_orders: 3 }, total: { settled: 0, pending: home.total.commission } })

  server.db.run('DELETE FROM brand_staff WHERE member_id = 11')
  await buy(customer)
  expect(server.db.value("SELECT COUNT(*) FROM order_share WHERE member_id = 11 AND programme = 'sales'")).toBe(4)
  await expect(server.logIn(POTTERY_MANAGER).get('/salesperson/home')).rejects.toMatchObject({ code: DISTRIBUTION_REFUSED.notSalesperson })
})

it('pays more for all of a first order, also where it holds several things', async () => {
  const customer = join('13911110004')
  const buyer = server.logIn(customer)
  await buyer.post('/salesperson/scan', { key: (await codeOf(POTTERY_MANAGER)).qr_code_key })
  const { order_id } = await buyer.post('/exchanges/brand-orders/batch', {
    items: [102, 101].map((product_id) => ({ product_id, sku_key: product_id === 101 ? '101-1' : '' })),
    payment_mode: 'full_cash',
    receiver_name: '阿青',
    receiver_phone: '13911110004',
    receiver_address: '杭州市拱墅区桥弄街 1 号',
  })
  const { payment_no } = await buyer.post('/payment/create', { order_id, order_type: 'merchant' })
  await server.app.inject({ method: 'POST', url: '/dev/sandbox-pay', payload: { payment_no, result: 'paid' } })
  expect((await typesOf(POTTERY_MANAGER, 9)).map(([name]: string[]) => name).sort()).toEqual([
    '新客奖励',
    '新客奖励',
    '订单提成',
    '订单提成',
  ])
})

it('lets out what customers have brought for good, once and to somebody known', async () => {
  const seller = server.logIn(STUDENT)
  const summary = () => seller.get('/salesperson/commission-summary')
  const before = await summary()
  const { order_id, part } = await buy(TEA_HOUSE_ANALYST, 10)
  const bought = await summary()
  expect(bought.available_balance).toBe(before.available_balance)
  expect(bought.pending_commission).toBeCloseTo(before.pending_commission + part(3))
  server.db.update('purchase', order_id, { status: ORDER.completed, changed_at: server.now() })
  server.pass(HOUR)
  const { available_balance: available } = await summary()
  expect(available).toBeGreaterThanOrEqual(before.available_balance + part(3))
  // What else is in the book leaves elsewhere.
  bookCommission(server.db, STUDENT, { event: 'test', fen: 100_00, title: '测试' }, server.now() - DAY)
  expect((await summary()).available_balance).toBe(available)

  const take = (amount: number, idempotency_key = '') => seller.post('/salesperson/withdraw', { amount, idempotency_key })
  await expect(take(10)).rejects.toMatchObject({ code: REFUSED.applicationState })
  server.db.update('member', 9, { verified: 2 })
  for (const amount of [9.99, 10.001, available + 0.01]) await expect(take(amount)).rejects.toMatchObject({ code: expect.any(Number) })
  expect(await take(10, 'a')).toEqual(await take(10, 'a'))
  const { list } = await seller.get('/salesperson/commission?type=withdraw')
  expect(list).toMatchObject([{ commission_amount: -10, status: 'processing' }])
  expect((await summary()).available_balance).toBeCloseTo(available - 10)
})
