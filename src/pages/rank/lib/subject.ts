/** What stands on a board: what is said about it, and its own page. */
import type { RankScope, RankSubject } from '@/api/modules/rank'
import { hasOwn } from '@/utils/fields'
import { sayCity, sayRegion, textsOf } from '@/utils/i18n'
import { canOpen, pageUrl } from '@/utils/navigation'
import './texts'

const say = textsOf('rankListPage')

/** A quarter's list is called by its city and its own name, "杭州|湖滨". */
export const scopeName = ({ scope_key = '', label }: Partial<RankScope>): string =>
  sayCity(label || scope_key.slice(scope_key.indexOf('|') + 1))

export const lineOf = ({ city, zone_name, avg_price, integral }: Partial<RankSubject>): string =>
  [sayRegion(city, zone_name), avg_price && say('price', { n: Math.round(avg_price) }), integral && say('integral', { n: integral })]
    .filter(Boolean)
    .join(' · ')

export const figuresOf = ({ reviews, rating, taken, sales, student_n, value_per_100 }: Partial<RankSubject>): string[] =>
  [
    reviews && say('statsReview', { n: reviews }),
    rating && say('statsRating', { v: rating.toFixed(1) }),
    taken && say('statsTaken', { n: taken }),
    sales && say('statsSales', { n: sales }),
    student_n && say('statsStudent', { n: student_n }),
    value_per_100 && say('statsValue', { v: value_per_100.toFixed(2) }),
  ].filter((text): text is string => !!text)

const toSpot = ({ id }: RankSubject) => pageUrl('/pages/citywalk/spot', { id })
/** Its own page, and what stands in for its picture. */
const KINDS: Record<RankSubject['type'], { icon: string; page: (subject: RankSubject) => string }> = {
  brand_store: { icon: 'shop', page: ({ id }) => pageUrl('/pages/square/store-detail', { id }) },
  sight: { icon: 'camera', page: toSpot },
  street: { icon: 'walk', page: toSpot },
  mall: { icon: 'shop', page: toSpot },
  hotel: { icon: 'bed', page: toSpot },
  mobility: { icon: 'bicycle', page: ({ id }) => pageUrl('/pages/citywalk/mobility-shop', { id }) },
  university: { icon: 'graduation', page: ({ key }) => pageUrl('/pages/campus/detail', { key }) },
  integral_product: { icon: 'gift', page: ({ id }) => pageUrl('/pages/exchange/detail', { id }) },
  merchant_product: { icon: 'gift', page: ({ id }) => pageUrl('/pages/exchange/detail', { id, source: 'merchant' }) },
  task: { icon: 'task', page: ({ id }) => pageUrl('/pages/task/detail', { id }) },
}
const kindOf = ({ type = '' }: { type?: string }) => (hasOwn(KINDS, type) ? KINDS[type as RankSubject['type']] : undefined)
export const iconOf = (subject: { type?: string }): string => kindOf(subject)?.icon ?? 'image'
/** Rental shops have sent no photos: the server draws their fronts. */
export const pictureOf = ({ type, id, cover }: Partial<RankSubject>): string =>
  cover || (type === 'mobility' ? `/api/v1/citywalk/food/cover?mobility=1&id=${id}&kind=hero` : '')
/** Empty for what has no page in this build. */
export function pageOf(subject: RankSubject): string {
  const url = kindOf(subject)?.page(subject) ?? ''
  return canOpen(url) ? url : ''
}
