/**
 * Ways by metro and bus, estimated: the stations of our own table, straight lines between them, and usual speeds. Nobody here
 * knows a timetable, and the answer says so.
 */
import type { TransitPlan, TransitRoute, TransitStep } from '@/api/modules/citywalk'
import type { Database } from '../family'
import { INTERCHANGES } from '../samples/interchanges'
import { placesNear, type Place } from '../places/places'
import { distance } from '../places/distance'

interface Point {
  latitude: number
  longitude: number
}
/** Where trains or buses stop. `lines` are words with blanks between them. */
export type Station = Pick<Place, 'name' | 'latitude' | 'longitude' | 'lines'>
type Stop = Omit<Station, 'lines'> & { lines: string[] }

/** In metres a minute. */
const SPEED = { walk: 75, metro: 580, bus: 260 }
/** No way is straight. */
const DETOUR = { walk: 1.3, ride: 1.2 }
/** Until something comes, in minutes; also whoever changes waits. */
const WAIT = { metro: 4, bus: 7 }
/** From one stop to the next, in metres. */
const APART = { metro: 1300, bus: 600 }
const BUS = '公交'

const STATION_M = 2500
const ON_FOOT_M = 1500
/** Where nothing rides that is quicker. */
const LONG_WALK_M = 4000
/** Farther off one comes by train. */
const CITY_M = 60_000
const MOST_ROUTES = 3
const MOST_STATIONS = 4

const walk = (from: Point, to: Point, hint = ''): TransitStep => {
  const metres = Math.round((distance(from, to) * DETOUR.walk) / 10) * 10
  return { type: 'walk', distance_m: metres, duration_min: Math.ceil(metres / SPEED.walk), ...(hint && { hint }) }
}

function ride(from: Stop, to: Stop, line: string): TransitStep {
  const by = line === BUS ? 'bus' : 'metro'
  const metres = Math.round(distance(from, to) * DETOUR.ride)
  return {
    type: 'transit',
    line,
    from_stop: from.name,
    to_stop: to.name,
    station_count: Math.max(1, Math.round(metres / APART[by])),
    distance_m: metres,
    duration_min: WAIT[by] + Math.ceil(metres / SPEED[by]),
  }
}

/** The quickest legs from stop to stop: each leg is one line, on which one stays seated. */
function legs(stops: Stop[], from: Point, to: Point, without: ReadonlySet<string>): TransitStep[] | undefined {
  const best = new Map<Stop, { minutes: number; steps: TransitStep[] }>()
  for (const stop of stops) {
    if (distance(from, stop) > STATION_M) continue
    const first = walk(from, stop, `到${stop.name}上车`)
    best.set(stop, { minutes: first.duration_min, steps: [first] })
  }
  const open = new Set(best.keys())
  while (open.size) {
    const stop = [...open].reduce((one, other) => (best.get(other)!.minutes < best.get(one)!.minutes ? other : one))
    open.delete(stop)
    const { minutes, steps } = best.get(stop)!
    for (const next of stops) {
      const line = next !== stop && stop.lines.find((name) => next.lines.includes(name) && !without.has(name))
      if (!line || steps.at(-1)!.line === line) continue
      const step = ride(stop, next, line)
      if (minutes + step.duration_min >= (best.get(next)?.minutes ?? Infinity)) continue
      best.set(next, { minutes: minutes + step.duration_min, steps: [...steps, step] })
      open.add(next)
    }
  }
  const arrivals = [...best]
    .filter(([stop, { steps }]) => steps.length > 1 && distance(stop, to) <= STATION_M)
    .map(([stop, { minutes, steps }]) => ({ minutes, steps: [...steps, walk(stop, to)] }))
    .sort((one, other) => one.minutes + one.steps.at(-1)!.duration_min - other.minutes - other.steps.at(-1)!.duration_min)
  return arrivals[0]?.steps
}

