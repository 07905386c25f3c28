import { afterAll, beforeAll, expect, it } from 'vitest'
import { DAY, dayText, HOUR, startOfDay } from '../../time'
import { openServer, type TestServer } from '../../testing'

const [TEA, POTTERY, GUEST] = [7, 4, 2]
let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

it('gives figures to the merchant alone, and each its own', async () => {
  const paths = ['?period=7d&tab=tasks', '?range=今天', ''].map((query) => `/merchant/analytics/dashboard${encodeURI(query)}`)
  for (const path of [...paths, '/merchant/analytics/daily-report', '/merchant/review-stats'])
    await expect(server.logIn(GUEST).get(path)).rejects.toMatchObject({ code: 403 })

  const [tea, pottery] = await Promise.all([TEA, POTTERY].map((id) => server.logIn(id).get(paths[2]!)))
  expect(tea.top_products.length).toBeGreaterThan(0)
  const names = (figures: typeof tea) => figures.top_products.map(({ name }: { name: string }) => name)
  expect(names(pottery).filter((name: string) => names(tea).includes(name))).toEqual([])
  expect(tea.conversionRate).toBeLessThanOrEqual(100)

  const events = await server.logIn(TEA).get(paths[1]!)
  expect(events.recent.length).toBeGreaterThan(0)
  expect(events.events.map(({ name }: { name: string }) => name).sort()).toEqual(['goods_stay', 'goods_view'])
  expect(JSON.stringify(events)).not.toMatch(/user_id|member/)
})

it('counts only what is a product of the shop, whatever an app reports', async () => {
  const asked = () => server.logIn(TEA).get(`/merchant/analytics/dashboard?range=${encodeURIComponent('全部')}`)
  const { overview } = await asked()
  for (const event of [{ product_id: 'x' }, { product_id: 103 }, { product_id: 107, event_type: '<b>' }])
    await server.visitor.post('/behavior/goods-event', { event_type: 'view', ...event })
  await server.visitor.post('/behavior/goods-event', { event_type: 'stay', product_id: 107, duration: 'forever' })
  expect((await asked()).overview.totalEvents).toBe(overview.totalEvents + 1)
})

it('reports a day beside the day before, and brings it as a message at the chosen time', async () => {
  const merchant = server.logIn(TEA)
  const { metrics, sales_trend_data, settings } = await merchant.get(
    `/merchant/analytics/daily-report?date=${dayText(server.now())}&range=today`,
  )
  expect(sales_trend_data).toHaveLength(7)
  expect(sales_trend_data.at(-1).value).toBe(metrics.total_sales)
  expect(settings).toEqual({ auto_push: true, push_time: '09:00' })
  await expect(merchant.get('/merchant/analytics/daily-report?date=2026-02-31')).rejects.toMatchObject({ code: 400 })

  await expect(merchant.post('/merchant/analytics/settings', { push_time: '25:00' })).rejects.toMatchObject({ code: 400 })
  expect(await merchant.post('/merchant/analytics/settings', { push_time: '00:00' })).toEqual({ auto_push: true, push_time: '00:00' })
  const told = () => server.db.all("SELECT member_id, route FROM notification WHERE title = '昨天的经营日报' AND member_id IN (4, 7)")
  await server.logIn(POTTERY).post('/merchant/analytics/settings', { auto_push: false })
  server.pass(DAY + HOUR)
  await server.visitor.get('/merchant/reviews?merchant_id=7')
  server.pass(HOUR)
  await server.visitor.get('/merchant/reviews?merchant_id=7')
  expect(told()).toEqual([{ member_id: TEA, route: `/pages/merchant/daily-report?date=${dayText(server.now() - DAY)}` }])
})

it('tells one turnover wherever an owner reads it: goods, meals and stored value', async () => {
  const owner = server.logIn(TEA)
  const paid = { member_id: GUEST, brand_id: TEA, store_id: 0, paid_at: server.now(), created_at: server.now() }
  server.db.insert('meal', { ...paid, order_no: 'M1', table_no: '1', name: '茶', final_amount: 4100, status: 2, changed_at: server.now() })
  server.db.insert('stored_value_order', { ...paid, owner_id: TEA, amount: 70000, bonus: 0, eggs: 0 })
  // Less than 7 × 24 hours ago, but on the day before the first of the seven that the bars show.
  const dayBefore = startOfDay(server.now()) - 6 * DAY - 1
  server.db.insert('stored_value_order', { ...paid, paid_at: dayBefore, owner_id: TEA, amount: 500, bonus: 0, eggs: 0 })

  const today = dayText(server.now())
  const [staff, bench, finances, report, figures, { revenue_data, core_metrics, revenue_sources }] = await Promise.all(
    [
      `/staff/brand/reports/daily?brand_id=${TEA}&date=${today}`,
      '/merchant/dashboard',
      '/merchant/finance/info',
      `/merchant/analytics/daily-report?date=${today}`,
      '/merchant/analytics/dashboard?span=today',
      '/merchant/analytics/dashboard?period=7d',
    ].map((path) => owner.get(path)),
  )
  const inBars = report.sales_trend_data.reduce((sum: number, { value }: { value: number }) => sum + value, 0)
  expect(core_metrics.total_revenue).toBeCloseTo(inBars)
  const { sales_amount } = staff.metrics
  expect(sales_amount).toBeGreaterThanOrEqual(741)
  const told = [bench.today_revenue, finances.today_revenue, report.metrics.total_sales, figures.revenue, revenue_data.today]
  expect(told).toEqual(told.map(() => sales_amount))
  expect(revenue_sources.reduce((sum: number, { amount }: { amount: number }) => sum + amount, 0)).toBeCloseTo(core_metrics.total_revenue)

  server.pass(DAY)
  await server.visitor.get('/merchant/reviews?merchant_id=7')
  const message = server.db.value<string>(
    "SELECT content FROM notification WHERE title = '昨天的经营日报' AND member_id = 7 ORDER BY id DESC",
  )
  expect(message).toContain(`收入 ${sales_amount.toFixed(2)} 元`)
})
