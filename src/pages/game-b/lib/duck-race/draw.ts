/** Paints a race: the road as it lies before the member's duck, who drives on it, and the whole track on a small map. */
import { backdrop, INK, paintOval, tracePath, type Context } from '@/utils/canvas-pictures'
import { colourOf, kartOf } from './karts'
import type { Race, Racer } from './race'
import { drawSurroundings, flowersIn, itemBox, lookOf, treeIn } from './scenery'
import { onLoop, trackPose, type Point } from './track'
import type { RaceTrack } from './tables'
import { FAR, lookAlong, NEAR, type RaceView } from './view'

const LATERAL_WIDTH = 0.45
/** Widths in units of the track. */
const [KART, BOX] = [23, 15]

export const nameOfRacer = ({ is_player, style }: Racer): string => (is_player ? 'player' : style.id)

/** `ahead` are the seconds since the last step. */
export function drawRace(context: Context, W: number, H: number, race: Race, ahead: number): void {
  const { track, player, vehicles, elapsed } = race
  const placeOf = ({ travelled, speed, finished }: Racer) => travelled + (finished || race.status === 'over' ? 0 : speed * ahead)
  const asideOf = ({ lateral, lateral_velocity }: Racer) => (lateral + lateral_velocity * ahead) * track.width * LATERAL_WIDTH
  const from = placeOf(player)
  const view = lookAlong(track, from, asideOf(player), W, H)
  drawSurroundings(context, view, track.id)
  drawRoad(context, view, track, from)

  /** What stands on the ground, with its distance from the duck. */
  const things: { ahead: number; draw: () => void }[] = []
  const put = (distance: number, offset: number, draw: (x: number, y: number, scale: number) => void) => {
    const far = onLoop(distance - from - NEAR, track.length) + NEAR
    if (far >= FAR) return
    const { x, y, scale } = view.at(far, offset)
    if (x > -W / 2 && x < W * 1.5) things.push({ ahead: far, draw: () => draw(x, y, scale) })
  }
  for (const { distance, offset, kind, colour, size } of sceneryOf(track))
    put(distance, offset, (x, y, scale) => (kind === 'tree' ? treeIn : flowersIn)(colour)(context, x, y, scale * size))
  for (const { distance, lateral } of track.boxes)
    put(distance, lateral * track.width * LATERAL_WIDTH, (x, y, scale) => {
      const size = (scale * BOX * (0.86 + 0.12 * Math.sin(4.2 * elapsed))) / 64
      paintOval(context, x, y, 26 * size, 5 * size, 'rgba(74, 43, 22, .18)')
      itemBox(context, x, y - 44 * size, size)
    })
  for (const racer of vehicles)
    put(placeOf(racer), asideOf(racer), (x, y, scale) => drawRacer(context, racer, race.clock + ahead, x, y, (scale * KART) / 120))
  things.sort((one, other) => other.ahead - one.ahead)
  for (const { draw } of things) draw()

  drawMap(context, race, W, view)
}

// ── the road ──

const DASH = 24

function drawRoad(context: Context, { at, W, H, horizon }: RaceView, track: RaceTrack, from: number): void {
  const { road, edge, dash } = lookOf(track.id)
  const stripe = (nearest: number, farthest: number, left: number, right: number) => {
    const corners = [at(nearest, left), at(nearest, right), at(farthest, right), at(farthest, left)]
    corners.forEach(({ x, y }, i) => (i ? context.lineTo(x, y) : context.moveTo(x, y)))
  }
  /** The marks of the ground that come towards us, every so many units. */
  const marks = (every: number, length: number, farthest: number, draw: (nearest: number, end: number) => void) => {
    for (let mark = Math.ceil((from + NEAR) / every) * every - every; mark < from + farthest; mark += every)
      draw(Math.max(NEAR, mark - from), Math.max(NEAR, mark + length - from))
  }

  context.beginPath()
  marks(48, 24, FAR, (nearest, end) => {
    const [lower, upper] = [at(nearest, 0).y, at(end, 0).y]
    context.rect(0, upper, W, lower - upper)
  })
  context.fillStyle = 'rgba(255, 255, 255, .1)'
  context.fill()

  const ribbon = (half: number) => {
    const sides: [Point[], Point[]] = [[], []]
    for (let ahead = NEAR; ahead < FAR; ahead += ahead < 160 ? 8 : 24) {
      sides[0].push(at(ahead, -half))
      sides[1].push(at(ahead, half))
    }
    context.beginPath()
    for (const { x, y } of [...sides[0], ...sides[1].reverse()]) context.lineTo(x, y)
  }
  ribbon(track.width * 0.54)
  context.fillStyle = edge
  context.fill()

  // White stones on the edge: one sees how fast they come.
  context.beginPath()
  for (const side of [-1, 1])
    marks(28, 14, 420, (nearest, end) => stripe(nearest, end, side * track.width * 0.5, side * track.width * 0.54))
  context.fillStyle = 'rgba(255, 255, 255, .85)'
  context.fill()

  ribbon(track.width * 0.5)
  const shade = context.createLinearGradient(0, horizon, 0, H)
  shade.addColorStop(0, road[0])
  shade.addColorStop(1, road[1])
  context.fillStyle = shade
  context.fill()

  context.beginPath()
  marks(2 * DASH, DASH, 520, (nearest, end) => stripe(nearest, end, -0.9, 0.9))
  context.fillStyle = dash
  context.fill()
  drawStart(context, stripe, track, from)
}

