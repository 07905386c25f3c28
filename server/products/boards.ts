/** The boards of what eggs are best spent on: things, and what a shop gives or does for them. */
import type { Database } from '../family'
import { hasCome } from '../members/sample-members'
import { IS_SOLD } from '../orders/order'
import { defineBoard, EVERYWHERE, LEAST_REVIEWS, type Candidate } from '../places/rank-boards'
import { byOwnPeople } from '../staff/staff'
import { IN_MALL, type Product } from './products'

/**
 * With the sign, SQLite looks at the last days alone, and not at every order that was ever paid. What sample members bought moves
 * along with the days, and would change the board within its week.
 */
const SOLD_SINCE = `SELECT product_id, SUM(quantity) AS count FROM purchase
  WHERE paid_at >= :until AND ${IS_SOLD} AND NOT ${byOwnPeople('purchase', 'payer_id')} AND ${hasCome('+payer_id')} GROUP BY +product_id`

interface Row extends Pick<Product, 'id' | 'source' | 'name' | 'image' | 'points' | 'cash' | 'worth'> {
  sold: number
  reviews: number
  rating: number | null
}

const goods =
  (condition: string) =>
  (db: Database, until: number): Candidate[] =>
    db
      .all<Row>(
        `SELECT p.id, p.source, p.name, p.image, p.points, p.cash, p.worth,
          p.sales - COALESCE(late.count, 0) AS sold, COUNT(r.id) AS reviews, AVG((r.quality + r.service + r.reputation) / 3.0) AS rating
        FROM product p LEFT JOIN (${SOLD_SINCE}) late ON late.product_id = p.id
          LEFT JOIN product_review r ON r.product_id = p.id AND r.deleted_at = 0 AND r.created_at < :until
        WHERE ${IN_MALL} AND ${condition} GROUP BY p.id HAVING sold > 0`,
        { until },
      )
      .map(({ id, source, name, image, points, cash, worth, sold, reviews, rating }) => ({
        scope: EVERYWHERE,
        subject: {
          type: `${source}_product`,
          id,
          name,
          cover: image,
          // What is paid in money besides may hang on the level: its page tells each member.
          ...(!cash && { integral: points }),
          sales: sold,
          reviews,
          ...(rating && { rating }),
          ...(points && !cash && { value_per_100: worth / points }),
        },
        figures: { orders: sold, ...(reviews >= LEAST_REVIEWS && { review: rating! }) },
      }))

defineBoard('must_redeem', {
  name: '必兑榜（权益）',
  group: 'redeem',
  of: ['integral_product'],
  weights: { orders: 70, review: 30 },
  // Whoever must add money does not redeem it, and a donation is no benefit.
  candidates: goods("p.source = 'integral' AND p.way IN ('store_consume', 'digital') AND p.cash = 0 AND p.points > 0 AND p.brand_id > 0"),
})

defineBoard('must_product', {
  name: '必兑榜（商品）',
  group: 'redeem',
  of: ['integral_product', 'merchant_product'],
  weights: { orders: 70, review: 30 },
  candidates: goods("p.way NOT IN ('store_consume', 'digital')"),
})
