/** What members say about a thing once they have it. Each order is reviewed once. */
import { REFUSED } from '@/api/codes'
import type { MyReviewItem } from '@/api/modules/collections'
import type { ReviewDetailRecord } from '@/api/modules/order-review'
import { needOpen } from '../members/publishing'
import { defineFamily, listPage, refuse, type Database, type PageWish } from '../family'
import { SAMPLE_REVIEWS } from '../samples/product-reviews'
import { DAY, HOUR, timeText } from '../time'
import { isBooked, isTakenBack, takeBack } from '../eggs/ledger'
import { bookReward } from '../eggs/reward-news'
import { ORDER } from '@/api/codes/order'
import { REVIEW_REWARD } from '@/api/codes/order-review'
import { bringsRewards, type Bought } from './order-rewards'
import type { Order } from '../orders/order'
import { NO_SAMPLE } from './products'
import { byOwnPeople, worksFor } from '../staff/staff'
import { dropNotices } from '../messages/notifications'
import { tellReview } from '../messages/shop-notices'
import { voicesIn, wordsOf } from '../brands/shop-reviews'
import { notBlocked } from '../friends/blocks'

export interface ProductReview {
  id: number
  /** 0 for whoever does not want to be named. */
  user_id: number
  username: string
  nickname: string
  avatar: string
  quality: number
  service: number
  reputation: number
  /** One rating was given for everything: the three scores only repeat it. */
  overall: number
  content: string
  images: string[]
  /** What the shop answered. */
  reply: string
  created_at: string
}
type Scores = Pick<ProductReview, 'quality' | 'service' | 'reputation'>

/** What stands in an answer in place of somebody who does not want to be named. */
const NOBODY = { user_id: 0, nickname: '', avatar: '' }

interface ReviewRow extends Omit<ProductReview, 'images' | 'username' | 'created_at'> {
  time: number
  images: string
  tags: string
  anonymous: number
}

const REVIEWS = `
  SELECT r.id, r.images, r.tags, r.anonymous, m.id AS user_id, m.nickname, m.avatar, r.quality, r.service, r.reputation, r.overall, TRIM(r.content || CHAR(10) || r.added, CHAR(10)) AS content, r.reply, r.created_at AS time
  FROM product_review r JOIN member m ON m.id = r.member_id`
/** For a reader those of whoever they blocked are left out, unless nobody can tell who wrote them. */
const SHOWN = `WHERE r.product_id = :productId AND r.deleted_at = 0 AND (r.anonymous OR ${notBlocked('r.member_id')})`

function shownReview({ time, images, tags, anonymous, ...row }: ReviewRow): ProductReview {
  const review = { ...row, ...(anonymous && NOBODY) }
  return {
    ...review,
    username: review.nickname,
    content: wordsOf({ ...review, tags }),
    images: JSON.parse(images) as string[],
    created_at: timeText(time),
  }
}

/** The latest first. */
export const reviewPage = (db: Database, productId: number, me: number, wish: PageWish) =>
  listPage(
    db,
    `${REVIEWS} ${SHOWN} ORDER BY r.id DESC`,
    { productId, me },
    wish,
    shownReview,
    `SELECT COUNT(*) FROM product_review r ${SHOWN}`,
  )

export const latestReviews = (db: Database, productId: number, size: number, me = 0): ProductReview[] =>
  db.all<ReviewRow>(`${REVIEWS} ${SHOWN} ORDER BY r.id DESC LIMIT :size`, { productId, me, size }).map(shownReview)

const rounded = (value: number) => Math.round(value * 10) / 10
export const averageOf = ({ quality, service, reputation }: Scores) => rounded((quality + service + reputation) / 3)

const SCORES = `(SELECT product_id, member_id, ROUND((quality + service + reputation) / 3.0, 1) AS rating, IIF(overall, NULL, quality) AS quality,
  IIF(overall, NULL, service) AS service, IIF(overall, NULL, reputation) AS reputation FROM product_review WHERE deleted_at = 0)`
const SINGLE = ', AVG(quality) AS quality, AVG(service) AS service, AVG(reputation) AS reputation'

/** How many people gave what, for every reader the same. 0 without reviews, and for single scores that nobody gave. */
export function scoresOf(db: Database, productId: number) {
  const { count, rating, quality, service, reputation } = db.one<Record<'count' | 'rating' | 'quality' | 'service' | 'reputation', number>>(
    `SELECT COUNT(*) AS count, COALESCE(AVG(rating), 0) AS rating, COALESCE(AVG(quality), 0) AS quality, COALESCE(AVG(service), 0) AS service,
      COALESCE(AVG(reputation), 0) AS reputation FROM ${voicesIn(SCORES, 'product_id', 'product_id = :productId', SINGLE)}`,
    { productId },
  )!
  const averages = {
    avg_rating: rounded(rating),
    avg_quality: rounded(quality),
    avg_service: rounded(service),
    avg_reputation: rounded(reputation),
  }
  return { count, averages }
}

