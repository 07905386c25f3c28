/** What a brand takes, and who looks at its goods. Those of the gold-egg mall are the platform's. */
import { ORDER } from '@/api/codes/order'
import type { Database } from '../family'
import { IS_SOLD } from '../orders/order'
import { yuan } from '@/utils/money'
import { IS_HELD } from '../orders/offers'
import { STAFF_ACT, STANDS } from '../staff/staff-log'
import { APPLICATIONS, IS_APPROVED } from '../tasks/task-applications'
import { AT_COUNTER } from '../venues/venues'
import { MEAL, COMBO_ORDER, RECEIPT } from '@/api/codes/dining'
import { RESERVATION } from '@/api/codes/reservation'
import { SESSION } from '@/api/codes/venue'

/** In SQL, for a row of `purchase`: a sale that stands. Money that went back was none, nor is what a group may still give back. */
export const SOLD = `source = 'merchant' AND ${IS_SOLD} AND NOT purchase.${IS_HELD}`

/** From the first moment up to, but without, the second one; store 0 means all. */
export interface Span {
  brandId: number
  storeId?: number
  since: number
  until: number
}
export const WITHIN = (time: string) => `${time} >= :since AND ${time} < :until AND :storeId IN (0, store_id)`

/** A brand with a single store leaves no doubt where its tables stand. */
const ONLY_STORE = '(SELECT IIF(COUNT(*) = 1, MIN(id), 0) FROM store WHERE brand_id = :brandId)'

/**
 * All that guests have ever paid a brand, in SQL: money, in fen, and eggs. Spending stored value is no income again, and what
 * went back was none.
 */
export const PAID = `
  SELECT 'goods' AS kind, cash AS amount, points AS eggs, payer_id AS payer, paid_at AS at, store_id FROM purchase WHERE brand_id = :brandId AND ${SOLD}
  UNION ALL SELECT 'meals', IIF(charge_id, 0, final_amount), 0, member_id, paid_at, store_id FROM meal
    WHERE brand_id = :brandId AND status BETWEEN ${MEAL.waiting} AND ${MEAL.done} AND paid_at IS NOT NULL
  UNION ALL SELECT 'meals', 0, points, member_id, created_at, store_id FROM dish_order WHERE brand_id = :brandId AND status <> ${ORDER.cancelled}
  UNION ALL SELECT 'tables', amount - charged, 0, member_id, closed_at, ${ONLY_STORE} FROM venue_session
    WHERE brand_id = :brandId AND status = ${SESSION.completed} AND amount > 0
  UNION ALL SELECT 'combos', amount, 0, member_id, paid_at, 0 FROM combo_order WHERE brand_id = :brandId AND status IN (${COMBO_ORDER.paid}, ${COMBO_ORDER.used})
  UNION ALL SELECT * FROM (
    SELECT 'cards', c.cash - COALESCE((SELECT r.amount FROM refund r WHERE r.kind = 'punch_card' AND r.order_id = o.id), 0) AS amount,
      IIF(c.cash, 0, c.points) - COALESCE((SELECT l.amount FROM ledger l WHERE l.source = 'punch-card:' || o.id || ':refund'), 0) AS eggs, o.member_id, o.paid_at, 0
    FROM punch_card c JOIN own_punch_card o ON o.card_id = c.id WHERE c.brand_id = :brandId AND o.paid_at > 0) WHERE amount + eggs > 0
  UNION ALL SELECT 'trials', a.cash, a.points + a.cash_points, a.member_id, COALESCE(a.paid_at, a.created_at), 0
    FROM product p JOIN trial t ON t.product_id = p.id AND t.source = 'brand' JOIN trial_application a ON a.trial_id = t.id
    WHERE p.brand_id = :brandId AND a.state NOT IN ('unpaid', 'ended', 'rejected') AND a.cash + a.points + a.cash_points > 0
  UNION ALL SELECT 'topUps', amount - COALESCE((SELECT r.amount FROM refund r WHERE r.kind = 'stored_value' AND r.order_id = stored_value_order.id), 0),
    0, member_id, paid_at, store_id FROM stored_value_order WHERE brand_id = :brandId AND paid_at IS NOT NULL`
