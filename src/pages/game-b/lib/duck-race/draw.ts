/** Paints a race: the road as it lies before the member's duck, who drives on it, and the whole track on a small map. */
import { paintOval, type Context } from '@/game-kit/canvas/pictures'
import { THUMB_LEFT, THUMB_RIGHT } from '@/game-kit/canvas/scenery'
import { drawRacer } from './karts'
import { drawMap } from './map'
import type { Race, Racer } from './race'
import { drawRoad, plantsOf } from './road'
import { drawSurroundings, itemBox } from './scenery'
import { LATERAL_WIDTH, onLoop } from './track'
import { FAR, lookAlong, NEAR } from './view'

/** Widths in units of the track. */
const [KART, BOX] = [23, 15]
/** Of a duck so far behind the edge of the canvas, the head is still seen. */
const HEADS = 14
/** The marks for the thumbs stand over the keys. */
const THUMBS = 190

/** `ahead` are the seconds since the last step. Before a race a card covers the lower part of the canvas. */
export function drawRace(context: Context, W: number, H: number, race: Race, ahead: number, isBefore: boolean): void {
  const { track, player, vehicles, elapsed } = race
  const placeOf = ({ travelled, speed, finished }: Racer) => travelled + (finished || race.status === 'over' ? 0 : speed * ahead)
  const asideOf = ({ lateral, lateral_velocity }: Racer) => (lateral + lateral_velocity * ahead) * track.width * LATERAL_WIDTH
  const from = placeOf(player)
  const view = lookAlong(track, from, asideOf(player), W, H, isBefore)
  drawSurroundings(context, view, track.id)
  drawRoad(context, view, track, from)

  /** What stands on the ground, with its distance from the duck. */
  const things: { ahead: number; draw: () => void }[] = []
  const put = (distance: number, offset: number, draw: (x: number, y: number, scale: number) => void) => {
    const far = onLoop(distance - from - NEAR, track.length) + NEAR
    if (far >= FAR || far < view.nearest - HEADS) return
    const { x, y, scale } = view.at(far, offset)
    if (x > -W / 2 && x < W * 1.5) things.push({ ahead: far, draw: () => draw(x, y, scale) })
  }
  for (const { distance, offset, stamp, size } of plantsOf(track))
    put(distance, offset, (x, y, scale) => stamp(context, x, y, scale * size))
  for (const { distance, lateral } of track.boxes)
    put(distance, lateral * track.width * LATERAL_WIDTH, (x, y, scale) => {
      const size = (scale * BOX * (0.86 + 0.12 * Math.sin(4.2 * elapsed))) / 64
      paintOval(context, x, y, 26 * size, 5 * size, 'rgba(74, 43, 22, .18)')
      itemBox(context, x, y - 44 * size, size)
    })
  for (const racer of vehicles)
    put(placeOf(racer), asideOf(racer), (x, y, scale) => {
      // Who follows is nearer to the eye, and must not hide the member's own duck.
      context.globalAlpha = !isBefore && placeOf(racer) < from - 5 ? 0.45 : 1
      drawRacer(context, racer, race.clock + ahead, x, y, (scale * KART) / 120)
      context.globalAlpha = 1
    })
  things.sort((one, other) => other.ahead - one.ahead)
  for (const { draw } of things) draw()

  if (isBefore) return
  THUMB_LEFT(context, 40, H - THUMBS)
  THUMB_RIGHT(context, W - 40, H - THUMBS)
  drawMap(context, race, W)
}
