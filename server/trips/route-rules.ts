/** What a walk must be so that others can walk it: the same for ours, for what members send, and for what we propose to them. */
import { REFUSED } from '@/api/codes'
import type { TripRouteStop } from '@/api/modules/trip-route'
import { refuse, type Database } from '../family'
import { placesNear, WORTH_SEEING, type Place, type PlaceKind } from '../places/places'
import { onFoot } from '../walks/lines'
import { restaurantsOf } from '../walks/restaurants'
import { distance } from '../places/distance'

export const ROUTE_KINDS: readonly PlaceKind[] = [...WORTH_SEEING, 'metro']
const MOST_STOPS = 8
/** On foot, between two stops, and until there is something to eat or a restroom: what still reads as 1.5 km. */
export const MOST_AT_ONCE_M = 1549
/** To a train. */
const TO_STATION_M = 500
/** Half of the way that may lie between two of them. */
const TO_SUPPLY_M = MOST_AT_ONCE_M / 2
/** By which nobody finds the way. */
const VAGUE = /附近|约|左右/

/** To each stop from the one before. */
export const legsOf = (stops: readonly Place[]) => stops.map((_, index) => onFoot(stops.slice(Math.max(0, index - 1), index + 1)))

export function figuresOf(stops: readonly Place[]): { stops_n: number; km: number; walk_min: number } {
  const { distance_m, walk_min } = onFoot(stops)
  return { stops_n: stops.length, km: Math.round(distance_m / 100) / 10, walk_min }
}

export function stopRecords(stops: readonly Place[]): TripRouteStop[] {
  const legs = legsOf(stops)
  return stops.map(({ id, name, kind }, index) => {
    const { distance_m, walk_min } = legs[index]!
    return { name, kind, spot_id: id, leg_km: distance_m / 1000, walk_min }
  })
}

const linesAt = (db: Database, place: Place): string[] =>
  placesNear(db, place, TO_STATION_M, ['metro']).flatMap(({ lines }) => lines.split(' ').filter((line) => line !== '公交'))

/** What members send may not be longer than others care to read. */
export function checkSent(db: Database, stops: readonly Place[]): void {
  if (stops.length > MOST_STOPS) refuse(REFUSED.badRequest, `最多 ${MOST_STOPS} 个点位`)
  checkWay(db, stops)
}

/** Refuses a way that nobody can walk, or that leads through nothing. */
export function checkWay(db: Database, stops: readonly Place[]): void {
  const [first] = stops
  if (!first || stops.length < 2) return refuse(REFUSED.badRequest, '至少选 2 个点位')
  if (new Set(stops.map(({ id }) => id)).size < stops.length) refuse(REFUSED.badRequest, '同一个点位只能走一次')
  if (stops.some(({ zone_key, kind }) => zone_key !== first.zone_key || !ROUTE_KINDS.includes(kind)))
    refuse(REFUSED.badRequest, '点位要从同一个商圈里选')

  const hasSupply = (stop: Place) =>
    placesNear(db, stop, TO_SUPPLY_M, ['restroom', 'mall']).length > 0 ||
    restaurantsOf(db, stop.city).some((eatery) => distance(stop, eatery) <= TO_SUPPLY_M)
  let since = 0
  legsOf(stops).forEach(({ distance_m }, index) => {
    const [before, stop] = [stops[index - 1], stops[index]!]
    const isFar = distance_m > MOST_AT_ONCE_M
    if (before && isFar) {
      const lines = linesAt(db, stop)
      if (!linesAt(db, before).some((line) => lines.includes(line)))
        refuse(REFUSED.badRequest, `从${before.name}到${stop.name}超过 1.5 公里，又没有地铁直达`)
    }
    // Whoever takes the train has not walked it.
    since += isFar ? 0 : distance_m
    if (since > MOST_AT_ONCE_M) refuse(REFUSED.badRequest, `到${stop.name}之前的 1.5 公里没有补给，加一站或换一站`)
    if (hasSupply(stop)) since = 0
  })
}

export function checkWords(title: string, summary: string): void {
  if ([...title].length < 4) refuse(REFUSED.badRequest, '标题至少 4 字')
  if (VAGUE.test(summary)) refuse(REFUSED.badRequest, '简介不要写「附近/约/左右」')
}