/** In SQL, for orders: what their members can review. */
const NOT_REVIEWED = `status = :completed AND ${NO_SAMPLE} AND NOT ${byOwnPeople()} AND id NOT IN (SELECT order_id FROM product_review)`

export const reviewable = (db: Database, memberId: number, productId: number) =>
  db.one<Order>(`SELECT * FROM purchase WHERE member_id = :memberId AND product_id = :productId AND ${NOT_REVIEWED} ORDER BY id LIMIT 1`, {
    memberId,
    productId,
    completed: ORDER.completed,
  })

export const reviewableCount = (db: Database, memberId: number) =>
  db.value<number>(`SELECT COUNT(*) FROM purchase WHERE member_id = :memberId AND ${NOT_REVIEWED}`, {
    memberId,
    completed: ORDER.completed,
  })!

/** Its review, 0 without one, whether it can have one, and what that brings: a review that was deleted is not written anew. */
export function reviewFields(db: Database, order: Bought & Pick<Order, 'status' | 'product_id' | 'member_id' | 'brand_id'>) {
  const { id } = order
  const review = db.one<{ id: number; deleted_at: number }>('SELECT id, deleted_at FROM product_review WHERE order_id = :id', { id })
  const can_review = db.has(`SELECT 1 FROM purchase WHERE id = :id AND ${NOT_REVIEWED}`, { id, completed: ORDER.completed })
  return {
    review_id: review && !review.deleted_at ? review.id : 0,
    can_review,
    ...(can_review && { review_reward: bringsRewards(db, order) ? REVIEW_REWARD : 0 }),
  }
}

export interface ReviewWish extends Scores {
  content: string
  images?: string[]
  tags?: string[]
  anonymous?: boolean
  overall?: boolean
}

export function reviewOrder(
  db: Database,
  order: Order,
  { images = [], tags = [], anonymous = false, ...review }: ReviewWish,
  now: number,
): number {
  return db.transaction(() => {
    needOpen(db, 'exchange_review')
    if (worksFor(db, order.member_id, order.brand_id)) refuse(REFUSED.notNow, '自己店里的商品，留给客人来评价')
    if (!reviewFields(db, order).can_review) refuse(REFUSED.notNow, '收到商品后才能评价，每单评价一次')
    const { id: order_id, product_id, member_id } = order
    const id = db.insert('product_review', { order_id, product_id, member_id, ...review, images, tags, anonymous, created_at: now })
    const stars = Math.round((review.quality + review.service + review.reputation) / 3)
    if (order.source === 'merchant') tellReview(db, order.brand_id, stars, review.content, now, id)
    if (bringsRewards(db, order))
      bookReward(
        db,
        { memberId: member_id, amount: REVIEW_REWARD, kind: 'activity', title: '写了一条评价', source: `review:${order_id}` },
        now,
      )
    return id
  })
}

/** From the page of the product: the oldest order of it that has no review yet. */
export function reviewProduct(db: Database, memberId: number, productId: number, review: ReviewWish, now: number): void {
  db.transaction(() => {
    const order = reviewable(db, memberId, productId) ?? refuse(REFUSED.notNow, '收到商品后才能评价，每单评价一次')
    reviewOrder(db, order, review, now)
  })
}

/** When the goods went back. */
export const takeBackReward = (db: Database, order: { id: number }, now: number) =>
  takeBack(db, `review:${order.id}`, '退货收回评价奖励', now)

interface ReviewDetail extends Scores {
  order_id: number
  member_id: number
  nickname: string
  avatar: string
  product_id: number
  source: Order['source']
  name: string
  image: string
  sku_name: string
  anonymous: number
  content: string
  images: string
  tags: string
  reply: string
  replied_at: number
  created_at: number
}

/** Anybody may read it, as on the page of the product. What it brought is told to its writer alone. */
export function reviewRecord(db: Database, id: number, readerId?: number): ReviewDetailRecord {
  const review =
    db.one<ReviewDetail>(
      `
    SELECT r.*, TRIM(r.content || CHAR(10) || r.added, CHAR(10)) AS content, m.nickname, m.avatar, o.source, o.name, o.image, o.sku_name
    FROM product_review r JOIN member m ON m.id = r.member_id JOIN purchase o ON o.id = r.order_id WHERE r.id = :id AND r.deleted_at = 0`,
      { id },
    ) ?? refuse(REFUSED.notThere, '没有找到这条评价')
  const source = `review:${review.order_id}`
  const hasReward = review.member_id === readerId && isBooked(db, source) && !isTakenBack(db, source)
  return {
    id,
    user_name: review.anonymous ? '' : review.nickname,
    user_avatar: review.anonymous ? '' : review.avatar,
    rating: averageOf(review),
    created_at: timeText(review.created_at),
    content: review.content,
    images: JSON.parse(review.images) as string[],
    tags: JSON.parse(review.tags) as string[],
    product: { id: review.product_id, source: review.source, title: review.name, spec: review.sku_name, image: review.image },
    ...(review.reply && { merchant_reply: review.reply, reply_date: timeText(review.replied_at) }),
    ...(hasReward && { reward: `${REVIEW_REWARD} 金蛋` }),
  }
}

