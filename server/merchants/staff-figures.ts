/**
 * What a brand and its stores have taken and done. What belongs to no store has a row of its own, so that stores and days
 * add up to the total.
 */
import type { Database } from '../family'
import { fen, yuan } from '@/utils/money'
import { DAY, dayAfter, dayText, momentOf } from '../time'
import { GIVEN, TAKEN, TOPPED_UP_AT_COUNTER, turnoverOf, WITHIN, type Span as AnySpan } from './merchant-figures'
import type { Duty } from '../staff/staff-duty'
import { IS_VERIFIED, STAFF_ACT, STANDS } from '../staff/staff-log'
import { MEAL } from '@/api/codes/dining'

type Span = Required<AnySpan>
const VERIFIED = `FROM staff_act WHERE brand_id = :brandId AND ${IS_VERIFIED} AND ${WITHIN('created_at')}`

/** Who joined the brand then; for one store, those of them who came there. */
const newMembers = (db: Database, span: Span) =>
  db.value<number>(
    `SELECT COUNT(*) FROM brand_member b WHERE brand_id = :brandId AND joined_at >= :since AND joined_at < :until AND (:storeId = 0
      OR EXISTS (SELECT 1 FROM staff_act WHERE member_id = b.member_id AND brand_id = :brandId AND ${WITHIN('created_at')})
      OR member_id IN (SELECT payer FROM (${TAKEN})))`,
    { ...span },
  )!

const countVerified = (db: Database, span: Span) => db.value<number>(`SELECT COUNT(*) AS count ${VERIFIED}`, { ...span })!

function metricsOf(db: Database, span: Span) {
  const { revenue, orders, goods, meals, topUps } = turnoverOf(db, span)
  const other = fen(revenue) - fen(goods.amount) - fen(meals.amount) - fen(topUps.amount)
  const till = db.one<{ amount: number; count: number }>(`SELECT TOTAL(amount) AS amount, COUNT(*) AS count ${TOPPED_UP_AT_COUNTER}`, {
    ...span,
  })!
  return {
    sales_amount: revenue,
    order_count: orders,
    verify_count: countVerified(db, span),
    new_members: newMembers(db, span),
    dining_sales_amount: meals.amount,
    dining_order_count: meals.count,
    product_sales_amount: goods.amount,
    product_order_count: goods.count,
    stored_topup_amount: yuan(till.amount),
    stored_topup_count: till.count,
    app_topup_amount: yuan(fen(topUps.amount) - till.amount),
    app_topup_count: topUps.count - till.count,
    other_sales_amount: yuan(other),
    other_order_count: orders - goods.count - meals.count,
    pending_dining_count: db.value<number>(
      `SELECT COUNT(*) FROM meal WHERE brand_id = :brandId AND status = ${MEAL.waiting} AND ${WITHIN('created_at')}`,
      { ...span },
    )!,
  }
}

const dayOf = (span: Span, date: string): Span => ({ ...span, since: momentOf(date), until: momentOf(date) + DAY })

function sumsOf(db: Database, span: Span) {
  const { revenue, orders } = turnoverOf(db, span)
  return { sales_amount: revenue, order_count: orders, verify_count: countVerified(db, span) }
}

/** Each store that counts, and below them what names none: parcels, and what was taken where nobody said which store it was. */
function byStore(db: Database, { stores, storeId }: Duty, span: Span) {
  const places = stores.filter(({ id }) => !storeId || id === storeId).map(({ id, name }) => ({ store_id: id, store_name: name }))
  const rows = places.map((place) => ({ ...place, ...sumsOf(db, { ...span, storeId: place.store_id }) }))
  if (storeId) return rows
  const all = sumsOf(db, span)
  const rest = (name: 'sales_amount' | 'order_count' | 'verify_count') =>
    Math.round((all[name] - rows.reduce((sum, row) => sum + row[name], 0)) * 100) / 100
  const others = { sales_amount: rest('sales_amount'), order_count: rest('order_count'), verify_count: rest('verify_count') }
  return Object.values(others).some(Boolean) ? [...rows, { store_id: 0, store_name: '未分门店', ...others }] : rows
}

const spanOf = ({ brand, storeId }: Duty, from: string, to: string): Span => ({
  brandId: brand.id,
  storeId,
  since: momentOf(from),
  until: momentOf(to) + DAY,
})

export function dayReport(db: Database, duty: Duty, date: string) {
  const span = spanOf(duty, date, date)
  return {
    metrics: metricsOf(db, span),
    trend: Array.from({ length: 7 }, (_, i) => {
      const shown = dayAfter(date, i - 6)
      return { date: shown, label: shown.slice(5).replace('-', '/'), sales_amount: sumsOf(db, dayOf(span, shown)).sales_amount }
    }),
    by_store: byStore(db, duty, span),
  }
}

export function rangeReport(db: Database, duty: Duty, from: string, to: string) {
  const span = spanOf(duty, from, to)
  const days = Math.round((span.until - span.since) / DAY)
  return {
    metrics: metricsOf(db, span),
    by_day: Array.from({ length: days }, (_, i) => {
      const date = dayAfter(from, i)
      return { date, ...sumsOf(db, dayOf(span, date)) }
    }),
    by_store: byStore(db, duty, span),
  }
}

/** What has happened at the counters today, and yesterday until this hour. */
export function todayAtCounter(db: Database, duty: Duty, now: number) {
  const today = spanOf(duty, dayText(now), dayText(now))
  const yesterday = { ...today, since: today.since - DAY, until: now - DAY + 1 }
  return { ...atCounter(db, today), yesterday: atCounter(db, yesterday) }
}

function atCounter(db: Database, span: Span) {
  const { spent, charges } = db.one<Record<'spent' | 'charges', number>>(
    `SELECT TOTAL(amount) AS spent, COUNT(*) AS charges FROM staff_act
      WHERE brand_id = :brandId AND action_type = '${STAFF_ACT.consume}' AND ${STANDS} AND ${WITHIN('created_at')}`,
    { ...span },
  )!
  return {
    verify_count: countVerified(db, span),
    stored_consume_amount: yuan(spent),
    stored_consume_count: charges,
    points_issued: db.value<number>(`SELECT TOTAL(eggs) FROM (${GIVEN}) WHERE ${WITHIN('at')}`, { ...span })!,
    new_members: newMembers(db, span),
  }
}
