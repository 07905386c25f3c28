/** What the list of stores shows of one, and what its share card says of all. */
import type { StoreRecord } from '@/api/modules/brand'
import { countIn, textOf } from '@/utils/fields'
import { sayRegion, textsOf } from '@/utils/i18n'
import { nextOpening, isOpenAt, pausedWords } from '@/subjects/brands/opening-hours'
import { resolveImageUrl } from '@/utils/server-address'

const say = textsOf('squareStoresPage')

type Store = Partial<StoreRecord>

export const storeKey = ({ source, id }: Store): string => `store-${source || 'merchant'}-${id}`
export const nameOf = (store: Store): string => textOf(store.store_name, store.name)
export const coverOf = (store: Store): string => resolveImageUrl(textOf(store.image, store.logo, store.brand_logo))

/** Beyond this the city says more than the way there. */
const FAR_M = 50_000

export function distanceOf(store: Store): string {
  const metres = countIn(store, 'distance_m')
  if (!metres) return ''
  if (metres >= FAR_M && store.city) return sayRegion(store.city)
  return metres >= 1000
    ? say('kilometres', { n: (metres / 1000).toFixed(1) })
    : say('metres', { n: Math.max(10, Math.round(metres / 10) * 10) })
}

/** Whether one can go there now: of hours that nobody can read it is unknown. */
export function hoursOf({ business_hours: hours }: Store): { isOpen?: boolean; text: string } {
  if (!hours) return { text: '' }
  const isOpen = isOpenAt(hours)
  return { ...((isOpen || nextOpening(hours)) && { isOpen }), text: pausedWords(hours) || say('hours', { hours }) }
}

const LONGEST_NOTE = 12

export function storesCard(stores: Store[], total: number) {
  const first = stores.find(coverOf)
  const name = first ? nameOf(first) : ''
  const owners = stores.map(({ brand_name, zone_name }) => textOf(brand_name, zone_name)).filter(Boolean)
  return {
    type: 'product' as const,
    layout: '',
    title: first ? say('shareCardTitle') : '',
    image: first && coverOf(first),
    promo: first && total > 0 ? say('shareCardPromo', { n: total }) : '',
    note: name.length > LONGEST_NOTE ? `${name.slice(0, LONGEST_NOTE)}…` : name,
    metas: first ? [...new Set(owners)].slice(0, 2) : [],
  }
}
