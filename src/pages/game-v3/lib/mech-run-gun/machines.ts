/** The duck's mech and whom it meets, each as it is and as it lights up when it is hit. Their middle lies at x and y, obstacles hang from there. */
import { duckFromSide } from '@/game-kit/canvas/ducks'
import { lit } from '@/game-kit/canvas/night'
import { iconStamp, INK, paintOnce, paintOval, paintPath, type Context } from '@/game-kit/canvas/pictures'

/**
 * Spread after a fill, so one call both fills a shape and outlines it.
 */
const LINE = { line: INK, width: 2.6 }
/**
 * Three ovals from large to small, each covering the middle of the last. The pupil sits 0.3 of the
 * radius to the left, since these machines look at a mech that comes from there: with r = 5.4 it
 * lies 1.62 left of the middle and is 2.43 wide each way. Only the iris goes through `colour`; the
 * ink stays the same in both pictures.
 */
const eye = (pen: Context, x: number, y: number, r: number, colour: (usual: string) => string) => {
  paintOval(pen, x, y, r + 1.6, r + 1.6, INK)
  paintOval(pen, x, y, r, r, colour('#FFF1B7'))
  paintOval(pen, x - r * 0.3, y, r * 0.45, r * 0.45, INK)
}

export const MACHINES = {
  crawler: lit(56, 52, (pen, colour) => {
    pen.translate(28, 26)
    paintPath(pen, 'M-20 11H20Q25 11 25 16Q25 22 19 22H-19Q-25 22 -25 16Q-25 11 -20 11Z', { fill: colour('#5B4B8A'), ...LINE })
    for (const x of [-15, -5, 5, 15]) paintOval(pen, x, 16.5, 2.6, 2.6, colour('#FFF6DD'))
    paintPath(pen, 'M-20 11C-21 -10 -11 -20 0 -20C11 -20 21 -10 20 11Z', { fill: colour('#F26D5B'), ...LINE })
    paintPath(pen, 'M4 -15C11 -12 14 -5 14 3', { line: colour('#FFB8A0'), width: 3 })
    eye(pen, -7, -3, 5.4, colour)
  }),
  drone: lit(60, 48, (pen, colour) => {
    pen.translate(30, 27)
    paintPath(pen, 'M0 -10V-18M-20 -19H20', { line: INK, width: 4.6 })
    paintPath(pen, 'M-20 -19H20', { line: colour('#CFE0FF'), width: 1.8 })
    paintPath(pen, 'M-19 0C-19 -9 -9 -12 0 -12C9 -12 19 -9 19 0C19 9 9 14 0 14C-9 14 -19 9 -19 0Z', { fill: colour('#8FB4FF'), ...LINE })
    paintPath(pen, 'M-15 5C-8 9 8 9 15 5', { line: colour('#5D7FD0'), width: 3 })
    eye(pen, -7, -1, 5, colour)
  }),
  gunner: lit(76, 62, (pen, colour) => {
    // The origin is 44 from the left and not the half of 76, because the barrel reaches 34 to the
    // left while the body ends 20 to the right.
    pen.translate(44, 30)
    paintPath(pen, 'M-9 18V27M9 18V27', { line: INK, width: 9 })
    paintPath(pen, 'M-34 -5H-12V6H-34Z', { fill: colour('#C9B7F2'), ...LINE })
    paintPath(pen, 'M-12 -22H12Q20 -22 20 -14V12Q20 20 12 20H-12Q-20 20 -20 12V-14Q-20 -22 -12 -22Z', { fill: colour('#9B7BE0'), ...LINE })
    paintPath(pen, 'M-13 12H13', { line: colour('#6C4FB5'), width: 4 })
    eye(pen, -7, -6, 6.4, colour)
  }),
  boss: lit(176, 168, (pen, colour) => {
    pen.translate(96, 84)
    // The guns come before the round body, so the body overlaps their inner ends. Each is 18 high
    // around its y: -49 to -31, and 25 to 43.
    for (const y of [-40, 34]) paintPath(pen, `M-88 ${y - 9}H-40V${y + 9}H-88Z`, { fill: colour('#8C93B8'), line: INK, width: 4 })
    paintPath(pen, 'M-26 -50L-14 -80L6 -54ZM26 -52L52 -76L48 -40Z', { fill: colour('#F6C453'), line: INK, width: 4 })
    // Ink of 60 under a colour of 56 leaves a rim 4 wide, and the eye below gets its rim in the
    // same way.
    paintOval(pen, 0, 0, 60, 60, INK)
    paintOval(pen, 0, 0, 56, 56, colour('#C8503F'))
    paintPath(pen, 'M22 -44C46 -30 52 8 34 38', { line: colour('#E9836F'), width: 8 })
    paintPath(pen, 'M-44 30C-20 46 20 46 44 30', { line: colour('#8E3025'), width: 8 })
    paintOval(pen, -16, -2, 29, 29, INK)
    paintOval(pen, -16, -2, 25, 25, colour('#FFC64D'))
    paintOval(pen, -16, -2, 15, 15, colour('#FFF6DD'))
    paintOval(pen, -22, -2, 7, 9, INK)
    paintPath(pen, 'M-46 -34L-8 -26', { line: INK, width: 9 })
  }),
} as const

