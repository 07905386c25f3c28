/** The reports of a merchant: how the shop sold, who came, and how that compares with the time before. */
import type { DailyReport, DailyTodo, ShopDashboard, ShopEvents, ShopFigures } from '@/api/modules/merchant'
import { TASK_STATUS } from '@/api/codes/task'
import type { Database } from '../family'
import { FEN_PER_EGG, yuan } from '@/utils/money'
import { DAY, dayAfter, dayText, momentOf, startOfDay, startOfMonth, startOfWeek } from '../time'
import { levelOf } from '../eggs/levels'
import { payersOf, SERVED, SOLD, turnoverOf, WITHIN, type Span } from './merchant-figures'
import { TO_SEND } from './merchant-parcels'
import { TO_RESTOCK } from '../products/products'
import { SHOP_REVIEWS } from '../brands/shop-reviews'
import { applicationCounts, IS_APPROVED } from '../tasks/task-applications'

const SALES = `FROM purchase WHERE brand_id = :brandId AND ${SOLD} AND paid_at >= :since AND paid_at < :until`
/** Apps report these in the background, and anybody can: only what names a product of the shop counts, and no stay is endless. */
const EVENTS = `FROM report r JOIN product p ON p.id = json_extract(r.content, '$.product_id') AND p.brand_id = :brandId AND p.source = 'merchant'
  WHERE r.kind = 'goods' AND json_extract(r.content, '$.event_type') IN ('view', 'stay', 'cart', 'favorite') AND r.created_at >= :since AND r.created_at < :until`
const TYPE = "json_extract(r.content, '$.event_type')"
const STAY_MS = `AVG(CASE WHEN ${TYPE} = 'stay' THEN 1000 * MIN(3600, MAX(0, CAST(json_extract(r.content, '$.duration') AS REAL))) END)`

/** Ends where the span itself begins: the month before may have been shorter. */
const earlier = ({ brandId, since, until }: Span, by: number): Span => ({ brandId, since: since - by, until: Math.min(until - by, since) })

export const rounded = (value: number) => Math.round(value * 10) / 10
export const percent = (part: number, whole: number) => (whole ? rounded((100 * part) / whole) : 0)
/** In percent; without anything before there is nothing to compare with. */
export const growth = (value: number, before: number) => percent(value - before, before)

function moving<Name extends string>(name: Name, value: number, before: number) {
  const change = growth(value, before)
  return { [`${name}_trend`]: change > 0 ? 'up' : change < 0 ? 'down' : 'flat', [`${name}_change`]: Math.abs(change) } as Record<
    `${Name}_trend`,
    'up' | 'down' | 'flat'
  > &
    Record<`${Name}_change`, number>
}

const revenueOf = (db: Database, span: Span) => turnoverOf(db, span).revenue

const topProducts = (db: Database, span: Span) =>
  db
    .all<{ id: number; name: string; sales: number; cash: number; eggs: number }>(
      `SELECT product_id AS id, (SELECT name FROM product WHERE id = product_id) AS name, SUM(quantity) AS sales, SUM(cash) AS cash,
        SUM(points) AS eggs ${SALES} GROUP BY product_id ORDER BY sales DESC, cash DESC, id LIMIT 5`,
      { ...span },
    )
    .map(({ cash, ...product }) => ({ ...product, amount: yuan(cash) }))

interface Guest {
  growth: number
  times: number
  has_paid: number
}

/** Members who looked at something there, or whom the shop has served. Whoever looks at three things and buys one has come once that day. */
const guestsOf = (db: Database, span: Span) =>
  db.all<Guest>(
    `SELECT m.growth, COUNT(DISTINCT date(at / 1000, 'unixepoch', '+8 hours')) AS times, MAX(paid) AS has_paid FROM member m JOIN (
      SELECT r.member_id AS id, r.created_at AS at, 0 AS paid ${EVENTS} AND ${TYPE} = 'view'
      UNION ALL SELECT payer, at, is_sale FROM (${SERVED}) WHERE ${WITHIN('at')}) USING (id) GROUP BY m.id`,
    { storeId: 0, ...span },
  )

/** How many came, as all pages count them. */
export const countGuests = (db: Database, span: Span): number => guestsOf(db, span).length

const shareOfBuyers = (guests: Guest[]) => percent(guests.filter(({ has_paid }) => has_paid).length, guests.length)

/** Where a span begins, and how long the one before it was. */
export const SPANS = {
  today: (now: number) => [startOfDay(now), DAY],
  week: (now: number) => [startOfWeek(now), 7 * DAY],
  month: (now: number) => [startOfMonth(now), startOfMonth(now) - startOfMonth(startOfMonth(now) - 1)],
}

