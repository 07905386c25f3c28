/** What a place's record says, ready to be shown. */
import { bodyOf } from '@/api/helpers'
import type { CitywalkSpot, CitywalkSpotPage, NearbyPlace, SpotFacts, ZoneEvent } from '@/api/modules/citywalk'
import { encrypted } from '@/subjects/walks/encrypted'
import { copyText } from '@/utils/clipboard'
import { hasOwn, isPlainObject, numberIn, presentIn, recordOf, rowsOf, textIn } from '@/utils/fields'
import { textsOf, type TextKeys, type KeyPart } from '@/utils/i18n'
import './texts-spot'

export const sayOfSpot = textsOf('citywalkSpotPage')

/** Public facts about a place or a restaurant, whatever an answer leaves out. */
export function factsIn(rawFacts: unknown): SpotFacts {
  const facts = (isPlainObject(rawFacts) ? rawFacts : {}) as SpotFacts
  const days = recordOf(facts.opening_hours).weekdayDescriptions
  return {
    ...facts,
    photos: rowsOf(facts.photos).filter(({ url }) => url),
    rating: presentIn(facts, 'rating') === undefined ? undefined : numberIn(facts, 'rating'),
    user_rating_count: numberIn(facts, 'user_rating_count'),
    opening_hours: { raw: textIn(recordOf(facts.opening_hours), 'raw'), weekdayDescriptions: Array.isArray(days) ? days : [] },
    sources: rowsOf(facts.sources).filter(({ name, url }) => name || url),
  }
}

/** A place with what lies around it; nothing where the answer holds none. */
export function spotPageIn(answer: unknown): CitywalkSpotPage | undefined {
  const page = encrypted(bodyOf(answer as CitywalkSpotPage))
  if (!isPlainObject(page.spot)) return undefined
  const spot = {
    ...page.spot,
    lat: numberIn(page.spot, 'lat'),
    lng: numberIn(page.spot, 'lng'),
    events: rowsOf(page.spot.events) as ZoneEvent[],
    enrichment: factsIn(page.spot.enrichment),
  }
  return { spot, zone: isPlainObject(page.zone) ? page.zone : undefined, nearby: rowsOf(page.nearby) as NearbyPlace[] }
}

/** What a member said, in the words and pictures of any answer. */
export const reviewsIn = <Review extends { rating: number; content: string; images: string[] }>(list: unknown): Review[] =>
  rowsOf(encrypted(list) as Review[]).map((row) => ({
    ...(row as Review),
    rating: numberIn(row as Review, 'rating' as never),
    content: textIn(row as Review, 'content' as never),
    images: Array.isArray((row as Review).images) ? (row as Review).images.filter(Boolean) : [],
  }))

type Word = TextKeys['citywalkSpotPage']
/** Under which title members review a kind of place, and what they score. */
const REVIEWED: Record<string, [title: KeyPart<'citywalkSpotPage', 'reviews_'>, ...scores: [Word, Word, Word]]> = {
  sight: ['visitors', 'view', 'visit', 'value'],
  street: ['visitors', 'character', 'variety', 'clean'],
  mall: ['visitors', 'brands', 'comfort', 'service'],
  hotel: ['guests', 'position', 'rooms', 'service'],
  metro: ['guests', 'crowds', 'changes', 'around'],
  parking: ['facility', 'parking', 'room', 'price'],
  restroom: ['facility', 'cleanliness', 'reach', 'upkeep'],
}
export const SCORES = ['dim1_score', 'dim2_score', 'dim3_score'] as const
export type Score = (typeof SCORES)[number]

export function reviewedIn(kind = ''): { title: string; scores: { id: Score; name: string }[] } {
  const [title, ...names] = (hasOwn(REVIEWED, kind) && REVIEWED[kind]) || REVIEWED.sight!
  return { title: sayOfSpot(`reviews_${title}`), scores: SCORES.map((id, index) => ({ id, name: sayOfSpot(names[index]!) })) }
}

const PRICES = new Map<string, Word>([
  ['PRICE_LEVEL_FREE', 'free'],
  ['PRICE_LEVEL_INEXPENSIVE', 'inexpensive'],
  ['PRICE_LEVEL_MODERATE', 'moderate'],
  ['PRICE_LEVEL_EXPENSIVE', 'expensive'],
  ['PRICE_LEVEL_VERY_EXPENSIVE', 'veryExpensive'],
])
const STANDINGS = new Map<string, Word>([
  ['OPERATIONAL', 'operational'],
  ['CLOSED_TEMPORARILY', 'closedTemporarily'],
  ['CLOSED_PERMANENTLY', 'closedPermanently'],
])
const worded = (words: Map<string, Word>, key = '') => (words.has(key) ? sayOfSpot(words.get(key)!) : '')
export const priceText = ({ price_level }: SpotFacts = {}) => worded(PRICES, price_level)
export const businessText = ({ business_status }: SpotFacts = {}) => worded(STANDINGS, business_status)

const MOST_DAYS = 7
export function hoursLines({ opening_hours }: SpotFacts = {}): string[] {
  const days = opening_hours?.weekdayDescriptions?.filter(Boolean).slice(0, MOST_DAYS)
  return days?.length ? days : [opening_hours?.raw?.trim() ?? ''].filter(Boolean)
}

interface Source {
  name?: string
  url?: string
}
/** Of an introduction: a name and an address with "|" between them. */
export function introSource({ intro_src }: Pick<CitywalkSpot, 'intro_src'>): Source[] {
  const [name, url] = (intro_src ?? '').split('|')
  return url === undefined ? [] : [{ name, url }]
}
/** Where the facts come from, and the introduction. */
export function sourcesOf({ enrichment = {}, intro_src }: Pick<CitywalkSpot, 'enrichment' | 'intro_src'>): Source[] {
  const { sources = [], source_name, source_url } = enrichment
  const single = source_name || source_url ? [{ name: source_name || sayOfSpot('seeSource'), url: source_url ?? '' }] : []
  return [...introSource({ intro_src }), ...(sources.length ? sources : single)]
}

/** Any other text is no link. */
export const copyLink = (link = '') => {
  const text = link.trim()
  if (/^https?:\/\//i.test(text)) void copyText(text.replace(/^https?:/i, 'https:'), sayOfSpot('copied'))
}

export function distanceText(place: Pick<NearbyPlace, 'distance_m'>): string {
  const metres = presentIn(place, 'distance_m') === undefined ? -1 : numberIn(place, 'distance_m')
  if (metres < 0) return ''
  return metres < 1000 ? sayOfSpot('metresAway', { n: metres }) : sayOfSpot('kmAway', { n: (metres / 1000).toFixed(1) })
}

const HELP = ['parking', 'restroom']
const MOST_HELP = 3
/** Car parks and restrooms stand apart from places that one goes to. */
export function neighboursOf(kind: string, nearby: NearbyPlace[]) {
  const helps = HELP.flatMap((sort) => nearby.filter((place) => place.kind === sort).slice(0, MOST_HELP))
  return {
    facilities: ['mall', 'sight', 'hotel', 'street'].includes(kind) ? helps : [],
    places: nearby.filter((place) => !HELP.includes(place.kind)),
  }
}

/** How much of a star is filled, in percent: half stars show. */
export const starWidth = (score: number | undefined, star: number) => Math.min(100, Math.max(0, 100 * ((score ?? 0) - (star - 1))))
