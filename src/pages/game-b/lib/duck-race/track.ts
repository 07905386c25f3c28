/** Places along a closed track: its centre line is a row of points, `lateral` tells how far beside it, from -1 to 1. */
import type { RaceTrack } from './tables'

export interface Point {
  x: number
  y: number
}
type Line = Pick<RaceTrack, 'points' | 'length'>

/** So far from the centre line, in road widths, lies a `lateral` of 1. */
export const LATERAL_WIDTH = 0.45

const pointDistance = (one: Point, other: Point) => Math.hypot(other.x - one.x, other.y - one.y)

export function closeTrackLine(points: Point[]): Point[] {
  const [first, last] = [points[0], points.at(-1)]
  return !first || !last || (first.x === last.x && first.y === last.y) ? points : [...points, { ...first }]
}

export const trackLineLength = (points: Point[]): number =>
  points.reduce((sum, point, i) => sum + (i ? pointDistance(points[i - 1]!, point) : 0), 0)

/** Where on the loop a distance lies, also one behind the start line. */
export const onLoop = (distance: number, length: number): number => ((distance % length) + length) % length

/** The place so far along the track, and which way the track goes there. */
export function pointAlongTrack({ points, length }: Line, distance: number): Point & { angle: number; segment: number } {
  if (points.length < 2) return { x: 0, y: 0, angle: 0, segment: 0 }
  let distanceLeft = onLoop(distance, Math.max(length, 0.0001))
  for (let segment = 0; ; segment++) {
    const [from, to] = [points[segment]!, points[segment + 1]!]
    const span = pointDistance(from, to)
    if (distanceLeft <= span || segment === points.length - 2) {
      const part = span ? Math.min(1, distanceLeft / span) : 0
      const angle = Math.atan2(to.y - from.y, to.x - from.x)
      return { x: from.x + (to.x - from.x) * part, y: from.y + (to.y - from.y) * part, angle, segment }
    }
    distanceLeft -= span
  }
}

/** `offset` names the distance from the centre line itself. */
export function trackPose(track: RaceTrack, distance: number, lateral = 0, offset = lateral * track.width * LATERAL_WIDTH) {
  const { x, y, angle } = pointAlongTrack(track, distance)
  return { x: x - Math.sin(angle) * offset, y: y + Math.cos(angle) * offset, angle }
}

/** The corners of the track's line would break the road, so each of them is spread over so much of it, before and behind. */
export const BEND = 56

/** How far the track turns around a place, in radians: a bend to the right is positive. */
export function turnAhead(track: Line, distance: number, span = 26): number {
  const turn = pointAlongTrack(track, distance + span).angle - pointAlongTrack(track, distance - span).angle
  return turn > Math.PI ? turn - 2 * Math.PI : turn < -Math.PI ? turn + 2 * Math.PI : turn
}

/** Whether a move along the track passed this place of the loop. */
export function crossedMark(before: number, after: number, mark: number, length: number): boolean {
  const [from, to] = [onLoop(before, length), onLoop(after, length)]
  const isSameLap = Math.floor(before / length) === Math.floor(after / length)
  return isSameLap ? from < mark && mark <= to : from < mark || mark <= to
}
