/** What members say about a thing once they have it. Each order is reviewed once. */
import { defineFamily, refuse, type Database } from '../family'
import { SAMPLE_REVIEWS } from '../samples/product-reviews'
import { DAY, timeText } from '../time'
import { book } from './ledger'
import { ORDER } from '../../src/api/codes'

/** Gold eggs for each review. */
export const REVIEW_REWARD = 20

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

export const reviewsOf = (db: Database, productId: number): ProductReview[] =>
  db
    .all<ProductReview & { time: number }>(
      `
    SELECT r.id, m.id AS user_id, m.nickname, m.avatar, r.quality, r.service, r.reputation, r.content, r.created_at AS time
    FROM product_review r JOIN member m ON m.id = r.member_id WHERE r.product_id = :productId ORDER BY r.id DESC`,
      { productId },
    )
    .map(({ time, ...review }) => ({ ...review, username: review.nickname, created_at: timeText(time) }))

const rounded = (value: number) => Math.round(value * 10) / 10
export const averageOf = ({ quality, service, reputation }: ProductReview) => rounded((quality + service + reputation) / 3)

/** 0 without reviews. */
export function averages(reviews: ProductReview[]) {
  const mean = (read: (review: ProductReview) => number) =>
    reviews.length ? rounded(reviews.reduce((sum, review) => sum + read(review), 0) / reviews.length) : 0
  return {
    avg_rating: mean(averageOf),
    avg_quality: mean(({ quality }) => quality),
    avg_service: mean(({ service }) => service),
    avg_reputation: mean(({ reputation }) => reputation),
  }
}

const NOT_REVIEWED = 'status = :completed AND id NOT IN (SELECT order_id FROM product_review)'

export const reviewable = (db: Database, memberId: number, productId: number) =>
  db.one<{ id: number }>(
    `SELECT id FROM purchase WHERE member_id = :memberId AND product_id = :productId AND ${NOT_REVIEWED} ORDER BY id LIMIT 1`,
    { memberId, productId, completed: ORDER.completed },
  )

export const reviewableCount = (db: Database, memberId: number) =>
  db.one<{ count: number }>(`SELECT COUNT(*) AS count FROM purchase WHERE member_id = :memberId AND ${NOT_REVIEWED}`, {
    memberId,
    completed: ORDER.completed,
  })!.count

export function reviewProduct(
  db: Database,
  memberId: number,
  productId: number,
  review: Pick<ProductReview, 'quality' | 'service' | 'reputation' | 'content'>,
  now: number,
): void {
  db.transaction(() => {
    const order = reviewable(db, memberId, productId) ?? refuse(50002, '收到商品后才能评价，每单评价一次')
    db.insert('product_review', { order_id: order.id, product_id: productId, member_id: memberId, ...review, created_at: now })
    book(db, { memberId, amount: REVIEW_REWARD, kind: 'activity', title: '写了一条评价', source: `review:${order.id}` }, now)
  })
}

export default defineFamily({
  tables: `
    CREATE TABLE product_review (
      id INTEGER PRIMARY KEY AUTOINCREMENT, order_id INTEGER NOT NULL UNIQUE, product_id INTEGER NOT NULL, member_id INTEGER NOT NULL,
      quality INTEGER NOT NULL, service INTEGER NOT NULL, reputation INTEGER NOT NULL, content TEXT NOT NULL, created_at INTEGER NOT NULL);
    CREATE INDEX product_review_product ON product_review (product_id);
  `,
  firstData: (now) => ({
    product_review: SAMPLE_REVIEWS.map(([order_id, member_id, product_id, quality, service, reputation, content], i) => ({
      order_id,
      member_id,
      product_id,
      quality,
      service,
      reputation,
      content,
      created_at: now - (SAMPLE_REVIEWS.length - i) * DAY,
    })),
  }),
})
