/** Brands and their shops. */
import { REFUSED } from '@/api/codes'
import { namesCity } from '@/subjects/walks/city-name'
import { defineFamily, refuse, type Call, type Database, type RowOf, type Values } from '../family'
import { yuan } from '@/utils/money'
import { timeText } from '../time'
import { SCORED_IN, SHOP_SCORES, STORE_SCORES, voicesIn } from './shop-reviews'
import { FIRST_RESTAURANT } from '../samples/restaurants'
import { brandLogo, brandOwner, SAMPLE_BRANDS, SAMPLE_STORES, storePhone } from '../samples/brands'
import { distance } from '../places/distance'

export type Brand = RowOf<typeof TABLES, 'brand'>

export interface Store extends RowOf<typeof TABLES, 'store'> {
  /** For questions, apart from the counter's own; empty where there is none. */
  phone_hotline: string
  /** A page that shows the way; empty where the map is enough. */
  navigation_url: string
  /** Its people have closed it for a while. */
  is_paused: number
  /** In fen, as the least amount that is brought. */
  delivery_fee: number
  /** The place was worked out from the address, and may be anywhere in the street or the city. */
  is_guess: number
}

/** In SQL, for a brand: its owner hasn't left for good. A closed one stays where members have kept it, and is offered to nobody. */
export const isRun = (brand = 'brand') =>
  `NOT EXISTS (SELECT 1 FROM member gone WHERE gone.id = ${brand}.owner_id AND gone.disabled_at IS NOT NULL)`

export const brandById = (db: Database, id: number): Brand =>
  db.one<Brand>('SELECT * FROM brand WHERE id = :id', { id }) ?? refuse(REFUSED.notThere, '品牌不存在')

const BRAND_IDS = ['brand_id', 'homepage_id', 'merchant_id', 'id']
/** The brand that a call names: it has one number here, whichever of its ids a page sends. Pages send 0 for what they don't know. */
export const namedBrand = ({ db, input }: Pick<Call, 'db' | 'input'>): Brand =>
  brandById(db, input.id(BRAND_IDS.find((name) => input.has(name) && input.integer(name) > 0) ?? 'brand_id'))

/** Whose campus channel a brand is looked at in, for the next address; empty outside of one. */
export const channelQuery = ({ input }: Pick<Call, 'input'>): string =>
  ['partner_id', 'school_id', 'channel_code']
    .map((name) => [name, encodeURIComponent(input.text(name, '', 64))])
    .filter(([, value]) => value)
    .map((pair) => pair.join('='))
    .join('&')

export const namesBrand = ({ input }: Pick<Call, 'input'>): boolean => BRAND_IDS.some((name) => input.has(name))

/** Restaurants that nobody runs here are asked for like stores, so no store takes a number of theirs. */
export function addStore(db: Database, store: Values): number {
  const next = db.value<number>('SELECT MAX(id) + 1 FROM store')
  return db.insert('store', { ...store, ...(next === FIRST_RESTAURANT && { id: 1_000_000 }) })
}

export const storeById = (db: Database, id: number): Store =>
  db.one<Store>('SELECT * FROM store WHERE id = :id', { id }) ?? refuse(REFUSED.notThere, '门店不存在')

/** For guests who go to several brands: many have a store of the same name. */
export function fullStoreName(db: Database, storeId: number): string {
  const { brand_id, name } = storeById(db, storeId)
  return `${brandById(db, brand_id).name}（${name}）`
}

/** Whether guests may take a number there, or ask for a table, as far as its people say. */
export const takes = (store: Store, wish: 'queue' | 'reservation') => !store.is_paused && !!store[`${wish}_enabled`]

/** The same for the call that wants it. */
export function mustTake(store: Store, wish?: 'queue' | 'reservation'): void {
  if (store.is_paused) refuse(REFUSED.storeClosed, '门店暂停营业，过些时候再来')
  if (wish && !takes(store, wish)) refuse(REFUSED.storeClosed, wish === 'queue' ? '门店现在不用取号，直接进店就好' : '门店现在不接受预订')
}

/** None of a brand's stores takes anybody for now. */
export const isPaused = (db: Database, brandId: number): boolean =>
  !db.has('SELECT 1 FROM store WHERE brand_id = :brandId AND NOT is_paused', { brandId })

/** For what can be had in any of a brand's stores. */
export function mustBeOpen(db: Database, brandId: number): void {
  if (isPaused(db, brandId)) refuse(REFUSED.storeClosed, '门店暂停营业，过些时候再来')
}

