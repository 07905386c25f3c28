/** The way of a trip as a small drawing. */
import type { Coordinates } from '@/utils/location'

const MOST_POINTS = 2000
const MARGIN = 6

/** Evenly, with the first and the last. */
function thinned<Point>(points: Point[], most: number): Point[] {
  if (points.length <= most) return points
  return Array.from({ length: most }, (_, index) => points[Math.round((index * (points.length - 1)) / (most - 1))]!)
}

/** Into a box of this size, with the north above and the drawing in its middle. */
export function outlineOf(places: Coordinates[], width: number, height: number) {
  const points = thinned(
    places.filter(({ latitude, longitude }) => Number.isFinite(latitude) && Number.isFinite(longitude)),
    MOST_POINTS,
  )
  const ends = (side: keyof Coordinates) => {
    const values = points.map((point) => point[side])
    return [Math.min(...values), Math.max(...values)] as const
  }
  const [[south, north], [west, east]] = [ends('latitude'), ends('longitude')]
  // Degrees of longitude shrink towards the poles.
  const shrink = Math.cos((((south + north) / 2) * Math.PI) / 180) || 1
  const [wide, high] = [(east - west) * shrink || 1e-9, north - south || 1e-9]
  const scale = Math.min((width - 2 * MARGIN) / wide, (height - 2 * MARGIN) / high)
  return points.map(({ latitude, longitude }) => ({
    x: width / 2 + ((longitude - west) * shrink - wide / 2) * scale,
    y: height / 2 + (north - latitude - (north - south) / 2) * scale,
  }))
}
