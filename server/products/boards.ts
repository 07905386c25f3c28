/** The boards of what eggs are best spent on: things, and what a shop gives or does for them. */
import { hasCome } from '../members/sample-members'
import { IS_SOLD } from '../orders/order'
import { defineBoard, EVERYWHERE, reputation, type Board } from '../places/rank-boards'
import { byOwnPeople } from '../staff/staff'
import { IN_MALL, type Product } from './products'

/**
 * With the sign, SQLite looks at the last days alone, and not at every order that was ever paid. What sample members bought moves
 * along with the days, and would change the board within its week.
 */
const SOLD_SINCE = `SELECT product_id, SUM(quantity) AS count FROM purchase
  WHERE paid_at >= :until AND ${IS_SOLD} AND NOT ${byOwnPeople('purchase', 'payer_id')} AND ${hasCome('+payer_id')} GROUP BY +product_id`

const SCORES = `(
  SELECT product_id AS id, 0 AS known, member_id, created_at, (quality + service + reputation) / 3.0 AS rating FROM product_review WHERE deleted_at = 0)`

type Priced = Pick<Product, 'id' | 'name' | 'image' | 'points' | 'cash' | 'worth'>
interface Row extends Priced, Pick<Product, 'source'> {
  sold: number
  reviews: number
  rating: number | null
}

const priced = ({ id, name, image, points, cash, worth }: Priced) => ({
  id,
  name,
  cover: image,
  // What is paid in money besides may hang on the level: its page tells each member.
  integral: cash ? undefined : points,
  value_per_100: points && !cash ? worth / points : undefined,
})

const goods = (condition: string): Pick<Board, 'candidates' | 'present'> => ({
  present: (db) =>
    db.all<Priced>(`SELECT id, name, image, points, cash, worth FROM product p WHERE ${IN_MALL} AND ${condition}`).map(priced),
  candidates: (db, until) => {
    const rows = db.all<Row>(
      `SELECT p.id, p.source, p.name, p.image, p.points, p.cash, p.worth,
        p.sales - COALESCE(late.count, 0) AS sold, COALESCE(said.reviews, 0) AS reviews, said.rating
      FROM product p LEFT JOIN (${SOLD_SINCE}) late ON late.product_id = p.id LEFT JOIN (SELECT id, COUNT(*) AS reviews, AVG(rating) AS rating FROM ${SCORES} WHERE created_at < :until GROUP BY id) said ON said.id = p.id
      WHERE ${IN_MALL} AND ${condition} AND p.sales > COALESCE(late.count, 0)`,
      { until },
    )
    const thoughtOf = reputation(db, SCORES, until)
    return rows.map(({ source, sold, reviews, rating, ...product }) => ({
      scope: EVERYWHERE,
      subject: { type: `${source}_product`, ...priced(product), sales: sold, reviews, ...(rating && { rating }) },
      figures: { orders: sold, review: thoughtOf(product.id) },
    }))
  },
})

defineBoard('must_redeem', {
  name: '必兑榜（权益）',
  group: 'redeem',
  of: ['integral_product'],
  weights: { orders: 70, review: 30 },
  // Whoever must add money does not redeem it, and a donation is no benefit.
  ...goods("p.source = 'integral' AND p.way IN ('store_consume', 'digital') AND p.cash = 0 AND p.points > 0 AND p.brand_id > 0"),
})

defineBoard('must_product', {
  name: '必兑榜（商品）',
  group: 'redeem',
  of: ['integral_product', 'merchant_product'],
  weights: { orders: 70, review: 30 },
  ...goods("p.way NOT IN ('store_consume', 'digital')"),
})
