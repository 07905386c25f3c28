/** The part of the map that shows a growing way. It changes only when the way leaves it, so that fingers may move the map in between. */
import type { Coordinates } from '@/utils/location'

/** Degrees: some 150 metres. */
const LEAST_ROOM = 0.0015
const ROOM = 0.3

export function viewOf(way: Coordinates[], before: Coordinates[] = []): Coordinates[] {
  const last = way.at(-1)
  const [from, to] = before
  const isInside = (side: keyof Coordinates) => !!last && !!from && !!to && last[side] >= from[side] && last[side] <= to[side]
  if (!last || (isInside('latitude') && isInside('longitude'))) return last ? before : []

  const corner = (direction: 1 | -1): Coordinates => {
    const along = (side: keyof Coordinates) => {
      const values = way.map((point) => point[side])
      const [least, most] = [Math.min(...values), Math.max(...values)]
      return (direction > 0 ? most : least) + direction * Math.max(LEAST_ROOM, (most - least) * ROOM)
    }
    return { latitude: along('latitude'), longitude: along('longitude') }
  }
  return [corner(-1), corner(1)]
}
