/** What a brand takes, and who looks at its goods. Those of the gold-egg mall are the platform's. */
import { ORDER } from '@/api/codes/order'
import type { Database } from '../family'
import { MEAL } from '../dining/dining'
import { yuan } from '@/utils/money'
import { IS_HELD } from '../sales/offers'

/** In SQL, for a row of `purchase`: a sale that stands. Money that went back was none, nor is what a group may still give back. */
export const SOLD = `source = 'merchant' AND paid_at IS NOT NULL AND status NOT IN (${ORDER.cancelled}, ${ORDER.refunded}) AND NOT purchase.${IS_HELD}`

/** From the first moment up to, but without, the second one; store 0 means all. */
export interface Span {
  brandId: number
  storeId?: number
  since: number
  until: number
}
export const WITHIN = (time: string) => `${time} >= :since AND ${time} < :until AND :storeId IN (0, store_id)`

/** All that a brand has taken, in SQL. Spending stored value is no income again. */
const TAKEN = `SELECT 'goods' AS kind, cash AS amount, points AS eggs, payer_id AS payer FROM purchase
    WHERE brand_id = :brandId AND ${SOLD} AND ${WITHIN('paid_at')}
  UNION ALL SELECT 'meals', iif(charge_id, 0, final_amount), 0, member_id FROM meal
    WHERE brand_id = :brandId AND status BETWEEN ${MEAL.waiting} AND ${MEAL.done} AND ${WITHIN('paid_at')}
  UNION ALL SELECT 'topUps', amount, 0, member_id FROM stored_value_order WHERE brand_id = :brandId AND ${WITHIN('paid_at')}`

/** The one turnover that every page, report and message tells, in yuan, with what it is made of. */
export function turnoverOf(db: Database, span: Span) {
  const rows = db.all<{ kind: string; amount: number; eggs: number; count: number }>(
    `SELECT kind, SUM(amount) AS amount, SUM(eggs) AS eggs, COUNT(*) AS count FROM (${TAKEN}) GROUP BY kind`,
    { storeId: 0, ...span },
  )
  const of = (name: string) => {
    const { amount = 0, count = 0 } = rows.find(({ kind }) => kind === name) ?? {}
    return { amount: yuan(amount), count }
  }
  const [goods, meals, topUps] = [of('goods'), of('meals'), of('topUps')]
  const sum = (name: 'amount' | 'eggs') => rows.reduce((all, row) => all + row[name], 0)
  return { revenue: yuan(sum('amount')), orders: goods.count + meals.count, eggs: sum('eggs'), goods, meals, topUps }
}

/** Each once, however often they paid. */
export const payersOf = (db: Database, span: Span) =>
  db.value<number>(`SELECT COUNT(DISTINCT payer) FROM (${TAKEN})`, { storeId: 0, ...span })!

/** How many members have looked at its products since then: each one once. */
export const visitorsOf = (db: Database, brandId: number, since: number): number =>
  db.value<number>(
    `SELECT COUNT(DISTINCT v.member_id) FROM product_view v JOIN product p ON p.id = v.product_id
    WHERE p.brand_id = :brandId AND p.source = 'merchant' AND v.viewed_at >= :since`,
    { brandId, since },
  )!
