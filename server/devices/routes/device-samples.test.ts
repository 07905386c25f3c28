import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { SERVICE, SERVICE_REASON } from '@/api/codes/after-sales'
import { CREATOR, POTTERY_ANALYST, POTTERY_OWNER, STUDENT, TEA_HOUSE_ADMIN } from '../../samples/members'
import { DAY, HOUR, timeText } from '../../time'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

type Member = ReturnType<TestServer['logIn']>
const [COFFEE, TANGYUAN, SOAP, DRIP, TEA, INK, SEEDS] = [27, 28, 31, 32, 33, 34, 35]
const claim = (member: Member, product_id: number, device_id = 7, more = {}) =>
  member.post('/devices/orders', { device_id, product_id, quantity: 1, ...more })
const orderOf = async (member: Member, id: number) => (await member.get(`/devices/orders/${id}`)).order
const eggsOf = async (member: Member) => (await member.get('/integral/account')).available_integral

it('gives a free sample once to each member, one piece, also when asked twice at once', async () => {
  const [first, second] = [server.logIn(CREATOR), server.logIn(POTTERY_ANALYST)]
  const claims = await Promise.allSettled([claim(first, SOAP), claim(first, SOAP)])
  expect(claims.map(({ status }) => status).sort()).toEqual(['fulfilled', 'rejected'])
  await expect(first.post('/device-orders', { device_id: 7, goods_id: SOAP, quantity: 1 })).rejects.toMatchObject({ code: REFUSED.notNow })
  await expect(claim(second, SOAP, 7, { quantity: 2 })).rejects.toMatchObject({ code: REFUSED.notNow })
  const piecesLeft = [first, second].map(async (member) => (await member.get(`/devices/7/products/${SOAP}`)).product.limit_left)
  expect(await Promise.all(piecesLeft)).toEqual([0, 1])
  // One piece is left, and two want it.
  const last = await Promise.allSettled([claim(first, SEEDS), claim(second, SEEDS)])
  expect(last.map(({ status }) => status).sort()).toEqual(['fulfilled', 'rejected'])
})

it('gives no second free sample to an account whose parcels go to the same number', async () => {
  server.db.run('UPDATE address SET phone = (SELECT phone FROM address WHERE member_id = :first) WHERE member_id = :second', {
    first: CREATOR,
    second: STUDENT,
  })
  await expect(claim(server.logIn(STUDENT), SOAP)).rejects.toMatchObject({ code: REFUSED.notNow })
})

it('offers a sample at the nearest machine that has it', async () => {
  const machines = async (where = '') => {
    const { list } = await server.visitor.get(`/trials/hot-products?type=device&limit=50${where}`)
    return (list as { id: number; device_id: number }[]).filter(({ id }) => id === TEA).map(({ device_id }) => device_id)
  }
  const holding = server.db.all<{ device_id: number }>(`SELECT device_id FROM device_stock WHERE product_id = ${TEA} AND stock > 0`)
  expect(holding.length).toBeGreaterThan(1)
  for (const { device_id } of holding) {
    const { latitude, longitude } = server.db.one<{ latitude: number; longitude: number }>(`SELECT * FROM device WHERE id = ${device_id}`)!
    expect(await machines(`&lat=${latitude}&lng=${longitude}`)).toEqual([device_id])
  }
  expect(await machines()).toHaveLength(1)
})

it('answers a repeated call with the same order, and shows the code once it is paid', async () => {
  const member = server.logIn(POTTERY_OWNER)
  const [one, again] = await Promise.all([1, 2].map(() => claim(member, TEA, 8, { idempotency_key: 'tea' })))
  expect([one, again.order_id]).toEqual([{ order_id: one.order_id, need_pay: true, money: 0.01 }, one.order_id])
  const path = `/devices/orders/${one.order_id}`
  expect(await orderOf(member, one.order_id)).toMatchObject({ pay_status: 0, pick_up_code: '', claim_status: 0 })
  for (const word of ['pay-result', 'confirm']) await expect(member.post(`${path}/${word}`)).rejects.toThrow()
  await expect(server.logIn(CREATOR).get(path)).rejects.toMatchObject({ code: REFUSED.orderMissing })

  const { payment_no } = await member.post('/payment/create', { order_id: one.order_id, order_type: 'device' })
  await server.app.inject(server.signed('POST', '/dev/sandbox-pay', { payment_no, result: 'paid' }))
  await member.post(`${path}/pay-result`)
  expect(await orderOf(member, one.order_id)).toMatchObject({ pay_status: 2, pick_up_code: expect.stringMatching(/^\d{12}$/) })
  await member.post(`${path}/confirm`)
  await expect(member.post(`${path}/confirm`)).rejects.toMatchObject({ code: REFUSED.notNow })
  await expect(member.post(`${path}/cancel`)).rejects.toMatchObject({ code: REFUSED.notNow })
  expect(await orderOf(member, one.order_id)).toMatchObject({ claim_status: 1, pick_up_code: '' })
})

