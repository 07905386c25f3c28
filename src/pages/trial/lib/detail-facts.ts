/** What the page of a trial reads from its record, which names the same facts in several ways. */
import type { TrialRecord } from '@/api/modules/trial'
import { isPlainObject, numberOf, presentIn, textOf, type Foreign } from '@/utils/fields'
import { normalizeTrialImageUrl } from '@/subjects/trials/trials'

export const isKnownSource = (source: unknown): source is 'platform' | 'brand' => source === 'platform' || source === 'brand'

/** Some answers say in words who offers it: what the page was opened with then tells the kind. */
export const sourceOf = ({ source }: Foreign<TrialRecord>, pageSource: string): string => (isKnownSource(source) ? source : pageSource)

/** The first that is there counts, also when it is 0. One price may name both parts, and a mere number is the money. */
export function costOf(record: Foreign<TrialRecord>): { cash: number; points: number } {
  const { trial_price: both } = record
  if (isPlainObject(both)) return { cash: numberOf(both.cash), points: numberOf(both.points) }
  const price = isPlainObject(record.price) ? record.price : { cash: record.price, points: record.points }
  return {
    cash: numberOf(presentIn(record, 'trial_price', 'cash_price', 'trial_price_cash', 'cash_cost') ?? price.cash),
    points: numberOf(presentIn(record, 'trial_price_points', 'points_price', 'integral_price', 'integral_cost') ?? price.points),
  }
}

/** Undefined where nobody says. */
export function placesOf(record: Foreign<TrialRecord>): { left?: number; total?: number } {
  const stock = isPlainObject(record.stock) ? record.stock : { remaining: record.stock }
  const read = (value: unknown) => (value === undefined || value === null ? undefined : numberOf(value))
  return {
    left: read(presentIn(record, 'remaining_stock', 'available_stock') ?? stock.remaining),
    total: read(record.total_stock ?? stock.total),
  }
}

/** Without a gallery the one picture; none stands for itself as an empty text. */
export function slidesOf(record: Foreign<TrialRecord>): string[] {
  const images = (Array.isArray(record.images) ? record.images : []).map((image) => textOf(image)).filter(Boolean)
  return (images.length ? images : [textOf(record.image, record.product_image)]).map(normalizeTrialImageUrl)
}

/** Where it is applied for, what the platform or a brand offers has one picture. */
export const offerSlidesOf = (record: Foreign<TrialRecord>): string[] =>
  slidesOf(isKnownSource(record.source) ? { image: record.image } : record)
