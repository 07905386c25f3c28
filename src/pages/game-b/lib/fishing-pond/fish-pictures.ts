/**
 * The fish, each drawn from its shape and its colours, swimming to the left: once for the canvas, once for the pages of the album.
 *   fishStamp(fish)(context, x, y, scale)              100 long; its mouth lies at -48, 3
 *   <view :style="`background:${fishImage(fish)}`" />
 */
import { INK, paintOnce, paintPath, type Stamp } from '@/game-kit/canvas/pictures'
import type { Fish, FishShape } from './tables'

interface Part {
  path: string
  fill?: string
  line?: string
  width?: number
}

const [WIDTH, HEIGHT] = [124, 96]
/** Half as high as the body. */
const HALF: Partial<Record<FishShape, number>> = { flat: 31, round: 31 }

const TAIL = 'M24 0C33 -7 42 -20 54 -23C48 -9 48 9 54 23C42 20 33 8 24 1Z'

/** On its back; a flat fish has one below as well. */
function finsOf(shape: FishShape, half: number): string {
  const back = (from: number, to: number, high: number, side = -1) =>
    `M${from} ${side * (half - 5)}C${from + 6} ${side * (half + high)} ${to - 9} ${side * (half + high)} ${to} ${side * (half - 9)}Z`
  if (shape === 'long') return back(-24, -4, 9) + back(2, 18, 5)
  if (shape === 'flat') return back(-8, 18, 17) + back(-8, 18, 17, 1)
  if (shape !== 'spiny') return back(-20, 14, 12)
  const spines = [-32, -21, -10, 1, 12].map((x) => {
    const y = -half * Math.sqrt(1 - ((x + 12) / 46) ** 2) + 5
    return `M${x - 5} ${y}L${x + 3} ${y - 18}L${x + 6} ${y + 1}Z`
  })
  return spines.join('')
}

const dot = (x: number, y: number, width: number, line: string): Part => ({ path: `M${x} ${y}L${x + 0.01} ${y}`, line, width })
const faceAt = (x: number, y: number, eye: string): Part[] => [
  dot(x, y, 12.5, '#FFFFFF'),
  dot(x, y, 9.5, eye),
  dot(x, y, 5.5, '#1B1512'),
  dot(x - 1.5, y - 1.8, 2.8, '#FFFFFF'),
  dot(x + 10, y + 9, 7, 'rgba(255, 140, 120, .6)'),
]

function partsOf({ shape, palette: { body, belly, fin, eye } }: Fish): Part[] {
  if (shape === 'eel') {
    const back = 'M-40 2C-28 -18 -14 -16 -3 1C8 17 22 15 36 -3'
    return [
      { path: 'M31 1C38 -14 48 -22 58 -21C54 -12 55 -2 60 6C50 8 40 8 31 1Z', fill: fin, line: INK, width: 3.4 },
      { path: back, line: INK, width: 25 },
      { path: back, line: body, width: 18.5 },
      { path: 'M-37 7C-26 -11 -14 -9 -5 6C8 23 20 21 34 4', line: belly, width: 5 },
      ...faceAt(-40, 0, eye),
    ]
  }
  const half = HALF[shape] ?? 21
  // The curve reaches three quarters of the way to these points.
  const far = half / 0.75
  const outline = `M-48 3C-40 ${-far} 4 ${-far} 28 -5L28 6C4 ${far} -38 ${far} -48 3Z`
  return [
    { path: TAIL, fill: fin, line: INK, width: 3.4 },
    { path: finsOf(shape, half), fill: fin, line: INK, width: 3.4 },
    { path: outline, fill: body },
    { path: `M-48 3C-34 ${far * 0.42} 4 ${far * 0.42} 28 3L28 6C4 ${far} -38 ${far} -48 3Z`, fill: belly },
    { path: outline, line: INK, width: 3.4 },
    { path: 'M-11 5C0 2 8 8 8 16C-2 18 -11 14 -11 5Z', fill: fin, line: INK, width: 2.6 },
    ...faceAt(-30, -4, eye),
  ]
}

const stamps = new Map<string, Stamp>()
export function fishStamp(fish: Fish): Stamp {
  const knownStamp = stamps.get(fish.id)
  if (knownStamp) return knownStamp
  const stamp = paintOnce(WIDTH, HEIGHT, (pen) => {
    pen.translate(WIDTH / 2, HEIGHT / 2)
    for (const { path, ...look } of partsOf(fish)) paintPath(pen, path, look)
  })
  stamps.set(fish.id, stamp)
  return stamp
}

/** As a background for `style`, so high. `unknown` shows only its shadow. */
export function fishImage(fish: Fish, { unknown = false, high = '100%' } = {}): string {
  const shade = unknown ? '#A3AFB2' : ''
  const paths = partsOf(fish).map(
    ({ path, fill, line, width }) =>
      `<path d='${path}' fill='${fill ? shade || fill : 'none'}' stroke='${line ? shade || line : 'none'}' stroke-width='${width}'/>`,
  )
  const box = `${-WIDTH / 2} ${-HEIGHT / 2} ${WIDTH} ${HEIGHT}`
  const svg = `<svg xmlns='http://www.w3.org/2000/svg' viewBox='${box}' stroke-linecap='round' stroke-linejoin='round'>${paths.join('')}</svg>`
  return `url("data:image/svg+xml,${encodeURIComponent(svg)}") 50% / auto ${high} no-repeat`
}
