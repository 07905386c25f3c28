/** The workbench of a merchant: the brand, its day, and what waits. */
import type { merchantApi, MerchantDashboard, MerchantInfo } from '@/api/modules/merchant'
import { RESERVATION } from '@/api/codes/reservation'
import { TICKET } from '@/api/codes/store-queue'
import { fullAddress, hoursOf, isOpen, phoneOf, ratingOf, type Brand, type Store } from '../../brands/brands'
import { freeBalanceOf } from '../../eggs/ledger'
import { companyFormOf } from '../merchant-applications'
import { turnoverOf } from '../merchant-figures'
import { LEVELS, levelOf } from '../merchant-levels'
import { TO_SEND } from '../merchant-parcels'
import { countGuests } from '../merchant-reports'
import { RECEIPT } from '@/api/codes/dining'
import { countStopped } from '../../memberships/stored-value'
import { SHOP_REVIEWS } from '../../brands/shop-reviews'
import { soldBy, TO_RESTOCK } from '../../products/products'
import { merchantOf, ownMerchant } from '../../staff/staff'
import { APPLICATIONS, IS_DECIDED } from '../../tasks/task-applications'
import { heldForTasks } from '../../tasks/task-budgets'
import { answers, defineFamily, type Call, type Database } from '../../family'
import { DAY, startOfDay, startOfMonth, timeText } from '../../time'
import { MEAL } from '@/api/codes/dining'
import { SESSION } from '@/api/codes/venue'

const count = (db: Database, sql: string, values: Record<string, number>) => db.value<number>(`SELECT COUNT(*) FROM ${sql}`, values)!

function shopOf(db: Database, brand: Brand, now: number): MerchantInfo {
  const store = db.one<Store>('SELECT * FROM store WHERE brand_id = :id ORDER BY id LIMIT 1', { id: brand.id })
  const level = levelOf(brand)
  return {
    id: brand.id,
    brand_id: brand.id,
    name: brand.name,
    logo: brand.logo,
    rating: ratingOf(db, brand),
    sales: soldBy(db, brand.id),
    level_name: LEVELS[level]!.name,
    level_info: { level, name: LEVELS[level]!.name },
    reviewCount: count(db, `${SHOP_REVIEWS} WHERE brand_id = :id`, { id: brand.id }),
    ...(store && {
      address: fullAddress(store),
      phone: phoneOf(store),
      businessHours: hoursOf(store),
      isOpen: isOpen(store, now),
      latitude: store.latitude,
      longitude: store.longitude,
      isGuess: !!store.is_guess,
    }),
  }
}

const STORES = 'SELECT id FROM store WHERE brand_id = :brandId'
const AT_COUNTER = ['paused', 'meals', 'receipts', 'queue', 'bookings']
/** Nobody expects an answer after that, and a last word of thanks needs none. */
const PATIENCE = 3 * DAY

/**
 * What waits for the people of a shop, and since when the oldest of it does. A guest's message waits, read or not, until one of them
 * has answered. Beside `MIN` stand the store and the day of that oldest one.
 */
function waitingAt(db: Database, brandId: number, memberId: number, now: number): MerchantDashboard['waiting'] {
  const rows = {
    // Only the owner can change their mind.
    closing: `0 AS since, date(due_at / 1000, 'unixepoch', '+8 hours') AS day FROM account_deletion WHERE member_id = :memberId AND ended_at = 0
      AND EXISTS (SELECT 1 FROM brand WHERE id = :brandId AND owner_id = :memberId)`,
    // Nobody wrote down since when.
    paused: `0 AS since FROM store WHERE brand_id = :brandId AND is_paused`,
    meals: `MIN(created_at) AS since FROM meal WHERE brand_id = :brandId AND status = ${MEAL.waiting}`,
    receipts: `MIN(created_at) AS since FROM receipt WHERE brand_id = :brandId AND status = ${RECEIPT.review}`,
    parcels: `MIN(changed_at) AS since FROM purchase WHERE ${TO_SEND}`,
    queue: `MIN(due_at) AS since, store_id FROM queue_ticket WHERE store_id IN (${STORES}) AND status = ${TICKET.waiting}`,
    // Whoever asked first may come next week: the next to come lead to their day.
    bookings: `oldest AS since, store_id, day FROM (SELECT *, MIN(created_at) OVER () AS oldest FROM reservation
      WHERE store_id IN (${STORES}) AND status = ${RESERVATION.pending}) HAVING MIN(day || hour)`,
    tables: `MIN(ended_at) AS since FROM venue_session WHERE brand_id = :brandId AND status = ${SESSION.open} AND ended_at > 0`,
    work: `MIN(p.changed_at) AS since FROM ${APPLICATIONS} WHERE NOT (${IS_DECIDED})`,
    chats: `MIN(n.created_at) AS since FROM notification n JOIN chat c ON c.id = n.biz_id AND c.brand_id = :brandId
      WHERE n.biz_type = 'chat' AND n.member_id = :memberId AND n.from_id = c.member_id AND n.created_at >= :lately AND NOT EXISTS (
        SELECT 1 FROM chat_message m WHERE m.chat_id = c.id AND m.side = 1 AND m.sender_id > 0 AND m.created_at >= n.created_at)`,
    reviews: `MIN(created_at) AS since FROM ${SHOP_REVIEWS} WHERE brand_id = :brandId AND reply = ''`,
  }
  return Object.entries(rows)
    .map(([kind, row]) => {
      const values = { brandId, ...(kind === 'closing' && { memberId }), ...(kind === 'chats' && { memberId, lately: now - PATIENCE }) }
      return {
        kind,
        ...db.one<{ count: number; since: number; store_id?: number; day?: string }>(`SELECT COUNT(*) AS count, ${row}`, values)!,
      }
    })
    .filter(({ count }) => count)
    .map((each) => ({
      ...each,
      // Whoever takes a number for the evening waits from then on.
      since: each.since ? timeText(Math.min(each.since, now)) : '',
      ...(AT_COUNTER.includes(each.kind) && { brand_id: brandId }),
    }))
}

