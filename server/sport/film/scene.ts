/** The pictures of a film: a duck runs along the way, which grows behind it, while distance and time are counted below. */
import { fileURLToPath } from 'node:url'
import { drawPicture, type Part } from '../../pictures/draw'
import { withFont } from '../../pictures/font'
import type { Point } from '../runs'

/**
 * Over 8 seconds at 24 pictures a second, frames yields 192 buffers. Each has three bytes a point:
 * 540 * 960 * 3 = 1,555,200.
 */
export const FILM = { width: 540, height: 960, seconds: 8, rate: 24 }
const { width, height, seconds, rate } = FILM

export interface Filmed {
  way: Point[][]
  metres: number
  seconds: number
  /** "2026.12.25" */
  day: string
}

type Spot = [x: number, y: number]
type Colour = [red: number, green: number, blue: number]
interface Picture {
  pixels: Buffer
  width: number
  height: number
}

const GREEN: Colour = [14, 107, 91]
const WHITE: Colour = [255, 255, 255]
const INK = '#171717'
const QUIET = '#6B6B6B'

/** The way lies in here. */
const FIELD = { left: 70, right: 470, top: 200, bottom: 610 }
const DUCK = 104
/** Seconds before the duck starts, and when it has arrived. */
const START = 0.4
/**
 * Has to lie after START, as the run is divided by the time between them, and before the end of
 * the film: the last 1.4 of 8 seconds show the cheering duck and the full figures.
 */
const ARRIVAL = 6.6

const local = (file: string) => fileURLToPath(new URL(`../../static/images/pembrik/${file}.png`, import.meta.url))

/** North is up, and metres are as long in both directions. */
function spotsOf(way: Point[][]): Spot[][] {
  const all = way.flat()
  // One factor, from the first point, serves the whole way; at 60 degrees a degree of longitude is
  // half as long as one of latitude. At least one point must be there.
  const narrow = Math.cos((all[0]!.latitude * Math.PI) / 180)
  const x = all.map(({ longitude }) => longitude * narrow)
  const y = all.map(({ latitude }) => -latitude)
  const [left, right, top, bottom] = [Math.min(...x), Math.max(...x), Math.min(...y), Math.max(...y)]
  // The tighter side decides, so the way keeps its shape: 0.01 wide and 0.005 tall allow 40,000
  // and 82,000, and 40,000 is taken. The 1e-9 stands in for a side without length, which would
  // divide by zero, and 4e5 keeps a very short way from being blown up, at about 3.6 points a
  // metre.
  const scale = Math.min((FIELD.right - FIELD.left) / (right - left || 1e-9), (FIELD.bottom - FIELD.top) / (bottom - top || 1e-9), 4e5)
  const place = ({ latitude, longitude }: Point): Spot => [
    (FIELD.left + FIELD.right) / 2 + (longitude * narrow - (left + right) / 2) * scale,
    (FIELD.top + FIELD.bottom) / 2 + (-latitude - (top + bottom) / 2) * scale,
  ]
  return way.map((piece) => piece.map(place))
}

/** What never moves: the head, a quiet ground with the way still to come, and the card of figures. */
function stage(ways: Spot[][], day: string): Part[] {
  // Each piece stays a line of its own, so that nothing is drawn across the gap between two. Both
  // strokes of the stage share these lines.
  const lines = ways.map((piece) => `<polyline points="${piece.map((spot) => spot.map((value) => value.toFixed(1)).join()).join(' ')}"/>`)
  const drawn = (look: string) => `<g fill="none" stroke-linecap="round" stroke-linejoin="round" ${look}>${lines.join('')}</g>`
  const hills = [
    ...['70,720,250', '500,300,210', '300,130,90'].map((circle) => [circle, '#DDE9D3'] as const),
    ['480,700,130', '#D3E3C8'] as const,
  ].map(([circle, fill]) => {
    const [x, y, reach] = circle.split(',')
    return `<circle cx="${x}" cy="${y}" r="${reach}" fill="${fill}"/>`
  })
  return [
    `<rect width="${width}" height="${height}" fill="rgb(${GREEN.join()})"/>`,
    { picture: local('gold-egg'), x: 36, y: 30, width: 40, height: 40 },
    { words: 'Pembrik', x: 88, y: 62, size: 32, color: '#fff', weight: 600 },
    { words: day, x: 504, y: 60, size: 24, color: '#D7E8E2', align: 'end' },
    `<clipPath id="field"><rect y="100" width="${width}" height="${height}" rx="32"/></clipPath>`,
    `<g clip-path="url(#field)"><rect width="${width}" height="${height}" fill="#E9F1E2"/>${hills.join('')}</g>`,
    drawn('stroke="#fff" stroke-width="16"'),
    drawn('stroke="#B9D3C4" stroke-width="8"'),
    `<rect y="700" width="${width}" height="300" rx="32" fill="#fff"/>`,
    { words: 'km', x: width / 2, y: 862, size: 32, color: QUIET, weight: 600, align: 'middle' },
  ]
}

