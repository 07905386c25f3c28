/**
 * Where to eat on the walks: the stores of brands that cook, under their own number, and restaurants that nobody runs here.
 * One that is claimed later becomes a store, answers to both numbers and is listed once.
 */
import { REFUSED } from '@/api/codes'
import { isRun, PAUSED } from '../brands/brands'
import { FOOD } from '../dining/boards'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { STORE_SCORES, voicesIn } from '../brands/shop-reviews'
import { SAMPLE_RESTAURANTS } from '../samples/restaurants'
import { quarterAt } from '../places/places'
import { FOUND, idsWith } from '../shared/find-words'

export interface Restaurant extends RowOf<typeof TABLES, 'restaurant'> {
  /** 0 for one that nobody has claimed. */
  store_id: number
  /** See `Store`: it is in some quarter, but nobody knows in which. */
  is_guess: number
  /** Of its brand; empty for those whose front is drawn. */
  cover: string
  /** What members gave on average; null where nobody has. */
  score: number | null
  reviews: number
}

/** Brands have numbers, houses that run nothing here have names. */
const BRAND_KEY = "'b' || s.brand_id"
const OF_A_CLAIM = 'SELECT 1 FROM restaurant_claim c WHERE c.status = 1 AND c.store_id = s.id'
/** Nothing where there is no store. */
const HOURS = `CASE WHEN s.is_paused THEN '${PAUSED}' ELSE s.opens || '–' || s.closes END`
/** Where a claimed one is, its people say. */
const ALL = `
  SELECT r.id, IIF(s.address <> r.address, '', r.zone_key) AS zone_key, COALESCE(replace(s.city, '市', ''), r.city) AS city,
    COALESCE(s.district, r.district) AS district, r.name, r.brand_key, r.brand, r.cat, r.cat_group, COALESCE(s.address, r.address) AS address,
    COALESCE(s.latitude, r.latitude) AS latitude, COALESCE(s.longitude, r.longitude) AS longitude,
    COALESCE(NULLIF(s.phone, ''), s.phone_hotline, r.phone) AS phone, COALESCE(${HOURS}, r.hours) AS hours, r.dishes,
    r.price, r.rating, r.ratings, COALESCE(s.id, 0) AS store_id, '' AS cover, COALESCE(s.is_guess, 0) AS is_guess
  FROM restaurant r LEFT JOIN restaurant_claim c ON c.restaurant_id = r.id AND c.status = 1 LEFT JOIN store s ON s.id = c.store_id
  UNION ALL
  SELECT s.id, '', replace(s.city, '市', ''), s.district, b.name || '（' || s.name || '）', ${BRAND_KEY}, b.name, b.category,
    CASE b.category WHEN '小吃' THEN '面点小吃' ELSE '茶饮甜品' END, s.address, s.latitude, s.longitude,
    COALESCE(NULLIF(s.phone, ''), s.phone_hotline), ${HOURS}, '', NULL, NULL, 0, s.id, b.cover_image, s.is_guess
  FROM store s JOIN brand b ON b.id = s.brand_id WHERE b.category IN ${FOOD} AND ${isRun('b')} AND NOT EXISTS (${OF_A_CLAIM})`
/** The same figures as on the pages of a store. */
const SCORE = 'ROUND(10 * AVG(rating)) / 10 AS score, TOTAL(reviews) AS reviews'
type Opinion = Pick<Restaurant, 'score' | 'reviews'>
export type House = Omit<Restaurant, keyof Opinion>

/** Of all stores at once, which takes long to add up. */
const opinions = (db: Database) =>
  db.kept('opinions', ['store_review', 'food_review', 'restaurant_claim'], () => {
    const rows = db.all<Opinion & { store_id: number }>(
      `SELECT store_id, ${SCORE} FROM ${voicesIn(STORE_SCORES, 'store_id', '1')} GROUP BY store_id`,
    )
    return new Map(rows.map(({ store_id, score, reviews }) => [store_id, { score, reviews }]))
  })

const inQuarter = (restaurant: Restaurant): Restaurant => ({
  ...restaurant,
  zone_key: restaurant.zone_key || (!restaurant.is_guess && quarterAt(restaurant)?.zone_key) || '',
})