/** Some close after midnight. */
export function isOpen({ opens, closes, is_paused }: Pick<Store, 'opens' | 'closes' | 'is_paused'>, now: number): boolean {
  if (is_paused) return false
  const time = timeText(now).slice(11, 16)
  return opens < closes ? time >= opens && time < closes : time >= opens || time < closes
}

/** What stands in place of the hours. */
export const PAUSED = '暂停营业'
/** When guests may come, as they read it. */
export const hoursOf = ({ opens, closes, is_paused }: Pick<Store, 'opens' | 'closes' | 'is_paused'>): string =>
  is_paused ? PAUSED : `${opens}-${closes}`

/** How a brand stands in the record of something else. */
export const brandTag = (brand: Pick<Brand, 'id' | 'name' | 'logo'> | undefined) =>
  brand
    ? { brand_id: brand.id, merchant_id: brand.id, homepage_id: brand.id, brand_name: brand.name, brand_logo: brand.logo }
    : { brand_id: 0, merchant_id: 0, homepage_id: 0, brand_name: '', brand_logo: '' }

const toTenths = (rating: number) => Math.round(rating * 10) / 10
/** What guests give a brand, each with one voice; until somebody has, what it is known for. */
export function ratingOf(db: Database, { id, rating }: Pick<Brand, 'id' | 'rating'>): number {
  const average = () => db.value<number | null>(`SELECT AVG(rating) FROM ${voicesIn(SHOP_SCORES, 'brand_id', 'brand_id = :id')}`, { id })
  return toTenths(db.kept(`rating:${id}`, SCORED_IN, average) ?? rating)
}

/** What guests give one of its stores, and how many of them; until somebody has, what the brand gets. */
export function storeRating(db: Database, { id }: Pick<Store, 'id'>, brand: Pick<Brand, 'id' | 'rating'>) {
  const { count, average } = db.one<{ count: number; average: number | null }>(
    `SELECT TOTAL(reviews) AS count, AVG(rating) AS average FROM ${voicesIn(STORE_SCORES, 'store_id', 'store_id = :id')}`,
    { id },
  )!
  return { rating: average === null ? ratingOf(db, brand) : toTenths(average), count }
}

export const brandRecord = (db: Database, brand: Brand) => ({
  ...brandTag(brand),
  id: brand.id,
  name: brand.name,
  slogan: brand.slogan,
  description: brand.description,
  category: brand.category,
  logo: brand.logo,
  cover_image: brand.cover_image,
  fans_count: brand.fans,
  followers: brand.fans,
  rating: ratingOf(db, brand),
})

/** How far a store is; undefined where nobody knows exactly where it stands. Whoever wants guests to be near asks this. */
export const metresTo = (
  store: Pick<Store, 'latitude' | 'longitude' | 'is_guess'>,
  from: { latitude: number; longitude: number },
): number | undefined => (store.is_guess ? undefined : distance(from, store))

/** A brand with a single shop leaves no doubt where it was. */
export function onlyStore(db: Database, brandId: number): number {
  const stores = db.all<Store>('SELECT * FROM store WHERE brand_id = :brandId LIMIT 2', { brandId })
  return stores.length === 1 ? stores[0]!.id : 0
}

export const addressInCity = ({ city, address }: Pick<Store, 'city' | 'address'>) =>
  namesCity(address, city) ? address : `${city}${address}`

/** Guests can't read from the way there which city it is in, where nobody knows the way. */
export const storeAddress = (store: Pick<Store, 'city' | 'address' | 'is_guess'>) => (store.is_guess ? addressInCity(store) : store.address)

/** With its city and district, each once. */
export const fullAddress = ({ city, district, address }: Pick<Store, 'city' | 'district' | 'address'>) => {
  const region = `${city}${district}`
  if (region.includes(address)) return region
  return namesCity(address, city) ? address : `${region}${address}`
}

/** Whom guests call: some owners fill in only one of the two numbers. */
export const phoneOf = ({ phone, phone_hotline }: Pick<Store, 'phone' | 'phone_hotline'>) => phone || phone_hotline
/** The same where no store is chosen. */
export const brandPhone = (db: Database, brandId: number): string =>
  db.all<Store>('SELECT * FROM store WHERE brand_id = :brandId ORDER BY id', { brandId }).map(phoneOf).find(Boolean) ?? ''