it('keeps a sample for a day, then gives all back, and may be asked for again', async () => {
  const member = server.logIn(TEA_HOUSE_ADMIN)
  const before = await eggsOf(member)
  const [paid, free] = [await claim(member, DRIP), await claim(member, SOAP)]
  expect([paid.need_pay, await eggsOf(member)]).toEqual([false, before - 30])
  server.pass(DAY + HOUR)
  const late = server.logIn(TEA_HOUSE_ADMIN)
  expect([(await orderOf(late, paid.order_id)).claim_status, await eggsOf(late)]).toEqual([2, before])
  await expect(late.post(`/devices/orders/${free.order_id}/confirm`)).rejects.toMatchObject({ code: REFUSED.notNow })
  const { order_id } = await claim(late, SOAP)
  await late.post(`/devices/orders/${order_id}/cancel`)
  expect((await orderOf(late, order_id)).claim_status).toBe(3)
})

it('keeps a sample that replaces a broken one for a day, too', async () => {
  const first = server.logIn(POTTERY_ANALYST)
  const { order_id } = await claim(first, DRIP)
  await first.post(`/devices/orders/${order_id}/confirm`)
  await first.post('/after-sales/apply', { order_id, service_type: SERVICE.exchange, reason_type: SERVICE_REASON.damaged })
  server.pass(HOUR)
  await first.get('/integral/account')
  server.pass(DAY + HOUR)
  const member = server.logIn(POTTERY_ANALYST)
  const { pick_up_code, pickup_expired_at } = await orderOf(member, order_id)
  expect([pick_up_code, pickup_expired_at]).toEqual([expect.stringMatching(/^\d{12}$/), timeText(server.now() + DAY)])
})

it('counts a sample as no exchange, and keeps it out of the mall', async () => {
  const member = server.logIn(await newcomer())
  const { order_id } = await claim(member, SOAP, 1)
  await member.post(`/devices/orders/${order_id}/confirm`)
  expect(server.db.all('SELECT 1 FROM growth_log WHERE source = :source', { source: `order:${order_id}` })).toEqual([])
  expect((await member.get('/exchanges/products/11')).availability.available).toBe(true)
  const { list } = await member.get('/exchanges/products?per_page=100')
  expect(list.some(({ id }: { id: number }) => id === SOAP)).toBe(false)
})

async function newcomer(): Promise<number> {
  server.db.run('DELETE FROM purchase WHERE payer_id = 12')
  return server.db.value<number>(
    'SELECT id FROM member WHERE id NOT IN (SELECT payer_id FROM purchase) AND disabled_at IS NULL ORDER BY id DESC',
  )!
}

it('finds machines around a place, the nearest first, and tells what they hold', async () => {
  const near = (radius: number) => server.visitor.get(`/trial/devices/nearby?lat=22.5&lng=113.9&radius=${radius}&limit=100`)
  expect((await near(5000)).list.map(({ id }: { id: number }) => id)).toEqual([7, 8, 9])
  const { list } = await near(0)
  expect([list.length, list[0], list[2].is_online]).toMatchObject([
    9,
    { distance_formatted: '1.4 公里', product_count: 5, is_online: 1 },
    0,
  ])
  expect((await server.visitor.get('/devices/7/products')).products).toHaveLength(7)
  expect((await server.visitor.get(`/devices/7/products/${SOAP}`)).product).toMatchObject({
    name: expect.any(String),
    is_sample: 1,
    money: 0,
  })
})

it('stands among all that a member tries', async () => {
  const member = server.logIn(TEA_HOUSE_ADMIN)
  const { order_id } = await claim(member, DRIP, 8)
  const { list } = await member.get('/trial/my/applications?per_page=50')
  expect(list.find(({ type }: { type: string }) => type === 'device')).toMatchObject({ id: order_id, status: 1, integral: 30 })
})

it('leads from what a member tries to the whole order, where a machine sold more than the sample', async () => {
  const member = server.logIn(POTTERY_OWNER)
  const order = async (...ids: number[]) => {
    const items = ids.map((goods_id) => ({ goods_id, quantity: 1 }))
    return (await member.post('/device-orders', { device_id: 2, items })).order_id as number
  }
  const [mixed, eggsAlone] = [await order(INK, COFFEE), await order(DRIP)]
  const { order_id: claimed } = await claim(member, INK, 2)
  const { list } = await member.get('/trial/my/applications?status=pending')
  const routeOf = (orderId: number) => list.find(({ id }: { id: number }) => id === orderId).route
  const shopPage = '/pages/trade/popup-store/pickup?orderId='
  expect([mixed, eggsAlone, claimed].map(routeOf)).toEqual([shopPage + mixed, shopPage + eggsAlone, undefined])
})

it('calls off a sample alone from its own page, where the machine keeps other things too', async () => {
  const member = server.logIn(POTTERY_ANALYST)
  const before = await eggsOf(member)
  const items = [DRIP, TANGYUAN].map((goods_id) => ({ goods_id, quantity: 1 }))
  const { order_id } = await member.post('/device-orders', { device_id: 2, items })
  const pickup = () => member.get(`/device-orders/${order_id}/pickup-code`)
  await member.post('/device-orders/payment-callback', { order_no: (await pickup()).order.order_no })
  await member.post(`/devices/orders/${order_id}/cancel`)
  expect((await pickup()).order).toMatchObject({
    status: 'pending_pickup',
    integral_amount: 90,
    pickup_codes: [{ name: '冰汤圆一盒，八只' }],
  })
  expect(await eggsOf(member)).toBe(before - 90)
})