/**
 * With a size the result has four bytes a point, as lay needs for see-through edges; without one
 * it has three, as the ground and the letters need to be copied straight into a frame.
 */
async function pixelsOf(picture: Buffer | string, size?: number): Promise<Picture> {
  const sharp = await withFont()
  const image = sharp(picture)
  const { data, info } = await (
    size ? image.resize(size, size, { fit: 'contain', background: '#0000' }).ensureAlpha() : image.removeAlpha()
  )
    .raw()
    .toBuffer({ resolveWithObject: true })
  return { pixels: data, width: info.width, height: info.height }
}

/** Figures as little pictures on white, which a frame only copies. */
async function typeOf(signs: string, size: number, color: string) {
  // All digits are equally wide, so the figures don't tremble while they count: at size 108 a
  // digit takes 65 points and the dot 32.
  const wide = (sign: string) => Math.round(size * (/\d/.test(sign) ? 0.6 : 0.3))
  const tall = Math.round(size * 1.1)
  const letters = new Map<string, Picture>()
  for (const sign of signs) {
    const letter = { words: sign, x: wide(sign) / 2, y: size * 0.9, size, color, weight: 600, align: 'middle' } as const
    const drawn = await drawPicture(wide(sign), tall, [`<rect width="${wide(sign)}" height="${tall}" fill="#fff"/>`, letter])
    letters.set(sign, await pixelsOf(drawn))
  }
  // Words may hold only signs that were drawn above; another has no picture and throws.
  return (frame: Buffer, words: string, top: number) => {
    // Centred by the sum of the widths: "5.25" takes 65 + 32 + 65 + 65 = 227 of 540 points and
    // starts at 157.
    let left = Math.round((width - [...words].reduce((sum, sign) => sum + letters.get(sign)!.width, 0)) / 2)
    for (const sign of words) {
      const letter = letters.get(sign)!
      for (let row = 0; row < letter.height; row++)
        letter.pixels.copy(frame, ((top + row) * width + left) * 3, row * letter.width * 3, (row + 1) * letter.width * 3)
      left += letter.width
    }
  }
}

/**
 * Mixes a picture of four bytes a point into a frame of three. Both loops begin and end where the
 * picture overlaps the frame; without that a column past the edge would land in the next row.
 */
function lay(frame: Buffer, { pixels, ...size }: Picture, left: number, top: number) {
  for (let row = Math.max(0, -top); row < Math.min(size.height, height - top); row++)
    for (let column = Math.max(0, -left); column < Math.min(size.width, width - left); column++) {
      const from = (row * size.width + column) * 4
      const share = pixels[from + 3]! / 255
      const to = ((top + row) * width + left + column) * 3
      for (let part = 0; share && part < 3; part++) frame[to + part] = frame[to + part]! * (1 - share) + pixels[from + part]! * share
    }
}

/** Draws a line with soft edges that grows piece by piece, over a ground that shows through nowhere. */
function brush(ground: Buffer, painted: Buffer) {
  // The white reaches 2.5 points further than the green on both sides and so becomes its border.
  // Each cover remembers the strongest paint a point has had, over all calls.
  const shares = [
    { reach: 8, colour: WHITE, cover: new Float32Array(width * height) },
    { reach: 5.5, colour: GREEN, cover: new Float32Array(width * height) },
  ]
  return ([ax, ay]: Spot, [bx, by]: Spot) => {
    const [dx, dy] = [bx - ax, by - ay]
    // A step without length gets 1 here, which leaves along at 0 and paints a round dot instead of
    // dividing by zero.
    const long = dx * dx + dy * dy || 1
    // The margin of 9 holds the widest reach with its soft edge, 8.5. Nothing is clipped here: the
    // spots lie within FIELD, at least 70 points from the sides.
    for (let y = Math.floor(Math.min(ay, by) - 9); y <= Math.max(ay, by) + 9; y++)
      for (let x = Math.floor(Math.min(ax, bx) - 9); x <= Math.max(ax, bx) + 9; x++) {
        const along = Math.min(1, Math.max(0, ((x - ax) * dx + (y - ay) * dy) / long))
        const away = Math.hypot(x - ax - along * dx, y - ay - along * dy)
        const at = y * width + x
        // Full up to half a point inside the reach, nothing from half a point outside. At 5.5
        // points away the green covers half and the white all.
        for (const { reach, cover } of shares) cover[at] = Math.max(cover[at]!, Math.min(1, Math.max(0, reach + 0.5 - away)))
        // Mixed anew from the bare ground, first white, then green. So a stretch painted again in
        // the next frame gets no thicker, and the white border of a later step can't cover earlier
        // green.
        for (let part = 0; part < 3; part++)
          painted[at * 3 + part] = shares.reduce(
            (below, { colour, cover }) => below + (colour[part]! - below) * cover[at]!,
            ground[at * 3 + part]!,
          )
      }
  }
}

