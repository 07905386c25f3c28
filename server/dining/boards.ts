/** The boards of shops: to eat and drink at, and to look around in. */
import { isRun } from '../brands/brands'
import { SHOP_SCORES, STORE_SCORES } from '../in-store/shop-reviews'
import { defineBoard, LEAST_REVIEWS, type Board } from '../places/rank-boards'
import { MEAL } from './dining'

/** What a shop must sell to be one. */
export const FOOD = "('咖啡', '烘焙', '茶', '饮品', '小吃')"

interface Shop {
  id: number
  name: string
  brand: string
  city: string
  district: string
  category: string
  cover: string
  rating: number
  fans: number
  shops: number
  meals: number
  /** In fen, for one guest; null without meals whose guests were counted. */
  price: number | null
}

const OF_REVIEWS = (shop: string) => `WHERE created_at < :until GROUP BY ${shop} HAVING COUNT(*) >= ${LEAST_REVIEWS}`

const shopsOf =
  (condition: string): Board['candidates'] =>
  (db, until) =>
    db
      .all<Shop>(
        `SELECT s.id, s.name, b.name AS brand, s.city, s.district, b.category, b.cover_image AS cover,
          ROUND(COALESCE(here.rating, anywhere.rating, b.rating), 1) AS rating,
          b.fans - (SELECT COUNT(*) FROM follow f WHERE f.kind = 'brand' AND f.target_id = b.id AND f.created_at >= :until) AS fans,
          (SELECT COUNT(*) FROM store o WHERE o.brand_id = b.id) AS shops,
          COALESCE(served.meals, 0) AS meals, served.price
        FROM store s JOIN brand b ON b.id = s.brand_id
          LEFT JOIN (SELECT store_id, COUNT(*) AS meals, SUM(final_amount) FILTER (WHERE people_count > 0) / SUM(people_count) AS price
            FROM meal WHERE paid_at < :until AND status BETWEEN ${MEAL.waiting} AND ${MEAL.done} GROUP BY store_id) served ON served.store_id = s.id
          LEFT JOIN (SELECT store_id, AVG(rating) AS rating FROM ${STORE_SCORES} ${OF_REVIEWS('store_id')}) here ON here.store_id = s.id
          LEFT JOIN (SELECT brand_id, AVG(rating) AS rating FROM ${SHOP_SCORES} ${OF_REVIEWS('brand_id')}) anywhere ON anywhere.brand_id = b.id
        WHERE ${condition} AND NOT s.is_paused AND ${isRun('b')}`,
        { until },
      )
      .map(({ id, name, brand, city, district, category, cover, rating, fans, shops, meals, price }) => ({
        scope: city.replace(/市$/, ''),
        subject: {
          type: 'brand_store',
          id,
          name: `${brand}（${name}）`,
          category,
          city,
          zone_name: district,
          cover,
          rating,
          ...(price && { avg_price: price / 100 }),
        },
        figures: {
          ...(rating && { review: rating }),
          interaction: fans,
          ...(meals && { orders: meals }),
        },
        isChain: shops > 1,
      }))

defineBoard('must_eat', {
  name: '必吃榜',
  group: 'eat',
  of: ['brand_store'],
  weights: { review: 50, orders: 30, interaction: 20 },
  candidates: shopsOf(`b.category IN ${FOOD}`),
})

defineBoard('must_visit', {
  name: '必逛榜（门店）',
  group: 'stroll',
  of: ['brand_store'],
  weights: { review: 60, interaction: 40 },
  candidates: shopsOf(`b.category NOT IN ${FOOD}`),
})
