/** A brand's reputation as its page shows it: the figures, and what each guest wrote. */
import { bodyOf } from '@/api/helpers'
import type { BrandReviewStats, BrandReview } from '@/api/modules/brand'
import { numberIn, textIn, type Foreign } from '@/utils/fields'
import { sayAgo } from '@/utils/say-time'

export const emptyStats = () => ({
  brand: { name: '', logo: '' } as BrandReviewStats['brand'],
  fans: { total: 0, month_new: 0 },
  sales: { year_total: 0, month_hot: 0 },
  review: { total: 0, rated_count: 0, avg_rating: 0, good_rate_3m: 0 },
  experience: {
    tier: '',
    beat_percent: 0,
    dimensions: { quality: 0, service: 0, reputation: 0 },
  } as BrandReviewStats['experience'],
  license: '',
  certificates: [] as string[],
})
export type ReviewStats = ReturnType<typeof emptyStats>

/** An answer may leave parts out, which then stay as they were. */
export function mergeStats(before: ReviewStats, answer: unknown): ReviewStats {
  const { brand, fans, sales, review, experience, certificates } = bodyOf(answer as BrandReviewStats)
  return {
    brand: { ...before.brand, ...brand },
    fans: { ...before.fans, ...fans },
    sales: { ...before.sales, ...sales },
    review: { ...before.review, ...review },
    experience: {
      ...before.experience,
      ...experience,
      dimensions: experience?.dimensions ?? before.experience.dimensions,
    },
    license: certificates?.business_license ?? before.license,
    certificates: (certificates?.others ?? before.certificates).filter(Boolean),
  }
}

interface Summary {
  summary?: { total?: number; rated_count?: number; avg_rating?: number }
  total?: number
}
/** The list knows the newest count; what it does not tell stays as it was. */
export function withSummary(stats: ReviewStats, answer: unknown, shown: number): ReviewStats {
  const { summary = {}, total } = bodyOf(answer as Summary)
  return {
    ...stats,
    review: {
      ...stats.review,
      total: summary.total ?? total ?? Math.max(stats.review.total, shown),
      rated_count: summary.rated_count ?? stats.review.rated_count,
      avg_rating: summary.avg_rating ?? stats.review.avg_rating,
    },
  }
}

const TAG = /<[^>]+>/g

export function reviewItem(record: Foreign<BrandReview>) {
  const content = textIn(record, 'content')
  const plain = content.replace(TAG, '')
  return {
    id: numberIn(record, 'id'),
    name: textIn(record, 'username', 'name') || '用户',
    avatar: textIn(record, 'user_avatar', 'avatar'),
    rating: numberIn(record, 'rating'),
    time: sayAgo(textIn(record, 'created_at')),
    content,
    content_text: plain,
    is_html: plain !== content,
    images: Array.isArray(record.images) ? (record.images as string[]).filter(Boolean) : [],
    liked: !!record.liked,
    like_count: numberIn(record, 'like_count'),
    view_count: numberIn(record, 'view_count'),
  }
}
export type BrandReviewItem = ReturnType<typeof reviewItem>
