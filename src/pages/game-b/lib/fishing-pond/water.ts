/** The water from its bank, and the duck that fishes there: far places lie higher and farther right. */
import { clamp } from '@/composables/useGameCanvas'
import { duckFromSide } from '@/game-kit/canvas/ducks'
import { backdrop, INK, paintOnce, paintOval, paintPath, type Context } from '@/game-kit/canvas/pictures'
import { gradient, paintSky } from '@/game-kit/canvas/scenery'
import type { PondRun } from './play'
import { waterOf } from './tables'

export interface Size {
  W: number
  H: number
}

/**
 * Drawing and effects take their places from here, so that splashes and shadows meet on the same
 * water. All of it scales with the canvas: 375 by 800 gives a unit of 60.
 */
export const pondView = ({ W, H }: Size) => {
  const [horizon, shore, unit] = [0.3 * H, 0.88 * H, 0.16 * Math.min(W, H)]
  return {
    horizon,
    shore,
    /** The duck's measure. */
    unit,
    duck: { x: 0.12 * W, y: shore },
    tip: { x: 0.12 * W + 0.9 * unit, y: shore - 2.1 * unit },
    // A ratio of 0.45 gives 0.467 W and 0.606 H. Clamping keeps the place between 23 and 77
    // percent of the way from horizon to shore, so no ratio reaches either.
    spot(ratio: number) {
      const far = clamp(ratio, 0.02, 0.98)
      return { x: 0.08 * W + 0.86 * W * far, y: horizon + (shore - horizon) * (0.78 - 0.56 * far) }
    },
  }
}

/** How far across the water a finger points. */
export const spotRatioAt = (x: number, W: number): number => clamp(x / Math.max(1, W), 0.02, 0.98)

// ── what stands still ──

const DUCK = duckFromSide(92)[0]
const JETTY = paintOnce(
  124,
  60,
  (pen) => {
    paintPath(pen, 'M22 16V54M96 16V54', { line: INK, width: 12 })
    paintPath(pen, 'M22 16V54M96 16V54', { line: '#8B5E2B', width: 6 })
    paintPath(pen, 'M4 4H114Q120 4 120 10V14Q120 20 114 20H4Z', { fill: '#B9824F', line: INK, width: 3.6 })
    paintPath(pen, 'M34 6V18M66 6V18M96 6V18', { line: '#8B5E2B', width: 2.4 })
  },
  [52, 8],
)

export const drawGround = backdrop((pen, W, H, water) => {
  const { horizon, shore, unit } = pondView({ W, H })
  const { scene } = waterOf(water)
  paintSky(pen, W, horizon, scene.sky)
  pen.fillStyle = gradient(pen, horizon, H, ...scene.water)
  pen.fillRect(0, horizon, W, H - horizon)

  // Heights follow the steps 0, 3, 2, 1 instead of chance, so the reeds look uneven and yet the
  // same at each painting; the odd ones get a brown head.
  const reeds = (from: number, height: number) => {
    for (let reed = 0; reed < 7; reed++) {
      const [x, tall] = [W * (0.42 + 0.085 * reed) + from, unit * height * (0.8 + 0.3 * ((reed * 3) % 4) * 0.5)]
      const foot = shore + 0.35 * unit
      paintPath(pen, `M${x} ${foot}Q${x + 2} ${foot - tall / 2} ${x + 7} ${foot - tall}`, { line: scene.reed, width: 4 })
      if (reed % 2) paintPath(pen, `M${x + 6} ${foot - tall + 2}L${x + 8} ${foot - tall - 11}`, { line: '#8B5E2B', width: 7 })
    }
  }
  reeds(0, 0.9)
  // The bank is painted after the reeds, whose feet stand 0.35 unit below the shore, so that it
  // hides them.
  paintPath(
    pen,
    `M0 ${shore + 12}C${0.3 * W} ${shore - 8} ${0.42 * W} ${shore + 26} ${0.62 * W} ${shore + 18}C${0.8 * W} ${shore + 10} ${0.9 * W} ${shore} ${W} ${shore + 4}V${H}H0Z`,
    {
      fill: scene.shore,
    },
  )
})

// ── what moves ──

/** Foam drifts, and fish gather where a throw should fall. */
export function drawWater(pen: Context, size: Size, { scene: seconds, round, phase }: PondRun) {
  const { W } = size
  const { horizon, shore, unit, spot } = pondView(size)
  const { scene, spotIdeal } = waterOf(round.water)
  pen.beginPath()
  for (let row = 0; row < 6; row++) {
    const y = horizon + (shore - horizon) * (0.08 + row * 0.135)
    const drift = (seconds * 18 + row * 11) % 26
    for (let x = drift - 26; x < W + 26; x += 26) {
      // One slot in three carries foam, shifted from row to row: 0, 3, 6 in the first, 1, 4, 7 in
      // the second. Rounding is needed because x adds up fractions.
      if (Math.round((x - drift) / 26 + row * 2) % 3) continue
      pen.moveTo(x - 6 - row, y)
      pen.quadraticCurveTo(x, y - 3 - row / 2, x + 6 + row, y)
    }
  }
  pen.lineCap = 'round'
  pen.lineWidth = 2.4
  pen.strokeStyle = scene.foam
  pen.globalAlpha = 0.55
  pen.stroke()
  pen.globalAlpha = 1
  if (phase === 'fight') return

  // This is the same reckoning as for a throw, so whoever aims at the shadows aims at spotIdeal.
  const school = spot(spotIdeal)
  for (let fish = 0; fish < 3; fish++) {
    // 2.1 radians are about a third of a circle, so the three keep evenly apart; one turn takes
    // about 9 seconds.
    const turn = seconds * 0.7 + fish * 2.1
    const [x, y] = [school.x + Math.cos(turn) * unit * 0.62, school.y + Math.sin(turn) * unit * 0.24 + 5]
    // While the sine is above 0, x falls and the fish swims left, so its tail, the small oval,
    // goes to the right.
    const way = Math.sin(turn) > 0 ? 1 : -1
    paintOval(pen, x, y, 10, 4, 'rgba(15, 50, 80, .28)')
    paintOval(pen, x + way * 12, y, 4, 4.5, 'rgba(15, 50, 80, .28)')
  }
}

/** The rod bends as the line tightens. */
export function drawAngler(pen: Context, size: Size, pull: number) {
  const { duck, tip, unit } = pondView(size)
  const k = unit / 60
  JETTY(pen, duck.x, duck.y, k)
  DUCK(pen, duck.x + 0.1 * unit, duck.y, k)
  // Only the control point of the curve moves with the pull: from 0.62 unit out and 1.5 up at 0,
  // to 0.42 out and 2 up at 1. The tip stays where it is.
  const [hand, bend] = [duck.x + 0.66 * unit, (0.62 - 0.2 * pull) * unit]
  const rod = `M${hand} ${duck.y - 0.28 * unit}Q${duck.x + bend} ${duck.y - (1.5 + 0.5 * pull) * unit} ${tip.x} ${tip.y}`
  paintPath(pen, rod, { line: INK, width: 6 })
  paintPath(pen, rod, { line: '#D9A05B', width: 2.8 })
}