/** Slow at both ends. */
const eased = (part: number) => part * part * (3 - 2 * part)
/**
 * The first number stays unpadded, and hours appear only when there are some: 65 gives 1:05 and
 * 3725 gives 1:02:05.
 */
const clock = (time: number) => {
  const [hours, minutes, rest] = [Math.floor(time / 3600), Math.floor(time / 60) % 60, Math.floor(time) % 60]
  return [...(hours ? [hours] : []), minutes, rest].map((value, index) => (index ? String(value).padStart(2, '0') : value)).join(':')
}

/** One frame after the other, as red, green and blue of each point. */
export async function* frames({ way, metres, seconds: lasted, day }: Filmed): AsyncGenerator<Buffer> {
  const ways = spotsOf(way)
  const { pixels: ground } = await pixelsOf(await drawPicture(width, height, stage(ways, day)))
  const figures = await typeOf('0123456789.', 108, INK)
  const time = await typeOf('0123456789:', 48, QUIET)
  const [running, arrived] = [await pixelsOf(local('duck_run'), DUCK), await pixelsOf(local('duck_cheer'), DUCK)]

  // Keeps the line from frame to frame, while the ground stays bare for the brush to mix from.
  const painted = Buffer.from(ground)
  const paint = brush(ground, painted)
  // Pairs are formed within a piece only, so the duck leaps over a gap without painting it. A
  // piece of one point becomes a step of no length; an empty piece would fail.
  const steps = ways.flatMap((piece) =>
    piece.length > 1 ? piece.slice(1).map((to, index) => ({ from: piece[index]!, to })) : [{ from: piece[0]!, to: piece[0]! }],
  )
  const lengths = steps.map(({ from, to }) => Math.hypot(to[0] - from[0], to[1] - from[1]))
  const total = lengths.reduce((sum, length) => sum + length, 0)

  let [done, behind] = [0, 0]
  for (let index = 0; index < seconds * rate; index++) {
    const now = index / rate
    // Held at 0 before the start and at 1 after the arrival. At 3.5 seconds it is half of the way,
    // at 1.95 a quarter of the time but only 0.156 of the way.
    const part = eased(Math.min(1, Math.max(0, (now - START) / (ARRIVAL - START))))
    // Steps passed since the last frame are painted whole. The last step is never passed, so that
    // there is one to stand on at the end.
    while (done < steps.length - 1 && behind + lengths[done]! <= part * total) {
      paint(steps[done]!.from, steps[done]!.to)
      behind += lengths[done++]!
    }
    const { from, to } = steps[done]!
    // With steps of 30 and 50 and half of the way run, 40, the first is behind and the share is 10
    // / 50 = 0.2. A step without length counts as done.
    const share = lengths[done] ? Math.min(1, (part * total - behind) / lengths[done]!) : 1
    const head: Spot = [from[0] + (to[0] - from[0]) * share, from[1] + (to[1] - from[1]) * share]
    paint(from, head)

    // The duck and the figures go on a copy; on painted itself they would leave a trail.
    const frame = Buffer.from(painted)
    // Up to 8 points high, a hop about every third of a second, and none while it stands.
    const hop = part > 0 && part < 1 ? Math.abs(Math.sin(now * 9)) * 8 : 0
    lay(frame, part < 1 ? running : arrived, Math.round(head[0] - DUCK / 2), Math.round(head[1] - DUCK + 8 - hop))
    figures(frame, ((metres / 1000) * part).toFixed(2), 712)
    time(frame, clock(lasted * part), 876)
    yield frame
  }
}
