/** The boards of shops: to eat and drink at, and to look around in. */
import { isRun } from '../brands/brands'
import { SHOP_SCORES, STORE_SCORES, voicesIn } from '../brands/shop-reviews'
import { defineBoard, reputation, type Board } from '../rankings/rank-boards'
import { byOwnPeople } from '../staff/staff'
import { MEAL } from '@/api/codes/dining'

/** What a shop must sell to be one. */
export const FOOD = "('咖啡', '烘焙', '茶', '饮品', '小吃')"

interface Shop {
  id: number
  name: string
  city: string
  district: string
  category: string
  cover: string
  /** What its own page shows. */
  rating: number
  /** What its brand was known for before anybody spoke here; 0 for a new one. */
  known: number
  fans: number
  shops: number
  /** Who has eaten there, each once, without those who work there. */
  guests: number
  /** In fen, for one guest; null without meals whose guests were counted. */
  price: number | null
}

/** What was said of a store itself, and of its brand and its goods as a whole. */
const SAID = `(SELECT s.id, b.rating AS known, r.member_id, r.rating, r.created_at FROM ${STORE_SCORES} r JOIN store s ON s.id = r.store_id JOIN brand b ON b.id = s.brand_id
  UNION ALL SELECT s.id, b.rating, r.member_id, r.rating, r.created_at FROM ${SHOP_SCORES} r JOIN store s ON s.brand_id = r.brand_id JOIN brand b ON b.id = s.brand_id
    WHERE r.store_id = 0)`
const average = (shop: string, scores: string) =>
  `(SELECT ${shop}, AVG(rating) AS rating FROM ${voicesIn(scores, shop, 'created_at < :until')} GROUP BY ${shop})`

const NAME = "b.name || '（' || s.name || '）' AS name"
const shopsOf = (condition: string): Pick<Board, 'candidates' | 'present'> => {
  const open = `${condition} AND NOT s.is_paused AND ${isRun('b')}`
  return {
    present: (db) =>
      db.all(`SELECT s.id, ${NAME}, b.cover_image AS cover, b.logo FROM store s JOIN brand b ON b.id = s.brand_id WHERE ${open}`),
    candidates: (db, until) => {
      const shops = db.all<Shop>(
        `SELECT s.id, ${NAME}, s.city, s.district, b.category, b.cover_image AS cover, b.rating AS known,
          ROUND(COALESCE(here.rating, anywhere.rating, b.rating), 1) AS rating,
          b.fans - (SELECT COUNT(*) FROM follow f WHERE f.kind = 'brand' AND f.target_id = b.id AND f.created_at >= :until) AS fans,
          (SELECT COUNT(*) FROM store o WHERE o.brand_id = b.id) AS shops,
          COALESCE(served.guests, 0) AS guests, served.price
        FROM store s JOIN brand b ON b.id = s.brand_id
          LEFT JOIN (SELECT store_id, COUNT(DISTINCT member_id) AS guests, SUM(final_amount + charged) FILTER (WHERE people_count > 0) / SUM(people_count) AS price
            FROM meal WHERE paid_at < :until AND status BETWEEN ${MEAL.waiting} AND ${MEAL.done} AND NOT ${byOwnPeople('meal')} GROUP BY store_id) served ON served.store_id = s.id
          LEFT JOIN ${average('store_id', STORE_SCORES)} here ON here.store_id = s.id
          LEFT JOIN ${average('brand_id', SHOP_SCORES)} anywhere ON anywhere.brand_id = b.id
        WHERE ${open}`,
        { until },
      )
      const thoughtOf = reputation(db, SAID, until)
      // A shop that nobody has been to yet is ranked by nothing.
      const visited = shops.filter(({ rating, guests }) => rating || guests)
      return visited.map(({ id, name, city, district, category, cover, rating, known: knownRating, fans, shops: size, guests, price }) => ({
        scope: city.replace(/市$/, ''),
        subject: {
          type: 'brand_store',
          id,
          name,
          category,
          city,
          zone_name: district,
          cover,
          rating,
          ...(price && { avg_price: price / 100 }),
        },
        figures: {
          review: thoughtOf(id, knownRating),
          interaction: fans,
          orders: guests,
        },
        isChain: size > 1,
      }))
    },
  }
}

defineBoard('must_eat', {
  name: '必吃榜',
  group: 'eat',
  of: ['brand_store'],
  weights: { review: 50, orders: 30, interaction: 20 },
  ...shopsOf(`b.category IN ${FOOD}`),
})

defineBoard('must_visit', {
  name: '必逛榜（门店）',
  group: 'stroll',
  of: ['brand_store'],
  weights: { review: 60, interaction: 40 },
  ...shopsOf(`b.category NOT IN ${FOOD}`),
})
