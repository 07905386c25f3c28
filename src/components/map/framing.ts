/** Which part of the world a map shows. */
import { distanceBetween, type Coordinates } from '@/utils/location'

/** Farther places belong to another city; the list below still names them. */
const CITY_M = 40_000
const GUANGZHOU = { latitude: 23.1291, longitude: 113.2644 }

export interface Framing {
  centre: Coordinates
  zoom: number
}

/** So near a map comes by itself to places, and to a view that was asked for. */
export const nearest = (view?: Coordinates[]) => (view ? 17 : 16)

/** The middle of all points, and a zoom that leaves some room around them. */
export function framingOf(points: Coordinates[], closest = nearest()): Framing {
  if (!points.length) return { centre: GUANGZHOU, zoom: 11 }
  const sides = (['latitude', 'longitude'] as const).map((side) => {
    const values = points.map((point) => point[side])
    return { least: Math.min(...values), most: Math.max(...values) }
  })
  const [latitude, longitude] = sides.map(({ least, most }) => (least + most) / 2)
  const span = 1.5 * Math.max(...sides.map(({ least, most }) => most - least)) || 0.02
  const zoom = Math.min(closest, Math.max(4, Math.round(3 + Math.log2(360 / span))))
  return { centre: { latitude: latitude!, longitude: longitude! }, zoom }
}

/** Those around the centre, or, where nothing lies near it, those of the first one's city. */
export function inOneCity<T extends Coordinates>(points: T[], centre?: Coordinates): T[] {
  if (!centre) return points
  const isNear = (from: Coordinates) => (point: Coordinates) => distanceBetween(from, point) <= CITY_M
  return points.filter(isNear(points.some(isNear(centre)) ? centre : (points[0] ?? centre)))
}

const ROUND = [20, 50, 100, 200, 500, 1000, 2000, 5000, 10_000, 20_000, 50_000, 100_000, 200_000, 500_000, 1_000_000, 2_000_000, 5_000_000]
/** A round length for the scale, about a quarter of the width. */
export const scaleLength = (metres: number): number => ROUND.filter((length) => length <= metres / 3.5).pop() ?? ROUND[0]!
