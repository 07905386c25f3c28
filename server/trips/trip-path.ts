/** Short ways through many places, and how long they take. All of it is worked out from straight lines: nobody measures roads here. */
import type { TripCreateRequest, TripLegSource, TripRide } from '@/api/modules/trip'
import { distance } from '../brands/brands'

export interface Point {
  latitude: number
  longitude: number
}

export const lengthOf = (way: Point[]): number => way.reduce((sum, stop, index) => sum + (index ? distance(way[index - 1]!, stop) : 0), 0)

/** Through all of them, from the first: always the nearest next, then parts are turned round while that makes it shorter. */
export function shortWay<Stop extends Point>(stops: readonly Stop[]): Stop[] {
  const [first, ...rest] = stops
  if (!first) return []
  const way = [first]
  while (rest.length) {
    const here = way.at(-1)!
    const next = rest.reduce((best, stop) => (distance(here, stop) < distance(here, best) ? stop : best))
    way.push(...rest.splice(rest.indexOf(next), 1))
  }
  for (let isShorter = true; isShorter;) {
    isShorter = false
    for (let from = 1; from < way.length - 1; from++)
      for (let to = from + 1; to < way.length; to++) {
        const [before, after] = [way[from - 1]!, way[to + 1]]
        const gain =
          distance(before, way[from]!) - distance(before, way[to]!) + (after ? distance(way[to]!, after) - distance(way[from]!, after) : 0)
        if (gain <= 0) continue
        way.splice(from, to - from + 1, ...way.slice(from, to + 1).reverse())
        isShorter = true
      }
  }
  return way
}

export interface Manner {
  /** On foot, in kilometres an hour. */
  speed: number
  transport: TripCreateRequest['transport']
  lessWalk: boolean
  /** Where trains stop. */
  stations: readonly Point[]
}
export interface Leg {
  distance_m: number
  walk_min: number
  transit_mode: TripRide
  leg_source: TripLegSource | ''
}

/** No way is straight. */
const DETOUR = 1.3
/** Farther, one rides. */
const ON_FOOT_M = 1500
const LESS_ON_FOOT_M = 800
const TO_STATION_M = 1500
/** Until one sits in it, and metres a minute from then on. */
const RIDES = { metro: { wait: 10, speed: 500 }, car: { wait: 5, speed: 350 } }

export const START: Leg = { distance_m: 0, walk_min: 0, transit_mode: 'walk', leg_source: '' }

export function legBetween(from: Point, to: Point, { speed, transport, lessWalk, stations }: Manner): Leg {
  const metres = Math.round((distance(from, to) * DETOUR) / 10) * 10
  if (transport === 'walk' || metres <= (lessWalk ? LESS_ON_FOOT_M : ON_FOOT_M))
    return { distance_m: metres, walk_min: Math.ceil(metres / ((speed * 1000) / 60)), transit_mode: 'walk', leg_source: 'estimate' }
  const hasTrain = [from, to].every((end) => stations.some((station) => distance(end, station) <= TO_STATION_M))
  const mode = transport === 'metro' && hasTrain ? 'metro' : 'car'
  const { wait, speed: ride } = RIDES[mode]
  return {
    distance_m: metres,
    walk_min: wait + Math.ceil(metres / ride),
    transit_mode: mode,
    leg_source: mode === 'metro' ? 'metro_est' : 'estimate',
  }
}
