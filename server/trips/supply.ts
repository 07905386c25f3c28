/** What a walker needs at each stop of a trip, and how quickly one gets away from there. */
import type { SupplyPoint, SupplyReport } from '@/api/modules/trip-way'
import type { Database } from '../family'
import { placesNear, type PlaceKind } from '../places/places'
import { legBetween, type Point } from './trip-path'
import type { Trip, TripStop } from './trips'

const REACH_M = 1000
/** Whoever has no station around still wants to know how far the next one is. */
const CITY_M = 20_000
/** In minutes on foot. */
const AWAY_WITHIN = 8

export function supplyOf(db: Database, { speed }: Trip, stops: TripStop[]): SupplyReport {
  const onFoot = { speed, transport: 'walk', lessWalk: false, stations: [] } as const
  function nearest(from: Point, kind: PlaceKind, within = REACH_M): SupplyPoint | null {
    const [found] = placesNear(db, from, within, [kind])
    if (!found) return null
    return { name: found.name, walk_min: legBetween(from, found, onFoot).walk_min, lat: found.latitude, lng: found.longitude }
  }
  const found = stops.map((stop) => {
    const metro = nearest(stop, 'metro')
    return {
      item_id: stop.id,
      name: stop.name,
      metro,
      restroom: nearest(stop, 'restroom'),
      parking: nearest(stop, 'parking'),
      retreat_ok: !!metro && metro.walk_min <= AWAY_WITHIN,
    }
  })
  return {
    ok: found.length > 0,
    message: found.length ? '' : '没有站点',
    stops: found,
    worst_retreat_min: Math.max(0, ...stops.map((stop) => nearest(stop, 'metro', CITY_M)?.walk_min ?? 0)),
    all_retreat_ok: found.every(({ retreat_ok }) => retreat_ok),
    retreat_threshold_min: AWAY_WITHIN,
  }
}
