/** What members think of a brand, worked out from all that they said about it, its stores and its goods. */
import type { BrandReviewStats } from '@/api/modules/brand'
import type { Database } from '../family'
import { DAY } from '../time'
import { SCORED_IN, SHOP_REVIEWS, SHOP_SCORES, voicesIn } from '../brands/shop-reviews'
import { IS_SOLD } from '../orders/order'
import { NO_SAMPLE, soldBy } from '../products/products'
import type { Brand } from '../brands/brands'
import { notBlocked } from '../friends/blocks'

interface Scores {
  brand_id: number
  rating: number
  quality: number
  service: number
  reputation: number
}

/** In SQL, of such a review `r`. */
export const IS_HEARD = `(r.is_hidden OR ${notBlocked('r.member_id')})`
/**
 * In SQL: what guests say about shops, their stores and their goods, without those whom the reader, `:me`, has blocked. What has
 * no name stays: by going it would tell whose it is.
 */
export const SAID = `(SELECT * FROM ${SHOP_REVIEWS} r WHERE ${IS_HEARD})`

const FIGURES = ', AVG(rating >= 4) AS good, AVG(quality) AS quality, AVG(service) AS service, AVG(reputation) AS reputation'
/** For every reader the same: a figure that changed with whom they block would tell whose a review without a name is. */
const voices = (condition = '1') => voicesIn(SHOP_SCORES, 'brand_id', condition, FIGURES)

const scores = (db: Database) =>
  db.kept('reputation', SCORED_IN, () =>
    db.all<Scores>(
      `SELECT brand_id, AVG(rating) AS rating, AVG(quality) AS quality, AVG(service) AS service, AVG(reputation) AS reputation FROM ${voices()} WHERE rating > 0 GROUP BY brand_id`,
    ),
  )

const rounded = (value: number) => Math.round(value * 10) / 10
const tierOf = (score: number) => (score >= 4.5 ? 'high' : score >= 3.5 ? 'mid' : 'low')

function experience(db: Database, brandId: number): BrandReviewStats['experience'] {
  const all = scores(db)
  const ownScores = all.find(({ brand_id }) => brand_id === brandId)
  if (!ownScores) return { tier: '', beat_percent: 0, dimensions: { quality: 0, service: 0, reputation: 0 } }
  const score = rounded(ownScores.rating)
  const behind = all.filter((other) => rounded(other.rating) < score).length
  return {
    score,
    tier: tierOf(score),
    beat_percent: all.length > 1 ? Math.floor((100 * behind) / (all.length - 1)) : 0,
    dimensions: { quality: rounded(ownScores.quality), service: rounded(ownScores.service), reputation: rounded(ownScores.reputation) },
  }
}

export const reviewFigures = (db: Database, brandId: number) => {
  const { total, guests, average } = db.one<{ total: number; guests: number; average: number | null }>(
    `SELECT TOTAL(reviews) AS total, COUNT(rating) AS guests, AVG(rating) AS average FROM ${voices('brand_id = :brandId')}`,
    { brandId },
  )!
  return { total, rated_count: guests, avg_rating: rounded(average ?? 0) }
}

export function reputationOf(db: Database, brand: Brand, now: number): BrandReviewStats {
  const values = { id: brand.id, month: now - 30 * DAY, season: now - 90 * DAY }
  const figures = db.one<Record<'month_new' | 'month_hot' | 'good_rate', number | null>>(
    `SELECT
      (SELECT COUNT(*) FROM follow WHERE kind = 'brand' AND target_id = :id AND created_at > :month) AS month_new,
      (SELECT SUM(quantity) AS sold FROM purchase WHERE brand_id = :id AND paid_at > :month AND ${IS_SOLD} AND ${NO_SAMPLE} GROUP BY product_id ORDER BY sold DESC LIMIT 1) AS month_hot,
      (SELECT AVG(good) FROM ${voices('brand_id = :id AND created_at > :season')}) AS good_rate`,
    values,
  )!
  return {
    brand: { name: brand.name, logo: brand.logo },
    fans: { total: brand.fans, month_new: figures.month_new ?? 0 },
    sales: { year_total: soldBy(db, brand.id), month_hot: figures.month_hot ?? 0 },
    review: { ...reviewFigures(db, brand.id), good_rate_3m: Math.round(100 * (figures.good_rate ?? 0)) },
    experience: experience(db, brand.id),
    certificates: { business_license: '', others: [] },
  }
}