interface OwnReview extends Scores {
  content: string
  tags: string
  images: string
  reply: string
  id: number
  review_id: number
  product_id: number
  source: string
  name: string
  image: string
  sku_name: string
  /** When it was reviewed, null while it waits for that. */
  reviewed_at: number | null
  added: string
  added_at: number
}

/** What the member has received, with the review of each order: first those without one. An order gives the id of both. */
export const reviewsBy = (db: Database, memberId: number): MyReviewItem[] =>
  db
    .all<OwnReview>(
      `
    SELECT o.id, r.id AS review_id, o.product_id, o.source, o.name, o.image, o.sku_name, r.created_at AS reviewed_at, r.quality, r.service, r.reputation, r.content, r.tags, r.images, r.reply, r.added, r.added_at
    FROM purchase o LEFT JOIN product_review r ON r.order_id = o.id
    WHERE o.member_id = :memberId AND (r.deleted_at = 0 OR o.id IN (SELECT id FROM purchase WHERE member_id = :memberId AND ${NOT_REVIEWED})) ORDER BY r.created_at IS NOT NULL, r.created_at DESC, o.id DESC`,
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
      ...(row.reviewed_at !== null && {
        review_id: row.review_id,
        rating: averageOf(row),
        review_date: timeText(row.reviewed_at),
        content: wordsOf(row),
        images: JSON.parse(row.images) as string[],
      }),
      ...(row.reply && { merchant_reply: row.reply }),
      ...(row.added && { append_review: row.added, append_date: timeText(row.added_at) }),
    }))

const ownReview = (db: Database, memberId: number, orderId: number) =>
  db.one<{ id: number; added: string }>(
    'SELECT id, added FROM product_review WHERE order_id = :orderId AND member_id = :memberId AND deleted_at = 0',
    {
      orderId,
      memberId,
    },
  ) ?? refuse(REFUSED.notThere, '没有找到这条评价')

/** Its words go. That the order was reviewed stays known, or a second review would bring a second reward. */
export function deleteReview(db: Database, memberId: number, orderId: number, now: number): void {
  const { id } = ownReview(db, memberId, orderId)
  db.transaction(() => {
    db.update('product_review', id, { content: '', images: [], tags: [], added: '', deleted_at: now })
    dropNotices(db, 'shop_review', ':id', { id })
  })
}

export function appendReview(db: Database, memberId: number, orderId: number, text: string, now: number): void {
  const { id, added } = ownReview(db, memberId, orderId)
  needOpen(db, 'exchange_review')
  if (added) refuse(REFUSED.notNow, '已经追加过评价了')
  db.update('product_review', id, { added: text, added_at: now })
}

export default defineFamily({
  tables: `
    CREATE TABLE product_review (
      id INTEGER PRIMARY KEY AUTOINCREMENT, order_id INTEGER NOT NULL UNIQUE, product_id INTEGER NOT NULL, member_id INTEGER NOT NULL,
      quality INTEGER NOT NULL, service INTEGER NOT NULL, reputation INTEGER NOT NULL, overall INTEGER NOT NULL DEFAULT 0, content TEXT NOT NULL, created_at INTEGER NOT NULL,
      images TEXT NOT NULL DEFAULT '[]', tags TEXT NOT NULL DEFAULT '[]', anonymous INTEGER NOT NULL DEFAULT 0,
      reply TEXT NOT NULL DEFAULT '', replied_at INTEGER NOT NULL DEFAULT 0, added TEXT NOT NULL DEFAULT '', added_at INTEGER NOT NULL DEFAULT 0, deleted_at INTEGER NOT NULL DEFAULT 0);
    CREATE INDEX product_review_member ON product_review (member_id);
    CREATE INDEX product_review_product ON product_review (product_id, deleted_at, anonymous, member_id, overall, quality, service, reputation, created_at);
  `,
  personal: { product_review: { images: [] } },
  firstData: (now) => ({
    product_review: SAMPLE_REVIEWS.map(
      ([order_id, member_id, product_id, quality, service, reputation, content, added = '', reply = ''], i) => ({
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
        reply,
        replied_at: reply && now - HOUR,
      }),
    ),
  }),
})
