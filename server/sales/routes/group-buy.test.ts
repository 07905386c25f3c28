import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { AFTER_SALE, SERVICE, SERVICE_REASON } from '@/api/codes/after-sales'
import { ORDER } from '@/api/codes/order'
import { balanceOf } from '../../eggs/ledger'
import { erase } from '../../members/leaving'
import { SOLD } from '../../merchants/merchant-figures'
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
import { DAY, HOUR, MINUTE } from '../../time'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
  // Work that the clock would accept meanwhile brings eggs too.
  server.db.run('DELETE FROM participation WHERE status IN (2, 6)')
  // Those who would join every group of bread are people of their own from now on.
  for (const id of [2, 3, 5, 6]) await server.logIn(id).get('/user/profile')
})
afterAll(() => server.close())

const create = (memberId: number, activity_id = 21) =>
  server.logIn(memberId).post('/group-buy/order/create', { activity_id, quantity: 1, price: 0.01 })
const pay = async ({ pay_params }: { pay_params: { payment_no: string } }) =>
  (
    await server.app.inject({ method: 'POST', url: '/dev/sandbox-pay', payload: { payment_no: pay_params.payment_no, result: 'paid' } })
  ).json().data.status
const groups = async (memberId: number, status = '') => (await server.logIn(memberId).get(`/group-buy/my-groups?status=${status}`)).list
const detail = (memberId: number, id = 21) => server.logIn(memberId).get(`/group-buy/detail/${id}`)
const orderId = (order_no: string) => server.db.value<number>('SELECT id FROM purchase WHERE order_no = :order_no', { order_no })!

it('fills no group twice when two pay for its last place, and sends only what is complete', async () => {
  expect((await detail(CREATOR)).activity).toMatchObject({ current_members: 2, required_members: 3 })
  const [first, second] = [await create(CREATOR), await create(POTTERY_ANALYST)]
  expect(first).toMatchObject({ need_pay: true, pay_params: { amount: 11 } })
  expect((await create(CREATOR)).order_no).toBe(first.order_no)
  // Nobody has joined before paying.
  expect(await detail(CREATOR)).toMatchObject({ my_order: null, my_team: null, activity: { current_members: 2 } })
  await expect(server.logIn(CREATOR).post('/group-buy/order/confirm', { order_no: first.order_no })).rejects.toMatchObject({
    code: REFUSED.notNow,
  })

  expect(await Promise.all([pay(first), pay(second)])).toEqual(['paid', 'paid'])
  expect(await groups(CREATOR)).toMatchObject([{ group_status: 'success', members: [{}, {}, { id: 2 }] }])
  expect(await groups(POTTERY_ANALYST)).toMatchObject([{ group_status: 'ongoing', members: [{ id: 3 }] }])
  expect((await detail(POTTERY_ANALYST)).my_order).toMatchObject({ order_no: second.order_no })
  // Each reads how full their own group is.
  const countFor = async (memberId: number) =>
    (await server.logIn(memberId).get('/group-buy/list')).list.find(({ id }: { id: number }) => id === 21).current_members
  expect([await countFor(CREATOR), await countFor(POTTERY_ANALYST)]).toEqual([3, 1])
  // The shop has earned nothing yet that it may have to give back.
  const sold = server.db.all(`SELECT order_no FROM purchase WHERE order_no IN (:first, :second) AND ${SOLD}`, {
    first: first.order_no,
    second: second.order_no,
  })
  expect(sold).toEqual([{ order_no: first.order_no }])
  await expect(create(CREATOR)).rejects.toMatchObject({ message: '你已经参团了' })

  // Calling off what was paid for changes nothing, neither here nor among the orders.
  const late = server.logIn(POTTERY_ANALYST)
  await late.post('/group-buy/order/cancel', { order_no: second.order_no })
  await expect(late.post(`/orders/${orderId(second.order_no)}/cancel`)).rejects.toMatchObject({ code: REFUSED.notNow })
  server.pass(3 * HOUR)
  expect(await server.logIn(CREATOR).get(`/orders/${orderId(first.order_no)}`)).toMatchObject({ status: 2 })
  expect(await late.get(`/orders/${orderId(second.order_no)}`)).toMatchObject({ status: 1, status_text: '等待成团' })
  // Whoever asks reads the same.
  const brand_id = server.db.value<number>('SELECT brand_id FROM purchase WHERE order_no = :order_no', { order_no: second.order_no })!
  const question = { message: '我的订单到哪了', idempotency_key: 'where' }
  expect((await late.post('/customer-service/chat', { ...question, brand_id })).reply).toContain('：等待成团')
  expect((await late.post('/ai/chat', question)).reply).toContain('：等待成团')
})

it('gives eggs and money back, once, when a group runs out', async () => {
  const before = balanceOf(server.db, POTTERY_OWNER)
  const order = await create(POTTERY_OWNER, 23)
  await pay(order)
  expect(balanceOf(server.db, POTTERY_OWNER)).toBe(before - 100)
  server.pass(DAY)
  await server.logIn(POTTERY_OWNER).get('/user/profile')
  server.pass(DAY)
  expect(await groups(POTTERY_OWNER, 'failed')).toMatchObject([{ group_status: 'expired' }])
  expect(balanceOf(server.db, POTTERY_OWNER)).toBe(before)
  expect(server.db.all('SELECT amount FROM refund WHERE order_id = :id', { id: orderId(order.order_no) })).toEqual([{ amount: 990 }])
  expect((await detail(POTTERY_OWNER, 23)).my_order).toBeNull()
})

