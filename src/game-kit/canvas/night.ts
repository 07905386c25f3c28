/**
 * The night in which games with much to dodge play, so that what is dangerous glows: its sky, stars that drift past, bullets, and
 * our duck on the wing.
 *   nightSky(context, W, H)
 *   drawStars(context, W, H, { down: 40 * seconds })
 *   const shot = orb('#FF8F84', 5)
 *   const scout = glowing('M0 14L-12 -10L12 -10Z', NIGHT.blue, 14)
 *   drawFlyingDuck(context, x, y, { seconds, isLit: hitFlash > 0 })
 */
import { duckFromBehind } from './ducks'
import { backdrop, INK, paintOnce, paintOval, paintPath, type Context, type Stamp } from './pictures'
import { gradient } from './scenery'

/** What glows in it, each with a hue of its own. */
export const NIGHT = { gold: '#F6C453', mint: '#7FE3C4', blue: '#8FB4FF', purple: '#E39CFF', coral: '#FF8F84' } as const

export const nightSky = backdrop((pen, W, H) => {
  pen.fillStyle = gradient(pen, 0, H, '#1B3159', '#101F3F', '#0A142B')
  pen.fillRect(0, 0, W, H)
})

/** For a sky with room: 84 wide. */
export const MOON: Stamp = paintOnce(150, 150, (pen) => {
  paintOval(pen, 75, 75, 74, 74, 'rgba(255, 241, 183, .05)')
  paintOval(pen, 75, 75, 58, 58, 'rgba(255, 241, 183, .08)')
  paintOval(pen, 75, 75, 42, 42, '#FFF1C9')
  for (const [x, y, r] of [
    [62, 60, 9],
    [88, 82, 12],
    [66, 92, 6],
    [92, 54, 5],
  ] as const)
    paintOval(pen, x, y, r, r * 0.9, '#F3DFA8')
})

const STARS = Array.from({ length: 34 }, (_, i) => ({
  // Scattered evenly, without rows that the eye would find.
  x: (i * 0.7549) % 1,
  y: (i * 0.5698) % 1,
  far: 0.35 + (i % 5) * 0.16,
  size: i % 7 ? 1 : 1.9,
}))
const around = (value: number, length: number) => ((value % length) + length) % length

/** So many px have gone by below them; far ones move less. */
export function drawStars(context: Context, W: number, H: number, { down = 0, left = 0 }): void {
  context.fillStyle = '#FFF6DD'
  for (const { x, y, far, size } of STARS) {
    context.globalAlpha = 0.25 + far * 0.5
    context.beginPath()
    context.arc(around(x * W - left * far, W), around(y * H + down * far, H), size, 0, 2 * Math.PI)
    context.fill()
  }
  context.globalAlpha = 1
}

/** A bullet that nobody overlooks: a white heart in a glowing disc, which is as large as what it hits with. */
export function orb(colour: string, radius: number): Stamp {
  const half = radius * 2.2
  return paintOnce(half * 2, half * 2, (pen) => {
    pen.globalAlpha = 0.2
    paintOval(pen, half, half, half, half, colour)
    pen.globalAlpha = 0.3
    paintOval(pen, half, half, radius * 1.6, radius * 1.6, colour)
    pen.globalAlpha = 1
    paintOval(pen, half, half, radius, radius, colour)
    paintOval(pen, half, half, radius * 0.55, radius * 0.55, '#FFFFFF')
  })
}

/** Whoever flies against us: a shape around its middle that glows, with a white heart. `isLit` turns all of it white. */
export const glowing = (path: string, colour: string, radius: number, { heart = radius * 0.32, isLit = false } = {}): Stamp =>
  paintOnce(radius * 3.8, radius * 3.8, (pen) => {
    pen.translate(radius * 1.9, radius * 1.9)
    for (const [alpha, width] of [
      [0.12, 0.9],
      [0.2, 0.5],
    ] as const) {
      pen.globalAlpha = alpha
      paintPath(pen, path, { line: colour, width: radius * width })
    }
    pen.globalAlpha = 1
    paintPath(pen, path, { fill: isLit ? '#FFFFFF' : colour, line: isLit ? '#FFFFFF' : 'rgba(255, 255, 255, .7)', width: 1.6 })
    if (heart) paintOval(pen, 0, 0, heart, heart, '#FFFFFF')
  })

/** What our own side shoots: a bright streak along its way, which points up. */
export const streak = (colour: string, length = 16): Stamp =>
  paintOnce(10, length + 6, (pen) => {
    const line = `M5 5V${length + 1}`
    pen.globalAlpha = 0.3
    paintPath(pen, line, { line: colour, width: 8 })
    pen.globalAlpha = 1
    paintPath(pen, line, { line: colour, width: 4 })
    paintPath(pen, 'M5 5V9', { line: '#FFFFFF', width: 2.4 })
  })

/** A picture as it is, and as it lights up when it is hit: `colour` then turns everything white. */
export const lit = (
  width: number,
  height: number,
  paint: (pen: Context, colour: (usual: string) => string) => void,
  foot?: readonly [number, number],
): [usual: Stamp, lit: Stamp] => [
  paintOnce(width, height, (pen) => paint(pen, (usual) => usual), foot),
  paintOnce(width, height, (pen) => paint(pen, () => '#FFFFFF'), foot),
]

const FLAME = paintOnce(
  16,
  30,
  (pen) => {
    paintPath(pen, 'M2 4C2 14 6 20 8 28C10 20 14 14 14 4Z', { fill: '#FF9D33' })
    paintPath(pen, 'M5 4C5 11 7 14 8 20C9 14 11 11 11 4Z', { fill: '#FFF1B7' })
  },
  [8, 4],
)
const duck = duckFromBehind(46)[0]
/** A golden rocket on each side of its back. */
const PACK = lit(48, 34, (pen, colour) => {
  for (const x of [9, 39]) {
    paintPath(pen, `M${x - 6} 14C${x - 6} 6 ${x - 2} 3 ${x} 1C${x + 2} 3 ${x + 6} 6 ${x + 6} 14V27H${x - 6}Z`, {
      fill: colour('#FFBC38'),
      line: INK,
      width: 1.6,
    })
    paintPath(pen, `M${x - 6} 20H${x + 6}`, { line: '#F26D5B', width: 3.4 })
  }
})

/** Flying away from us, with x and y in the middle of its body. */
export function drawFlyingDuck(context: Context, x: number, y: number, { seconds = 0, scale = 1, lean = 0, isLit = false }): void {
  const burn = scale * (0.85 + 0.2 * Math.sin(seconds * 34))
  for (const side of [-15, 15]) FLAME(context, x + side * scale, y + 16 * scale, burn, lean)
  PACK[isLit ? 1 : 0](context, x, y + 4 * scale, scale, lean)
  duck(context, x, y + 21 * scale, scale, lean)
}
