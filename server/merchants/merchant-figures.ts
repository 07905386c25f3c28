/** What a brand sells of its own catalogue, and who looks at it. Goods of the gold-egg mall are the platform's. */
import { ORDER } from '../../src/api/codes/order'
import type { Database } from '../family'
import { yuan } from '../../src/utils/money'
import { IS_HELD } from '../sales/offers'

/** In SQL, for a row of `purchase`: a sale that stands. Money that went back was none, nor is what a group may still give back. */
export const SOLD = `source = 'merchant' AND paid_at IS NOT NULL AND status NOT IN (${ORDER.cancelled}, ${ORDER.refunded}) AND NOT purchase.${IS_HELD}`

/** From the first moment up to, but without, the second one. Revenue is in yuan. */
export function salesOf(db: Database, brandId: number, since: number, until: number) {
  const { orders, cash, eggs } = db.one<{ orders: number; cash: number; eggs: number }>(
    `SELECT COUNT(*) AS orders, COALESCE(SUM(cash), 0) AS cash, COALESCE(SUM(points), 0) AS eggs FROM purchase
    WHERE brand_id = :brandId AND ${SOLD} AND paid_at >= :since AND paid_at < :until`,
    { brandId, since, until },
  )!
  return { orders, revenue: yuan(cash), eggs }
}

/** How many members have looked at its products since then: each one once. */
export const visitorsOf = (db: Database, brandId: number, since: number): number =>
  db.value<number>(
    `SELECT COUNT(DISTINCT v.member_id) FROM product_view v JOIN product p ON p.id = v.product_id
    WHERE p.brand_id = :brandId AND p.source = 'merchant' AND v.viewed_at >= :since`,
    { brandId, since },
  )!
