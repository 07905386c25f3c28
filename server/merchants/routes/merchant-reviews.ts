/** What members say about a merchant: for everybody under its number, for its own people without one. They may answer each once. */
import { REFUSED } from '@/api/codes'
import type { merchantApi, MerchantRating } from '@/api/modules/merchant'
import { SAID } from '../brand-reputation'
import { ratingOf } from '../../brands/brands'
import { notify } from '../../messages/notifications'
import { answerReview, EACH_GUEST_FIRST, SHOP_REVIEWS, SHOP_SCORES, voicesIn } from '../../brands/shop-reviews'
import { merchantOf, ownMerchant } from '../../staff/staff'
import { applicationCounts } from '../../tasks/task-applications'
import { answers, defineFamily, listPage, refuse, type Call, type Database } from '../../family'
import { timeText } from '../../time'

interface Row {
  id: number
  nickname: string
  avatar: string
  rating: number
  content: string
  images: string
  reply: string
  created_at: number
  /** What was bought, empty for the shop itself. */
  goods: string
  tags: string
}

const FILTERS: Record<string, string> = {
  all: '1',
  with_image: "r.images <> '[]'",
  good: 'r.rating >= 4',
  medium: 'r.rating = 3',
  bad: 'r.rating <= 2',
  ...Object.fromEntries([1, 2, 3, 4, 5].map((stars) => [`rating_${stars}`, `r.rating = ${stars}`])),
}

/** How many reviews gave 1 to 5 stars, and what guests give on average. */
function starsOf(db: Database, brandId: number) {
  const rows = db.all<{ rating: number; count: number }>(
    `SELECT rating, COUNT(*) AS count FROM ${SHOP_REVIEWS} WHERE brand_id = :brandId GROUP BY rating`,
    { brandId },
  )
  const total = rows.reduce((sum, { count }) => sum + count, 0)
  return { rows, total, average: total && ratingOf(db, { id: brandId, rating: 0 }) }
}

/** For everybody: each guest has one voice, however often they wrote. Nothing while none of them counts. */
function statsOf(db: Database, brandId: number): MerchantRating | undefined {
  const rows = db.all<{ stars: number; share: number }>(
    `SELECT stars, 100.0 * COUNT(*) / SUM(COUNT(*)) OVER () AS share
      FROM (SELECT CAST(ROUND(rating) AS INTEGER) AS stars FROM ${voicesIn(SHOP_SCORES, 'brand_id', 'brand_id = :brandId')} WHERE rating > 0) GROUP BY stars`,
    { brandId },
  )
  if (!rows.length) return undefined
  return {
    avg_score: ratingOf(db, { id: brandId, rating: 0 }).toFixed(1),
    rate_distribution: Object.fromEntries(rows.map(({ stars, share }) => [stars, Math.round(share)])),
  }
}

function reply(call: Call) {
  const { db, input, now } = call
  const brand = ownMerchant(call)
  const content = input.text('content', undefined, 500)
  db.transaction(() => {
    const review =
      db.one<{ id: number; member_id: number; reply: string }>(
        `SELECT id, member_id, reply FROM ${SHOP_REVIEWS} WHERE id = :id AND brand_id = :brandId`,
        { id: input.id(), brandId: brand.id },
      ) ?? refuse(REFUSED.notThere, '没有找到这条评价')
    // The same words again: their answer got lost on the way.
    if (review.reply === content) return
    if (review.reply) refuse(REFUSED.notNow, '这条评价已经回复过了')
    const route = answerReview(db, review.id, content, now)
    notify(
      db,
      review.member_id,
      { category: 'interaction', title: '商家回复了你的评价', content: `${brand.name}：${content}`, route, bizType: 'comment' },
      now,
    )
  })
  return { message: '回复已发布' }
}

export default defineFamily({
  routes: {
    'GET /merchant/reviews': answers<typeof merchantApi.getMerchantReviews>((call) => {
      const { db, input } = call
      const askedBrandId = input.integer('merchant_id', 0, 0)
      const ownBrandId = askedBrandId && !call.visitorId ? 0 : (merchantOf(db, call.memberId)?.id ?? 0)
      const brandId = askedBrandId || ownBrandId
      // The shop itself reads all, the latest first, whoever wrote it.
      const [reviewsSql, order] = brandId === ownBrandId ? [SHOP_REVIEWS, 'r.created_at DESC, r.id DESC'] : [SAID, EACH_GUEST_FIRST]
      const chosenSql = `FROM ${reviewsSql} r WHERE r.brand_id = :brandId AND ${input.pick('filter', FILTERS) ?? '1'}`
      const page = listPage(
        db,
        `SELECT * ${chosenSql} ORDER BY ${order}`,
        { brandId, me: call.visitorId ?? 0 },
        input.page(20),
        ({ id, nickname, avatar, rating, content, images, reply, created_at, goods, tags }: Row) => ({
          id,
          rating,
          content,
          reply,
          score: rating,
          user_name: nickname,
          user: { nickname, avatar },
          images: JSON.parse(images) as string[],
          tags: [goods, ...(JSON.parse(tags) as string[])].filter(Boolean),
          created_at: timeText(created_at),
        }),
        // Without their order, which takes longer than counting them.
        `SELECT COUNT(*) ${chosenSql}`,
      )
      return { ...page, ...(page.total && { stats: statsOf(db, brandId) }) }
    }),
    'GET /merchant/review-stats': answers<typeof merchantApi.getMerchantReviewStats>((call) => {
      const { db, now } = call
      const { id } = ownMerchant(call)
      const { rows, total, average } = starsOf(db, id)
      return {
        ...applicationCounts(db, id, now),
        brand_id: id,
        average_rating: average,
        total_count: total,
        rating_distribution: Object.fromEntries(rows.map(({ rating, count }) => [rating, count])),
      }
    }),
    'POST /merchant/reviews/:id/reply': answers<typeof merchantApi.replyMerchantReview>(reply),
  },
})
