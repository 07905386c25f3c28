/** Lines through a quarter for half a day, a whole one and an evening: its own sights, in the order in which one walks least. */
import type { WalkLine, ZoneLine } from '@/api/modules/citywalk'
import type { Place } from '../places/places'
import { distance } from '../places/distance'

/** In metres a minute; no way is straight. The app says the same of a guide while it is written. */
const PACE = 80
const DETOUR = 1.35
/** For looking around, in minutes. */
const STAY = 30

const STOPS: Record<WalkLine, { most: number; fits: (place: Place) => boolean }> = {
  half_day: { most: 4, fits: ({ kind }) => kind === 'sight' || kind === 'street' },
  full_day: { most: 8, fits: ({ kind }) => kind === 'sight' || kind === 'street' || kind === 'mall' },
  night: { most: 4, fits: ({ themes, indoor }) => themes.includes('夜景') && !indoor },
}

interface Point {
  latitude: number
  longitude: number
}
const metres = (one: Point, other: Point) => Math.round((distance(one, other) * DETOUR) / 10) * 10

/** From the first to the last, without a stay. */
export function onFoot(points: readonly Point[]): { distance_m: number; walk_min: number } {
  const distance_m = points.reduce((sum, point, index) => sum + (index ? metres(points[index - 1]!, point) : 0), 0)
  return { distance_m, walk_min: Math.ceil(distance_m / PACE) }
}

/** Always on to the nearest that is left, from the one that stands at the edge. */
function inOrder(places: Place[]): Place[] {
  const placesAhead = [...places].sort((one, other) => other.latitude - one.latitude)
  const walked = placesAhead.splice(0, 1)
  while (placesAhead.length) {
    const last = walked.at(-1)!
    const next = placesAhead.reduce((one, other) => (distance(last, other) < distance(last, one) ? other : one))
    walked.push(...placesAhead.splice(placesAhead.indexOf(next), 1))
  }
  return walked
}

function lineOf(places: Place[]): ZoneLine {
  const walked = inOrder(places)
  const ways = walked.map((place, index) => (index ? metres(walked[index - 1]!, place) : 0))
  const distance_m = ways.reduce((sum, way) => sum + way, 0)
  return {
    points: walked.map(({ id, name, latitude, longitude, intro }, index) => ({
      id,
      name,
      lat: latitude,
      lng: longitude,
      note: intro,
      walk_min: Math.ceil(ways[index]! / PACE),
    })),
    distance_m,
    duration_min: Math.ceil(distance_m / PACE) + walked.length * STAY,
  }
}

/** `places` are those of one quarter. */
export function linesThrough(places: Place[]): Record<WalkLine, ZoneLine> {
  const line = (name: WalkLine) => {
    const { most, fits } = STOPS[name]
    // Under the sky first: what has a roof fills up a long day.
    const found = places.filter(fits).sort((one, other) => one.indoor - other.indoor || one.id - other.id)
    return lineOf(found.slice(0, most))
  }
  return { half_day: line('half_day'), full_day: line('full_day'), night: line('night') }
}
