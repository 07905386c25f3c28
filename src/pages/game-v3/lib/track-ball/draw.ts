/** The meadow with the arch of the track, and the duck that shoots from its middle. */
import type { Stage } from '@/composables/useCanvasRound'
import { clamp } from '@/utils/clamp'
import { roundRectPath } from '@/composables/useGameCanvas'
import type { Point } from '@/composables/usePointer'
import { duckFromBehind } from '@/game-kit/canvas/ducks'
import { backdrop, INK, paintOnce, paintOval, paintPath, type Context, type Stamp } from '@/game-kit/canvas/pictures'
import { FLOWERS, paintMeadow, paintSky } from '@/game-kit/canvas/scenery'
import { LAUNCHER, MARBLES, pointAt, trackOf, type MarbleColour, type TrackId, type TrackPoint } from './levels'
import type { TrackRun } from './useTrackBall'

interface Size {
  W: number
  H: number
}

/** The band in which the track lies; above the panel before a round. */
export function bandOf({ W, H }: Size, isBefore = false) {
  // With H = 800 in a round, top is 136 and bottom 152, which leaves a band 512 high.
  const top = isBefore ? 22 : Math.max(128, 0.17 * H)
  const bottom = isBefore ? uni.upx2px(720) : Math.max(112, 0.19 * H)
  // Kept at 1 or more because `at` divides by it, and on a low canvas the two margins may be
  // larger than H.
  const height = Math.max(1, H - top - bottom)
  const radius = clamp(0.024 * Math.min(W, isBefore ? 1.3 * height : H), 5, 12)
  return {
    radius,
    height,
    spot: ({ x, y }: Point): Point => ({ x: x * W, y: top + y * height }),
    // The way back from `spot`, for places inside the band. Outside it the answer is held to the
    // nearest edge, so a place above the band gives y = 0.
    at: ({ x, y }: Point): Point => ({ x: clamp(x / W, 0, 1), y: clamp((y - top) / height, 0, 1) }),
  }
}
type Band = ReturnType<typeof bandOf>

// ── what stays ──
function strokeTrack(pen: Context, points: Point[], colour: string, width: number) {
  pen.beginPath()
  // The first point has index 0, which is falsy, so it moves the pen and the others draw lines.
  points.forEach(({ x, y }, i) => (i ? pen.lineTo(x, y) : pen.moveTo(x, y)))
  pen.lineWidth = width
  pen.strokeStyle = colour
  pen.stroke()
}

const ring = (pen: Context, { x, y }: Point, radius: number, colour: string, width: number) => {
  pen.beginPath()
  pen.arc(x, y, radius, 0, 2 * Math.PI)
  pen.lineWidth = width
  pen.strokeStyle = colour
  pen.stroke()
}

const ground = backdrop((pen, W, H, theme) => {
  // `drawTrack` joins the id and the flag with a space. The flag therefore arrives as text and
  // must be compared with 'true': the text 'false' would count as true.
  const [id, isBefore] = theme.split(' ') as [TrackId, string]
  const band = bandOf({ W, H }, isBefore === 'true')
  const { radius: r, spot } = band
  const horizon = spot({ x: 0, y: 0.02 }).y
  paintSky(pen, W, horizon)
  paintMeadow(pen, W, horizon, H)
  paintOval(pen, W / 2, spot(LAUNCHER).y + 3 * r, W * 0.3, 4 * r, 'rgba(255, 255, 255, .16)')
  FLOWERS.forEach((flowers, i) => {
    // Places are picked by index, so there must be one for each entry of FLOWERS. One too many
    // would read undefined and end up at NaN.
    const { x, y } = spot({ x: [0.28, 0.7, 0.62][i]!, y: [0.62, 0.7, 0.4][i]! })
    flowers(pen, x, y, 0.9)
  })
  const points = trackOf(id).map(spot)
  pen.lineCap = pen.lineJoin = 'round'
  // Wide strokes come first and narrower ones cover them. The shadow lies 0.4 r lower; the bed of
  // 2.3 r on the border of 2.84 r leaves an edge of 0.27 r on either side.
  strokeTrack(
    pen,
    points.map(({ x, y }) => ({ x, y: y + 0.4 * r })),
    'rgba(43, 90, 60, .22)',
    3 * r,
  )
  strokeTrack(pen, points, '#D9BC82', 2.84 * r)
  strokeTrack(pen, points, '#F7EACB', 2.3 * r)
  pen.setLineDash([6, 8])
  strokeTrack(pen, points, 'rgba(201, 164, 94, .55)', Math.max(1.2, 0.22 * r))
  // The dashes stay set on the context, so they are cleared before the rings are drawn.
  pen.setLineDash([])
  // The track is sampled from progress 0 to 1: the first point is where marbles come in, the last
  // where one that arrives loses the round.
  const [entry, exit] = [points[0]!, points.at(-1)!]
  paintOval(pen, entry.x, entry.y, 0.9 * r, 0.9 * r, '#F5A623')
  ring(pen, entry, 1.55 * r, '#F5A623', 2.4)
  paintOval(pen, exit.x, exit.y, 1.75 * r, 1.75 * r, '#7A2323')
  ring(pen, exit, 1.75 * r, '#E5484D', 3.4)
  ring(pen, exit, 1.18 * r, '#FF8F84', 2.4)
})

