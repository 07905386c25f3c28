/** What happens on the water: the aim, the float and the fight, with their gauges. */
import type { Stage } from '@/composables/useCanvasRound'
import { clamp, roundRectPath } from '@/composables/useGameCanvas'
import { INK, paintOval, paintPath, type Context } from '@/game-kit/canvas/pictures'
import { fishStamp } from './fish-pictures'
import type { PondRun } from './play'
import { getFishById, waterOf } from './tables'
import { drawAngler, drawGround, drawWater, pondView, type Size } from './water'

const [GOOD, BELOW, ABOVE, RIPE] = ['#5CC08A', '#60A5FA', '#F87171', '#FDE68A']

/** A fresh fish pulls far out; the more it tires, the nearer it comes. */
export function fishPlace({ W, H }: Size, { stamina, stamina_max }: { stamina: number; stamina_max: number }) {
  const { horizon } = pondView({ W, H })
  // Runs from 0, fresh, to 1, spent; `stamina_max` has to be above 0. With W 400 and H 800, half
  // the stamina gives x 268 and a length of 112.
  const tired = 1 - stamina / stamina_max
  return {
    x: (0.82 - 0.3 * tired) * W,
    y: horizon + (H - horizon) * (0.3 + 0.3 * tired),
    /** Its pictures are 100 long. */
    scale: (Math.min(W, H) * (0.22 + 0.12 * tired)) / 100,
  }
}

/**
 * `sag` lowers the control point of the curve, so the middle of the line hangs by half of it; 0
 * gives a straight line.
 */
function drawLine(
  pen: Context,
  from: { x: number; y: number },
  to: { x: number; y: number },
  sag: number,
  colour: string,
  dashes: number[] = [],
) {
  pen.beginPath()
  pen.moveTo(from.x, from.y)
  pen.quadraticCurveTo((from.x + to.x) / 2, (from.y + to.y) / 2 + sag, to.x, to.y)
  pen.setLineDash(dashes)
  pen.lineWidth = 2.2
  pen.strokeStyle = colour
  pen.stroke()
  // The dashes would otherwise stay on the context and break up later strokes.
  pen.setLineDash([])
}

/** A gauge from 0 at its foot to 100, with coloured stretches and a mark. */
function drawGauge(
  pen: Context,
  [x, y, width, height]: number[],
  stretches: [from: number, to: number, colour: string][],
  value: number,
  colour: string,
) {
  // Canvas y grows downwards, hence the inversion: with y 100 and height 200, a share of 62 lies
  // at 176. Clamping keeps stretches and marks beyond 0 or 100 on the gauge.
  const at = (share: number) => y! + height! * (1 - clamp(share, 0, 100) / 100)
  const box = (grow: number, fill: string) => {
    roundRectPath(pen, x! - grow, y! - grow, width! + 2 * grow, height! + 2 * grow, width! / 2 + grow)
    pen.fillStyle = fill
    pen.fill()
  }
  box(5, '#FFFFFF')
  // This has to be the last shape before `clip`, which takes the current path: the stretches then
  // keep to the rounded body.
  box(0, '#E4EAEC')
  pen.save()
  pen.clip()
  // Later stretches cover earlier ones, so a wide one has to come before the narrow one inside it.
  for (const [from, to, fill] of stretches) {
    pen.fillStyle = fill
    pen.fillRect(x!, at(to), width!, at(from) - at(to))
  }
  // Ends the clipping, since the mark juts out by 8 on either side.
  pen.restore()
  roundRectPath(pen, x! - 8, at(value) - 6, width! + 16, 12, 6)
  pen.fillStyle = colour
  pen.fill()
  pen.lineWidth = 3
  pen.strokeStyle = INK
  pen.stroke()
}