/** Where no distance tells how far it is, its address says at least in which city: a brand may have stores in several. */
export const storeRecord = (store: Store, brand: Pick<Brand, 'name' | 'logo'>, from?: { latitude: number; longitude: number }) => ({
  id: store.id,
  brand_id: store.brand_id,
  name: store.name,
  city: store.city,
  district: store.district,
  address: from ? storeAddress(store) : addressInCity(store),
  latitude: store.latitude,
  longitude: store.longitude,
  ...(store.is_guess && { is_guess: true }),
  phone: phoneOf(store),
  phone_hotline: store.phone_hotline,
  navigation_url: store.navigation_url,
  queue_enabled: store.queue_enabled,
  reservation_enabled: store.reservation_enabled,
  delivery_enabled: store.delivery_enabled,
  store_id: store.id,
  store_name: `${brand.name}（${store.name}）`,
  short_name: store.name,
  merchant_id: store.brand_id,
  homepage_id: store.brand_id,
  brand_name: brand.name,
  logo: brand.logo,
  image: brand.logo,
  business_hours: hoursOf(store),
  delivery_fee: yuan(store.delivery_fee),
  delivery_min_amount: yuan(store.delivery_min_amount),
  ...(from && !store.is_guess && { distance_m: distance(from, store) }),
})

/** Whether its owner has left for good. */
export const isClosed = (db: Database, brandId: number) =>
  db.has(`SELECT 1 FROM brand WHERE id = :brandId AND NOT (${isRun()})`, { brandId })

/** For its own pages: nobody gives any more what they offer. */
export function mustBeRun(db: Database, brandId: number): void {
  if (isClosed(db, brandId)) refuse(REFUSED.notThere, '这家店已经关了')
}

/** Phones are not exact between houses, and some shops are large. */
export const HERE_M = 500
/** Whether a phone stands in a store; undefined where nobody knows exactly where the store is. */
export function isIn(store: Store, place: { latitude: number; longitude: number }): boolean | undefined {
  const metres = metresTo(store, place)
  return metres === undefined ? undefined : metres <= HERE_M
}

const TABLES = `
  CREATE TABLE brand (
    id INTEGER PRIMARY KEY, owner_id INTEGER NOT NULL, name TEXT NOT NULL, slogan TEXT NOT NULL, category TEXT NOT NULL, description TEXT NOT NULL,
    logo TEXT NOT NULL, cover_image TEXT NOT NULL, fans INTEGER NOT NULL, rating REAL NOT NULL);
  CREATE INDEX brand_owner ON brand (owner_id);
  CREATE TABLE store (
    id INTEGER PRIMARY KEY, brand_id INTEGER NOT NULL, name TEXT NOT NULL, city TEXT NOT NULL, district TEXT NOT NULL, address TEXT NOT NULL,
    latitude REAL NOT NULL, longitude REAL NOT NULL, phone TEXT NOT NULL, opens TEXT NOT NULL, closes TEXT NOT NULL,
    phone_hotline TEXT NOT NULL DEFAULT '', navigation_url TEXT NOT NULL DEFAULT '', is_paused INTEGER NOT NULL DEFAULT 0,
    queue_enabled INTEGER NOT NULL DEFAULT 1, reservation_enabled INTEGER NOT NULL DEFAULT 1, delivery_enabled INTEGER NOT NULL DEFAULT 0,
    delivery_fee INTEGER NOT NULL DEFAULT 0, delivery_min_amount INTEGER NOT NULL DEFAULT 0, is_guess INTEGER NOT NULL DEFAULT 0);
  CREATE INDEX store_brand ON store (brand_id);
`

export default defineFamily({
  spoken: { '/': 'cuisine business_hours businessHours' },
  tables: TABLES,
  personal: {
    // See closed-shops.
    brand: 'keep',
  },
  onShopClosed: (db, brandId) => void db.run('UPDATE store SET is_paused = 1 WHERE brand_id = :brandId', { brandId }),
  firstData: () => ({
    brand: SAMPLE_BRANDS.map(({ key, ...brand }) => ({
      ...brand,
      owner_id: brandOwner(brand.id),
      logo: brandLogo(key),
      cover_image: `/static/images/covers/brand-${key}.png`,
    })),
    store: SAMPLE_STORES.map((store) => ({
      ...store,
      phone: storePhone(store.brand_id),
      ...(store.id === 11 && { delivery_enabled: 1, delivery_fee: 500, delivery_min_amount: 3000 }),
    })),
  }),
})