// ── marbles ──
/** 20 high in a sheet of 28. */
const SHEET = 28
/**
 * Drawn around 0 0, after the pen has moved to the middle of the sheet. A new `mark` in MARBLES
 * needs an entry here; the key is typed as any string, so the compiler will not ask for it.
 */
const MARKS: Record<string, (pen: Context) => void> = {
  ring: (pen) => ring(pen, { x: 0, y: 0 }, 3.4, '#FFFFFF', 2.2),
  leaf: (pen) => paintPath(pen, 'M-4 4C-4 -3 0 -5 5 -5C5 1 2 5 -4 4Z', { fill: '#FFFFFF' }),
  wave: (pen) => paintPath(pen, 'M-5 1C-3 -4 -1 -4 0 0C1 4 3 4 5 -1', { line: '#FFFFFF', width: 2.3 }),
  star: (pen) => paintPath(pen, 'M0 -6L1.7 -1.7L6 0L1.7 1.7L0 6L-1.7 1.7L-6 0L-1.7 -1.7Z', { fill: '#FFFFFF' }),
  diamond: (pen) => paintPath(pen, 'M0 -5L4.2 0L0 5L-4.2 0Z', { fill: '#FFFFFF' }),
}
/**
 * Each marble has a radius of 10 in its sheet, which is why callers pass the radius they want
 * divided by 10: 9 gives a scale of 0.9.
 */
const STAMPS = Object.fromEntries(
  MARBLES.map(({ key, color, shade, mark }) => [
    key,
    paintOnce(SHEET, SHEET, (pen) => {
      pen.translate(SHEET / 2, SHEET / 2)
      paintOval(pen, 0, 0, 10, 10, shade)
      // Smaller and shifted up and to the left, so the shade stays visible as a rim at the lower
      // right.
      paintOval(pen, -0.9, -1.1, 8.4, 8.3, color)
      MARKS[mark]!(pen)
      paintPath(pen, 'M-6.4 -3.6C-5.4 -5.8 -3.6 -7 -1.8 -7.3', { line: 'rgba(255, 255, 255, .85)', width: 1.8 })
      ring(pen, { x: 0, y: 0 }, 9.6, INK, 1.5)
    }),
  ]),
) as Record<MarbleColour, Stamp>

const glow = (pen: Context, { x, y }: Point, radius: number, colour: string) => paintOval(pen, x, y, radius, radius, colour)

/**
 * `ahead` is in seconds, as it is multiplied by speeds. A place in `shown` goes before the
 * marble's own progress, and the round itself is left as it is.
 */
function drawChain(pen: Context, { round, shown }: TrackRun, { radius, spot }: Band, ahead: number) {
  // Once the round is over the chain no longer moves, so nothing is added.
  const further = round.status === 'playing' ? ahead * round.level.marbleSpeed : 0
  for (const { id, colour, progress } of round.marbles) {
    const at = (shown.get(id) ?? progress) + further
    // `pointAt` holds progress between 0 and 1, so marbles still waiting would pile up on the
    // entry. A new easy round has its front at 0.28 and 18 marbles 0.02 apart: the last three,
    // from -0.02 on, are left out.
    if (at < -0.01 || at > 1.02) continue
    const place = spot(pointAt(round.track, at))
    if (at > 0.84) glow(pen, place, 1.6 * radius, 'rgba(229, 72, 77, .32)')
    STAMPS[colour](pen, place.x, place.y, radius / 10)
  }
}

