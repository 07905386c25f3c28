/** The reputation of a brand: what its guests say, each once, after they have had something there. */
import { REFUSED } from '@/api/codes'
import { ORDER } from '@/api/codes/order'
import type { brandApi } from '@/api/modules/brand'
import { recordAction } from '../../members/actions'
import { IS_HEARD, reputationOf, reviewFigures, SAID } from '../../merchants/brand-reputation'
import { namedBrand } from '../brands'
import { answers, defineFamily, listPage, refuse, type Database } from '../../family'
import { timeText } from '../../time'
import { NO_SAMPLE } from '../../products/products'
import { EACH_GUEST_FIRST, SHOP_REVIEWS, SHOP_SCORES, wordsOf } from '../shop-reviews'
import { hasMet, hasVisited } from '../store-visits'
import { tellReview } from '../../messages/shop-notices'
import { obstacle } from '../../refusal'
import { plainWords } from '../../shared/plain-words'
import { leaveToGuests } from '../../staff/staff'

interface ReviewRow {
  id: number
  nickname: string
  avatar: string
  rating: number
  content: string
  images: string
  tags: string
  likes: number
  liked: number
  created_at: number
}

type ReviewPlace = Record<'id' | 'brand_id' | 'member_id', number>

/** Names and words are read only of those that are shown. */
function reviewRecord(db: Database, place: ReviewPlace, me: number) {
  const { id, rating, nickname, avatar, content, images, tags, created_at, likes, liked } = db.one<ReviewRow>(
    `SELECT r.*, (SELECT COUNT(*) FROM brand_review_like l WHERE l.review_id = r.id) AS likes,
        EXISTS (SELECT 1 FROM brand_review_like l WHERE l.review_id = r.id AND l.member_id = :me) AS liked
      FROM ${SHOP_REVIEWS} r WHERE r.id = :id AND r.brand_id = :brand_id AND r.member_id = :member_id`,
    { ...place, me },
  )!
  return {
    id,
    rating,
    content: plainWords(wordsOf({ content, tags })),
    username: nickname,
    user_avatar: avatar,
    images: JSON.parse(images) as string[],
    created_at: timeText(created_at),
    liked: !!liked,
    like_count: likes,
  }
}

/** Whoever has eaten there, checked in or exchanged something can say how it was. */
function permission(db: Database, brandId: number, memberId: number, now: number) {
  const values = { brandId, memberId }
  const sql = `SELECT 1 FROM purchase WHERE brand_id = :brandId AND member_id = :memberId AND status = ${ORDER.completed} AND ${NO_SAMPLE}`
  const isKnown = db.has(sql, values) || hasMet(db, brandId, memberId, now)
  return {
    reviewed: db.has('SELECT 1 FROM store_review WHERE brand_id = :brandId AND member_id = :memberId AND store_id = 0', values),
    isKnown,
    isGuest: isKnown || hasVisited(db, brandId, memberId, now),
  }
}

const likesOf = (db: Database, id: number) => db.value<number>('SELECT COUNT(*) FROM brand_review_like WHERE review_id = :id', { id })!

export default defineFamily({
  tables: `CREATE TABLE brand_review_like (review_id INTEGER NOT NULL, member_id INTEGER NOT NULL, PRIMARY KEY (review_id, member_id));`,
  personal: { brand_review_like: 'delete' },
  spoken: { '/brand-review/permission': 'block_reason' },
  routes: {
    'GET /brand-review/stats': answers<typeof brandApi.getBrandReviewStats>((call) => reputationOf(call.db, namedBrand(call), call.now)),
    'GET /brand-review/list': answers<typeof brandApi.getBrandReviews>((call) => {
      const { db, input, visitorId: me = 0 } = call
      const { id } = namedBrand(call)
      const reviewsSql = `FROM ${SHOP_SCORES} r WHERE r.brand_id = :id AND ${IS_HEARD}`
      const page = listPage(
        db,
        `SELECT r.id, r.brand_id, r.member_id ${reviewsSql} ORDER BY ${EACH_GUEST_FIRST}`,
        { id, me },
        input.page(),
        (place: ReviewPlace) => reviewRecord(db, place, me),
        // Without their order, which takes longer than counting them.
        `SELECT COUNT(*) ${reviewsSql}`,
      )
      return { ...page, summary: reviewFigures(db, id) }
    }),
    'GET /brand-review/permission': answers<typeof brandApi.getBrandReviewPermission>((call) => {
      const { db, memberId, now } = call
      const { id } = namedBrand(call)
      const { reviewed, isGuest } = permission(db, id, memberId, now)
      const block_reason = obstacle(() => leaveToGuests(db, memberId, id))
      return { reviewed, eligible: isGuest && !block_reason, block_reason }
    }),
    'POST /brand-review/submit': answers<typeof brandApi.submitBrandReview>((call) => {
      const { db, memberId, input, now } = call
      const { id: brand_id } = namedBrand(call)
      const rating = input.integer('rating', undefined, 1, 5)
      const content = input.text('content', undefined, 500).trim()
      if (content.length < 2) refuse(REFUSED.badRequest, '至少写 2 个字')
      return db.transaction(() => {
        leaveToGuests(db, memberId, brand_id)
        const { reviewed, isKnown, isGuest } = permission(db, brand_id, memberId, now)
        if (reviewed) refuse(REFUSED.badRequest, '你已经评价过这个品牌')
        if (!isGuest) refuse(REFUSED.barred, '来过这里，或者在这里兑换过，就能评价')
        const review = { brand_id, store_id: 0, member_id: memberId, rating, content, images: [], created_at: now, is_counted: isKnown }
        const id = db.insert('store_review', review)
        tellReview(db, brand_id, rating, content, now)
        recordAction(db, memberId, 'review', `brand:${brand_id}`, now)
        return { id, message: '评价已发布' }
      })
    }),
    'POST /brand-review/like': answers<typeof brandApi.likeBrandReview>(({ db, memberId, input }) => {
      const id = input.id('review_id')
      if (!db.has(`SELECT 1 FROM ${SAID} WHERE id = :id`, { id, me: memberId })) refuse(REFUSED.notThere, '没有找到这条评价')
      const values = { id, memberId }
      const taken = db.run('DELETE FROM brand_review_like WHERE review_id = :id AND member_id = :memberId', values).changes
      if (!taken) db.run('INSERT INTO brand_review_like VALUES (:id, :memberId)', values)
      return { liked: !taken, like_count: likesOf(db, id) }
    }),
  },
})
