/**
 * The country in which moving games play: sky, hills and meadow, painted once into a `backdrop`, and what stands in it as stamps
 * that stand on x and y. Actors have the mascot's outline, scenery has none.
 */
import { INK, mirrored, paintOnce, paintOval, paintPath, type Context, type Stamp } from './pictures'

export function gradient(pen: Context, from: number, to: number, ...colours: string[]): CanvasGradient {
  const fill = pen.createLinearGradient(0, from, 0, to)
  colours.forEach((colour, i) => fill.addColorStop(i / (colours.length - 1), colour))
  return fill
}

const CLOUDS =
  'M27 155C14 155 12 137 26 136C27 122 46 118 51 130C56 112 78 114 80 135C95 135 95 155 81 155ZM306 125C296 125 295 113 306 112C307 101 320 99 323 108C327 96 342 98 343 111C353 112 353 125 344 125Z'

/** Sky, sun, clouds and two rows of hills; the ground begins at `horizon`. `colours` stand for another time of day. */
export function paintSky(pen: Context, W: number, horizon: number, colours: readonly string[] = ['#A9DCE6', '#FBF1D6']): void {
  pen.fillStyle = gradient(pen, 0, horizon + 46, ...colours)
  pen.fillRect(0, 0, W, horizon + 46)
  pen.save()
  // Drawn for a phone 375 wide, with the ground 214 below its upper edge.
  pen.translate(0, horizon)
  pen.scale(W / 375, W / 375)
  pen.translate(0, -214)
  paintOval(pen, 284, 156, 26, 26, '#FFF6D8')
  paintPath(pen, CLOUDS, { fill: 'rgba(255, 255, 255, .85)' })
  pen.restore()
  paintHills(pen, W, horizon)
}

export function paintHills(pen: Context, W: number, horizon: number): void {
  pen.save()
  pen.translate(0, horizon)
  pen.scale(W / 375, W / 375)
  paintPath(pen, 'M0 -18C50 -64 104 -46 150 -24C206 -68 300 -64 375 -18V16H0Z', { fill: '#BBD9C6' })
  paintPath(pen, 'M0 -4C80 -32 140 -20 188 -10C240 -30 310 -28 375 -6V26H0Z', { fill: '#9CC8A6' })
  pen.restore()
}

export function paintMeadow(pen: Context, W: number, from: number, to: number): void {
  pen.fillStyle = gradient(pen, from, to, '#B4D6A4', '#7DB488')
  pen.fillRect(0, from, W, to - from)
}

const CROWN = 'M50 0C76 0 100 40 100 70C100 99 78 120 50 120C22 120 0 99 0 70C0 40 24 0 50 0Z'
const LIGHT = 'M50 0C30 0 10 30 6 60C18 40 40 26 66 5C61 2 55 0 50 0Z'

/** 146 high. */
export const treeIn = (colour: string): Stamp =>
  paintOnce(
    110,
    162,
    (pen) => {
      paintOval(pen, 58, 150, 46, 9, 'rgba(43, 90, 60, .16)')
      pen.fillStyle = '#9A6B45'
      pen.fillRect(46, 100, 12, 48)
      pen.translate(8, 2)
      pen.scale(0.88, 0.88)
      paintPath(pen, CROWN, { fill: colour })
      paintPath(pen, LIGHT, { fill: 'rgba(255, 255, 255, .16)' })
    },
    [52, 148],
  )
export const TREES = [treeIn('#79B37E'), treeIn('#5FA274')] as const

export const flowersIn = (colour: string): Stamp =>
  paintOnce(
    48,
    36,
    (pen) => {
      pen.translate(24, 30)
      paintPath(pen, 'M-14 4L-10 -12M2 6L3 -18M18 4L15 -11', { line: '#5D8F6B', width: 3.4 })
      for (const [x, y, r] of [
        [-10, -14, 6],
        [3, -20, 6.6],
        [15, -13, 5.4],
      ] as const)
        paintOval(pen, x, y, r, r, colour)
    },
    [24, 30],
  )
export const FLOWERS = [flowersIn('#FFFFFF'), flowersIn('#FFF1C9'), flowersIn('#FFD3C8')] as const

/** A striped barrier, 92 wide. */
export const BARRIER: Stamp = paintOnce(
  108,
  80,
  (pen) => {
    pen.translate(54, 66)
    paintOval(pen, 0, 2, 50, 8, 'rgba(74, 43, 22, .18)')
    paintPath(pen, 'M-32 0V-52M32 0V-52', { line: INK, width: 11 })
    paintPath(pen, 'M-32 0V-52M32 0V-52', { line: '#B9824F', width: 3.4 })
    const board = 'M-37 -58H37Q46 -58 46 -49V-31Q46 -22 37 -22H-37Q-46 -22 -46 -31V-49Q-46 -58 -37 -58Z'
    paintPath(pen, board, { fill: '#F26D5B' })
    paintPath(pen, 'M-26 -55.6H-10L-24 -24.4H-40ZM8 -55.6H24L10 -24.4H-6ZM40 -53L42 -50V-32L38 -24.4H28Z', { fill: '#FFFFFF' })
    paintPath(pen, board, { line: INK, width: 4.4 })
  },
  [54, 66],
)

/** Painted on the ground where a thumb steers; the whole half of the canvas answers. */
export const THUMB_RIGHT: Stamp = paintOnce(54, 54, (pen) => {
  pen.scale(54 / 48, 54 / 48)
  paintPath(pen, 'M18 10L32 24L18 38', { line: '#C8A059', width: 13 })
  paintPath(pen, 'M18 10L32 24L18 38', { line: '#FFFFFF', width: 8 })
})
export const THUMB_LEFT = mirrored(THUMB_RIGHT)
