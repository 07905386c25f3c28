/** What a place's record says, ready to be shown. */
import type { CitywalkSpot, NearbyPlace, SpotFacts } from '@/api/modules/citywalk'
import { hasOwn } from '@/utils/fields'
import { textsOf, type TextKeys, type KeyPart } from '@/utils/i18n'
import './texts-spot'

export const sayOfSpot = textsOf('citywalkSpotPage')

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

/** Where the facts come from, and the introduction, whose source is a name and an address with "|" between them. */
export function sourcesOf({ enrichment = {}, intro_src = '' }: Pick<CitywalkSpot, 'enrichment' | 'intro_src'>) {
  const { sources, source_name = '', source_url = '' } = enrichment
  const [name, url] = intro_src.split('|')
  const named = Array.isArray(sources) ? sources.filter((source) => source.name || source.url) : []
  const facts = named.length || !(source_name || source_url) ? named : [{ name: source_name || sayOfSpot('seeSource'), url: source_url }]
  return [...(url === undefined ? [] : [{ name, url }]), ...facts]
}

export function distanceText({ distance_m }: Pick<NearbyPlace, 'distance_m'>): string {
  if (distance_m === undefined || distance_m < 0) return ''
  return distance_m < 1000 ? sayOfSpot('metresAway', { n: distance_m }) : sayOfSpot('kmAway', { n: (distance_m / 1000).toFixed(1) })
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
