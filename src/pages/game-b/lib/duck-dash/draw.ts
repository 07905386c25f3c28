/** The road runs to the hills: what comes grows on its way, and reaches the duck's line when it is due. */
import type { Stage } from '@/composables/useCanvasRound'
import { duckFromBehind } from '@/game-kit/canvas/ducks'
import { backdrop, paintGoldEgg, paintOnce, paintOval, type Context } from '@/game-kit/canvas/pictures'
import { BARRIER, FLOWERS, gradient, paintMeadow, paintSky, THUMB_LEFT, THUMB_RIGHT, TREES } from '@/game-kit/canvas/scenery'
import { DUCK_DASH_ROUND_SECONDS } from './levels'
import { dashPlace, type DashRun } from './rules'

const [HORIZON, DUCK_LINE] = [0.295, 0.83]
/** Size at the horizon of what is 1 at the duck's line. */
const FAR = 0.14
/** Seconds from there to the duck, at the usual pace. */
const IN_SIGHT = 1.75
/** Of the canvas's width, at the duck's line. */
const ROAD = 0.89

const strides = duckFromBehind(131)
const egg = paintOnce(
  48,
  66,
  (pen) => {
    paintOval(pen, 24, 60, 20, 5, 'rgba(74, 43, 22, .18)')
    pen.translate(1, 0)
    paintGoldEgg(pen, 56)
  },
  [24, 59],
)

/** Places on the road: `size` is 1 at the duck's line, and grows towards us. */
const view = (W: number, H: number) => {
  const [horizon, line] = [H * HORIZON, H * DUCK_LINE]
  const vanishing = (horizon - FAR * line) / (1 - FAR)
  const lane = (W * ROAD) / 3
  return {
    horizon,
    line,
    lane,
    /** Pictures are drawn for a phone 375 wide. */
    unit: lane / 111,
    y: (size: number) => vanishing + (line - vanishing) * size,
    x: (lanes: number, size: number) => W / 2 + lanes * lane * size,
    nearest: (H - vanishing) / (line - vanishing),
  }
}

const ground = backdrop((pen, W, H) => {
  const { horizon, x, nearest } = view(W, H)
  paintSky(pen, W, horizon)
  paintMeadow(pen, W, horizon, H)
  const road = (half: number, fill: string | CanvasGradient) => {
    pen.beginPath()
    pen.moveTo(x(-half, FAR), horizon)
    pen.lineTo(x(half, FAR), horizon)
    pen.lineTo(x(half, nearest), H)
    pen.lineTo(x(-half, nearest), H)
    pen.fillStyle = fill
    pen.fill()
  }
  road(1.63, '#D9BC83')
  road(1.53, gradient(pen, horizon, H, '#F2E2B8', '#F9ECC9'))
})

/** How far the road has come by then. The faster the run, the sooner things rush in. */
function way({ difficulty: { initial_speed, max_speed } }: DashRun, seconds: number): number {
  const [first, last] = [0.5 + initial_speed / 300, 0.5 + max_speed / 300]
  return seconds * (first + ((last - first) * seconds) / (2 * DUCK_DASH_ROUND_SECONDS))
}
const sizeAt = (ahead: number) => FAR ** (ahead / IN_SIGHT)

/** Between two stripes of the meadow, and two plants beside the road. */
const [STRIPE, PLANT] = [0.24, 0.2]
const PLANTS = [...TREES, ...FLOWERS]
/** How many lanes from the middle, and which of them. */
const BESIDE = [
  [-2.6, 0],
  [2.3, 2],
  [3.4, 1],
  [-2, 3],
  [-4.4, 1],
  [2.7, 0],
  [-3, 4],
  [4.8, 0],
  [2.1, 3],
  [-2.2, 2],
  [3.1, 4],
  [-3.7, 0],
] as const

