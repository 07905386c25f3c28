/** Where places lie on a plain ground, seen from a middle: what a map shows when it has no pictures of the streets. */
import { distanceBetween, type Coordinates } from '@/utils/location'

export interface MapPlace extends Coordinates {
  id: number
  name: string
}

/** Farther places belong to another city; the list below still names them. */
const CITY_M = 40_000
const LEAST_M = 800
/** Part of the ground that stays free at each edge, for the names. */
const EDGE = 0.16

/** Metres east and south of the middle. */
function offset(from: Coordinates, to: Coordinates): [east: number, south: number] {
  const east = distanceBetween(from, { latitude: from.latitude, longitude: to.longitude }) * Math.sign(to.longitude - from.longitude)
  const south = distanceBetween(from, { latitude: to.latitude, longitude: from.longitude }) * Math.sign(from.latitude - to.latitude)
  return [east, south]
}

const middle = (values: number[]) => (Math.min(...values) + Math.max(...values)) / 2
const span = (values: number[]) => Math.max(...values) - Math.min(...values)

/**
 * Positions in percent of a ground that is `ratio` times as wide as high, and how many metres its width stands for. Where
 * nothing lies near the middle, the city of the first place is shown.
 */
export function layOut(centre: Coordinates, places: MapPlace[], own: Coordinates | undefined, ratio: number) {
  const isNear = (from: Coordinates) => (place: Coordinates) => distanceBetween(from, place) <= CITY_M
  const from = places.some(isNear(centre)) ? centre : (places[0] ?? centre)
  const near = places.filter(isNear(from))
  const me = own && isNear(from)(own) ? own : undefined
  const points = [...near, ...(me ? [me] : [])].map((place) => offset(from, place))
  if (!points.length) return { places: [], own: undefined, metres: LEAST_M }
  const [east, south] = [points.map(([x]) => x), points.map(([, y]) => y)]
  const metres = Math.max(LEAST_M, span(east), span(south) * ratio) / (1 - 2 * EDGE)
  const at = ([x, y]: [number, number]) => ({
    left: 50 + (100 * (x - middle(east))) / metres,
    top: 50 + (100 * (y - middle(south)) * ratio) / metres,
  })
  return {
    places: near.map((place, index) => ({ ...place, ...at(points[index]!) })),
    own: me && at(points.at(-1)!),
    metres,
  }
}

const ROUND = [100, 200, 500, 1000, 2000, 5000, 10_000, 20_000]
/** A round length for the scale, about a quarter of the width. */
export const scaleLength = (metres: number): number => ROUND.filter((length) => length <= metres / 3.5).pop() ?? ROUND[0]!