const box = { line: INK, width: 3 }
/**
 * Here the origin is the upper left corner of the box that the rules test, and the drawn sizes
 * repeat those of MECH_OBSTACLES: the barrier is 58 by 48 with 3 and 2 left free around it, which
 * makes 64 by 52. Each last pair names the same point as its `translate`, so change both together,
 * and the shape along with the table.
 */
export const OBSTACLES = {
  barrier: lit(
    64,
    52,
    (pen, colour) => {
      pen.translate(3, 2)
      // Used twice: filled under the stripes, then drawn as a line over them, so that the line
      // covers the stripes' ends.
      const wall = 'M4 0H54Q58 0 58 4V48H0V4Q0 0 4 0Z'
      paintPath(pen, wall, { fill: colour('#FFF6DD') })
      paintPath(pen, 'M2 2H16L2 20ZM30 1H46L10 47H1V38ZM57 8V30L44 47H28Z', { fill: colour('#F26D5B') })
      paintPath(pen, wall, box)
    },
    [3, 2],
  ),
  spike: lit(
    54,
    40,
    (pen, colour) => {
      pen.translate(3, 4)
      paintPath(pen, 'M0 34L8 6L16 34L24 0L32 34L40 6L48 34Z', { fill: colour('#B9C4E4'), ...box })
    },
    [3, 4],
  ),
  mine: lit(
    44,
    38,
    (pen, colour) => {
      pen.translate(3, 6)
      paintPath(pen, 'M19 6V-2M6 12L1 6M32 12L37 6', { line: INK, width: 6 })
      paintPath(pen, 'M2 30C2 14 9 5 19 5C29 5 36 14 36 30Z', { fill: colour('#6E7796'), ...box })
      paintOval(pen, 19, 17, 5, 5, colour('#FF6B57'))
    },
    [3, 6],
  ),
} as const

/**
 * Only one picture of the duck is kept, so it looks the same when the mech around it lights up.
 */
const duck = duckFromSide(74)[0]
/**
 * The barrel comes first and the hull covers its inner end. The origin lies 8 left of the middle
 * of the 104, the same 8 by which `drawMech` moves the picture to the right.
 */