/** Two rows of chequers across the road. */
function drawStart(
  context: Context,
  stripe: (...corners: [number, number, number, number]) => void,
  { length, width }: RaceTrack,
  from: number,
) {
  const ahead = onLoop(-from - NEAR, length) + NEAR
  if (ahead > 500) return
  const [fields, deep] = [10, 7]
  const field = width / fields
  context.beginPath()
  stripe(ahead, ahead + 2 * deep, -width / 2, width / 2)
  context.fillStyle = '#F7FAFC'
  context.fill()
  context.beginPath()
  for (let i = 0; i < fields; i++) {
    const row = ahead + (i % 2) * deep
    stripe(row, row + deep, i * field - width / 2, (i + 1) * field - width / 2)
  }
  context.fillStyle = '#26364C'
  context.fill()
}

// ── beside it ──

interface Scenery {
  distance: number
  offset: number
  kind: 'tree' | 'flowers'
  colour: string
  /** Units for one px of its picture. */
  size: number
}
const planted = new Map<string, Scenery[]>()
/** The same on every lap. */
function sceneryOf(track: RaceTrack): Scenery[] {
  const known = planted.get(track.id)
  if (known) return known
  const { trees, flowers } = lookOf(track.id)
  const made = Array.from({ length: Math.floor(track.length / 21) }, (_, i): Scenery => {
    const [side, some] = [i % 2 ? 1 : -1, (i * 0.618) % 1]
    const kind = i % 5 < 3 ? 'tree' : 'flowers'
    const colour = (kind === 'tree' ? trees : flowers)[i % 3 ? 0 : 1]!
    const offset = side * track.width * (kind === 'tree' ? 0.86 + 1.1 * some : 0.64 + 0.4 * some)
    return { distance: i * 21 + 9 * some, offset, kind, colour, size: kind === 'tree' ? 0.26 + 0.12 * some : 0.24 }
  })
  planted.set(track.id, made)
  return made
}

// ── who drives ──

function drawRacer(context: Context, racer: Racer, time: number, x: number, y: number, scale: number): void {
  const { was_drifting, boost_timer, disrupt_timer, shield_timer, lateral_velocity } = racer
  if (was_drifting) drawSmoke(context, time, x, y, scale)
  if (boost_timer) {
    const flame = 26 + 8 * Math.sin(time * 40)
    for (const side of [-20, 20]) {
      context.fillStyle = '#FF9D33'
      tracePath(
        context,
        `M${x + (side - 7) * scale} ${y - 8 * scale}L${x + side * scale} ${y + flame * scale}L${x + (side + 7) * scale} ${y - 8 * scale}Z`,
      )
      context.fill()
    }
  }
  // It leans into the bend, and trembles a little on the sand.
  const lean = Math.max(-0.16, Math.min(0.16, lateral_velocity * (was_drifting ? 0.34 : 0.16)))
  const spin = disrupt_timer ? 0.12 * Math.sin(time * 22) : 0
  kartOf(nameOfRacer(racer))(context, x, y - Math.abs(Math.sin(time * 17 + racer.id.length)) * 1.6 * scale, scale, lean + spin)
  if (disrupt_timer) drawStars(context, time, x, y - 128 * scale, scale)
  if (!shield_timer) return
  context.beginPath()
  context.ellipse(x, y - 62 * scale, 78 * scale, 80 * scale, 0, 0, 2 * Math.PI)
  context.fillStyle = 'rgba(101, 214, 166, .2)'
  context.fill()
  context.lineWidth = Math.max(1.5, 5 * scale)
  context.strokeStyle = 'rgba(52, 178, 128, .85)'
  context.stroke()
}

