/** Places and restaurants of the walks, as the discovery square lists them among its brands and stores. */
import type { StoreRecord } from '@/api/modules/brand'
import type { SquareBrandEntry } from '@/api/modules/square'
import type { Database } from '../family'
import { placesNamed, QUARTERS, type PlaceKind } from '../places/places'
import { frontOf, restaurantsOf, thumbOf, type Restaurant } from './restaurants'
import { distance } from '../places/distance'

/** What the directory calls them; nobody looks there for a car park. */
const CATEGORIES: Partial<Record<PlaceKind, string>> = { sight: '景点', street: '景点', mall: '商场', hotel: '酒店' }
export const WALK_CATEGORIES = [...new Set(Object.values(CATEGORIES))]

/** Those that a store of the app stands for are listed as that store. */
export const unclaimedRestaurants = (db: Database): Restaurant[] => restaurantsOf(db).filter(({ store_id }) => !store_id)

export function walkEntries(db: Database): SquareBrandEntry[] {
  const houses = new Map<string, Restaurant>()
  for (const shop of unclaimedRestaurants(db)) if (!houses.has(shop.brand_key)) houses.set(shop.brand_key, shop)
  const places = placesNamed(db, '', '', Object.keys(CATEGORIES) as PlaceKind[]).sort((one, other) => one.id - other.id)
  return [
    ...places.map(({ id, kind, name, picture }) => ({
      id,
      source_type: 'citywalk_spot',
      source_id: id,
      name,
      logo: picture,
      category: CATEGORIES[kind],
    })),
    ...[...houses.values()].map((shop) => ({
      id: shop.id,
      source_type: 'citywalk_food_brand',
      source_id: shop.id,
      shop_id: shop.id,
      brand_key: shop.brand_key,
      name: shop.brand,
      logo: thumbOf(shop),
      category: '餐饮',
    })),
  ]
}

export const walkStore = (shop: Restaurant, from?: { latitude: number; longitude: number }): StoreRecord => ({
  id: shop.id,
  source: 'citywalk',
  store_name: shop.name,
  brand_name: shop.brand,
  claim_status: 'unclaimed',
  city: `${shop.city}市`,
  address: from ? shop.address : `${shop.city}市${shop.address}`,
  latitude: shop.latitude,
  longitude: shop.longitude,
  phone: shop.phone,
  business_hours: shop.hours,
  image: thumbOf(shop),
  cover_image: frontOf(shop),
  zone_name: QUARTERS.find(({ zone_key }) => zone_key === shop.zone_key)?.name ?? shop.district,
  ...(from && { distance_m: distance(from, shop) }),
})
