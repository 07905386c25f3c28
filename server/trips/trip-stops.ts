/** The stops of a trip, and their timetable. */
import type { TripStopKind } from '@/api/modules/trip'
import { timeText } from '../time'
import type { Place } from '../places/places'
import type { Restaurant } from '../walks/restaurants'
import { legBetween, START, type Leg, type Manner, type Point } from './trip-path'

/** As it is chosen; the way to it and the hour follow from the order. */
export interface Stop extends Point {
  /** Once it is kept. */
  id?: number
  /** 0 for a restaurant, as `restaurant_id` is for a place. */
  place_id: number
  restaurant_id: number
  kind: TripStopKind
  name: string
  address: string
  indoor: number
  /** 0 for a night. */
  stay_min: number
  /** When the member came, 0 before. */
  arrived_at: number
  /** By the last timetable. */
  arrive_time?: string
}
export interface TimedStop extends Stop, Leg {
  arrive_time: string
}

const STAYS: Partial<Record<Place['kind'], number>> = { sight: 50, street: 60, mall: 60, hotel: 0 }
export const SHORT_STAY = 10
const MEAL = 60

/** Most of a place is copied: the trip stays what it was when the place is no longer listed. */
export const stopAt = ({ id, kind, name, address, latitude, longitude, indoor }: Place): Stop => ({
  place_id: id,
  restaurant_id: 0,
  name,
  address,
  latitude,
  longitude,
  indoor,
  arrived_at: 0,
  kind: kind === 'parking' || kind === 'restroom' ? 'shop' : kind,
  stay_min: STAYS[kind] ?? SHORT_STAY,
})

export type Eatery = Pick<Restaurant, 'id' | 'name' | 'address' | 'latitude' | 'longitude' | 'cat' | 'cat_group'>
export const mealAt = ({ id, name, address, latitude, longitude }: Eatery): Stop => ({
  place_id: 0,
  restaurant_id: id,
  kind: 'food',
  name,
  address,
  latitude,
  longitude,
  indoor: 1,
  stay_min: MEAL,
  arrived_at: 0,
})

export const minutesIn = (clock: string): number => Number(clock.slice(0, 2)) * 60 + Number(clock.slice(3, 5))
export const clockAt = (minutes: number) =>
  [Math.floor(minutes / 60) % 24, minutes % 60].map((part) => String(part).padStart(2, '0')).join(':')

/** One of the days of a trip, from 0, and the minutes since its midnight. */
export interface Hour {
  day: number
  clock: number
}

/**
 * A day begins where the last one ended, with the way from there. Where the member has been, the hour stays what it was, and the
 * clock goes on from when they really came. What was laid out in the middle of a day begins no sooner (`since`).
 */
export function timed(days: readonly (readonly Stop[])[], start: string, manner: Manner, since?: Hour): TimedStop[][] {
  let before: Stop | undefined
  return days.map((stops, day) => {
    let clock = minutesIn(start)
    return stops.map((stop) => {
      const leg = before ? legBetween(before, stop, manner) : START
      if (!stop.arrived_at && day === since?.day) clock = Math.max(clock, since.clock)
      clock += leg.walk_min
      const arrive_time = (stop.arrived_at && stop.arrive_time) || clockAt(clock)
      clock = (stop.arrived_at ? minutesIn(timeText(stop.arrived_at).slice(11)) : clock) + stop.stay_min
      before = stop
      return { ...stop, ...leg, arrive_time }
    })
  })
}
