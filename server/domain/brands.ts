/** Brands and their shops. */
import { defineFamily, refuse, type Call, type Database } from '../family'
import { timeText } from '../time'
import { brandLogo, brandOwner, SAMPLE_BRANDS, SAMPLE_STORES, storePhone } from '../samples/brands'

/**
 * Finds brands and shops and shapes them into the records that pages read. Lookups by id end in a
 * 404 refusal when no row matches, so callers never get undefined from them. A brand's one number
 * goes out as brand_id, merchant_id and homepage_id, and namedBrand takes any of these back.
 * Opening hours and distances are worked out from the shop's row at each call, not stored.
 */
export interface Brand {
  id: number
  owner_id: number
  name: string
  slogan: string
  category: string
  description: string
  logo: string
  cover_image: string
  fans: number
  rating: number
}

export interface Store {
  id: number
  brand_id: number
  name: string
  city: string
  district: string
  address: string
  latitude: number
  longitude: number
  phone: string
  opens: string
  closes: string
}

export const brandById = (db: Database, id: number): Brand =>
  db.one<Brand>('SELECT * FROM brand WHERE id = :id', { id }) ?? refuse(404, '品牌不存在')

/**
 * The order is the order of preference: with brand_id 0 and merchant_id 7, the search passes over
 * the 0 and takes brand 7. When no name has a number above 0, namedBrand falls back to reading
 * brand_id.
 */
const BRAND_IDS = ['brand_id', 'homepage_id', 'merchant_id', 'id']
/** The brand that a call names: it has one number here, whichever of its ids a page sends. Pages send 0 for what they don't know. */
export const namedBrand = ({ db, input }: Pick<Call, 'db' | 'input'>): Brand =>
  brandById(db, input.id(BRAND_IDS.find((name) => input.has(name) && input.integer(name) > 0) ?? 'brand_id'))

/**
 * Asks only whether a name was sent, so a brand_id of 0 counts here although namedBrand passes
 * over it.
 */
export const namesBrand = ({ input }: Pick<Call, 'input'>): boolean => BRAND_IDS.some((name) => input.has(name))

export const storeById = (db: Database, id: number): Store =>
  db.one<Store>('SELECT * FROM store WHERE id = :id', { id }) ?? refuse(404, '门店不存在')

/** Some close after midnight. */
export function isOpen({ opens, closes }: Pick<Store, 'opens' | 'closes'>, now: number): boolean {
  // Hours and minutes as text. Comparing them as text follows the clock only while all are
  // zero-padded: "9:00" would sort after "10:00".
  const time = timeText(now).slice(11, 16)
  // With 18:00 to 02:00 the second case applies: 23:30 passes by the opening time, 01:15 by the
  // closing time. The closing minute itself counts as closed, and equal times mean open all day.
  return opens < closes ? time >= opens && time < closes : time >= opens || time < closes
}

/** How a brand stands in the record of something else. */
export const brandTag = (brand: Pick<Brand, 'id' | 'name' | 'logo'> | undefined) =>
  brand
    ? { brand_id: brand.id, merchant_id: brand.id, homepage_id: brand.id, brand_name: brand.name, brand_logo: brand.logo }
    : { brand_id: 0, merchant_id: 0, homepage_id: 0, brand_name: '', brand_logo: '' }

export const brandRecord = (brand: Brand) => ({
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
  rating: brand.rating,
})

/** Metres between two places. */
export function distance(a: { latitude: number; longitude: number }, b: { latitude: number; longitude: number }): number {
  const rad = Math.PI / 180
  // Treats the ground as flat, which holds for the short ways between shops. Degrees of longitude
  // get narrower away from the equator, hence the cosine of the mean latitude.
  const x = (b.longitude - a.longitude) * rad * Math.cos(((a.latitude + b.latitude) / 2) * rad)
  const y = (b.latitude - a.latitude) * rad
  // Multiplying the angle by the earth's radius in metres gives metres: 0.01 degrees of latitude
  // alone come to about 1112.
  return Math.round(Math.hypot(x, y) * 6371000)
}

/**
 * `id` remains the shop's, while merchant_id and homepage_id are the brand's. Without `from` there
 * is no distance_m at all, rather than a 0 that would read as being there.
 */
export const storeRecord = (store: Store, brand: Pick<Brand, 'name' | 'logo'>, from?: { latitude: number; longitude: number }) => ({
  ...store,
  store_id: store.id,
  store_name: `${brand.name}（${store.name}）`,
  short_name: store.name,
  merchant_id: store.brand_id,
  homepage_id: store.brand_id,
  brand_name: brand.name,
  logo: brand.logo,
  image: brand.logo,
  business_hours: `${store.opens}-${store.closes}`,
  ...(from && { distance_m: distance(from, store) }),
})

export default defineFamily({
  tables: `
    CREATE TABLE brand (
      id INTEGER PRIMARY KEY, owner_id INTEGER NOT NULL, name TEXT NOT NULL, slogan TEXT NOT NULL, category TEXT NOT NULL, description TEXT NOT NULL,
      logo TEXT NOT NULL, cover_image TEXT NOT NULL, fans INTEGER NOT NULL, rating REAL NOT NULL);
    CREATE TABLE store (
      id INTEGER PRIMARY KEY, brand_id INTEGER NOT NULL, name TEXT NOT NULL, city TEXT NOT NULL, district TEXT NOT NULL, address TEXT NOT NULL,
      latitude REAL NOT NULL, longitude REAL NOT NULL, phone TEXT NOT NULL, opens TEXT NOT NULL, closes TEXT NOT NULL);
    CREATE INDEX store_brand ON store (brand_id);
  `,
  // `key` is taken out of each row because the table has no such column; it only serves to find
  // the pictures. A shop's phone is derived from its brand's id.
  firstData: () => ({
    brand: SAMPLE_BRANDS.map(({ key, ...brand }) => ({
      ...brand,
      owner_id: brandOwner(brand.id),
      logo: brandLogo(key),
      cover_image: `/static/images/covers/brand-${key}.png`,
    })),
    store: SAMPLE_STORES.map((store) => ({ ...store, phone: storePhone(store.brand_id) })),
  }),
})
