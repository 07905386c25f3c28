/** What members say about a thing once they have it. Each order is reviewed once. */
import type { MyReviewItem } from '@/api/modules/collections'
import { defineFamily, refuse, type Database } from '../family'
import { SAMPLE_REVIEWS } from '../samples/product-reviews'
import { DAY, HOUR, timeText } from '../time'
import { book } from './ledger'
import { ORDER } from '../../src/api/codes'

/** Gold eggs for each review. */
export const REVIEW_REWARD = 20

/**
 * The review as pages get it. The username is filled with the nickname, and created_at is already
 * text, while the table holds milliseconds.
 */
export interface ProductReview {
  id: number
  user_id: number
  username: string
  nickname: string
  avatar: string
  quality: number
  service: number
  reputation: number
  content: string
  created_at: string
}

/**
 * Newest first, without deleted ones. Review and later addition become one text with a line break
 * between them; TRIM removes that break when either part is empty, so "Good" with no addition
 * stays "Good". The raw time is taken out of the row before it is passed on.
 */
export const reviewsOf = (db: Database, productId: number): ProductReview[] =>
  db
    .all<ProductReview & { time: number }>(
      `
    SELECT r.id, m.id AS user_id, m.nickname, m.avatar, r.quality, r.service, r.reputation, TRIM(r.content || CHAR(10) || r.added, CHAR(10)) AS content, r.created_at AS time
    FROM product_review r JOIN member m ON m.id = r.member_id WHERE r.product_id = :productId AND r.deleted_at = 0 ORDER BY r.id DESC`,
      { productId },
    )
    .map(({ time, ...review }) => ({ ...review, username: review.nickname, created_at: timeText(time) }))

/**
 * One decimal place: 4.667 becomes 46.67, then 47, then 4.7.
 */
const rounded = (value: number) => Math.round(value * 10) / 10
/**
 * The three marks weigh the same: 5, 4 and 5 give 14 / 3, rounded to 4.7.
 */
export const averageOf = ({ quality, service, reputation }: Pick<ProductReview, 'quality' | 'service' | 'reputation'>) =>
  rounded((quality + service + reputation) / 3)

/** 0 without reviews. */
export function averages(reviews: ProductReview[]) {
  // The test for length keeps an empty list from dividing 0 by 0, which would give NaN.
  const mean = (read: (review: ProductReview) => number) =>
    reviews.length ? rounded(reviews.reduce((sum, review) => sum + read(review), 0) / reviews.length) : 0
  // The overall rating is a mean of averages that are already rounded: reviews of 4.7 and 4.3 give
  // 4.5. It can therefore differ slightly from the mean of the three values below it.
  return {
    avg_rating: mean(averageOf),
    avg_quality: mean(({ quality }) => quality),
    avg_service: mean(({ service }) => service),
    avg_reputation: mean(({ reputation }) => reputation),
  }
}

/**
 * A deleted review keeps its row and so still blocks its order. NOT IN would match nothing if the
 * inner list held a null, so order_id has to stay NOT NULL. Whoever uses this condition must bind
 * :completed.
 */
const NOT_REVIEWED = 'status = :completed AND id NOT IN (SELECT order_id FROM product_review)'

/**
 * The oldest order still waiting for a review, or undefined. Somebody who received the same
 * product twice can review it twice, one order after the other.
 */
export const reviewable = (db: Database, memberId: number, productId: number) =>
  db.one<{ id: number }>(
    `SELECT id FROM purchase WHERE member_id = :memberId AND product_id = :productId AND ${NOT_REVIEWED} ORDER BY id LIMIT 1`,
    { memberId, productId, completed: ORDER.completed },
  )

/**
 * COUNT gives a row even when nothing matches, so the result is 0 and never missing.
 */
export const reviewableCount = (db: Database, memberId: number) =>
  db.one<{ count: number }>(`SELECT COUNT(*) AS count FROM purchase WHERE member_id = :memberId AND ${NOT_REVIEWED}`, {
    memberId,
    completed: ORDER.completed,
  })!.count

/**
 * The caller names a product, not an order; the order is chosen here by reviewable.
 */
export function reviewProduct(
  db: Database,
  memberId: number,
  productId: number,
  review: Pick<ProductReview, 'quality' | 'service' | 'reputation' | 'content'>,
  now: number,
): void {
  // Review and reward stand or fall together: if the booking fails, the order is free to be
  // reviewed again.
  db.transaction(() => {
    const order = reviewable(db, memberId, productId) ?? refuse(50002, '收到商品后才能评价，每单评价一次')
    db.insert('product_review', { order_id: order.id, product_id: productId, member_id: memberId, ...review, created_at: now })
    // The source names the order, and an order has at most one review, so it is different for each
    // reward.
    book(db, { memberId, amount: REVIEW_REWARD, kind: 'activity', title: '写了一条评价', source: `review:${order.id}` }, now)
  })
}

