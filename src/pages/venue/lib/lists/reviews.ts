/** A brand's reputation as its page shows it: the figures, and what each guest wrote. */
import { bodyOf } from '@/api/helpers'
import type { BrandReviewStats, BrandReview } from '@/api/modules/brand'
import { flagIn, numberIn, numberOf, recordOf, textIn, textOf, type Foreign } from '@/utils/fields'
import { sayAgo } from '@/utils/say-time'

/** What an answer leaves out nobody knows. */
const UNKNOWN = undefined as number | undefined

export const emptyStats = () => ({
  brand: { name: '', logo: '' },
  fans: { total: UNKNOWN, month_new: 0 },
  sales: { year_total: UNKNOWN, month_hot: 0 },
  review: { total: 0, rated_count: 0, avg_rating: 0, good_rate_3m: 0 },
  experience: {
    /** 0 for who has none yet. */
    score: 0,
    tier: '',
    beat_percent: 0,
    dimensions: { quality: 0, service: 0, reputation: 0 },
  },
  license: '',
  certificates: [] as string[],
})
export type ReviewStats = ReturnType<typeof emptyStats>

/** The figures that an answer tells; the others stay as they were. */
const figuresIn = <Part extends object>(before: Part, toldFigures: unknown): Part => {
  const names = Object.keys(before).filter((name) => ['number', 'undefined'].includes(typeof before[name as keyof Part]))
  const fresh = names.filter((name) => (recordOf(toldFigures)[name] ?? undefined) !== undefined)
  return { ...before, ...Object.fromEntries(fresh.map((name) => [name, numberOf(recordOf(toldFigures)[name])])) }
}

export function mergeStats(before: ReviewStats, answer: unknown): ReviewStats {
  const stats: Foreign<BrandReviewStats> = bodyOf(answer as BrandReviewStats)
  const [brand, experience, papers] = [recordOf(stats.brand), recordOf(stats.experience), recordOf(stats.certificates)]
  const others = Array.isArray(papers.others) ? papers.others : before.certificates
  return {
    brand: { name: textIn(brand, 'name') || before.brand.name, logo: textIn(brand, 'logo') || before.brand.logo },
    fans: figuresIn(before.fans, stats.fans),
    sales: figuresIn(before.sales, stats.sales),
    review: figuresIn(before.review, stats.review),
    experience: {
      ...figuresIn(before.experience, experience),
      tier: textIn(experience, 'tier') || before.experience.tier,
      dimensions: figuresIn(before.experience.dimensions, experience.dimensions),
    },
    license: textIn(papers, 'business_license') || before.license,
    certificates: others.map((paper) => textOf(paper)).filter(Boolean),
  }
}

/** The list knows the newest count; what it does not tell stays as it was. */
export function withSummary(stats: ReviewStats, answer: unknown, shown: number): ReviewStats {
  const { summary, total } = bodyOf(answer as { summary?: unknown; total?: unknown })
  const review = figuresIn(stats.review, summary)
  const isTold = (recordOf(summary).total ?? undefined) !== undefined
  return { ...stats, review: isTold ? review : { ...review, total: numberOf(total, Math.max(review.total, shown)) } }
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
    liked: flagIn(record, 'liked'),
    like_count: numberIn(record, 'like_count'),
    view_count: numberIn(record, 'view_count'),
  }
}
export type BrandReviewItem = ReturnType<typeof reviewItem>