function drawRing(pen: Context, { x, y }: { x: number; y: number }, radius: number) {
  // The wide dark stroke comes first and shows as a rim around the narrow bright one.
  for (const [width, colour] of [
    [6, 'rgba(74, 43, 22, .35)'],
    [3.4, RIPE],
  ] as const) {
    pen.beginPath()
    pen.ellipse(x, y, radius, radius * 0.62, 0, 0, 2 * Math.PI)
    pen.lineWidth = width
    pen.strokeStyle = colour
    pen.stroke()
  }
}

function drawAim(pen: Context, size: Size, { phase, spot: ratio, power, round, scene }: PondRun) {
  const { W, H } = size
  const { tip, unit, spot } = pondView(size)
  const place = spot(ratio)
  drawLine(pen, tip, place, 0, 'rgba(255, 255, 255, .85)', [7, 7])
  const swell = phase === 'aim' ? 1 + 0.08 * Math.sin(scene * 5) : 1
  for (const radius of [0.42 * swell, 0.18]) drawRing(pen, place, radius * unit)
  if (phase !== 'power') return
  const { center, tolerance, edge } = waterOf(round.water).castZone
  // Centred on 0.9 W: with W 400 it spans 345 to 375. The mark is RIPE only within the tolerance;
  // ABOVE serves here for a throw that is too weak as well as for one too strong.
  drawGauge(
    pen,
    [0.9 * W - 0.0375 * W, 0.4 * H, 0.075 * W, 0.42 * H],
    [
      [center - edge, center + edge, '#CBEBD5'],
      [center - tolerance, center + tolerance, GOOD],
    ],
    power,
    Math.abs(power - center) <= tolerance ? RIPE : ABOVE,
  )
}

/** The float flies to its place, and the fish flees from there. */
const FLIGHT_SECONDS = 0.35

function drawFloat(pen: Context, size: Size, { spot: ratio, scene, since }: PondRun) {
  const { tip, unit, spot } = pondView(size)
  const goal = spot(ratio)
  const flown = Math.min(1, since / FLIGHT_SECONDS)
  // In flight, half a sine wave lifts the float by up to one `unit`, at midway; afterwards it
  // rocks by a tenth of that.
  const bob = flown < 1 ? -Math.sin(flown * Math.PI) * unit : Math.sin(3.4 * scene) * 0.1 * unit
  const place = { x: tip.x + (goal.x - tip.x) * flown, y: tip.y + (goal.y - tip.y) * flown + bob }
  if (flown === 1) {
    // Each ripple lasts 1.4 s: halfway through, its radius is 0.4 units and its opacity 0.4.
    const grown = (since % 1.4) / 1.4
    pen.beginPath()
    pen.ellipse(goal.x, goal.y + 4, (0.15 + 0.5 * grown) * unit, (0.15 + 0.5 * grown) * unit * 0.4, 0, 0, 2 * Math.PI)
    pen.lineWidth = 2.4
    pen.strokeStyle = `rgba(255, 255, 255, ${0.8 * (1 - grown)})`
    pen.stroke()
  }
  drawLine(pen, tip, { x: place.x, y: place.y - 12 }, 14 * flown, '#FFFFFF', [5, 5])
  paintPath(pen, `M${place.x} ${place.y - 14}V${place.y}`, { line: INK, width: 7 })
  paintPath(pen, `M${place.x} ${place.y - 14}V${place.y}`, { line: '#FFFFFF', width: 3 })
  paintOval(pen, place.x, place.y + 2, 9, 9, INK)
  paintOval(pen, place.x, place.y + 2, 6.6, 6.6, '#E8463A')
}