const shell = lit(104, 76, (pen, colour) => {
  pen.translate(44, 38)
  paintPath(pen, 'M8 -6H46Q50 -6 50 -2V10Q50 14 46 14H8Z', { fill: colour('#B9C4E4'), ...LINE })
  paintPath(pen, 'M40 -5V13', { line: INK, width: 2.6 })
  paintPath(pen, 'M-34 -8H26Q31 -8 31 -2V6C31 22 18 30 -2 30C-24 30 -36 20 -36 2V-4Q-36 -8 -34 -8Z', { fill: colour('#2FA793'), ...LINE })
  paintPath(pen, 'M-29 12C-25 22 -14 25 -2 25', { line: colour('#1E7F70'), width: 4 })
  paintPath(pen, 'M-36 -7H29', { line: INK, width: 9 })
  paintPath(pen, 'M-36 -7H29', { line: colour('#FFC64D'), width: 4.4 })
  paintOval(pen, -2, 10, 8.4, 8.4, INK)
  paintOval(pen, -2, 10, 6, 6, colour('#FFF1B7'))
})
const FLAME = paintOnce(
  18,
  34,
  (pen) => {
    paintPath(pen, 'M2 3C2 16 6 22 9 32C12 22 16 16 16 3Z', { fill: '#FF9D33' })
    paintPath(pen, 'M6 3C6 12 8 16 9 22C10 16 12 12 12 3Z', { fill: '#FFF1B7' })
  },
  [9, 3],
)

/**
 * Only lays the path, from the hip over the knee to the sole, and leaves the stroking to
 * `strokeLeg`. With a hip of 8 and a swing of 12 it runs through (8, 24), (10, 29), (20, 33) and
 * (29, 33).
 */
const leg = (pen: Context, hip: number, swing: number) => {
  pen.beginPath()
  pen.moveTo(hip, 24)
  pen.lineTo(hip + swing * 0.5 - 4, 29)
  pen.lineTo(hip + swing, 33)
  pen.lineTo(hip + swing + 9, 33)
}
const strokeLeg = (pen: Context, colour: string, width: number) => {
  pen.lineWidth = width
  pen.strokeStyle = colour
  pen.stroke()
}

/** It runs on the ground, and flies above it. `stride` is where its legs are. */
export function drawMech(pen: Context, x: number, y: number, { stride = 0, isFlying = false, isLit = false, lean = 0 }): void {
  // Everything below changes the pen's place, scale and line style; the `restore` at the end gives
  // them back to the caller.
  pen.save()
  pen.translate(x, y)
  pen.rotate(lean)
  // Its feet reach the ground when it is as low as it can be, and the gun's mouth is where bullets begin.
  pen.scale(0.84, 0.84)
  // Comes after the scale, so it lifts by 9 * 0.84 = 7.56. The soles at 33 thus end up (33 - 9) *
  // 0.84, about 20, below y.
  pen.translate(0, -9)
  // The size swings between 0.6 and 1. `at` is both the place and a shift of the phase, so the two
  // flames do not flicker in step.
  if (isFlying) for (const at of [-20, 6]) FLAME(pen, at, 24, 0.8 + 0.2 * Math.sin(stride * 5 + at))
  pen.lineCap = pen.lineJoin = 'round'
  // `side` chooses the hip and is also half a turn of the phase, so one leg swings forward while
  // the other swings back: at a quarter turn they stand at 12 and -12. In flight both trail at -8.
  for (const side of [0, Math.PI]) {
    leg(pen, side ? -14 : 8, isFlying ? -8 : 12 * Math.sin(stride + side))
    // Stroking keeps the path, so the second, narrower stroke runs along the same leg and leaves
    // ink on both sides.
    strokeLeg(pen, INK, 9)
    strokeLeg(pen, '#B9C4E4', 4)
  }
  duck(pen, -8, 24)
  shell[isLit ? 1 : 0](pen, 8, 0)
  pen.restore()
}

const bolt = iconStamp('lightning', 26)
const ring = paintOnce(56, 56, (pen) => {
  paintOval(pen, 28, 28, 27, 27, 'rgba(127, 227, 196, .22)')
  paintOval(pen, 28, 28, 20, 20, '#7FE3C4')
  paintOval(pen, 28, 28, 16.5, 16.5, '#FFFDF8')
})
/**
 * Only the ring pulses, by 6 in a hundred either way; the bolt on it keeps its size.
 */
export function drawModule(pen: Context, x: number, y: number, phase: number): void {
  ring(pen, x, y, 1 + 0.06 * Math.sin(phase))
  bolt(pen, x, y)
}
