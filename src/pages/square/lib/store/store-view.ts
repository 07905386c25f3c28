/** What the page of a store shows. Stores come from several sources, which name one thing in several ways. */
import type { StoreRecord } from '@/api/modules/brand'
import { countIn, flagIn, isPlainObject, numberIn, numberOf, recordOf, rowsOf, textIn, textOf, type Foreign } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { kitchenClosed } from '@/subjects/brands/kitchen'
import { isOpenAt, nextOpening, opensLater, pausedWords } from '@/subjects/brands/opening-hours'
import { resolveImageUrl } from '@/utils/server-address'
import { nameOf } from '../stores/store-entry'

const say = textsOf('squareStoreDetailPage')
const MOST_TAGS = 10
const MOST_DISHES = 9
const MOST_PHOTOS = 8

/** Unknown hours keep nobody away. */
export const storeOpenState = (hours: string): boolean => isOpenAt(hours, undefined, true)

function opensWord(hours: string): string {
  const next = nextOpening(hours)
  return next ? say(next.isToday ? 'opensToday' : 'opensTomorrow', { time: next.clock }) : ''
}

/** A list, the JSON text of a list, or one plain word. */
function tagsIn(source: unknown): string[] {
  if (Array.isArray(source)) return source.map((tag) => (isPlainObject(tag) ? textOf(tag.name) : textOf(tag)))
  if (typeof source !== 'string') return []
  const text = source.trim()
  if (!/^[[{]/.test(text)) return [text.replace(/\]$/, '')]
  const { list } = recordOf(`{"list":${text}}`)
  return Array.isArray(list) ? list.filter((tag) => typeof tag === 'string').map((tag) => tag.trim()) : []
}

/** A later source is read only while the earlier ones leave room. */
export function mergeTagLists(...sources: unknown[]): string[] {
  const tags = sources.reduce<string[]>(
    (found, source) => (found.length < MOST_TAGS ? [...found, ...tagsIn(source).filter(Boolean)] : found),
    [],
  )
  return [...new Set(tags)].slice(0, MOST_TAGS)
}

/** In yuan, as short as it can be written; '' where no price is known. */
export function priceText(price: unknown): string {
  const cents = Math.round(numberOf(price) * 100)
  return cents > 0 ? String(cents / 100) : ''
}

export const dishesOf = (store: Foreign<StoreRecord>) =>
  rowsOf(Array.isArray(store.menu_items) ? store.menu_items.slice(0, MOST_DISHES) : [])
    .map((dish) => ({
      name: textIn(dish, 'item_name', 'name'),
      price: priceText(dish.price),
      image: resolveImageUrl(textIn(dish, 'item_image', 'image')),
    }))
    .filter(({ name }) => name)

/** The first list that holds any, and the first picture of all, which may stand alone. */
function picturesOf(store: Foreign<StoreRecord>) {
  const first = (value: unknown) => textOf(Array.isArray(value) ? value[0] : value)
  const cover = resolveImageUrl([store.photos, store.images_list, store.images, store.logo, store.brand_logo].map(first).find(Boolean))
  const list =
    [store.photos, store.images_list, store.images, store.poi_cover_images].filter(Array.isArray).find(({ length }) => length) ?? []
  const photos = list.map(resolveImageUrl).filter((photo) => photo && photo !== cover)
  return { cover, photos: photos.slice(0, MOST_PHOTOS) }
}

export function storeView(record: Partial<StoreRecord>) {
  const store: Foreign<StoreRecord> = record
  const gift = isPlainObject(store.table_gift) && flagIn(store.table_gift, 'enabled') ? store.table_gift : undefined
  const perPerson = numberIn(store, 'avg_price')
  const kind = textIn(store, 'business_type_name', 'cuisine')
  const hours = textIn(store, 'business_hours')
  const isOpen = storeOpenState(hours)
  const paused = pausedWords(hours)
  const openWord = paused || say(isOpen ? 'openNow' : 'closedNow')
  const price = perPerson > 0 ? say('perPerson', { n: perPerson }) : ''
  return {
    ...picturesOf(store),
    name: nameOf(record),
    shopId: numberIn(store, 'merchant_id', 'brand_id'),
    logo: textIn(store, 'logo', 'brand_logo'),
    kind,
    price,
    openWord,
    summary: [kind, price, openWord].filter(Boolean).join(' · '),
    rating: countIn(store, 'poi_rating', 'rating_score'),
    reviews: countIn(store, 'poi_review_count'),
    tags: [
      ...new Set([...mergeTagLists(store.features, store.feature_icons), ...mergeTagLists(store.service_items, store.special_services)]),
    ],
    phone: textIn(store, 'phone', 'contact_phone', 'phone_hotline', 'mobile'),
    intro: textIn(store, 'store_intro', 'description'),
    gift: { title: textIn(gift, 'title'), text: textIn(gift, 'desc') },
    hours,
    isOpen,
    kitchenClosed: kitchenClosed(hours),
    /** Closed for today only when it does not open again. A pause stands in place of the hours already. */
    todayWord: !paused && (isOpen ? say('openToday') : opensLater(hours) ? openWord : say('closedToday')),
    opensWord: isOpen ? '' : opensWord(hours),
    dishes: dishesOf(store),
    hasMenu: flagIn(store, 'has_menu'),
    address: textIn(store, 'address'),
    latitude: numberIn(store, 'latitude', 'lat'),
    longitude: numberIn(store, 'longitude', 'lng'),
    isGuess: flagIn(store, 'is_guess'),
  }
}

export type StoreView = ReturnType<typeof storeView>

const MOST_OTHERS = 5

/** Of the same merchant, and of the same brand where it has several. */
export function otherStoresOf(stores: Partial<StoreRecord>[], { id, brand_name }: Partial<StoreRecord>): Partial<StoreRecord>[] {
  const others = stores.filter((store) => Number(store.id) !== Number(id))
  const brand = textOf(brand_name)
  const ownStores = brand ? others.filter((store) => textOf(store.brand_name) === brand) : []
  return (ownStores.length ? ownStores : others).slice(0, MOST_OTHERS)
}

export function pictureOf(store: Foreign<StoreRecord>): string {
  const [first] = Array.isArray(store.images_list) ? (store.images_list as unknown[]) : []
  return resolveImageUrl(textOf(store.cover, store.logo, first, store.image, store.brand_logo))
}
