/** The ducks in their karts, seen from behind. Their colours tell them apart, on the road and on the map. */
import { duckFromBehind } from '@/game-kit/canvas/ducks'
import { INK, paintOnce, paintOval, paintPath, tracePath, type Context, type Stamp } from '@/game-kit/canvas/pictures'
import { driverOf, type Racer } from './race'

/**
 * The keys are the names that driverOf gives. An unknown one gets the colours of steady.
 */
const COLOURS: Record<string, [kart: string, shade: string, scarf: string]> = {
  player: ['#F8D36B', '#DDAE35', '#128270'],
  steady: ['#75E0F0', '#41B4C8', '#2563A8'],
  aggressive: ['#FF8A75', '#DB5F4A', '#A8322A'],
  opportunist: ['#A8E6A1', '#70BD6A', '#4D8A2E'],
}
const coloursOf = (name: string) => COLOURS[name] ?? COLOURS.steady!
export const colourOf = (name: string): string => coloursOf(name)[0]

/** 120 wide, standing on its place. */
function paintKart([body, shade, scarf]: [string, string, string]): Stamp {
  const [duck] = duckFromBehind(112, scarf, { wings: false })
  return paintOnce(
    148,
    150,
    (pen) => {
      // The same point as the anchor at the end of the call, so the kart stands on the place where
      // it is stamped. Change both together.
      pen.translate(74, 140)
      paintOval(pen, 0, 0, 66, 9, 'rgba(74, 43, 22, .2)')
      duck(pen, 0, -14)
      // One wheel is described, from 36 to 60 on the right, and mirrored for the left, which makes
      // the kart 120 wide. Later parts cover earlier ones: the body hides the inner edges of the
      // wheels and the lower part of the duck.
      const side = (flip: number) => {
        pen.save()
        pen.scale(flip, 1)
        paintPath(pen, 'M36 -34Q36 -40 42 -40H54Q60 -40 60 -34V-6Q60 0 54 0H42Q36 0 36 -6Z', { fill: '#3B3A44', line: INK, width: 3.4 })
        paintPath(pen, 'M44 -30H53M44 -20H53M44 -10H53', { line: '#6B6975', width: 2.6 })
        pen.restore()
      }
      side(1)
      side(-1)
      paintPath(pen, 'M-40 -46Q-38 -54 -30 -54H30Q38 -54 40 -46L44 -18Q44 -10 36 -10H-36Q-44 -10 -44 -18Z', { fill: body })
      paintPath(pen, 'M-43 -24H43L44 -18Q44 -10 36 -10H-36Q-44 -10 -44 -18Z', { fill: shade })
      // The outline comes again after the shade, which would otherwise cover its lower half.
      paintPath(pen, 'M-40 -46Q-38 -54 -30 -54H30Q38 -54 40 -46L44 -18Q44 -10 36 -10H-36Q-44 -10 -44 -18Z', { line: INK, width: 3.6 })
      paintPath(pen, 'M0 -50C6 -50 11 -41 11 -35C11 -29 6 -25 0 -25C-6 -25 -11 -29 -11 -35C-11 -41 -6 -50 0 -50Z', {
        fill: '#FFFDF8',
        line: INK,
        width: 2.6,
      })
      for (const x of [-27, 27]) paintOval(pen, x, -36, 6, 4.4, '#DC3B2E')
      for (const x of [-20, 20]) paintPath(pen, `M${x - 6} -14H${x + 6}V-4H${x - 6}Z`, { fill: '#8A8794', line: INK, width: 2.6 })
    },
    [74, 140],
  )
}

/**
 * One picture for each driver's name, made when first needed and kept for later races.
 */
const karts = new Map<string, Stamp>()
function kartOf(name: string): Stamp {
  const kart = karts.get(name) ?? paintKart(coloursOf(name))
  karts.set(name, kart)
  return kart
}

/** `scale` is 1 for a kart 120 wide. */
export function drawRacer(context: Context, racer: Racer, time: number, x: number, y: number, scale: number): void {
  // Smoke and flames are painted before the kart and so lie behind it, stars and shield after it.
  // The y given is the ground under the wheels.
  const { was_drifting, boost_timer, disrupt_timer, shield_timer, lateral_velocity } = racer
  if (was_drifting) drawSmoke(context, time, x, y, scale)
  if (boost_timer) {
    // The flame's tip flickers between 18 and 34 below the ground line, about six times a second.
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
  // The hop goes upwards only, by 1.6 at most. The length of the id shifts its beat, so ducks with
  // ids of different length do not bob together.
  kartOf(driverOf(racer))(context, x, y - Math.abs(Math.sin(time * 17 + racer.id.length)) * 1.6 * scale, scale, lean + spin)
  if (disrupt_timer) drawStars(context, time, x, y - 128 * scale, scale)
  if (!shield_timer) return
  context.beginPath()
  context.ellipse(x, y - 62 * scale, 78 * scale, 80 * scale, 0, 0, 2 * Math.PI)
  context.fillStyle = 'rgba(101, 214, 166, .2)'
  context.fill()
  // Below a scale of 0.3 the line stays 1.5 wide, or the shield of a distant duck would hardly be
  // seen.
  context.lineWidth = Math.max(1.5, 5 * scale)
  context.strokeStyle = 'rgba(52, 178, 128, .85)'
  context.stroke()
}

const PUFFS = 7
function drawSmoke(context: Context, time: number, x: number, y: number, scale: number): void {
  for (let i = 0; i < PUFFS; i++) {
    // Nothing is stored for a puff: its age from 0 to 1 follows from the time, each a seventh
    // behind the other. At 1 it has faded out, so its jump back to the kart is not seen.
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
    // Three stars a third of a turn apart, on a flat ring that goes round in about a second.
    const angle = time * 6 + (i * 2 * Math.PI) / 3
    paintOval(context, x + Math.cos(angle) * 34 * scale, y + Math.sin(angle) * 9 * scale, 6 * scale, 6 * scale, '#FFC933')
  }
}
