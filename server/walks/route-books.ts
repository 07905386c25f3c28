/** The walks that we publish: their stops, how far it is, and what helps on the way. */
import { REFUSED } from '@/api/codes'
import type { BookService, RouteBook, RouteBookStop, ServicePlace } from '@/api/modules/route-book'
import type { CitywalkGuide } from '@/api/modules/citywalk'
import { refuse, type Database } from '../family'
import { SAMPLE_ROUTE_BOOKS, type SampleRouteBook } from '../samples/route-books'
import { onFoot } from './lines'
import { placeById, placesNear, quarterBy, type Place, type PlaceKind } from '../places/places'
import { housesIn, restaurantsToGoTo, type House } from './restaurants'
import { coverOf } from './zone-record'
import { distance } from '../places/distance'

export const ROUTE_BOOKS: readonly SampleRouteBook[] = SAMPLE_ROUTE_BOOKS
/**
 * An unknown key ends in a refusal, never in undefined, so callers need no check of their own.
 */
export const bookBy = (key: string): SampleRouteBook =>
  ROUTE_BOOKS.find(({ guide_key }) => guide_key === key) ?? refuse(REFUSED.notThere, '没有找到这本路书')

/**
 * Keeps the order of the ids, which is the order of the walk: its start, its end and the numbers
 * of the stops are read from it.
 */
const stopsOf = (db: Database, { stops }: SampleRouteBook): Place[] => stops.map((id) => placeById(db, id))

/** As far as one goes aside for a rest, in metres. */
const ASIDE_M = 800
const MOST = 4
/**
 * Eating is left out because it is filled from the restaurants and not from these kinds of places.
 */
const HELPS: Record<Exclude<BookService, 'eat'>, PlaceKind[]> = { rest: ['mall', 'hotel'], wc: ['restroom'], park: ['parking'] }

/** By the stop that is nearest. */
function nearest<Item extends { latitude: number; longitude: number }>(items: Item[], stops: Place[]): (Item & { dist_m: number })[] {
  // The smallest distance to any stop counts: 900 m from one and 300 m from another gives 300,
  // which is within ASIDE_M. Sorting has to come before the cut, or the four kept would be the
  // first in the list and not the closest.
  return items
    .map((item) => ({ ...item, dist_m: Math.min(...stops.map((stop) => distance(stop, item))) }))
    .filter(({ dist_m }) => dist_m <= ASIDE_M)
    .sort((one, other) => one.dist_m - other.dist_m)
    .slice(0, MOST)
}

function servicesFor(db: Database, stops: Place[], houses: (House & { reviews?: number })[]): Record<BookService, ServicePlace[]> {
  // The index is cut to a whole number: of 5 stops it is the third, of 8 the fifth. There must be
  // at least one stop. The search goes out from here, but nearest then measures against all stops.
  const [middle] = stops.slice(stops.length / 2)
  const near = (kinds: PlaceKind[]) =>
    nearest(placesNear(db, middle!, 3000, kinds), stops).map(({ id, name, dist_m, kind, zone_key }) => ({
      id,
      name,
      dist_m,
      kind,
      zone_key,
    }))
  const eat = nearest(houses, stops).map(({ id, name, dist_m, zone_key, price, reviews }) => ({
    id,
    name,
    dist_m,
    zone_key,
    reviews,
    avg_price: price ?? undefined,
  }))
  return { rest: near(HELPS.rest), eat, wc: near(HELPS.wc), park: near(HELPS.park) }
}

/** Out of 100: each stop says what it is and shows a picture, and there is something to eat, to rest, to wash and to park. */
function qualityOf(stops: Place[], services: Record<BookService, ServicePlace[]>): number {
  const sights = stops.filter(({ kind }) => kind !== 'metro')
  // With 7 sights, 6 of them explained, and 3 services that found something: 60 * 6 / 7 + 30 =
  // 81.4, so 81. At least one stop must be something other than a metro station, as the share
  // divides by their number.
  const shareExplained = sights.filter(({ intro, picture }) => intro && picture).length / sights.length
  return Math.round(60 * shareExplained + 10 * Object.values(services).filter(({ length }) => length).length)
}

function themesOf(stops: Place[]): string[] {
  const themes = stops.flatMap(({ themes: words }) => words.split(' ').filter(Boolean))
  const count = (theme: string) => themes.filter((other) => other === theme).length
  // The sort is stable, so equally frequent themes stay in the order of the walk: a, b, b, c gives
  // b, a, c.
  return [...new Set(themes)].sort((one, other) => count(other) - count(one)).slice(0, 3)
}

/** As lists show it. */
export function bookCard(db: Database, book: SampleRouteBook): CitywalkGuide {
  const quarter = quarterBy(book.zone_key)
  const stops = stopsOf(db, book)
  const { distance_m, walk_min } = onFoot(stops)
  const { id, guide_key, zone_key, title, hook, duration_type, updated_at } = book
  // The kilometres keep one decimal: 4260 m becomes 43 / 10 = 4.3.
  return {
    id,
    guide_key,
    zone_key,
    title,
    hook,
    duration_type,
    updated_at,
    issue_no: id,
    walk_min,
    zone_name: quarter.name,
    city: quarter.city,
    district: quarter.district,
    stops_n: stops.length,
    km: Math.round(distance_m / 100) / 10,
    theme_tags: themesOf(stops),
    start_point: stops[0]!.name,
    end_point: stops.at(-1)!.name,
    quality_score: qualityOf(stops, servicesFor(db, stops, housesIn(db, quarter.city))),
    // Most walks lead through an old street: by their quarters they can be told apart.
    cover_image: coverOf(db, quarter) || stops.find(({ picture }) => picture)?.picture,
  }
}

/**
 * Handed straight to map, which supplies the index. The intro travels only as the caption of the
 * picture, so a stop without a picture shows neither.
 */
const stopRecord = ({ id, kind, name, latitude, longitude, picture, intro }: Place, index: number): RouteBookStop => ({
  seq: index + 1,
  kind,
  name,
  spot_id: id,
  lat: latitude,
  lng: longitude,
  photos: picture ? [{ url: picture, cap: intro }] : [],
})

/** Without what its readers do. */
export function bookRecord(db: Database, book: SampleRouteBook): Omit<RouteBook, 'gallery' | 'social'> {
  const stops = stopsOf(db, book)
  const card = bookCard(db, book)
  // The services here come from restaurantsToGoTo, those behind the card's quality_score from
  // housesIn, so the score need not follow from the list shown. The tips are copied because the
  // sample book is shared by all requests.
  return {
    ...card,
    stops: stops.map(stopRecord),
    tips: { ...book.tips },
    services: servicesFor(db, stops, restaurantsToGoTo(db, card.city)),
  }
}