function rated(db: Database, condition: string, values: Record<string, string>): Restaurant[] {
  const scores = opinions(db)
  return db
    .all<House>(`SELECT * FROM (${ALL}) f WHERE ${condition}`, values)
    .map((house) => inQuarter({ ...house, score: null, reviews: 0, ...scores.get(house.store_id || house.id) }))
    .sort((one, other) => other.reviews - one.reviews || one.id - other.id)
}

/** Many type where and what in one go, such as "滨江区火锅". */
const SAID = `(SELECT *, district || cat_group || cat || dishes AS said FROM (${ALL}))`

/** By a part of what is said about them, or all those of a city. The best come first. */
export const restaurantsOf = (db: Database, city = '', keyword = ''): Restaurant[] =>
  rated(db, `(:city = '' OR f.city = :city) AND (:found = '' OR f.id ${FOUND})`, {
    city,
    found: keyword && idsWith(db, keyword, SAID, ['name', 'district', 'cat_group', 'cat', 'dishes', 'said']),
  }).sort((one, other) => (other.score ?? 0) - (one.score ?? 0))

/** What has paused stays in the lists, and its own page says so. */
export const openRestaurantsOf = (db: Database, city?: string): Restaurant[] =>
  restaurantsOf(db, city).filter(({ hours }) => hours !== PAUSED)

/** Those that one can send somebody to: of a guessed place nobody knows the way there. */
export const restaurantsToGoTo = (db: Database, city?: string): Restaurant[] =>
  openRestaurantsOf(db, city).filter(({ is_guess }) => !is_guess)

/** Those of a city without what is said about them, which takes long to add up. */
export const housesIn = (db: Database, city: string) => db.all<House>(`SELECT * FROM (${ALL}) WHERE city = :city`, { city })

/** One by its own number; nothing where it is no longer listed. */
export const houseById = (db: Database, id: number) => db.one<House>(`SELECT * FROM (${ALL}) WHERE id = :id`, { id })

/** Those of which most is said come first. */
export const restaurantsOfBrand = (db: Database, key: string): Restaurant[] => rated(db, 'f.brand_key = :key', { key })

/** By its own number, or by that of the store which it has become. */
export function restaurantById(db: Database, id: number): Restaurant {
  const found =
    db.one<Restaurant>(`SELECT * FROM (${ALL}) WHERE id = :id OR store_id = :id ORDER BY id = :id DESC LIMIT 1`, { id }) ??
    refuse(REFUSED.notThere, '门店不存在或已下架')
  const opinion = db.one<Opinion>(`SELECT ${SCORE} FROM ${voicesIn(STORE_SCORES, 'store_id', 'store_id = :shop')}`, {
    shop: found.store_id || found.id,
  })
  return inQuarter({ ...found, ...opinion })
}

/** How many restaurants each brand has. */
export const sizesOfBrands = (db: Database): Map<string, number> =>
  new Map(
    db
      .all<{ brand_key: string; size: number }>(`SELECT brand_key, COUNT(*) AS size FROM (${ALL}) GROUP BY brand_key`)
      .map(({ brand_key, size }) => [brand_key, size]),
  )

/** A picture of its front, drawn where there is no photo. */
export const frontOf = ({ id, cover }: Pick<Restaurant, 'id' | 'cover'>): string => cover || `/api/v1/citywalk/food/cover?id=${id}`
/** The same for lists. */
export const thumbOf = (shop: Pick<Restaurant, 'id' | 'cover'>): string => shop.cover || `${frontOf(shop)}&kind=thumb`

/** `dishes` are words with blanks between them; `rating` and `ratings` are what others than our members say. */
const TABLES = `
  CREATE TABLE restaurant (
    id INTEGER PRIMARY KEY, zone_key TEXT NOT NULL, city TEXT NOT NULL, district TEXT NOT NULL, name TEXT NOT NULL, brand_key TEXT NOT NULL,
    brand TEXT NOT NULL, cat TEXT NOT NULL, cat_group TEXT NOT NULL, address TEXT NOT NULL, latitude REAL NOT NULL, longitude REAL NOT NULL,
    phone TEXT NOT NULL, hours TEXT NOT NULL, dishes TEXT NOT NULL, price INTEGER, rating REAL, ratings INTEGER NOT NULL)`

export default defineFamily({
  tables: TABLES,
  catalogues: ['restaurant'],
  firstData: () => ({ restaurant: SAMPLE_RESTAURANTS.map((restaurant) => ({ ...restaurant })) }),
})
