/**
 * The country through which somebody runs to the right, seen from the side: what is far moves less than what is near.
 *   drawCountry(context, W, H, { ground: 480, way: camera * scale })      `ground` is where feet stand, both in px
 */
import { backdrop, paintOnce, paintOval, paintPath, type Context, type Stamp } from './pictures'
import { FLOWERS, gradient, paintMeadow, paintSky, TREES } from './scenery'

/** So much meadow lies between the hills and the path. */
const MEADOW = 46

const still = backdrop((pen, W, H, at) => {
  const ground = Number(at)
  paintSky(pen, W, ground - MEADOW)
  paintMeadow(pen, W, ground - MEADOW, ground)
  pen.fillStyle = gradient(pen, ground, H, '#E9CD98', '#D9B67C')
  pen.fillRect(0, ground, W, H - ground)
})

/** The edge of the path repeats after so many px. */
const TILE = 240
const EDGE = paintOnce(
  TILE,
  96,
  (pen) => {
    const grass =
      'M0 0H240V14C228 22 220 12 208 13C194 15 190 24 176 21C164 18 158 12 146 14C132 17 126 25 112 20C100 15 92 12 80 15C66 19 58 24 46 19C34 13 16 12 0 14Z'
    paintPath(pen, grass, { fill: '#6FAE7E' })
    pen.fillStyle = '#9BD0A0'
    pen.fillRect(0, 0, TILE, 4)
    for (const [x, y, r] of [
      [34, 46, 6],
      [52, 51, 4],
      [128, 70, 7],
      [186, 42, 4.5],
      [214, 82, 5.5],
    ] as const)
      paintOval(pen, x, y, r * 1.3, r, 'rgba(149, 103, 48, .2)')
  },
  [0, 0],
)

/** Rows from far to near: which stamps, how far apart, how much of the way they move, how high above the path, and how large. */
const ROWS: [things: readonly Stamp[], every: number, share: number, above: number, scale: number][] = [
  [TREES, 128, 0.25, 30, 0.42],
  [TREES, 330, 0.55, 8, 0.82],
  [FLOWERS, 118, 0.8, 2, 0.72],
]
const around = (value: number, length: number) => ((value % length) + length) % length

export function drawCountry(context: Context, W: number, H: number, { ground, way }: { ground: number; way: number }): void {
  still(context, W, H, String(Math.round(ground)))
  for (const [things, every, share, above, scale] of ROWS) {
    const from = way * share
    for (let i = Math.floor(from / every) - 1; i * every < from + W + every; i++) {
      // No two gaps are the same, or it would look like a fence.
      const x = i * every + every * 0.3 * Math.sin(i * 2.4) - from
      things[around(i * i, things.length)]!(context, x, ground - above, scale)
    }
  }
  for (let x = -around(way, TILE); x < W; x += TILE) EDGE(context, x, Math.round(ground))
}