/**
 * A row of the LEFT JOIN in reviewsBy. For an order without a review the marks, content and added
 * are null whatever their types say, so reviewed_at must be tested before they are used.
 */
interface OwnReview extends Pick<ProductReview, 'quality' | 'service' | 'reputation' | 'content'> {
  id: number
  product_id: number
  source: string
  name: string
  image: string
  sku_name: string
  /** When it was reviewed, null while it waits for that. */
  reviewed_at: number | null
  /**
   * Empty until appendReview fills it; any text here turns the status from "reviewed" to "append".
   */
  added: string
  added_at: number
}

/** What the member has received, with the review of each order: first those without one. An order gives the id of both. */
export const reviewsBy = (db: Database, memberId: number): MyReviewItem[] =>
  db
    .all<OwnReview>(
      `
    SELECT o.id, o.product_id, o.source, o.name, o.image, o.sku_name, r.created_at AS reviewed_at, r.quality, r.service, r.reputation, r.content, r.added, r.added_at
    FROM purchase o LEFT JOIN product_review r ON r.order_id = o.id
    WHERE o.member_id = :memberId AND (o.status = :completed OR r.id) AND COALESCE(r.deleted_at, 0) = 0 ORDER BY r.created_at IS NOT NULL, r.created_at DESC, o.id DESC`,
      { memberId, completed: ORDER.completed },
    )
    .map((row) => ({
      id: row.id,
      order_id: row.id,
      product_id: row.product_id,
      source: row.source,
      product_name: row.name,
      product_image: row.image,
      product_spec: row.sku_name,
      status: row.reviewed_at === null ? 'pending' : row.added ? 'append' : 'reviewed',
      ...(row.reviewed_at !== null && { rating: averageOf(row), review_date: timeText(row.reviewed_at), content: row.content }),
      ...(row.added && { append_review: row.added, append_date: timeText(row.added_at) }),
    }))

/**
 * Looks up by order, because reviewsBy hands out the order's id as the id of the review. A deleted
 * review is not found, so it can be neither extended nor deleted a second time; both end in 404.
 */
const ownReview = (db: Database, memberId: number, orderId: number) =>
  db.one<{ id: number; added: string }>(
    'SELECT id, added FROM product_review WHERE order_id = :orderId AND member_id = :memberId AND deleted_at = 0',
    {
      orderId,
      memberId,
    },
  ) ?? refuse(404, '没有找到这条评价')

/** Its words go. That the order was reviewed stays known, or a second review would bring a second reward. */
export const deleteReview = (db: Database, memberId: number, orderId: number, now: number) =>
  void db.update('product_review', ownReview(db, memberId, orderId).id, { content: '', added: '', deleted_at: now })

/**
 * Leaves the first text and the marks alone and keeps the addition in its own column with its own
 * time. This works once for each review.
 */
export function appendReview(db: Database, memberId: number, orderId: number, text: string, now: number): void {
  const { id, added } = ownReview(db, memberId, orderId)
  if (added) refuse(50002, '已经追加过评价了')
  db.update('product_review', id, { added: text, added_at: now })
}

/**
 * UNIQUE on order_id holds the rule of one review for each order in the table itself. A deleted_at
 * of 0 means the review is still there.
 */
export default defineFamily({
  tables: `
    CREATE TABLE product_review (
      id INTEGER PRIMARY KEY AUTOINCREMENT, order_id INTEGER NOT NULL UNIQUE, product_id INTEGER NOT NULL, member_id INTEGER NOT NULL,
      quality INTEGER NOT NULL, service INTEGER NOT NULL, reputation INTEGER NOT NULL, content TEXT NOT NULL, created_at INTEGER NOT NULL,
      added TEXT NOT NULL DEFAULT '', added_at INTEGER NOT NULL DEFAULT 0, deleted_at INTEGER NOT NULL DEFAULT 0);
    CREATE INDEX product_review_product ON product_review (product_id);
  `,
  // The later in the list, the newer: with 10 samples the first is dated 10 days back and the last
  // one day back.
  firstData: (now) => ({
    product_review: SAMPLE_REVIEWS.map(([order_id, member_id, product_id, quality, service, reputation, content, added = ''], i) => ({
      order_id,
      member_id,
      product_id,
      quality,
      service,
      reputation,
      content,
      created_at: now - (SAMPLE_REVIEWS.length - i) * DAY,
      added,
      added_at: added && now - 2 * HOUR,
    })),
  }),
})