const PUFFS = 7
function drawSmoke(context: Context, time: number, x: number, y: number, scale: number): void {
  for (let i = 0; i < PUFFS; i++) {
    const age = (time * 2.2 + i / PUFFS) % 1
    const side = i % 2 ? 1 : -1
    const size = (9 + 20 * age) * scale
    paintOval(
      context,
      x + side * (46 + 34 * age) * scale,
      y + (4 + 26 * age) * scale,
      size,
      size * 0.8,
      `rgba(255, 255, 255, ${0.8 * (1 - age)})`,
    )
  }
}

function drawStars(context: Context, time: number, x: number, y: number, scale: number): void {
  for (let i = 0; i < 3; i++) {
    const angle = time * 6 + (i * 2 * Math.PI) / 3
    paintOval(context, x + Math.cos(angle) * 34 * scale, y + Math.sin(angle) * 9 * scale, 6 * scale, 6 * scale, '#FFC933')
  }
}

// ── the map ──

const [MAP_WIDTH, MAP_HEIGHT, MAP_MARGIN] = [104, 72, 13]

function fitMap({ points }: RaceTrack) {
  const [xs, ys] = [points.map(({ x }) => x), points.map(({ y }) => y)]
  const [left, top] = [Math.min(...xs), Math.min(...ys)]
  const [width, height] = [Math.max(...xs) - left, Math.max(...ys) - top]
  const scale = Math.min((MAP_WIDTH - 2 * MAP_MARGIN) / width, (MAP_HEIGHT - 2 * MAP_MARGIN) / height)
  const [x, y] = [(MAP_WIDTH - width * scale) / 2 - left * scale, (MAP_HEIGHT - height * scale) / 2 - top * scale]
  return (point: Point): Point => ({ x: point.x * scale + x, y: point.y * scale + y })
}

const mapOf = (track: RaceTrack) =>
  backdrop((pen) => {
    const onMap = fitMap(track)
    const { edge } = lookOf(track.id)
    pen.beginPath()
    pen.roundRect?.(0, 0, MAP_WIDTH, MAP_HEIGHT, 16)
    pen.fillStyle = 'rgba(255, 255, 255, .72)'
    pen.fill()
    pen.lineJoin = pen.lineCap = 'round'
    for (const [width, colour] of [
      [9, edge],
      [6, '#FFFDF8'],
    ] as const) {
      pen.beginPath()
      for (const { x, y } of track.points.map(onMap)) pen.lineTo(x, y)
      pen.lineWidth = width
      pen.strokeStyle = colour
      pen.stroke()
    }
    const start = onMap(track.points[0]!)
    pen.fillStyle = '#26364C'
    pen.fillRect(start.x - 4, start.y - 1.2, 8, 2.4)
  })
const maps = new Map<string, ReturnType<typeof mapOf>>()

/** Below the bar and the notices, in the sky. */
function drawMap(context: Context, { track, vehicles }: Race, W: number, { horizon }: RaceView): void {
  if (!maps.has(track.id)) maps.set(track.id, mapOf(track))
  const unit = W / 375
  const onMap = fitMap(track)
  context.save()
  context.translate(16 * unit, Math.min(112 * unit, horizon - 20))
  context.scale(unit, unit)
  maps.get(track.id)!(context, MAP_WIDTH, MAP_HEIGHT)
  for (const racer of [...vehicles].reverse()) {
    const { x, y } = onMap(trackPose(track, racer.travelled, racer.lateral))
    paintOval(context, x, y, racer.is_player ? 6 : 4.5, racer.is_player ? 6 : 4.5, INK)
    paintOval(context, x, y, racer.is_player ? 4.4 : 3.2, racer.is_player ? 4.4 : 3.2, colourOf(nameOfRacer(racer)))
  }
  context.restore()
}
