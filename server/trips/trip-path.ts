/** Short ways through many places, and how long they take. All of it is worked out from straight lines: nobody measures roads here. */
import type { TripCreateRequest, TripLegSource, TripRide } from '@/api/modules/trip'
import { metroBetween, type Station } from '../walks/transit'
import { distance } from '../places/distance'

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
  stations: readonly Station[]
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
/** By car: until one sits in it, and metres a minute from then on. */
const CAR = { wait: 5, speed: 350 }

export const START: Leg = { distance_m: 0, walk_min: 0, transit_mode: 'walk', leg_source: '' }

export function legBetween(from: Point, to: Point, { speed, transport, lessWalk, stations }: Manner): Leg {
  const distance_m = Math.round((distance(from, to) * DETOUR) / 10) * 10
  const onFoot: Leg = {
    distance_m,
    walk_min: Math.ceil(distance_m / ((speed * 1000) / 60)),
    transit_mode: 'walk',
    leg_source: 'estimate',
  }
  if (transport === 'walk' || distance_m <= (lessWalk ? LESS_ON_FOOT_M : ON_FOOT_M)) return onFoot
  const train = transport === 'metro' ? metroBetween(stations, from, to) : undefined
  if (train && (!lessWalk || train.walk_m <= ON_FOOT_M))
    // Nobody goes down to a train that is slower than their own feet.
    return !lessWalk && onFoot.walk_min <= train.duration_min
      ? onFoot
      : { distance_m: train.distance_m, walk_min: train.duration_min, transit_mode: 'metro', leg_source: 'metro_est' }
  return { distance_m, walk_min: CAR.wait + Math.ceil(distance_m / CAR.speed), transit_mode: 'car', leg_source: 'estimate' }
}