/** Of a day, week or month so far, beside the same stretch of the one before. */
export function shopFigures(db: Database, brandId: number, spanAt: (typeof SPANS)['today'], now: number): ShopFigures {
  const [since, by] = spanAt(now) as [number, number]
  const span = { brandId, since, until: now + 1 }
  const before = earlier(span, by)
  const { orders, revenue, eggs, topUps } = turnoverOf(db, span)
  const salesBefore = turnoverOf(db, before)
  const guests = guestsOf(db, span)
  const views = db.value<number>(`SELECT COUNT(*) AS views ${EVENTS} AND ${TYPE} = 'view'`, { ...span })!
  return {
    views,
    orders,
    revenue,
    eggs,
    visitors: guests.length,
    changes: {
      revenue: growth(revenue, salesBefore.revenue),
      orders: growth(orders, salesBefore.orders),
      visitors: growth(guests.length, guestsOf(db, before).length),
    },
    days: Array.from({ length: 7 }, (_, i) => {
      const start = startOfDay(now) - (6 - i) * DAY
      return {
        label: dayText(start).slice(5).replace('-', '/'),
        orders: turnoverOf(db, { brandId, since: start, until: start + DAY }).orders,
      }
    }),
    conversionRate: shareOfBuyers(guests),
    avgOrder: orders ? (revenue - topUps.amount) / orders : 0,
    top_products: topProducts(db, span),
  }
}

export function shopDashboard(db: Database, brandId: number, days: number, now: number): ShopDashboard {
  // Whole days, as the bars on the same pages draw them.
  const span = { brandId, since: startOfDay(now) - (days - 1) * DAY, until: now + 1 }
  const before = earlier(span, days * DAY)
  const [sales, salesBefore] = [turnoverOf(db, span), turnoverOf(db, before)]
  const [guests, guestsBefore] = [guestsOf(db, span), guestsOf(db, before)]
  const rate = shareOfBuyers(guests)
  const tasks = db.one<Record<'joined' | 'proved' | 'approved' | 'rewards', number>>(
    `SELECT COUNT(*) AS joined, TOTAL(p.status NOT IN (${TASK_STATUS.joined}, ${TASK_STATUS.expired})) AS proved, TOTAL(${IS_APPROVED}) AS approved,
      TOTAL(t.reward * (${IS_APPROVED})) AS rewards
    FROM participation p JOIN task t ON t.id = p.task_id AND t.brand_id = :brandId WHERE p.joined_at >= :since AND p.joined_at < :until`,
    { ...span },
  )!

  const counts = new Map<string, number>()
  for (const { growth } of guests) counts.set(levelOf(growth).name, (counts.get(levelOf(growth).name) ?? 0) + 1)
  const timesIn = (least: number, most = Infinity) => guests.filter(({ times }) => times >= least && times <= most).length

  const revenue = <Name extends 'today' | 'week' | 'month'>(name: Name, since: number, by: number) => {
    const span = { brandId, since, until: now + 1 }
    const amount = revenueOf(db, span)
    return { [name]: amount, ...moving(name, amount, revenueOf(db, earlier(span, by))) } as Record<Name, number> &
      ReturnType<typeof moving<Name>>
  }
  return {
    core_metrics: {
      total_revenue: sales.revenue,
      total_eggs: sales.eggs,
      total_orders: sales.orders,
      active_users: guests.length,
      conversion_rate: rate,
      ...moving('revenue', sales.revenue, salesBefore.revenue),
      ...moving('orders', sales.orders, salesBefore.orders),
      ...moving('users', guests.length, guestsBefore.length),
      ...moving('conversion', rate, shareOfBuyers(guestsBefore)),
    },
    task_metrics: {
      completion_rate: percent(tasks.approved, tasks.joined),
      avg_reward: tasks.approved ? Math.round(tasks.rewards / tasks.approved) : 0,
      user_engagement: percent(tasks.proved, tasks.joined),
      roi: tasks.rewards ? rounded((sales.revenue * 100) / (tasks.rewards * FEN_PER_EGG)) : 0,
    },
    top_products: topProducts(db, span),
    user_levels: [...counts].map(([name, count]) => ({ name, count })).sort((one, other) => other.count - one.count),
    user_activity: { high: timesIn(5), medium: timesIn(2, 4), low: timesIn(1, 1) },
    revenue_data: {
      ...revenue('today', startOfDay(now), DAY),
      ...revenue('week', startOfWeek(now), 7 * DAY),
      ...revenue('month', startOfMonth(now), startOfMonth(now) - startOfMonth(startOfMonth(now) - 1)),
    },
    revenue_sources: [
      { name: '商品收入', ...sales.goods },
      { name: '点餐收入', ...sales.meals },
      { name: '场地收入', ...sales.tables },
      { name: '套餐收入', ...sales.combos },
      { name: '次卡收入', ...sales.cards },
      { name: '试用收入', ...sales.trials },
      { name: '储值收入', ...sales.topUps },
    ]
      .filter(({ amount }) => amount)
      .sort((one, other) => other.amount - one.amount)
      .map(({ name, amount }) => ({ name, amount })),
  }
}

/** As the page names them; any other goes back to the beginning. */
export const EVENT_RANGES: Record<string, (now: number) => number> = { 今天: startOfDay, 本周: startOfWeek, 本月: startOfMonth }

