import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { RESERVATION } from '@/api/codes/reservation'
import { DAY, dayText, HOUR, startOfDay, timeText } from '../../time'
import { IN_MONEY, payableTypes, payBack, settlePayment } from '../../eggs/payments'
import { memberById } from '../../members/members'
import { CREATOR, POTTERY_OWNER } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'
import { inEnglish } from '../../translation'

const [TEA, POTTERY, GUEST] = [7, POTTERY_OWNER, CREATOR]
type Member = ReturnType<TestServer['logIn']>
let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

it('gives figures to the merchant alone, and each its own', async () => {
  const paths = ['?period=7d&tab=tasks', '?range=今天', ''].map((query) => `/merchant/analytics/dashboard${encodeURI(query)}`)
  for (const path of [...paths, '/merchant/analytics/daily-report', '/merchant/review-stats'])
    await expect(server.logIn(GUEST).get(path)).rejects.toMatchObject({ code: REFUSED.notAllowed })

  const [tea, pottery] = await Promise.all([TEA, POTTERY].map((id) => server.logIn(id).get(paths[2]!)))
  expect(tea.top_products.length).toBeGreaterThan(0)
  const names = (figures: typeof tea) => figures.top_products.map(({ name }: { name: string }) => name)
  expect(names(pottery).filter((name: string) => names(tea).includes(name))).toEqual([])
  expect(tea.conversionRate).toBeLessThanOrEqual(100)
  // What is renamed goes on selling.
  server.db.update('product', tea.top_products[0].id, { name: '新茶' })
  expect(names(await server.logIn(TEA).get(paths[2]!))[0]).toBe('新茶')

  const events = await server.logIn(TEA).get(paths[1]!)
  expect(events.recent.length).toBeGreaterThan(0)
  expect(events.events.map(({ name }: { name: string }) => name).sort()).toEqual(['goods_stay', 'goods_view'])
  expect(JSON.stringify(events)).not.toMatch(/user_id|member/)
})

it('leads to the store and the day of the next guests whose booking waits', async () => {
  const rest = server.db.one<Record<string, string | number>>('SELECT * FROM reservation')!
  server.db.run(`DELETE FROM reservation WHERE status = ${RESERVATION.pending}`)
  for (const [store_id, day, created_at] of [
    [20, '2030-01-02', 1],
    [11, '2030-01-01', 2],
  ] as const)
    server.db.insert('reservation', { ...rest, id: null, status: RESERVATION.pending, store_id, day, created_at })
  const { waiting } = await server.logIn(TEA).get('/merchant/dashboard')
  expect(waiting).toContainEqual(
    expect.objectContaining({ kind: 'bookings', count: 2, store_id: 11, day: '2030-01-01', since: timeText(1) }),
  )
})

it('counts only what is a product of the shop, whatever an app reports', async () => {
  const readDashboard = () => server.logIn(TEA).get(`/merchant/analytics/dashboard?range=${encodeURIComponent('全部')}`)
  const { overview } = await readDashboard()
  for (const event of [{ product_id: 'x' }, { product_id: 103 }, { product_id: 107, event_type: '<b>' }])
    await server.visitor.post('/behavior/goods-event', { event_type: 'view', ...event })
  await server.visitor.post('/behavior/goods-event', { event_type: 'stay', product_id: 107, duration: 'forever' })
  expect((await readDashboard()).overview.totalEvents).toBe(overview.totalEvents + 1)
})

it('reports a day beside the day before, and brings it as a message at the chosen time', async () => {
  const merchant = server.logIn(TEA)
  const { metrics, sales_trend_data, settings } = await merchant.get(
    `/merchant/analytics/daily-report?date=${dayText(server.now())}&range=today`,
  )
  expect(sales_trend_data).toHaveLength(7)
  expect(sales_trend_data.at(-1).value).toBe(metrics.total_sales)
  expect(settings).toEqual({ auto_push: true, push_time: '09:00' })
  await expect(merchant.get('/merchant/analytics/daily-report?date=2026-02-31')).rejects.toMatchObject({ code: REFUSED.badRequest })

  await expect(merchant.post('/merchant/analytics/settings', { push_time: '25:00' })).rejects.toMatchObject({ code: REFUSED.badRequest })
  expect(await merchant.post('/merchant/analytics/settings', { push_time: '00:00' })).toEqual({ auto_push: true, push_time: '00:00' })
  const dailyReports = () =>
    server.db.all("SELECT member_id, route FROM notification WHERE title = '昨天的经营日报' AND member_id IN (4, 7)")
  await server.logIn(POTTERY).post('/merchant/analytics/settings', { auto_push: false })
  server.pass(DAY + HOUR)
  await server.visitor.get('/merchant/reviews?merchant_id=7')
  server.pass(HOUR)
  await server.visitor.get('/merchant/reviews?merchant_id=7')
  expect(dailyReports()).toEqual([{ member_id: TEA, route: `/pages/merchant/daily-report?date=${dayText(server.now() - DAY)}` }])
})

