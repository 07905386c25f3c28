/** What a restaurant's record says, ready to be shown. */
import type { FoodReview, FoodShop } from '@/api/modules/food'
import { encrypted } from '@/subjects/walks/encrypted'
import { numberIn, numberOf, withoutNulls } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { resolveImageUrl } from '@/utils/server-address'
import { marksIn } from '../quarters/marks'
import { factsIn, reviewsIn } from '../quarters/spot-facts'
import './texts'

export const sayOfFood = textsOf('foodPage')

const NO_SHOP: FoodShop = {
  id: 0,
  store_id: 0,
  name: '',
  brand_key: '',
  brand: null,
  category: '',
  avg_price: 0,
  reviews: 0,
  recommendations: [],
  images: [],
  scores: { overall: null, taste: null, environment: null, service: null },
  bookable: false,
  claimed: false,
  chain: false,
  brand_stores: 0,
  interactions: { visit_count: 0, like_count: 0, share_count: 0, my_visit: false, my_like: false, my_share: false },
  zone: { zone_key: '', name: '', city: '', district: '' },
  claim: { status: 'available', status_text: '', can_claim: true, is_mine: false },
  enrichment: null,
  review_summary: {},
  recent_reviews: [],
  review_total: 0,
  my_review: null,
}
const listOf = <Item,>(list: unknown): Item[] => (Array.isArray(list) ? list.filter(Boolean) : [])

/** Without a score it is null, and no 0. */
const scoresIn = (scores: Partial<FoodShop['scores']>) =>
  Object.fromEntries(
    Object.entries(scores).map(([part, score]) => [part, [null, undefined, ''].includes(score as null) ? null : numberOf(score)]),
  )

/** What an answer leaves out stays as it was. */
export function joined(answer: Partial<FoodShop>, before: FoodShop = NO_SHOP): FoodShop {
  const found = encrypted(answer)
  const images = listOf<string>(found.images)
  const shop = { ...before, ...found }
  return {
    ...shop,
    avg_price: numberIn(shop, 'avg_price'),
    reviews: numberIn(shop, 'reviews'),
    review_total: numberIn(shop, 'review_total'),
    scores: { ...before.scores, ...scoresIn(found.scores ?? {}) },
    interactions: marksIn(found.interactions, before.interactions),
    zone: { ...before.zone, ...withoutNulls(found.zone ?? {}) },
    claim: { ...before.claim, ...withoutNulls(found.claim ?? {}) },
    enrichment: shop.enrichment && factsIn(shop.enrichment),
    images: images.length ? images : listOf<{ url?: string }>(found.enrichment?.photos).flatMap(({ url }) => url || []),
    recommendations: listOf(found.recommendations),
    recent_reviews: reviewsIn<FoodReview>(found.recent_reviews),
    review_summary: found.review_summary ?? {},
    my_review: reviewsIn<FoodReview>([found.my_review])[0] ?? null,
  }
}

/** Photos, or the front as the server draws it. */
export const picturesOf = ({ id, name, category, images }: FoodShop): string[] =>
  images.length
    ? images
    : [`/api/v1/citywalk/food/cover?${id ? `id=${id}` : `name=${encodeURIComponent(name)}&cat=${encodeURIComponent(category)}`}&kind=hero`]

/** Its own, and the full one that others know, where that says more. */
export function addressesOf(shop: FoodShop): string {
  const full = shop.enrichment?.formatted_address?.trim() ?? ''
  if (!full || full === shop.address) return addressOf(shop)
  return [shop.address, full].filter(Boolean).join('\n')
}

export const addressOf = ({ address, zone }: FoodShop): string =>
  address || (zone.name ? sayOfFood('onlyZone', { name: zone.name }) : sayOfFood('noAddress'))

/** Where it is, or else the middle of its quarter. */
export function pointOf({ lat, lng, zone }: FoodShop): { latitude: number; longitude: number } | undefined {
  const [latitude, longitude] = lat && lng ? [lat, lng] : [zone.center_lat, zone.center_lng]
  return latitude && longitude ? { latitude, longitude } : undefined
}

/** The latest. The member's own stands on top once it is too old to be among them. */
export const reviewsOf = ({ recent_reviews, my_review }: FoodShop): FoodReview[] =>
  my_review && !recent_reviews.some(({ id, content }) => (id ? id === my_review.id : content === my_review.content))
    ? [my_review, ...recent_reviews]
    : recent_reviews

const SCORES = ['taste', 'environment', 'service'] as const
export const scoreRows = ({ scores }: FoodShop) =>
  SCORES.flatMap((key) => {
    const value = scores[key]
    return value === null || value === undefined ? [] : [{ name: sayOfFood(key), value, text: value.toFixed(1) }]
  })

/** What friends read in moments: a name alone says little. */
export function summaryOf({ name, zone, category, avg_price, recommendations }: FoodShop): string {
  const dishes = recommendations.join('、')
  return [
    ...[name, zone.name, category, avg_price && sayOfFood('eachPrice', { n: avg_price })],
    dishes && sayOfFood('recommended', { list: dishes }),
  ]
    .filter(Boolean)
    .join(' · ')
}
export const photoToShare = ({ images }: FoodShop) => resolveImageUrl(images[0])