function drawCountry(context: Context, W: number, H: number, now: number) {
  const { x, y, unit, nearest } = view(W, H)
  /** Lays a band across the road, from one way ahead to another. */
  const band = (left: number, right: number, from: number, to: number) => {
    const [near, far] = [sizeAt(from - now), Math.max(FAR, sizeAt(to - now))]
    if (near <= far) return
    context.moveTo(x(left, near), y(near))
    context.lineTo(x(right, near), y(near))
    context.lineTo(x(right, far), y(far))
    context.lineTo(x(left, far), y(far))
  }
  const bands = (colour: string, each: (from: number) => void) => {
    context.beginPath()
    for (let from = 2 * STRIPE * Math.floor(now / STRIPE / 2 - 1); from < now + IN_SIGHT; from += 2 * STRIPE) each(from)
    context.fillStyle = colour
    context.fill()
  }
  bands('rgba(255, 255, 255, .1)', (from) => {
    band(-20, -1.63, from, from + STRIPE)
    band(1.63, 20, from, from + STRIPE)
  })
  bands('#E3C88F', (from) => {
    for (const line of [-0.5, 0.5]) band(line - 0.025, line + 0.025, from, from + STRIPE)
  })
  // From the hills towards us, so that near trees hide far ones.
  for (let plant = Math.floor((now + IN_SIGHT) / PLANT); plant * PLANT > now - 0.6; plant--) {
    const size = sizeAt(plant * PLANT - now)
    const [lanes, kind] = BESIDE[Math.abs(plant) % BESIDE.length]!
    if (size < nearest + 0.5) PLANTS[kind]!(context, x(lanes, size), y(size), size * unit)
  }
}

/** The duck's feet, for what flashes up there. */
export function dashSpot(W: number, H: number, lane: number) {
  const { x, line, unit } = view(W, H)
  return { x: x(lane - 1, 1), y: line, unit }
}

export function drawDash({ ctx, W, H }: Stage, run: DashRun, ahead: number) {
  const { x, y, line, unit } = view(W, H)
  const seconds = run.elapsed_seconds + ahead
  const now = way(run, seconds)
  ground(ctx, W, H)
  drawCountry(ctx, W, H, now)
  if (seconds) {
    THUMB_LEFT(ctx, 51, H - 63)
    THUMB_RIGHT(ctx, W - 51, H - 63)
  }

  const coming = run.entities
    .filter(({ id, at }) => at > seconds - 0.6 && !run.met.includes(id))
    .map((entity) => ({ ...entity, size: sizeAt(way(run, entity.at) - now) }))
    .filter(({ size }) => size > FAR)
    .reverse()
  const draw = ({ type, lane, size }: (typeof coming)[number]) =>
    (type === 'gold' ? egg : BARRIER)(ctx, x(lane - 1, size), y(size), size * unit)
  coming.filter(({ size }) => size <= 1).forEach(draw)
  drawDuck(ctx, x(dashPlace(run, ahead) - 1, 1), line, unit, run, seconds)
  coming.filter(({ size }) => size > 1).forEach(draw)
}

function drawDuck(context: Context, x: number, y: number, unit: number, run: DashRun, seconds: number) {
  const [isBoosted, isSlow] = [run.boost_seconds > 0, run.recover_seconds > 0]
  if (isSlow || isBoosted) paintOval(context, x, y, 64 * unit, 15 * unit, isSlow ? 'rgba(242, 109, 91, .5)' : 'rgba(255, 198, 77, .6)')
  paintOval(context, x, y, 40 * unit, 8 * unit, 'rgba(74, 43, 22, .18)')
  // The wind of an egg's gain.
  if (isBoosted) {
    context.beginPath()
    for (const [dx, at] of [
      [-70, 0],
      [-46, 0.6],
      [52, 0.3],
      [76, 0.8],
    ] as const) {
      const from = y + 10 + 90 * ((seconds * 2.4 + at) % 1)
      context.moveTo(x + dx * unit, from)
      context.lineTo(x + dx * unit * 0.94, from - 34)
    }
    context.lineCap = 'round'
    context.lineWidth = 4
    context.strokeStyle = 'rgba(255, 255, 255, .7)'
    context.stroke()
  }
  const stride = seconds * (run.difficulty.initial_speed / 30 + seconds / 10)
  const hop = run.status === 'running' ? Math.abs(Math.sin(stride * Math.PI)) * 7 : 0
  const lean = (run.target_lane - run.place) * 0.16 + Math.sin(stride * Math.PI) * 0.04 + (isSlow ? Math.sin(seconds * 30) * 0.12 : 0)
  strides[Math.floor(stride) % 2]!(context, x, y - hop * unit, unit, lean)
}
