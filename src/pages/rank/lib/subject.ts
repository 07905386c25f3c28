/** What stands on a board: what is said about it, and its own page. */
import type { RankEntry, RankScope, RankSubject } from '@/api/modules/rank'
import { hasOwn, numberOf } from '@/utils/fields'
import { sayCity, sayRegion, textsOf } from '@/utils/i18n'
import { canOpen, pageUrl } from '@/utils/navigation'
import './texts'

const say = textsOf('rankListPage')

export const withType = ({ subject, subject_type, ...entry }: Partial<RankEntry>): Partial<RankEntry> => ({
  ...entry,
  subject: subject && { ...subject, type: (subject.type || subject_type)! },
})

/** A quarter's list is called by its city and its own name, "杭州|湖滨". */
export const scopeName = ({ scope_key = '', label }: Partial<RankScope>): string =>
  sayCity(label || scope_key.slice(scope_key.indexOf('|') + 1))

/** Nothing of a 0. Some figures come as texts. */
const figure = (value: unknown, words: (figure: number) => string) => (numberOf(value) ? words(numberOf(value)) : '')

export const lineOf = ({ city, zone_name, avg_price, integral }: Partial<RankSubject>): string =>
  [
    sayRegion(city, zone_name),
    figure(avg_price, (n) => say('price', { n: Math.round(n) })),
    figure(integral, (n) => say('integral', { n })),
  ]
    .filter(Boolean)
    .join(' · ')

export const ratingOf = ({ rating }: Partial<RankSubject>): string => figure(rating, (v) => say('statsRating', { v: v.toFixed(1) }))

/** What people think of it, as the list goes by it. */
export const thoughtOf = ({ reputation, subject }: Partial<RankEntry>): string =>
  figure(reputation, (v) => say('reputation', { v: v.toFixed(1) })) || ratingOf(subject ?? {})

export const figuresOf = ({ reviews, rating, taken, sales, student_n, value_per_100 }: Partial<RankSubject>): string[] =>
  [
    figure(reviews, (n) => say('statsReview', { n })),
    ratingOf({ rating }),
    figure(taken, (n) => say('statsTaken', { n })),
    figure(sales, (n) => say('statsSales', { n })),
    figure(student_n, (n) => say('statsStudent', { n })),
    figure(value_per_100, (v) => say('statsValue', { v: v.toFixed(2) })),
  ].filter(Boolean)

const toSpot = ({ id }: RankSubject) => pageUrl('/pages/citywalk/spot', { id })
/** Its own page, and what stands in for its picture. */
const KINDS: Record<RankSubject['type'], { icon: string; page: (subject: RankSubject) => string }> = {
  brand_store: { icon: 'shop', page: ({ id }) => pageUrl('/pages/square/store-detail', { id }) },
  sight: { icon: 'camera', page: toSpot },
  street: { icon: 'walk', page: toSpot },
  mall: { icon: 'shop', page: toSpot },
  hotel: { icon: 'bed', page: toSpot },
  mobility: { icon: 'bicycle', page: ({ id }) => pageUrl('/pages/citywalk/mobility-shop', { id }) },
  university: { icon: 'graduation', page: ({ key }) => (key ? pageUrl('/pages/campus/detail', { key }) : '') },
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
  return url && canOpen(url) ? url : ''
}
