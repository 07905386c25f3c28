/** A store on the brand's map, and the ways to look through them. */
import type { StoreRecord } from '@/api/modules/brand'
import { operator } from '@/deployment'
import { finderOf } from '@/utils/chinese'
import { numberIn, type Foreign, type FieldOf } from '@/utils/fields'
import { storeOf } from '@/subjects/brands/store'
import { t, type TextKey } from '@/utils/i18n'
import { distanceBetween, type Coordinates } from '@/utils/location'

/** For stores that tell none. */
const HOURS = '10:00-22:00'
const wordsIn = (record: Foreign<StoreRecord>, ...names: FieldOf<StoreRecord>[]) =>
  (names.map((name) => record[name]).find(Array.isArray) ?? []).filter((word): word is string => typeof word === 'string' && !!word)

/** Among others a store also says whose it is. */
export function storePlace(record: Foreign<StoreRecord>, isAmongOthers = false) {
  const store = storeOf(record)
  return {
    ...store,
    name: isAmongOthers ? store.fullName : store.name,
    tags: wordsIn(record, 'tags', 'features'),
    services: wordsIn(record, 'services', 'special_services'),
    phone: store.phone || operator.servicePhone,
    hours: store.hours || HOURS,
    reviews: numberIn(record, 'poi_review_count'),
  }
}
export type StorePlace = ReturnType<typeof storePlace>

export const STORE_FILTERS = ['all', 'nearest', 'popular', 'new', 'vip'] as const
export type StoreFilter = (typeof STORE_FILTERS)[number]
export const FILTER_NAMES: Record<StoreFilter, TextKey> = {
  all: 'brandMapPage.fAll',
  nearest: 'brandMapPage.fNearest',
  popular: 'brandMapPage.fPopular',
  new: 'brandMapPage.fNew',
  vip: 'brandMapPage.fVip',
}

/** From where the member is, once that is known. */
export function measured(store: StorePlace, ownPlace?: Coordinates): StorePlace {
  const metres = ownPlace && !store.isGuess && store.latitude && store.longitude ? distanceBetween(ownPlace, store) : store.metres
  const distanceText =
    metres >= 1000
      ? t('venueBrandPage.kilometres', { n: (metres / 1000).toFixed(1) })
      : t('venueBrandPage.metres', { n: Math.round(metres) })
  return { ...store, metres, distance: metres ? distanceText : store.distance }
}

export function lookThrough(stores: StorePlace[], filter: StoreFilter, text: string): StorePlace[] {
  const holdsWord = finderOf(text.trim())
  const found = stores.filter(
    ({ name, address, hasMemberDishes }) => holdsWord(`${name} ${address}`) && (filter !== 'vip' || hasMemberDishes),
  )
  const far = ({ metres }: StorePlace) => metres || Number.MAX_SAFE_INTEGER
  const orders: Partial<Record<StoreFilter, (one: StorePlace, other: StorePlace) => number>> = {
    nearest: (one, other) => far(one) - far(other),
    popular: (one, other) => other.reviews - one.reviews,
    new: (one, other) => other.id - one.id,
  }
  const order = orders[filter]
  return order ? found.sort(order) : found
}