it('tells in the morning what was earned, also in eggs, and what still waits, and a buyer once that nothing was sent', async () => {
  const [owner, guest] = [() => server.logIn(TEA), server.logIn(GUEST)]
  const noticesFor = (id: number, title: string) =>
    server.db.all<{ content: string }>('SELECT content FROM notification WHERE member_id = :id AND title = :title', { id, title })
  const before = noticesFor(TEA, '昨天的经营日报').length
  const { id } = await owner().post('/merchant/products', { name: '一包茶', categoryId: 2, pointsPrice: '100', stock: '5' })
  const { order_id } = await guest.post('/exchanges/brand-orders', { product_id: id, quantity: 1 })
  // The parcel costs money.
  const { payment_no } = await guest.post('/payment/create', { order_id, order_type: 'merchant' })
  settlePayment(server.db, payment_no, 'paid', server.now())
  for (let day = 0; day < 4; day++) {
    server.pass(DAY)
    await owner().get('/merchant/info')
  }
  const reports = noticesFor(TEA, '昨天的经营日报').slice(before)
  const waiting = '4 entries wait for your review, 6 orders to send'
  expect(reports.map(({ content }) => inEnglish(content))).toEqual([
    `1 order, ¥6.00 earned, guests used 100 gold eggs, ${waiting}`,
    ...Array<string>(3).fill(waiting),
  ])
  expect(noticesFor(GUEST, '商家还没有发货')).toHaveLength(1)
})

/** What can be paid for in money and goes to the platform: its mall with its machines, its races, eggs and memberships. */
const PLATFORM = ['exchange', 'device', 'device_popup', 'race', 'recharge', 'vip']

