/** A trip on the map: its stops numbered through all days, and a line in another colour for each day. */
import type { TripDay, TripItem } from '@/api/modules/trip'
import type { MapLine, MapPlace } from '@/components/map/things'
import type { Coordinates } from '@/utils/location'
import { pointOf, stopsIn } from '../plan'

const COLOURS = ['#E9B949', '#5B8FF9', '#5AD8A6', '#F6903D', '#945FB9', '#F6BD16']
export const dayColour = (day: number): string => COLOURS[(Math.max(1, Number(day) || 1) - 1) % COLOURS.length]!

/** Those without a place on the map have no number. */
export function placesOf(days: TripDay[]): MapPlace[] {
  return stopsIn(days)
    .flatMap((stop) => {
      const point = pointOf(stop)
      return point ? [{ id: Number(stop.id), name: stop.name, ...point }] : []
    })
    .map((place, index) => ({ ...place, mark: index + 1 }))
}

const pointsOf = (items: TripItem[]) => items.flatMap((stop) => pointOf(stop) ?? [])
export const linesOf = (days: TripDay[]): MapLine[] =>
  days
    .map(({ day_index, items }) => ({ points: pointsOf(items ?? []), colour: `${dayColour(day_index)}DD`, arrows: true }))
    .filter(({ points }) => points.length > 1)

/** The middle of all stops whose place is known. */
export function middleOf(stops: TripItem[]): Coordinates | undefined {
  const points = pointsOf(stops)
  const mean = (field: keyof Coordinates) => points.reduce((sum, point) => sum + point[field], 0) / points.length
  return points.length ? { latitude: mean('latitude'), longitude: mean('longitude') } : undefined
}
