/** What guests say about a shop, on its own pages and on the walks, and about its goods, in one list: its people read and answer all. */
import type { Database } from '../family'

/** The reviews of goods have numbers of their own, and stand here above this one; those of the walks above the other. */
const GOODS_FROM = 1_000_000_000
const WALKS_FROM = 2_000_000_000

/** In SQL: a restaurant that was claimed keeps its reviews under the number that it had before. */
const ON_WALKS = `store s JOIN food_review r ON r.shop_id IN (s.id, (SELECT restaurant_id FROM restaurant_claim WHERE store_id = s.id AND status = 1))`

/** Whoever only ticked something has said it too. */
export const wordsOf = ({ content, tags }: { content: string; tags: string }): string =>
  content || (JSON.parse(tags) as string[]).join('，')

/** Not everybody says more than one figure. */
const [TASTE, SERVICE] = ['COALESCE(r.taste_score, r.rating)', 'COALESCE(r.service_score, r.rating)']

/** In SQL. Whoever does not want to be named, and so `is_hidden`, has no name here either. */
export const SHOP_REVIEWS = `(
  SELECT r.id, r.brand_id, r.member_id, r.rating, r.content, r.images, r.reply, r.created_at, m.nickname, m.avatar, '' AS goods, '[]' AS tags,
      r.rating AS quality, r.rating AS service, r.rating AS reputation, 0 AS is_hidden
    FROM store_review r JOIN member m ON m.id = r.member_id
  UNION ALL SELECT r.id + ${GOODS_FROM}, p.brand_id, r.member_id, CAST(ROUND((r.quality + r.service + r.reputation) / 3.0) AS INTEGER),
      TRIM(r.content || CHAR(10) || r.added, CHAR(10)), r.images, r.reply, r.created_at, IIF(r.anonymous, '', m.nickname), IIF(r.anonymous, '', m.avatar), o.name, r.tags, r.quality, r.service, r.reputation, r.anonymous
    FROM product_review r JOIN product p ON p.id = r.product_id AND p.source = 'merchant' JOIN purchase o ON o.id = r.order_id JOIN member m ON m.id = r.member_id
    WHERE r.deleted_at = 0
  UNION ALL SELECT r.id + ${WALKS_FROM}, s.brand_id, r.member_id, CAST(ROUND(r.rating) AS INTEGER), r.content, r.images, r.reply, r.created_at, m.nickname, m.avatar, '', '[]',
      ${TASTE}, ${SERVICE}, r.rating, 0
    FROM ${ON_WALKS} JOIN member m ON m.id = r.member_id)`

/**
 * In SQL, the order of such reviews `r`: the latest first, but nobody's second one before what others say. What has no name is
 * ordered apart, or it would move with what its writer says under theirs.
 */
export const EACH_GUEST_FIRST = `ROW_NUMBER() OVER (PARTITION BY r.member_id, r.is_hidden ORDER BY r.created_at DESC, r.id DESC) > 1, r.created_at DESC, r.id DESC`

/** In SQL: NULL where the shop has never seen who wrote it, so that all averages pass it over. */
const counted = (score: string) => `IIF(r.is_counted, ${score}, NULL)`
const RATING = counted('r.rating')

/** What they come to in figures, for sums and for their order: read from indexes, without names and words. Store 0 is the shop as a whole. */
export const SHOP_SCORES = `(
  SELECT id, brand_id, store_id, member_id, created_at, ${RATING} AS rating, ${RATING} AS quality, ${RATING} AS service, ${RATING} AS reputation, 0 AS is_hidden FROM store_review r
  UNION ALL SELECT r.id + ${GOODS_FROM}, p.brand_id, 0, r.member_id, r.created_at, CAST(ROUND((r.quality + r.service + r.reputation) / 3.0) AS INTEGER), r.quality, r.service, r.reputation, r.anonymous
    FROM product_review r JOIN product p ON p.id = r.product_id AND p.source = 'merchant' WHERE r.deleted_at = 0
  UNION ALL SELECT r.id + ${WALKS_FROM}, s.brand_id, s.id, r.member_id, r.created_at, ${RATING}, ${counted(TASTE)}, ${counted(SERVICE)}, ${RATING}, 0 FROM ${ON_WALKS})`

/** The tables that they come from. */
export const SCORED_IN = ['store_review', 'product_review', 'food_review', 'restaurant_claim', 'store']

/**
 * In SQL: what stores were given, on their own pages and on the walks, where those that cook are restaurants like others. One that
 * nobody runs here stands under its own number.
 * `is_unseen`: by whoever had only reserved a table.
 */
export const STORE_SCORES = `(
  SELECT store_id, member_id, ${RATING} AS rating, created_at, is_unseen FROM store_review r
  UNION ALL SELECT shop_id, member_id, ${RATING}, created_at, is_unseen FROM food_review r
  UNION ALL SELECT c.store_id, r.member_id, ${RATING}, r.created_at, r.is_unseen FROM restaurant_claim c JOIN food_review r ON r.shop_id = c.restaurant_id WHERE c.status = 1)`

/**
 * In SQL: each guest has one voice, the average of all that they gave a shop, which is NULL where none of it counts. `shop` names it in
 * `scores`, `more` goes on with other figures.
 */
export const voicesIn = (scores: string, shop: string, condition: string, more = '') => `(
  SELECT ${shop}, COUNT(*) AS reviews, AVG(rating) AS rating ${more} FROM ${scores} WHERE ${condition} GROUP BY ${shop}, member_id)`

/** Returns the page on which the guest reads the answer, where there is one. */
export function answerReview(db: Database, id: number, reply: string, now: number): string {
  const answer = { reply, replied_at: now }
  if (id > WALKS_FROM) {
    db.update('food_review', id - WALKS_FROM, answer)
    const shop = db.value<number>('SELECT shop_id FROM food_review WHERE id = :id', { id: id - WALKS_FROM })
    return `/pages/citywalk/food-shop?id=${shop}`
  }
  const isOfGoods = id > GOODS_FROM
  const reviewId = isOfGoods ? id - GOODS_FROM : id
  db.update(isOfGoods ? 'product_review' : 'store_review', reviewId, answer)
  return isOfGoods ? `/pages/trade/order/review-detail?id=${reviewId}` : ''
}
