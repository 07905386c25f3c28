/** The whole track, small, with everybody on it. */
import { roundRectPath } from '@/composables/useGameCanvas'
import { backdrop, INK, paintOval, type Context } from '@/game-kit/canvas/pictures'
import { colourOf } from './karts'
import { driverOf, type Race } from './race'
import { lookOf } from './scenery'
import type { RaceTrack } from './tables'
import { trackPose, type Point } from './track'

const [MAP_WIDTH, MAP_HEIGHT, MAP_MARGIN] = [104, 72, 13]

/**
 * Gives a function from track to map. The smaller scale wins, so the shape is kept, and the rest
 * is shared out on both sides: a track 780 wide and 230 high gets 0.1, not 0.2, and 24.5 of free
 * space above and below.
 */
function fitMap({ points }: RaceTrack) {
  const [xs, ys] = [points.map(({ x }) => x), points.map(({ y }) => y)]
  const [left, top] = [Math.min(...xs), Math.min(...ys)]
  const [width, height] = [Math.max(...xs) - left, Math.max(...ys) - top]
  const scale = Math.min((MAP_WIDTH - 2 * MAP_MARGIN) / width, (MAP_HEIGHT - 2 * MAP_MARGIN) / height)
  const [x, y] = [(MAP_WIDTH - width * scale) / 2 - left * scale, (MAP_HEIGHT - height * scale) / 2 - top * scale]
  return (point: Point): Point => ({ x: point.x * scale + x, y: point.y * scale + y })
}

/**
 * What stays the same during a race: the card, the road, the boxes and the start line.
 */
const mapOf = (track: RaceTrack) =>
  backdrop((pen) => {
    const onMap = fitMap(track)
    const { edge } = lookOf(track.id)
    roundRectPath(pen, 0, 0, MAP_WIDTH, MAP_HEIGHT, 16)
    pen.fillStyle = 'rgba(255, 255, 255, .8)'
    pen.fill()
    pen.lineJoin = pen.lineCap = 'round'
    // The wide line first, so that 2 of the edge's colour show on each side of the road.
    for (const [width, colour] of [
      [8, edge],
      [4, '#FFFDF8'],
    ] as const) {
      pen.beginPath()
      for (const { x, y } of track.points.map(onMap)) pen.lineTo(x, y)
      pen.lineWidth = width
      pen.strokeStyle = colour
      pen.stroke()
    }
    for (const { distance, lateral } of track.boxes) {
      const { x, y } = onMap(trackPose(track, distance, lateral))
      paintOval(pen, x, y, 2.9, 2.9, INK)
      paintOval(pen, x, y, 2, 2, '#FFBC38')
    }
    const start = onMap(track.points[0]!)
    pen.fillStyle = '#26364C'
    pen.fillRect(start.x - 4, start.y - 1.2, 8, 2.4)
  })
/**
 * Kept by the track's id, as the picture depends on nothing else.
 */
const maps = new Map<string, ReturnType<typeof mapOf>>()

/** Below the bar and the notices, in the sky. */
export function drawMap(context: Context, { track, vehicles }: Race, W: number): void {
  if (!maps.has(track.id)) maps.set(track.id, mapOf(track))
  // All sizes here are meant for a canvas 375 wide and grow with it.
  const unit = W / 375
  const onMap = fitMap(track)
  context.save()
  context.translate(16 * unit, 112 * unit)
  context.scale(unit, unit)
  maps.get(track.id)!(context, MAP_WIDTH, MAP_HEIGHT)
  // Backwards, so that the member's duck, first in the list, lies on top where dots meet.
  for (const racer of [...vehicles].reverse()) {
    const { x, y } = onMap(trackPose(track, racer.travelled, racer.lateral))
    // The larger dot below leaves a dark rim around the coloured one.
    paintOval(context, x, y, racer.is_player ? 6 : 4.5, racer.is_player ? 6 : 4.5, INK)
    paintOval(context, x, y, racer.is_player ? 4.4 : 3.2, racer.is_player ? 4.4 : 3.2, colourOf(driverOf(racer)))
  }
  context.restore()
}
