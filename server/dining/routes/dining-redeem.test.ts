import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { book } from '../../eggs/ledger'
import { POTTERY_ADMIN, POTTERY_ANALYST, TEA_HOUSE_CLERK } from '../../samples/members'
import { DAY } from '../../time'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
  // Here all members are somebody's: the clock acts for no shop, and everybody can win.
  server.db.run('DELETE FROM sample_member')
  book(server.db, { memberId: GUEST, amount: 20_000, kind: 'task', title: '', source: 'test' }, server.now())
})
afterAll(() => server.close())

/** The tea house, whose stores are 11 and 20; the clerk works in the first. */
const [BRAND, CLERK, GUEST] = [7, TEA_HOUSE_CLERK, POTTERY_ADMIN]
const eggs = async () => (await server.logIn(GUEST).get('/user/integral/balance')).available_integral
const dishes = async () => (await server.visitor.get(`/dining/redeem/items?merchant_id=${BRAND}&limit=30`)).list
const stock = (id: number) => server.db.value<number>('SELECT stock FROM store_dish WHERE id = :id', { id })!
const verify = (code: string, action: string) =>
  server.logIn(CLERK).post('/staff/brand/verify', { brand_id: BRAND, code, action, amount: 0 })

it('gives a dish once for two quick taps, among the orders, and staff use its code up once', async () => {
  const member = server.logIn(GUEST)
  const dish = (await dishes()).find(({ store_id }: { store_id: number }) => store_id === 11)
  const [before, stockBefore] = [await eggs(), stock(dish.id)]
  const wish = { menu_item_id: dish.id, quantity: 1, points: 1, idempotency_key: 'a' }
  const [one, two] = await Promise.all([member.post('/dining/redeem/orders', wish), member.post('/dining/redeem/orders', wish)])
  expect(one).toEqual(two)
  expect([await eggs(), stock(dish.id)]).toEqual([before - dish.points, stockBefore - 1])

  const [first] = (await member.get('/orders')).list
  expect(first).toMatchObject({ id: one.order_id, status: 1, verify_code: one.verify_code, product_name: dish.name })
  expect(await member.get(`/orders/${one.order_id}`)).toMatchObject({ verify_code: one.verify_code, integral_amount: dish.points })
  await expect(server.logIn(POTTERY_ANALYST).get(`/orders/${one.order_id}`)).rejects.toMatchObject({ code: REFUSED.orderMissing })

  const scans = await Promise.allSettled([verify(one.verify_code, 'redeem_verify'), verify(one.verify_code, 'redeem_verify')])
  expect(scans.map(({ status }) => status)).toEqual(['fulfilled', 'rejected'])
  await expect(member.post(`/orders/${one.order_id}/cancel`)).rejects.toMatchObject({ code: REFUSED.notNow })
  // The shop has raised the price since the page was opened.
  const dearer = member.post('/dining/redeem/orders', { ...wish, idempotency_key: 'b', use_points: dish.points - 1 })
  await expect(dearer).rejects.toMatchObject({ code: REFUSED.priceChanged })
})

it('gives eggs and dish back when it is called off, or nobody came for a month', async () => {
  const member = server.logIn(GUEST)
  const [dish] = await dishes()
  const [before, stockBefore] = [await eggs(), stock(dish.id)]
  const order = () => server.logIn(GUEST).post('/dining/redeem/orders', { menu_item_id: dish.id, quantity: 1 })
  const { order_id, verify_code } = await order()
  await member.post(`/orders/${order_id}/cancel`)
  await expect(member.post(`/orders/${order_id}/cancel`)).rejects.toMatchObject({ code: REFUSED.notNow })
  await expect(verify(verify_code, 'redeem_verify')).rejects.toThrow()
  expect([await eggs(), stock(dish.id)]).toEqual([before, stockBefore])

  // Some of it is left for others meanwhile.
  for (let times = 0; times < 3; times++) await order()
  await expect(order()).rejects.toThrow('还有 3 份没吃')
  server.pass(31 * DAY)
  expect([await eggs(), stock(dish.id)]).toEqual([before, stockBefore])
  server.db.run('UPDATE store_dish SET stock = 0 WHERE id = :id', { id: dish.id })
  await expect(order()).rejects.toThrow('换完')
})

it('sells a set meal for its own price, and shows the code only once the money came', async () => {
  const member = server.logIn(GUEST)
  const { list } = await server.visitor.get(`/brand-combo/list?brand_id=${BRAND}`)
  const [combo, byPhone] = [list[0], list.find(({ combo_price }: { combo_price: number }) => !combo_price)]
  await expect(member.post('/brand-combo/order', { combo_id: byPhone.id })).rejects.toThrow()
  const order = await member.post('/brand-combo/order', { combo_id: combo.id, combo_price: 0.01 })
  const { pay_params } = await member.post('/brand-combo/pay', { order_id: order.id })
  expect(pay_params).toMatchObject({ amount: combo.combo_price })
  await expect(server.logIn(POTTERY_ANALYST).post('/brand-combo/pay', { order_id: order.id })).rejects.toMatchObject({
    code: REFUSED.orderMissing,
  })
  const ownCombos = async () => (await member.get('/brand-combo/orders?page=1&limit=20')).list
  expect([order.verify_code, await ownCombos()]).toEqual([undefined, []])

  const { settlePayment } = await import('../../eggs/payments')
  settlePayment(server.db, pay_params.payment_no, 'paid', server.now())
  const [paid] = await ownCombos()
  expect(paid).toMatchObject({ id: order.id, status: 1, combo_price: combo.combo_price, verify_code: expect.stringMatching(/^\d{12}$/) })
  await verify(paid.verify_code, 'combo_verify')
  expect((await member.get('/notifications/list')).list[0]).toMatchObject({ route: '/pages/dining/combo/orders?brand_id=7' })
  await expect(verify(paid.verify_code, 'combo_verify')).rejects.toThrow()
  expect((await ownCombos())[0]).toMatchObject({ status: 3 })

  const late = await member.post('/brand-combo/order', { combo_id: combo.id })
  server.pass(16 * 60_000)
  await expect(member.post('/brand-combo/pay', { order_id: late.id })).rejects.toThrow('请重新购买')
})