// ── the launcher ──
const [DUCK] = duckFromBehind(76)
/**
 * The tube begins at 0 0, which `translate` puts at 2 17 of the sheet. The last argument names the
 * same place, so change both together.
 */
const BARREL = paintOnce(
  70,
  34,
  (pen) => {
    pen.translate(2, 17)
    const tube = 'M0 -11H52C58 -11 58 11 52 11H0Z'
    paintPath(pen, tube, { fill: '#E58A5C' })
    paintPath(pen, 'M0 3H56C55 9 54 11 52 11H0Z', { fill: '#C86B3F' })
    paintPath(pen, 'M14 -11V11M42 -11V11', { line: '#FFD9A0', width: 4 })
    paintPath(pen, tube, { line: INK, width: 3 })
  },
  [2, 17],
)

function drawLauncher(pen: Context, { round, aim }: TrackRun, band: Band, size: Size, canAim: boolean) {
  const { radius: r, spot } = band
  const from = spot(LAUNCHER)
  const to = spot(aim)
  // At least one pixel upwards, as `fireMarble` sends every shot upwards too. Aiming 100 to the
  // right and 50 below gives atan2(-1, 100), almost level.
  const angle = Math.atan2(Math.min(to.y - from.y, -1), to.x - from.x)
  if (canAim) {
    pen.beginPath()
    pen.setLineDash([7, 8])
    pen.moveTo(from.x, from.y)
    pen.lineTo(to.x, to.y)
    pen.lineWidth = 3.4
    pen.strokeStyle = 'rgba(255, 255, 255, .9)'
    pen.stroke()
    pen.setLineDash([])
    ring(pen, to, 0.9 * r, '#FFFFFF', 2.6)
  }
  // The tube reaches about 56 in its sheet, hence the division below. A W of 390 makes the length
  // 46.8, before `scale` is applied.
  const length = Math.max(34, 0.12 * size.W)
  const scale = r / 9
  // Later pieces cover earlier ones: the box hides the near end of the barrel, and the loaded
  // marble lies on top.
  DUCK(pen, from.x, from.y + 77 * scale, scale)
  BARREL(pen, from.x, from.y, (length / 56) * scale, angle)
  roundRectPath(pen, from.x - 1.65 * r, from.y - 1.25 * r, 3.3 * r, 2.5 * r, 0.9 * r)
  pen.fillStyle = '#8A5A34'
  pen.fill()
  pen.lineWidth = 2.6
  pen.strokeStyle = INK
  pen.stroke()
  if (round.loaded) {
    glow(pen, from, 1.15 * r, 'rgba(255, 246, 221, .55)')
    STAMPS[round.loaded](pen, from.x, from.y, (0.9 * r) / 10)
  }
}

function drawHint(pen: Context, place: TrackPoint, { radius: r, spot }: Band) {
  const { x, y } = spot(place)
  // The white ring is 5 wide and the orange one over it 3, so 1 of white shows on both sides.
  ring(pen, { x, y }, 1.85 * r, '#FFFFFF', 5)
  ring(pen, { x, y }, 1.85 * r, '#F0931A', 3)
  for (const side of [-1, 1]) paintPath(pen, `M${x + side * 2.1 * r} ${y}L${x + side * 2.8 * r} ${y}`, { line: '#F0931A', width: 3 })
}

/**
 * Paints from back to front, all with one band, so that track, chain, launcher, shot and hint
 * share the same scale.
 */
export function drawTrack({ ctx: pen, W, H }: Stage, run: TrackRun, ahead: number, isBefore: boolean, canAim: boolean) {
  const band = bandOf({ W, H }, isBefore)
  const { round, hint } = run
  ground(pen, W, H, `${round.level.id} ${isBefore}`)
  drawChain(pen, run, band, ahead)
  drawLauncher(pen, run, band, { W, H }, canAim)
  if (round.shot) {
    const { x, y, vx, vy, colour } = round.shot
    // The shot's speed is per second in band units, so `ahead` carries it on from its last step.
    // Only this copy moves; `stepTrack` alone changes the shot.
    const at = band.spot({ x: x + vx * ahead, y: y + vy * ahead })
    glow(pen, at, 1.4 * band.radius, 'rgba(255, 246, 221, .5)')
    STAMPS[colour](pen, at.x, at.y, (0.92 * band.radius) / 10)
  }
  if (hint) drawHint(pen, hint.at, band)
}
