/** A trip as it is kept on a phone, for walking without a signal: only what doesn't change by itself, no pictures, no times of trains. */
import { createHash } from 'node:crypto'
import type { TripRide } from '@/api/modules/trip'
import type { OfflinePackage, OfflineStop } from '@/api/modules/trip-way'
import type { Database } from '../family'
import { placesNamed } from '../places/places'
import { restaurantsOf } from '../walks/restaurants'
import { metroBetween, type Station } from '../walks/transit'
import { supplyOf } from './supply'
import type { Point } from './trip-path'
import { stopsOf, tripDetail, type Trip, type TripStop } from './trips'

const COMPASS = ['往东', '往东北', '往北', '往西北', '往西', '往西南', '往南', '往东南']
function headingTo(from: Point, to: Point): string {
  const east = (to.longitude - from.longitude) * Math.cos((from.latitude * Math.PI) / 180)
  const eighth = Math.round(Math.atan2(to.latitude - from.latitude, east) / (Math.PI / 4))
  return COMPASS[(eighth + 8) % 8]!
}

/** Long ways in kilometres, as people say them. */
const sayFar = (metres: number) => (metres < 1000 ? `${metres} 米` : `${Math.round(metres / 100) / 10} 公里`)

const WAYS: Record<TripRide, string> = { walk: '步行', metro: '坐地铁', car: '打车', bike: '骑行' }
/** Where to get on, to change and to get off: the same trains as those by which the trip was laid out. */
const trainsTo = (stop: Point, before: Point, stations: readonly Station[]): string =>
  (metroBetween(stations, before, stop)?.steps ?? [])
    .filter(({ type }) => type === 'transit')
    .map(({ line, from_stop, to_stop }, index) => (index ? `换${line}到${to_stop}` : `在${from_stop}坐${line}到${to_stop}`))
    .join('，')

function guideTo(stop: TripStop, before: TripStop | undefined, stations: readonly Station[]): string {
  if (!before || !stop.distance_m) return '从这里出发'
  const far = `${headingTo(before, stop)}约 ${sayFar(stop.distance_m)}`
  const trains = stop.transit_mode === 'metro' && trainsTo(stop, before, stations)
  return trains ? `${far}，${trains}` : `${far}，${WAYS[stop.transit_mode]} ${stop.walk_min} 分钟`
}

export function offlinePackage(db: Database, trip: Trip, now: number): OfflinePackage {
  const stops = stopsOf(db, trip.id)
  const supply = supplyOf(db, trip, stops)
  const stations = placesNamed(db, '', trip.city, ['metro']).filter(({ lines }) => lines !== '公交')
  // One that has closed since has none.
  const phones = new Map(restaurantsOf(db, trip.city).map(({ id, phone }) => [id, phone]))
  const offlineStops = stops.map((stop, index): OfflineStop => ({
    item_id: stop.id,
    name: stop.name,
    address: stop.address,
    arrive_time: stop.arrive_time,
    distance_m: stop.distance_m,
    transit_mode: stop.transit_mode,
    phone: phones.get(stop.restaurant_id) ?? '',
    guide: guideTo(stop, stops[index - 1], stations),
  }))
  const { plan, days } = tripDetail(db, trip, now)
  return {
    ok: supply.ok,
    message: supply.ok ? '' : '这份行程还没有站点',
    member_id: trip.member_id,
    stops: offlineStops,
    plan,
    days,
    supply,
    // Arrivals change nothing that it says.
    version: createHash('sha256')
      .update(JSON.stringify([offlineStops, supply]))
      .digest('hex')
      .slice(0, 12),
    note: '距离和时间都是估算',
  }
}