/** Without who it was: merchants learn what is looked at, not by whom. */
export function shopEvents(db: Database, brandId: number, from: number, now: number): ShopEvents {
  const all = { brandId, since: 0, until: now + 1 }
  const overview = db.one<Record<'todayEvents' | 'totalEvents' | 'sessionDuration', number | null>>(
    `SELECT COUNT(*) AS totalEvents, COUNT(CASE WHEN r.created_at >= :today THEN 1 END) AS todayEvents, ${STAY_MS} AS sessionDuration ${EVENTS}`,
    { ...all, today: startOfDay(now) },
  )!
  return {
    overview: {
      todayEvents: overview.todayEvents ?? 0,
      totalEvents: overview.totalEvents ?? 0,
      sessionDuration: Math.round(overview.sessionDuration ?? 0),
    },
    events: db.all(`SELECT 'goods_' || ${TYPE} AS name, COUNT(*) AS count ${EVENTS} GROUP BY ${TYPE} ORDER BY count DESC`, {
      ...all,
      since: from,
    }),
    pages: db.all(
      `SELECT p.name, COUNT(CASE WHEN ${TYPE} = 'view' THEN 1 END) AS views, COALESCE(${STAY_MS}, 0) AS avgStayTime ${EVENTS} GROUP BY p.id ORDER BY views DESC, p.id LIMIT 10`,
      { ...all, since: from },
    ),
    recent: db
      .all<{ time: number; type: string; name: string }>(
        `SELECT r.created_at AS time, ${TYPE} AS type, p.name ${EVENTS} ORDER BY r.created_at DESC, r.id DESC LIMIT 10`,
        { ...all, since: from },
      )
      .map(({ time, type, name }) => ({ timestamp: time, event_name: `goods_${type}`, properties: { page_name: name } })),
  }
}

/** What others wait for, one line each. */
export const urgentTodos = (db: Database, brandId: number, now: number): string[] =>
  todosOf(db, brandId, now).flatMap(({ priority, description }) => (priority === 'high' ? description : []))

function todosOf(db: Database, brandId: number, now: number): DailyTodo[] {
  const count = (from: string) => db.value<number>(`SELECT COUNT(*) FROM ${from}`, { brandId })!
  const todos = [
    [applicationCounts(db, brandId, now).pending, '审核任务', '份提交等你审核', 'high', 'audit', 'task'],
    [count(`purchase WHERE ${TO_SEND}`), '寄出包裹', '笔订单等待发货', 'high', 'delivery'],
    [count(`product WHERE ${TO_RESTOCK} AND stock > 0`), '补充库存', '件商品快没货了', 'medium', 'inventory'],
    [count(`product WHERE ${TO_RESTOCK} AND stock = 0`), '补充库存', '件在售的商品没货了', 'medium', 'inventory'],
    [count(`${SHOP_REVIEWS} WHERE brand_id = :brandId AND reply = ''`), '回复评价', '条评价还没有回复', 'low', 'review'],
  ] as const
  return todos.flatMap(([waiting, title, what, priority, type, audit_type], i) =>
    waiting
      ? { id: i + 1, title, description: `${waiting} ${what}`, priority, type, completed: false, ...(audit_type && { audit_type }) }
      : [],
  )
}

/** Of one day, or of the week that begins with it. What has not ended yet is compared with the same hours before. */
export function dailyReport(db: Database, brandId: number, day: string, isWeek: boolean, now: number): Omit<DailyReport, 'settings'> {
  const since = momentOf(day)
  const length = isWeek ? 7 * DAY : DAY
  const span = { brandId, since, until: Math.max(since, Math.min(since + length, now + 1)) }
  const before = earlier(span, length)
  const [sales, salesBefore] = [turnoverOf(db, span), turnoverOf(db, before)]
  const [payers, payersBefore] = [payersOf(db, span), payersOf(db, before)]
  const soldBefore = new Map(
    db
      .all<{ id: number; sales: number }>(`SELECT product_id AS id, SUM(quantity) AS sales ${SALES} GROUP BY product_id`, { ...before })
      .map(({ id, sales }) => [id, sales]),
  )
  return {
    metrics: {
      total_sales: sales.revenue,
      order_count: sales.orders,
      paid_users: payers,
      integral_used: sales.eggs,
      sales_trend: growth(sales.revenue, salesBefore.revenue),
      order_trend: growth(sales.orders, salesBefore.orders),
      user_trend: growth(payers, payersBefore),
      integral_trend: growth(sales.eggs, salesBefore.eggs),
    },
    todos: todosOf(db, brandId, now),
    product_ranking: topProducts(db, span).map((product) => ({
      ...product,
      trend: growth(product.sales, soldBefore.get(product.id) ?? 0),
    })),
    sales_trend_data: Array.from({ length: 7 }, (_, i) => {
      const shown = dayAfter(day, isWeek ? i : i - 6)
      const start = momentOf(shown)
      return {
        label: shown.slice(5).replace('-', '/'),
        value: revenueOf(db, { brandId, since: start, until: start + DAY }),
      }
    }),
  }
}