function routeOf(steps: TransitStep[]): TransitRoute {
  const sum = (of: TransitStep[], field: 'distance_m' | 'duration_min') => of.reduce((total, step) => total + step[field], 0)
  const rides = steps.filter(({ type }) => type === 'transit')
  return {
    duration_min: sum(steps, 'duration_min'),
    distance_m: sum(steps, 'distance_m'),
    transfer_count: Math.max(0, rides.length - 1),
    walk_m: sum(
      steps.filter(({ type }) => type === 'walk'),
      'distance_m',
    ),
    steps: steps.filter(({ distance_m }) => distance_m > 0),
  }
}

/** Metro stations from which one walks there, the nearest first. */
export const stationsNear = (db: Database, to: Point) =>
  placesNear(db, to, STATION_M, ['metro'])
    .filter(({ lines }) => lines !== BUS)
    .slice(0, MOST_STATIONS)
    .map((station) => ({
      name: station.name,
      distance_m: station.distance_m,
      walk_min: walk(station, to).duration_min,
      lat: station.latitude,
      lng: station.longitude,
    }))

/** What else to do: the nearest station helps whom it doesn't lead to the very place. */
function whyNone(stations: Place[], from: Point, to: Point): string {
  const [station] = [...stations].sort((one, other) => distance(one, from) - distance(other, from))
  const isNear = (place: Point) => distance(place, to) <= STATION_M
  if (!station || isNear(station) || !stations.some(isNear)) return '去那里没有合适的地铁和公交，可以打车或骑车'
  return `离起点最近的车站是${station.name}，有 ${(distance(station, from) / 1000).toFixed(1)} 公里，可以先打车或骑车过去`
}

/** Buses stop at every metro station, too. */
function stopsAround(near: readonly Station[], to: Point): Stop[] {
  const changes = INTERCHANGES.map(([name, latitude, longitude, lines]) => ({ name, latitude, longitude, lines }))
  return [...near, ...changes]
    .filter((stop) => distance(stop, to) <= CITY_M)
    .map(({ name, latitude, longitude, lines }) => ({ name, latitude, longitude, lines: [...new Set([...lines.split(' '), BUS])] }))
}

/** The routes between two points of a city, the quickest first. */
function routesBetween(near: readonly Station[], from: Point, to: Point): TransitRoute[] {
  const stops = stopsAround(near, to)
  const metres = distance(from, to)
  const onFoot = routeOf([walk(from, to)])
  const routes = metres <= ON_FOOT_M ? [onFoot] : []
  const used = new Set<string>()
  while (routes.length < MOST_ROUTES) {
    const steps = legs(stops, from, to, used)
    const route = steps && routeOf(steps)
    // Nobody waits for what is slower than their own feet.
    if (!route || route.duration_min > onFoot.duration_min) break
    routes.push(route)
    used.add(steps.find(({ line }) => line)!.line!)
  }
  if (!routes.length && metres <= LONG_WALK_M) routes.push(onFoot)
  return routes.sort((one, other) => one.duration_min - other.duration_min)
}

/** By trains alone, with the ways to and from the stations; nothing where none runs. */
export function metroBetween(near: readonly Station[], from: Point, to: Point): TransitRoute | undefined {
  const steps = legs(stopsAround(near, to), from, to, new Set([BUS]))
  return steps && routeOf(steps)
}

export function planTransit(db: Database, from: Point, to: Point): TransitPlan {
  const near = placesNear(db, to, CITY_M, ['metro'])
  const plan = {
    source: 'estimate',
    to: { lat: to.latitude, lng: to.longitude },
    nearest_stations: stationsNear(db, to),
  }
  const metres = distance(from, to)
  if (metres > CITY_M) return { ...plan, routes: [], note: `离这里有 ${Math.round(metres / 1000)} 公里，到了这座城市再查换乘` }
  const routes = routesBetween(near, from, to)
  return { ...plan, routes, note: routes.length ? '按直线距离估算，班次以车站为准' : whyNone(near, from, to) }
}