function drawFight(pen: Context, size: Size, { fight, scene, since, spot: ratio }: PondRun) {
  const fish = getFishById(fight?.fish_id)
  if (!fight || !fish) return
  const { W, H } = size
  const { tip, spot } = pondView(size)
  const { tension, window, stamina, stamina_max } = fight
  const [bite, place] = [spot(ratio), fishPlace(size, fight)]
  const fled = Math.min(1, since / FLIGHT_SECONDS)
  // `since` starts anew with the phase, so the fish runs from where it bit to its own place in
  // 0.35 s; from then on it follows `fishPlace` as its stamina falls.
  const { x, y } = { x: bite.x + (place.x - bite.x) * fled, y: bite.y + (place.y - bite.y) * fled }
  const scale = place.scale * (0.4 + 0.6 * fled)
  const pull = tension / 100
  for (let splash = 0; splash < 3; splash++) {
    // The ripples run a third of a cycle apart, so while one fades out the others are under way.
    const grown = (scene * 1.3 + splash / 3) % 1
    pen.beginPath()
    pen.ellipse(x, y + 18 * scale, (40 + 50 * grown * (0.5 + pull)) * scale, (12 + 16 * grown * (0.5 + pull)) * scale, 0, 0, 2 * Math.PI)
    pen.lineWidth = 3
    pen.strokeStyle = `rgba(255, 255, 255, ${0.75 * (1 - grown)})`
    pen.stroke()
  }
  const wriggle = Math.sin(scene * (8 + 8 * pull)) * (0.06 + 0.08 * pull)
  fishStamp(fish)(pen, x, y, scale, wriggle)
  // The mouth lies 48 left of the middle, so a turn by the small angle `wriggle` shifts it up or
  // down by about 48 times that; without this the line would come off the fish.
  const mouth = { x: x - 48 * scale, y: y + 3 * scale - 48 * scale * wriggle }
  // The sag shrinks from 0.1 H on a slack line to nothing at a tension of 100.
  drawLine(pen, tip, mouth, (1 - pull) * 0.1 * H, tension > window.max ? '#FCA5A5' : '#FFFFFF')

  const [left, width] = [0.07 * W, 0.062 * W]
  drawGauge(
    pen,
    [left, 0.34 * H, width, 0.4 * H],
    [
      [window.min, window.max, GOOD],
      [94, 100, '#E5484D'],
    ],
    tension,
    tension > window.max ? ABOVE : tension < window.min ? BELOW : RIPE,
  )
  const bar = (length: number, fill: string, grow = 0) => {
    roundRectPath(pen, left - grow, 0.34 * H - 32 - grow, length + 2 * grow, 10 + 2 * grow, 5 + grow)
    pen.fillStyle = fill
    pen.fill()
  }
  bar(0.2 * W, '#FFFFFF', 4)
  bar(0.2 * W, '#E4EAEC')
  // Ten is the least width that holds two rounded ends of radius 5; at zero stamina the bar is
  // left out.
  if (stamina) bar(Math.max(10, (0.2 * W * stamina) / stamina_max), '#38BDF8')
  fishStamp(fish)(pen, left + 0.2 * W + 4, 0.34 * H - 27, 0.3)
}

/** Of the panel before a round. */
const PANEL_RPX = 560

export function drawFishingScene({ ctx, W, H }: Stage, run: PondRun, isBefore: boolean) {
  const { phase, fight } = run
  // Before a round the scene is laid out in the height above the panel, and the shore colour fills
  // the rest.
  const size = { W, H: isBefore ? H - uni.upx2px(PANEL_RPX) : H }
  ctx.fillStyle = waterOf(run.round.water).scene.shore
  ctx.fillRect(0, size.H - 1, W, H - size.H + 1)
  drawGround(ctx, W, size.H, run.round.water)
  drawWater(ctx, size, run)
  if ((phase === 'aim' && !isBefore) || phase === 'power') drawAim(ctx, size, run)
  drawAngler(ctx, size, phase === 'fight' ? (fight?.tension ?? 0) / 100 : 0)
  if (phase === 'wait') drawFloat(ctx, size, run)
  if (phase === 'fight') drawFight(ctx, size, run)
  if (phase === 'over' && run.round.catches.length) drawRing(ctx, pondView(size).spot(run.spot), 0.154 * Math.min(W, size.H))
}
