/** The coasts of the world for maps: rings of [latitude, longitude], thinned to what a phone shows, and finest in China. Never borders. */
import { readFileSync } from 'node:fs'

type Point = [lat: number, lng: number]
interface Atlas {
  transform: { scale: Point; translate: Point }
  arcs: Point[][]
  objects: { land: { geometries: { type: string; arcs: number[][] | number[][][] }[] } }
}

/** Without the ice around the south pole. */
const SOUTH = -60
/** In degrees: finer bends and smaller islands hardly show. Far from the walks they matter less. */
const within = ([lat, lng]: Point, [south, north, west, east]: number[]) => lat > south! && lat < north! && lng > west! && lng < east!
const fineAt = (point: Point) => (within(point, [16, 42, 106, 124]) ? 0.05 : within(point, [-12, 60, 60, 150]) ? 0.25 : 0.8)
const smallAt = (point: Point) => (within(point, [-12, 60, 60, 150]) ? 0.3 : 2)

const rounded = (value: number) => Math.round(value * 100) / 100

/** Keeps the points that lie further than `fineAt` says from the line between those that are kept. */
function thinned(points: Point[]): Point[] {
  if (points.length < 3) return points
  const [first, last] = [points[0]!, points.at(-1)!]
  const [height, width] = [last[0] - first[0], last[1] - first[1]]
  const length = Math.hypot(height, width)
  const off = ([lat, lng]: Point) =>
    length ? Math.abs(width * (lat - first[0]) - height * (lng - first[1])) / length : Math.hypot(lat - first[0], lng - first[1])
  const farthest = points.reduce((best, point, index) => (off(point) > off(points[best]!) ? index : best), 0)
  if (off(points[farthest]!) <= fineAt(points[farthest]!)) return [first, last]
  return [...thinned(points.slice(0, farthest + 1)).slice(0, -1), ...thinned(points.slice(farthest))]
}

/** Land across the date line goes on beyond 180° instead of once around the world. */
function unbroken(ring: Point[]): Point[] {
  let turns = 0
  const whole = ring.map(([lat, lng], index): Point => {
    const step = lng - (ring[index - 1]?.[1] ?? lng)
    if (Math.abs(step) > 180) turns -= Math.sign(step)
    return [lat, lng + 360 * turns]
  })
  const middle = whole.reduce((sum, [, lng]) => sum + lng, 0) / whole.length
  return whole.map(([lat, lng]) => [lat, lng - 360 * Math.round(middle / 360)])
}

export function coastOfTheWorld(): Point[][] {
  const { transform, arcs, objects } = JSON.parse(readFileSync('node_modules/world-atlas/land-50m.json', 'utf8')) as Atlas
  /** Each point is told by its way from the last one. */
  const lines = arcs.map((arc) => {
    let [x, y] = [0, 0]
    return arc.map(([east, north]): Point => {
      x += east
      y += north
      return [y * transform.scale[1] + transform.translate[1], x * transform.scale[0] + transform.translate[0]]
    })
  })
  const ringOf = (ring: number[]) => unbroken(ring.flatMap((arc) => (arc < 0 ? [...lines[~arc]!].reverse() : lines[arc]!)))
  const rings = objects.land.geometries.flatMap(({ type, arcs: shape }) =>
    (type === 'Polygon' ? [shape as number[][]] : (shape as number[][][])).map(([outer]) => ringOf(outer!)),
  )
  return rings
    .filter((ring) => ring.some(([lat]) => lat > SOUTH))
    .map(thinned)
    .map((ring) => ring.map(([lat, lng]): Point => [rounded(lat), rounded(lng)]))
    .filter((ring) => {
      const [lats, lngs] = [ring.map(([lat]) => lat), ring.map(([, lng]) => lng)]
      return ring.length > 3 && Math.max(Math.max(...lats) - Math.min(...lats), Math.max(...lngs) - Math.min(...lngs)) > smallAt(ring[0]!)
    })
}
