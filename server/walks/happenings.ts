/** What is on around a place: activities that one registers for, money off at the counter, and coupons of shops nearby. */
import type { NearbyActivity } from '@/api/modules/city-archive'
import { brandById, type Store } from '../brands/brands'
import { termsOf } from '../coupons/coupon-record'
import { checkClaim, type Coupon } from '../coupons/coupons'
import type { Database } from '../family'
import { obstacle } from '../refusal'
import { statusText, type Activity } from '../sales/activities'
import { runningPromotions } from '../sales/promotions'
import { DAY, dayText, momentOf } from '../time'
import { placesNamed, placesWithin, quarterBy } from '../places/places'
import { distance } from '../places/distance'

interface Point {
  latitude: number
  longitude: number
}
interface Where {
  point?: Point
  /** Only its quarter is known. */
  zone?: string
}

const storesOf = (db: Database, brandId: number, city = ''): Store[] =>
  db.all<Store>('SELECT * FROM store WHERE brand_id = :brandId AND city LIKE :city ORDER BY id', { brandId, city: `${city}%` })

/** A shop, with the address of the store that was asked for, else of each. */
export function merchantCard(db: Database, brandId: number, storeId: number) {
  const stores = storesOf(db, brandId)
  const askedStores = stores.filter(({ id }) => id === storeId)
  const address = (askedStores.length ? askedStores : stores).map((store) => store.city + store.district + store.address).join('；')
  return { name: brandById(db, brandId).name, address }
}

/** "杭州 小河直街 码头" names a place, a shop's own one its store, and "桥西" at least a quarter. */
function whereIs(db: Database, { place, brand_id }: Activity): Where {
  const [city = '', ...words] = place.split(' ')
  const point = placesWithin(db, place, city)[0] ?? (brand_id ? storesOf(db, brand_id, city)[0] : undefined)
  if (point) return { point }
  const like = words.flatMap((word) => placesNamed(db, word, city))[0]
  if (!like) return {}
  const { name, ...quarter } = quarterBy(like.zone_key)
  return { point: quarter, zone: name }
}

const SOON_OVER = 2 * DAY
const standing = (ends: number, now: number) => (ends - now <= SOON_OVER ? '即将结束' : '进行中')

type Happening = Omit<NearbyActivity, 'lat' | 'lng' | 'distance_m' | 'geo_precision' | 'zone_name'> & Where

const activities = (db: Database, now: number): Happening[] =>
  db.all<Activity>("SELECT * FROM activity WHERE place <> '' AND ends_at > :now ORDER BY starts_at", { now }).map((activity) => ({
    id: activity.id,
    source: 'activity',
    title: activity.title,
    subtitle: activity.place,
    cover_image: activity.cover,
    start_date: dayText(activity.starts_at),
    end_date: dayText(activity.ends_at),
    status_text: statusText(activity, now),
    jump_path: `/pages/activity/detail?id=${activity.id}`,
    city: activity.place.split(' ')[0]!,
    ...whereIs(db, activity),
  }))

/** At each store of the shop's that takes guests, whose address its page then gives. */
const atStores = (db: Database, brandId: number, happening: Omit<Happening, 'city' | keyof Where>): Happening[] =>
  storesOf(db, brandId)
    .filter(({ is_paused }) => !is_paused)
    .map((store) => ({
      ...happening,
      jump_path: `${happening.jump_path}&store=${store.id}`,
      city: store.city.replace(/市$/, ''),
      point: store,
    }))

const promotions = (db: Database, now: number): Happening[] =>
  runningPromotions(db, 0, now).flatMap(({ id, title, image, brand_id, promotion_rules, start_at, end_at }) =>
    atStores(db, brand_id, {
      id,
      source: 'promotion',
      title,
      cover_image: image,
      start_date: start_at.slice(0, 10),
      end_date: end_at.slice(0, 10),
      subtitle: promotion_rules.map((rule) => `满 ${rule.threshold_amount} 减 ${rule.discount_amount}`)[0] ?? '',
      status_text: standing(momentOf(end_at), now),
      jump_path: `/pages/citywalk/activity?id=${id}`,
    }),
  )

/** Their days begin when they are claimed. */
const coupons = (db: Database, memberId: number | undefined, say: (text: string) => string, now: number): Happening[] =>
  db
    .all<Coupon>('SELECT * FROM coupon ORDER BY id')
    .filter((coupon) => !obstacle(() => checkClaim(db, coupon, memberId)))
    .flatMap((coupon) => {
      const { name, cover_image } = brandById(db, coupon.brand_id)
      return atStores(db, coupon.brand_id, {
        id: coupon.id,
        source: 'coupon',
        title: `${name} ${say(coupon.name)}`,
        subtitle: termsOf(coupon),
        cover_image,
        start_date: dayText(now),
        end_date: dayText(now + coupon.valid_days * DAY),
        status_text: '进行中',
        jump_path: `/pages/citywalk/coupon?id=${coupon.id}`,
      })
    })

const record = ({ point, zone, ...happening }: Happening, from?: Point): NearbyActivity => ({
  ...happening,
  ...(point && { lat: point.latitude, lng: point.longitude }),
  ...(zone && { geo_precision: 'zone_center', zone_name: zone }),
  ...(point && from && { distance_m: distance(from, point) }),
})

/** Around a point, the nearest first; without one those of a city, the soonest first. Each is listed once, however many stores it is at. */
export function happeningsAt(
  db: Database,
  { from, radius, city, memberId, say }: { from?: Point; radius: number; city: string; memberId?: number; say: (text: string) => string },
  now: number,
): NearbyActivity[] {
  const all = [...activities(db, now), ...promotions(db, now), ...coupons(db, memberId, say, now)]
  const found = all
    .filter((happening) => (from ? happening.point && distance(from, happening.point) <= radius : !city || happening.city === city))
    .map((happening) => record(happening, from))
    .sort((one, other) => (one.distance_m ?? 0) - (other.distance_m ?? 0) || one.start_date.localeCompare(other.start_date))
  const isFirst = ({ source, id }: NearbyActivity, index: number) =>
    found.findIndex((other) => other.source === source && other.id === id) === index
  return found.filter(isFirst)
}