it('tells one turnover wherever an owner reads it, in whatever way guests have paid', async () => {
  const [owner, guest, clerk] = [TEA, 12, 9].map((id) => server.logIn(id)) as [Member, Member, Member]
  const today = dayText(server.now())
  const staff = () => owner.get(`/staff/brand/reports/daily?brand_id=${TEA}&date=${today}`)
  const pointsIssued = async () => (await owner.get(`/staff/brand/dashboard?brand_id=${TEA}`)).stats.points_issued as number
  const [before, eggsBefore] = [(await staff()).metrics, await pointsIssued()]

  server.db.run("UPDATE product SET way = 'store_consume', points = 0 WHERE id = 107")
  server.db.run('UPDATE trial SET applied = 0 WHERE id = 5')
  server.db.run('UPDATE punch_card SET brand_id = 7, points = 0, cash = 1990 WHERE id = 1')
  server.db.run('DELETE FROM trial_application WHERE member_id = 12')
  const receiver = { receiver_name: '阿栗', receiver_phone: '13800000002', receiver_address: '杭州市西湖区学院路 77 号' }
  const due = async (order_type: string, { order_id, id = order_id }: Record<string, number>) =>
    guest.post('/payment/create', { order_type, order_id: id })
  /** Each answers with what the provider is to be told of. */
  const ways: Record<string, () => Promise<{ payment_no: string; amount: number }>> = {
    merchant: async () => due('merchant', await guest.post('/exchanges/brand-orders', { product_id: 107, quantity: 1 })),
    stored_value: async () => (await guest.post('/stored-value/purchase', { brand_id: TEA, package_id: 70 })).pay_params,
    combo: async () => due('combo', await guest.post('/brand-combo/order', { combo_id: 1 })),
    punch_card: async () => (await guest.post('/punch-card/purchase', { card_id: 1 })).pay_params,
    trial: async () => due('trial', { id: (await guest.post('/trial/apply', { ...receiver, trial_id: 5 })).application_id }),
    venue_session: async () => {
      const { order_id } = (await guest.post('/venue-scan/confirm', { venue_id: 1 })).data
      server.pass(HOUR)
      return (await guest.post('/venue-scan/end', { order_id, pay_type: 'wechat' })).data.pay_params
    },
  }
  const knownTypes = [...Object.keys(ways), 'brand_trial', ...PLATFORM]
  expect(payableTypes().filter((type) => !type.endsWith(IN_MONEY) && !knownTypes.includes(type))).toEqual([])

  let paid = 0
  for (const [way, order] of Object.entries(ways)) {
    const { payment_no, amount } = await order()
    expect([way, settlePayment(server.db, payment_no, 'paid', server.now())]).toEqual([way, 'paid'])
    paid += amount
  }
  // Meals are paid at the counter.
  const { order_id } = await guest.post('/dining/orders', { store_id: 11, table_no: '9', items: [{ id: 10, quantity: 2 }] })
  await clerk.post(`/staff/brand/dining-orders/${order_id}/status`, { brand_id: TEA, action: 'confirm_paid' })
  paid += (await guest.get(`/orders/${order_id}`)).cash_amount
  // Less than 7 × 24 hours ago, but on the day before the first of the seven that the bars show.
  const dayBefore = startOfDay(server.now()) - 6 * DAY - 1
  const old = { member_id: GUEST, brand_id: TEA, store_id: 0, owner_id: TEA, amount: 500, bonus: 0, eggs: 0 }
  server.db.insert('stored_value_order', { ...old, created_at: dayBefore, paid_at: dayBefore })

  const { metrics } = await staff()
  const { sales_amount, order_count } = metrics
  expect(sales_amount - before.sales_amount).toBeCloseTo(paid)
  expect(order_count - before.order_count).toBe(Object.keys(ways).length)
  const parts = ['dining_sales', 'product_sales', 'other_sales', 'stored_topup', 'app_topup'].map(
    (part) => metrics[`${part}_amount`] as number,
  )
  expect(parts.reduce((sum, part) => sum + part)).toBeCloseTo(sales_amount)
  // Only what was paid over the counter lies in the till.
  const { totals } = await owner.get(`/staff/brand/stored-value/reconcile?brand_id=${TEA}&date_from=${today}&date_to=${today}`)
  expect([metrics.stored_topup_amount, metrics.stored_topup_count]).toEqual([totals.pay_amount, totals.cnt])

  const [bench, finances, report, figures, { revenue_data, core_metrics, revenue_sources }] = await Promise.all(
    [
      '/merchant/dashboard',
      '/merchant/finance/info',
      `/merchant/analytics/daily-report?date=${today}`,
      '/merchant/analytics/dashboard?span=today',
      '/merchant/analytics/dashboard?period=7d',
    ].map((path) => owner.get(path)),
  )
  const inBars = report.sales_trend_data.reduce((sum: number, { value }: { value: number }) => sum + value, 0)
  expect(core_metrics.total_revenue).toBeCloseTo(inBars)
  const revenues = [bench.today_revenue, finances.today_revenue, report.metrics.total_sales, figures.revenue, revenue_data.today]
  expect(revenues).toEqual(revenues.map(() => sales_amount))
  expect([bench.today_orders, report.metrics.order_count, figures.orders]).toEqual([order_count, order_count, order_count])
  expect(revenue_sources.reduce((sum: number, { amount }: { amount: number }) => sum + amount, 0)).toBeCloseTo(core_metrics.total_revenue)

  // What the guest got at the table and with the top-up, nobody had handed out.
  const eggs = server.db.value<number>(
    "SELECT SUM(amount) FROM ledger WHERE member_id = 12 AND (source GLOB 'venue-session:*:gift' OR source GLOB 'stored-value:*:gift')",
  )!
  expect((await pointsIssued()) - eggsBefore).toBe(eggs)
  // Whoever bought twice is a customer.
  expect(JSON.stringify(await owner.get('/private-domain/customers?per_page=100'))).toContain(memberById(server.db, 12).nickname)

  server.pass(DAY)
  await server.visitor.get('/merchant/reviews?merchant_id=7')
  const message = server.db.value<string>(
    "SELECT content FROM notification WHERE title = '昨天的经营日报' AND member_id = 7 ORDER BY id DESC",
  )
  expect(message).toContain(`收入 ${sales_amount.toFixed(2)} 元`)

  // A card that was given back was no income, nor an order.
  const card = server.db.value<number>('SELECT id FROM own_punch_card WHERE member_id = 12 AND card_id = 1')!
  payBack(server.db, 12, card, 1990, server.now(), 'punch_card')
  const after = (await server.logIn(TEA).get(`/staff/brand/reports/daily?brand_id=${TEA}&date=${today}`)).metrics
  expect([after.sales_amount, after.order_count]).toEqual([expect.closeTo(sales_amount - 19.9), order_count - 1])
})
