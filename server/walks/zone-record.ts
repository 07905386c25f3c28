/** A quarter as lists and maps show it. */
import type { CitywalkZone } from '@/api/modules/citywalk'
import type { Database } from '../family'
import { scenePicture } from '../samples/walk-places'
import type { PlaceKind, Quarter } from '../places/places'
import { suggestedCover } from './quarter-life'

/** How many places of each kind a quarter has. Some callers know them in the plural. */
function countsOf(db: Database, zone_key: string): CitywalkZone['counts'] {
  // A kind without places yields no row at all, which is why the lookup below falls back to 0.
  const rows = db.all<{ kind: PlaceKind; count: number }>(
    'SELECT kind, COUNT(*) AS count FROM place WHERE zone_key = :zone_key GROUP BY kind',
    { zone_key },
  )
  const of = (kind: PlaceKind) => rows.find((row) => row.kind === kind)?.count ?? 0
  // Streets are shown as sights: 3 sights and 2 streets give 5.
  const [mall, sight, hotel, metro] = [of('mall'), of('sight') + of('street'), of('hotel'), of('metro')]
  return { mall, sight, hotel, metro, malls: mall, sights: sight, hotels: hotel }
}

/**
 * An empty picture counts as none, because `||` and not `??` decides. Only then is the database
 * asked for a suggestion.
 */
export const coverOf = (db: Database, { scene, zone_key }: Quarter): string => scenePicture(scene) || suggestedCover(db, zone_key)

export const zoneRecord = (db: Database, quarter: Quarter): CitywalkZone => {
  // The coordinates change their names on the way out, from latitude and longitude to lat and lng;
  // the other fields keep theirs.
  const { zone_key, name, city, district, heat, radius, latitude, longitude } = quarter
  return {
    zone_key,
    name,
    city,
    district,
    heat,
    radius,
    lat: latitude,
    lng: longitude,
    cover_image: coverOf(db, quarter),
    counts: countsOf(db, zone_key),
  }
}
