/** The boards of what eggs are best spent on: things, and what a shop gives or does for them. */
import { hasCome } from '../members/sample-members'
import { voicesIn } from '../brands/shop-reviews'
import { IS_KEPT } from './after-sales'
import { defineBoard, EVERYWHERE, reputation, type Board } from '../rankings/rank-boards'
import { SAMPLE_PRODUCTS } from '../samples/products'
import { byOwnPeople } from '../staff/staff'
import { IN_MALL, type Product } from '../products/products'

/**
 * Each buyer counts once, with what can't go back any more: one order of thousands, called off on Tuesday, would lead for a week.
 * What sample members bought moves along with the days, and stands in the figures that all began with.
 */
const KEPT = `SELECT o.product_id, COUNT(DISTINCT o.payer_id) AS buyers, SUM(o.quantity) AS pieces FROM purchase o
  WHERE ${IS_KEPT} AND NOT ${byOwnPeople('o', 'payer_id')} AND ${hasCome('o.payer_id')} GROUP BY o.product_id`
const BEGAN_WITH = new Map(SAMPLE_PRODUCTS.map(({ id, sales }) => [id, sales]))

const SCORES = `(
  SELECT product_id AS id, 0 AS known, member_id, created_at, (quality + service + reputation) / 3.0 AS rating FROM product_review WHERE deleted_at = 0)`

type Priced = Pick<Product, 'id' | 'name' | 'image' | 'points' | 'cash' | 'worth'>
interface Row extends Priced, Pick<Product, 'source'> {
  buyers: number
  pieces: number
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
        COALESCE(kept.buyers, 0) AS buyers, COALESCE(kept.pieces, 0) AS pieces, COALESCE(said.reviews, 0) AS reviews, said.rating
      FROM product p LEFT JOIN (${KEPT}) kept ON kept.product_id = p.id
        LEFT JOIN (SELECT id, SUM(reviews) AS reviews, AVG(rating) AS rating FROM ${voicesIn(SCORES, 'id', 'created_at < :until')} GROUP BY id) said ON said.id = p.id
      WHERE ${IN_MALL} AND ${condition}`,
      { until, now: until },
    )
    const thoughtOf = reputation(db, SCORES, until)
    return rows.flatMap(({ source, buyers, pieces, reviews, rating, ...product }) => {
      const before = BEGAN_WITH.get(product.id) ?? 0
      if (!before && !buyers) return []
      return {
        scope: EVERYWHERE,
        subject: { type: `${source}_product`, ...priced(product), sales: before + pieces, reviews, ...(rating && { rating }) },
        figures: { orders: before + buyers, review: thoughtOf(product.id) },
      }
    })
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
