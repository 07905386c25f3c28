/** What members say about a merchant: for everybody under its number, for its owner without one. */
import type { merchantApi, MerchantRating } from '@/api/modules/merchant'
import { answers, defineFamily, listPage, type Call } from '../family'
import { timeText } from '../time'

interface Row {
  id: number
  nickname: string
  rating: number
  content: string
  images: string
  created_at: number
}

const FROM = `FROM store_review r JOIN brand b ON b.id = r.brand_id JOIN member m ON m.id = r.member_id
  WHERE CASE WHEN :merchantId > 0 THEN b.id = :merchantId ELSE b.owner_id = :ownerId END`

function ratingOf({ db }: Call, values: { merchantId: number; ownerId: number }): MerchantRating {
  const rows = db.all<{ rating: number; count: number }>(`SELECT r.rating, COUNT(*) AS count ${FROM} GROUP BY r.rating`, values)
  const total = rows.reduce((sum, { count }) => sum + count, 0)
  const sum = rows.reduce((sum, { rating, count }) => sum + rating * count, 0)
  return {
    avg_score: total ? (sum / total).toFixed(1) : '',
    rate_distribution: Object.fromEntries(rows.map(({ rating, count }) => [rating, Math.round((100 * count) / total)])),
  }
}

export default defineFamily({
  routes: {
    'GET /merchant/reviews': answers<typeof merchantApi.getMerchantReviews>((call) => {
      const { db, input } = call
      const merchantId = input.integer('merchant_id', 0, 0)
      const values = { merchantId, ownerId: merchantId ? 0 : call.memberId }
      const page = listPage(
        db,
        `SELECT r.id, r.rating, r.content, r.images, r.created_at, m.nickname ${FROM} ORDER BY r.created_at DESC, r.id DESC`,
        values,
        input.page(20),
        ({ id, nickname, rating, content, images, created_at }: Row) => ({
          ...{ id, rating, content, score: rating, user_name: nickname, user: { nickname } },
          images: JSON.parse(images) as string[],
          tags: [],
          reply: '',
          created_at: timeText(created_at),
        }),
      )
      return { ...page, ...(page.total && { stats: ratingOf(call, values) }) }
    }),
  },
})