const KINDS = ['goods', 'meals', 'tables', 'combos', 'cards', 'trials', 'topUps'] as const

/** The same for a span of time. */
export const TAKEN = `SELECT * FROM (${PAID}) WHERE ${WITHIN('at')}`

/**
 * Whom a brand has served, in SQL: whoever paid, also with stored value or at a till of which only their slip tells, and whoever its
 * people received.
 */
export const SERVED = `
  SELECT payer, at, 1 AS is_sale, store_id FROM (${PAID})
  UNION ALL SELECT member_id, created_at, action_type = '${STAFF_ACT.consume}', store_id FROM staff_act
    WHERE brand_id = :brandId AND ${STANDS} AND action_type NOT IN ('${STAFF_ACT.gift}', '${STAFF_ACT.topUp}')
  UNION ALL SELECT member_id, IIF(consumed_at, consumed_at, created_at), 1, store_id FROM receipt
    WHERE brand_id = :brandId AND status IN (${RECEIPT.accepted}, ${RECEIPT.granted})
  UNION ALL SELECT q.member_id, q.seated_at, 0, s.id FROM store s JOIN queue_ticket q ON q.store_id = s.id WHERE s.brand_id = :brandId AND q.seated_at > 0
  UNION ALL SELECT r.member_id, unixepoch(r.day || ' ' || r.hour, '-8 hours') * 1000, 0, s.id FROM store s JOIN reservation r ON r.store_id = s.id
    WHERE s.brand_id = :brandId AND r.status IN (${RESERVATION.arrived}, ${RESERVATION.done})`

/** The one turnover that every page, report and message tells, in yuan, with what it is made of. */
export function turnoverOf(db: Database, span: Span) {
  const rows = db.all<{ kind: string; amount: number; eggs: number; count: number }>(
    `SELECT kind, SUM(amount) AS amount, SUM(eggs) AS eggs, COUNT(*) AS count FROM (${TAKEN}) GROUP BY kind`,
    { storeId: 0, ...span },
  )
  const parts = KINDS.map((kind) => {
    const { amount = 0, count = 0 } = rows.find((row) => row.kind === kind) ?? {}
    return [kind, { amount: yuan(amount), count }] as const
  })
  const sum = (name: 'amount' | 'eggs' | 'count') => rows.reduce((all, row) => all + row[name], 0)
  const of = Object.fromEntries(parts) as Record<(typeof KINDS)[number], { amount: number; count: number }>
  // Whoever tops up orders nothing yet.
  return { revenue: yuan(sum('amount')), orders: sum('count') - of.topUps.count, eggs: sum('eggs'), ...of }
}

/** In SQL, stored value that was paid over the counter: only this lies in the till. */
export const TOPPED_UP_AT_COUNTER = `FROM stored_value_order WHERE brand_id = :brandId AND staff_id > 0 AND ${WITHIN('paid_at')}`

/** In SQL, all eggs that guests got there and kept. Those that staff handed out stand in their log. */
export const GIVEN = `
  SELECT points AS eggs, created_at AS at, store_id FROM staff_act WHERE brand_id = :brandId AND ${STANDS}
  UNION ALL SELECT first_points + spent_points, closed_at, ${ONLY_STORE} FROM venue_session WHERE brand_id = :brandId AND pay_type <> '${AT_COUNTER}'
  UNION ALL SELECT t.reward, p.changed_at, ${ONLY_STORE} FROM ${APPLICATIONS} WHERE ${IS_APPROVED}
  UNION ALL SELECT eggs, paid_at, store_id FROM stored_value_order WHERE brand_id = :brandId AND staff_id = 0 AND paid_at IS NOT NULL
  UNION ALL SELECT l.amount, l.created_at, r.store_id FROM ledger l JOIN receipt r ON r.id = CAST(substr(l.source, 9) AS INTEGER)
    WHERE l.brand_id = :brandId AND l.source GLOB 'receipt:*:in'`

/** Each once, however often they paid. */
export const payersOf = (db: Database, span: Span) =>
  db.value<number>(`SELECT COUNT(DISTINCT payer) FROM (${TAKEN})`, { storeId: 0, ...span })!