function dashboard(call: Call) {
  const { db, memberId, now } = call
  const brand = ownMerchant(call)
  const { id } = brand
  // Only the owner can get more.
  const stopped = brand.owner_id === memberId ? countStopped(db, brand) : 0
  const takenSince = (since: number) => turnoverOf(db, { brandId: id, since, until: now + DAY })
  const [today, month, total] = [takenSince(startOfDay(now)), takenSince(startOfMonth(now)), takenSince(0)]
  return {
    today_orders: today.orders,
    today_revenue: today.revenue,
    today_eggs: today.eggs,
    today_visitors: countGuests(db, { brandId: id, since: startOfDay(now), until: now + 1 }),
    month_orders: month.orders,
    month_revenue: month.revenue,
    month_eggs: month.eggs,
    month_products: count(db, "product WHERE brand_id = :id AND source = 'merchant'", { id }),
    total_orders: total.orders,
    total_revenue: total.revenue,
    task_count: count(db, 'task WHERE brand_id = :id', { id }),
    reachable_stores: count(db, "store WHERE brand_id = :id AND address <> '' AND phone || phone_hotline <> ''", { id }),
    waiting: [...(stopped ? [{ kind: 'eggs', count: stopped, since: '' }] : []), ...waitingAt(db, id, memberId, now)],
  }
}

export default defineFamily({
  spoken: { '/merchant/pending-tasks': 'description' },
  routes: {
    'GET /merchant/info': answers<typeof merchantApi.getMerchantInfo>(({ db, memberId, now }) => {
      const brand = merchantOf(db, memberId)
      return { ...companyFormOf(db, memberId), ...(brand && shopOf(db, brand, now)) }
    }),
    'GET /merchant/dashboard': answers<typeof merchantApi.getMerchantDashboard>(dashboard),
    'GET /merchant/pending-tasks': answers<typeof merchantApi.getPendingTasks>((call) =>
      call.db
        .all<{ id: number; title: string; waiting: number }>(
          `SELECT t.id, t.title, COUNT(*) AS waiting FROM ${APPLICATIONS} WHERE NOT (${IS_DECIDED}) GROUP BY t.id ORDER BY MIN(p.changed_at)`,
          { brandId: ownMerchant(call).id },
        )
        .map(({ id, title, waiting }) => ({ id, title, description: `${waiting} 份提交等你审核`, status: 0 })),
    ),
    'GET /merchant/low-stock-products': answers<typeof merchantApi.getLowStockProducts>((call) =>
      call.db.all(`SELECT id, name, stock FROM product WHERE ${TO_RESTOCK} ORDER BY stock, id LIMIT 20`, { brandId: ownMerchant(call).id }),
    ),
    'GET /merchant/growth/info': answers<typeof merchantApi.getMerchantGrowthInfo>((call) => {
      const brand = ownMerchant(call)
      const level = levelOf(brand)
      return {
        level,
        level_name: LEVELS[level]!.name,
        fans: brand.fans,
        next_fans: LEVELS[level + 1]?.fans ?? 0,
        rating: ratingOf(call.db, brand),
        task_count: count(call.db, 'task WHERE brand_id = :id', { id: brand.id }),
      }
    }),
    'GET /merchant/finance/info': answers<typeof merchantApi.getMerchantFinanceInfo>((call) => {
      const { db, memberId } = call
      const { id, owner_id } = ownMerchant(call)
      const { month_revenue, month_eggs, month_orders, today_revenue, today_eggs } = dashboard(call)
      return {
        month_revenue,
        month_eggs,
        month_orders,
        today_revenue,
        today_eggs,
        to_send: count(db, `purchase WHERE ${TO_SEND}`, { brandId: id }),
        ...(owner_id === memberId && { eggs: Math.max(0, freeBalanceOf(db, memberId)), eggs_in_tasks: heldForTasks(db, memberId) }),
      }
    }),
  },
})