it('gives the money back where the shop sends nothing, some days after the group is full or the goods came back', async () => {
  const [buyer, owner] = [server.logIn(CREATOR), () => server.logIn(TEA_HOUSE_OWNER).get('/user/profile')]
  const { id } = server.db.one<{ id: number }>(
    'SELECT o.order_id AS id FROM offer_order o JOIN purchase p ON p.id = o.order_id WHERE o.offer_id = 21 AND p.payer_id = 2 AND p.paid_at',
  )!
  // Its own people look after the shop, and have packed nothing.
  const wait = (hours: number) => {
    server.db.update('purchase', id, { status: ORDER.paid, sent_at: null, changed_at: server.now() - hours * HOUR })
    return buyer.get(`/orders/${id}`)
  }
  await owner()
  expect((await wait(71)).kept_text).toContain('3 天')
  const { list } = await buyer.get('/exchanges/orders')
  expect(list.find((order: { id: number }) => order.id === id).kept_text).toContain('3 天')
  await expect(buyer.post(`/orders/${id}/cancel`)).rejects.toMatchObject({ code: REFUSED.notNow })
  const exchange = server.db.insert('after_sale', {
    order_id: id,
    member_id: CREATOR,
    service: SERVICE.exchange,
    reason: SERVICE_REASON.damaged,
    order_status: ORDER.completed,
    status: AFTER_SALE.done,
    created_at: 0,
  })
  expect((await wait(1)).kept_text).toBe('')
  server.db.run('DELETE FROM after_sale WHERE id = :exchange', { exchange })
  expect((await wait(72)).kept_text).toBe('')
  await buyer.post(`/orders/${id}/cancel`)
  expect(server.db.all('SELECT amount FROM refund WHERE order_id = :id', { id })).toEqual([{ amount: 1100 }])
  expect(await groups(CREATOR, 'success')).toEqual([])
})

it('takes eggs alone at once, and no money after the sale', async () => {
  expect(await create(TEA_HOUSE_ADMIN, 24)).toMatchObject({ need_pay: false })
  expect(await groups(TEA_HOUSE_ADMIN, 'ongoing')).toMatchObject([{ group_price: 0, group_price_points: 120 }])
  await expect(create(TEA_HOUSE_ADMIN, 26)).rejects.toMatchObject({ message: '活动已经结束' })
  const order = await create(TEA_HOUSE_MANAGER)
  server.db.run('UPDATE offer SET ends_at = :now WHERE id = 21', { now: server.now() })
  expect(await pay(order)).toBe('refunded')
})

it('seats a friend in the group that they were invited to', async () => {
  // Two groups wait for one member each; without an invitation the older one would be next.
  const open = () => server.db.all<{ no: string }>("SELECT no FROM team WHERE offer_id = 24 AND status = 'open' ORDER BY id")
  const round = server.db.value<number>('SELECT round FROM offer WHERE id = 24')!
  const team = { offer_id: 24, round, size: 2, status: 'open', created_at: server.now(), ends_at: server.now() + HOUR }
  const begin = (no: string, member_id: number) =>
    server.db.insert('seat', { order_id: member_id, team_id: server.db.insert('team', { ...team, no }), member_id, joined_at: 1 })
  begin('76', PLAIN_MEMBER)
  const older = open()
  begin('77', TEA_HOUSE_ANALYST)
  const join = (memberId: number) =>
    server.logIn(memberId).post('/group-buy/order/create', { activity_id: 24, quantity: 1, group_no: '77' })
  await join(TEA_HOUSE_MANAGER)
  expect(open()).toEqual(older)
  // Whoever comes too late hears of it before anything is ordered.
  const before = balanceOf(server.db, TEA_HOUSE_OWNER)
  await expect(join(TEA_HOUSE_OWNER)).rejects.toMatchObject({ code: REFUSED.notNow })
  expect([balanceOf(server.db, TEA_HOUSE_OWNER), open()]).toEqual([before, older])
  // Where somebody waited alone whose account is closed, nobody waits any longer.
  erase(server.db, TEA_HOUSE_ADMIN, server.now())
  expect(open()).toEqual([{ no: '76' }])
})

it('tells whoever comes by a link that the shop no longer sells it', async () => {
  await server.logIn(TEA_HOUSE_OWNER).put('/merchant/products/107/status', { status: 0 })
  expect((await detail(CREATOR, 22)).activity).toMatchObject({ activity_status: 'disabled' })
})

it('has somebody waiting for others on each day of a sale, whose pieces they take and give back', async () => {
  const world = await openServer()
  const activity = async () => (await world.visitor.get('/group-buy/detail/21')).activity
  expect(await activity()).toMatchObject({ current_members: 2, sales_count: 2 })
  // Within the sale, and in the next one.
  for (const days of [1, 1, 3]) {
    world.pass(days * DAY + HOUR)
    // The next sale begins with the first call, and others join with the second.
    await activity()
    world.pass(MINUTE)
    expect(await activity()).toMatchObject({ current_members: 2, sales_count: 2 })
  }

  const join = async (memberId: number) => {
    const { pay_params } = await world.logIn(memberId).post('/group-buy/order/create', { activity_id: 21, quantity: 1 })
    await world.app.inject({ method: 'POST', url: '/dev/sandbox-pay', payload: { payment_no: pay_params.payment_no, result: 'paid' } })
    world.pass(MINUTE)
    return (await world.logIn(memberId).get('/group-buy/my-groups')).list[0].group_status
  }
  expect([await join(PLAIN_MEMBER), await join(POTTERY_OWNER)]).toEqual(['success', 'success'])
  expect(await activity()).toMatchObject({ current_members: 2, sales_count: 8 })
  await world.close()
})
