/**
 * The places of the walks: sights, streets, malls, hotels, stations, car parks and restrooms, each in a quarter of its city.
 * Restaurants have a table of their own (`restaurants`).
 */
import { REFUSED } from '@/api/codes'
import { cityNamed } from '@/utils/i18n/cities'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { SAMPLE_ZONES, type SampleZone } from '../samples/places'
import { SAMPLE_PLACES } from '../samples/walk-places'
import { holds } from '../shared/find-words'
import { distance } from './distance'

export const PLACE_KINDS = ['sight', 'street', 'mall', 'hotel', 'metro', 'parking', 'restroom'] as const
export type PlaceKind = (typeof PLACE_KINDS)[number]
/** What one goes out for; the other kinds help on the way. */
export const WORTH_SEEING: PlaceKind[] = ['sight', 'street', 'mall']

export interface Place extends RowOf<typeof TABLES, 'place'> {
  kind: PlaceKind
}
/** A quarter, with the number by which members mark it. */
export type Quarter = SampleZone
interface Point {
  latitude: number
  longitude: number
}

export const QUARTERS: readonly Quarter[] = SAMPLE_ZONES
export const quartersOf = (city: string): Quarter[] => QUARTERS.filter((quarter) => !city || quarter.city === city)
/** What was found in all cities begins with those of the member's own. */
export const ownCityFirst = <Row extends { city?: unknown }>(rows: Row[], ownCity: string): Row[] =>
  [...rows].sort((one, other) => Number(other.city === ownCity) - Number(one.city === ownCity))
export const quarterBy = (key: string): Quarter =>
  QUARTERS.find(({ zone_key }) => zone_key === key) ?? refuse(REFUSED.notThere, '没有找到这个商圈')
/** The one whose middle is nearest, if the point lies within it. */
export function quarterAt(point: Point): Quarter | undefined {
  const [nearest] = QUARTERS.map((quarter) => ({ quarter, metres: distance(quarter, point) })).sort(
    (one, other) => one.metres - other.metres,
  )
  return nearest && nearest.metres <= nearest.quarter.radius ? nearest.quarter : undefined
}

const among = (kinds: readonly PlaceKind[]) => `kind IN (${kinds.map((kind) => `'${kind}'`).join(', ')})`

/** Beyond some kilometres nobody counts the metres. */
export const isFarAway = (metres: number): boolean => metres > 5000
export const farFrom = (name: string, metres: number): string =>
  isFarAway(metres) ? `离${name}太远了，到了再打卡` : `离${name}还有 ${metres} 米，走近一些再打卡`

export const placeById = (db: Database, id: number): Place =>
  db.one<Place>('SELECT * FROM place WHERE id = :id', { id }) ?? refuse(REFUSED.notThere, '地点不存在或已下架')

/** As the quarter lists them. */
export const placesIn = (db: Database, zoneKey: string, kinds: readonly PlaceKind[] = PLACE_KINDS): Place[] =>
  db.all<Place>(`SELECT * FROM place WHERE zone_key = :zoneKey AND ${among(kinds)} ORDER BY id`, { zoneKey })

export type NearPlace = Place & { distance_m: number }

/** The nearest first. */
export const placesNear = (db: Database, point: Point, metres: number, kinds: readonly PlaceKind[] = PLACE_KINDS): NearPlace[] =>
  db
    .all<Place>(`SELECT * FROM place WHERE ABS(latitude - :latitude) <= :reach AND ${among(kinds)}`, {
      latitude: point.latitude,
      reach: metres / 110_000,
    })
    .map((place) => ({ ...place, distance_m: distance(point, place) }))
    .filter(({ distance_m }) => distance_m <= metres)
    .sort((one, other) => one.distance_m - other.distance_m)

/** By a part of the name, or all those of a city. The shortest name comes first: whoever types all of it means that one. */
export const placesNamed = (db: Database, keyword: string, city = '', kinds: readonly PlaceKind[] = PLACE_KINDS): Place[] =>
  db.all<Place>(
    `SELECT * FROM place WHERE (${holds('city || name')} OR city = :asCity) AND (:city = '' OR city = :city) AND ${among(kinds)}
    ORDER BY instr(name, :keyword) = 0, length(name), id`,
    { keyword, asCity: cityNamed(keyword), city },
  )

/** Places that a text names, the longest name first. */
export const placesWithin = (db: Database, text: string, city = ''): Place[] =>
  db.all<Place>("SELECT * FROM place WHERE instr(:text, name) > 0 AND (:city = '' OR city = :city) ORDER BY length(name) DESC, id", {
    text,
    city,
  })

/** `themes` and, for stations, `lines` are words with blanks between them. */
const TABLES = `
  CREATE TABLE place (
    id INTEGER PRIMARY KEY, kind TEXT NOT NULL, zone_key TEXT NOT NULL, city TEXT NOT NULL, name TEXT NOT NULL, address TEXT NOT NULL,
    latitude REAL NOT NULL, longitude REAL NOT NULL, indoor INTEGER NOT NULL, themes TEXT NOT NULL, lines TEXT NOT NULL,
    intro TEXT NOT NULL, hours TEXT NOT NULL, picture TEXT NOT NULL);
  CREATE INDEX place_by_zone ON place (zone_key)`

export default defineFamily({
  tables: TABLES,
  catalogues: ['place'],
  firstData: () => ({ place: SAMPLE_PLACES.map((place) => ({ ...place })) }),
})
