/**
 * Pictures for a canvas that moves: painted or fetched once, then only copied in each frame, which is many times quicker.
 * They are made with the module, and painted when they are first drawn:
 *   const barrier = paintOnce(96, 72, (pen) => paintPath(pen, 'M4 10H92V44H4Z', { fill: '#F26D5B', line: INK }))
 *   const apple = iconStamp('apple', 40)
 *   const [left, right] = duckFromBehind(130)                      see `canvas-ducks`
 *   barrier(context, x, y, scale, angle)
 * What never moves is painted once for each size of the canvas: `const ground = backdrop((pen, W, H) => paintSky(pen, W, H, 214))`.
 */
// #ifdef APP-PLUS
import { openSheet as sheetInView } from '@/utils/view-canvas'
// #endif
import { getIpIconUrl } from '../icons'

export type Context = CanvasRenderingContext2D
/** Draws the picture with its middle, or the point it was given, at x and y, and turns it around that point. */
export type Stamp = (context: Context, x: number, y: number, scale?: number, angle?: number) => void

/** The mascot's outline. */
export const INK = '#4A2B16'

interface Sheet {
  width: number
  height: number
  getContext: (kind: '2d') => Context | null
  createImage?: () => HTMLImageElement
}

/** A canvas that nobody sees, or nothing where the host has none. */
function openSheet(width: number, height: number): Sheet | undefined {
  // #ifdef MP
  const host = uni as unknown as { createOffscreenCanvas?: (options: object) => Sheet }
  return host.createOffscreenCanvas?.({ type: '2d', width, height })
  // #endif
  // #ifdef APP-PLUS
  return sheetInView(width, height)
  // #endif
  // #ifdef H5
  return Object.assign(document.createElement('canvas'), { width, height })
  // #endif
}

/** Dots of the screen for one pixel. More than two cost time and are hardly seen. */
export function densityUpTo(cap = 2): number {
  let density = 1
  try {
    density = Number(uni.getWindowInfo().pixelRatio)
  } catch {
    /* without a word about the screen, one dot is one pixel */
  }
  return Math.min(density > 0 ? density : 1, Math.max(1, cap || 2))
}

/** `paint` draws a picture of this size from its upper left corner. The point given last, else its middle, comes to lie at x and y. */
export function paintOnce(
  width: number,
  height: number,
  paint: (context: Context, density: number) => void,
  [left, top]: readonly [number, number] = [width / 2, height / 2],
): Stamp {
  let sheet: Sheet | undefined
  let context: Context | null | undefined

  function open() {
    const density = densityUpTo()
    sheet = openSheet(Math.ceil(width * density), Math.ceil(height * density))
    context = sheet?.getContext('2d') ?? null
    if (!context) return
    context.scale(density, density)
    paint(context, density)
  }

  return (target, x, y, scale = 1, angle = 0) => {
    if (context === undefined) open()
    const [cos, sin] = [Math.cos(angle), Math.sin(angle)]
    if (!context) {
      target.save()
      target.transform(cos * scale, sin * scale, -sin * scale, cos * scale, x, y)
      target.translate(-left, -top)
      paint(target, 1)
      target.restore()
    } else if (angle) {
      // Turning back takes a fraction of the time of `save` and `restore`, which counts when there are hundreds of pictures.
      target.transform(cos, sin, -sin, cos, x, y)
      target.drawImage(sheet as HTMLCanvasElement, -left * scale, -top * scale, width * scale, height * scale)
      target.transform(cos, -sin, sin, cos, -cos * x - sin * y, sin * x - cos * y)
    } else target.drawImage(sheet as HTMLCanvasElement, x - left * scale, y - top * scale, width * scale, height * scale)
  }
}

/** The same picture, looking the other way. */
export const mirrored =
  (stamp: Stamp): Stamp =>
  (context, x, y, scale, angle = 0) => {
    context.transform(-1, 0, 0, 1, 2 * x, 0)
    stamp(context, x, y, scale, -angle)
    context.transform(-1, 0, 0, 1, 2 * x, 0)
  }

/** What never moves, painted anew only when the canvas has another size, or the game another `theme`. */
export function backdrop(paint: (context: Context, W: number, H: number, theme: string) => void) {
  let [last, stamp] = ['', undefined as Stamp | undefined]
  return (context: Context, W: number, H: number, theme = ''): void => {
    const now = `${W} ${H} ${theme}`
    if (now !== last || !stamp) stamp = paintOnce(W, H, (pen) => paint(pen, W, H, theme), [0, 0])
    last = now
    stamp(context, 0, 0)
  }
}

/** Nothing when the picture does not come: the game then draws something simpler. A mini program's canvas makes its own pictures. */
export function loadPicture(
  address: string,
  canvas: { createImage?: () => HTMLImageElement } | undefined = openSheet(1, 1),
): Promise<HTMLImageElement | undefined> {
  return new Promise((resolve) => {
    const picture = canvas?.createImage?.() ?? (typeof Image === 'function' ? new Image() : undefined)
    if (!picture || !address) return resolve(undefined)
    picture.onload = () => resolve(picture)
    picture.onerror = () => resolve(undefined)
    // Or nobody may read the canvas any more, as the framework does when the element changes its size.
    picture.crossOrigin = 'anonymous'
    picture.src = address
  })
}

const AGAIN_MS = 5000

const coming = new Set<Promise<unknown>>()
/** When all icons have come that were asked for: what stands still is then drawn once more. */
export const iconsCome = (): Promise<unknown> => Promise.all(coming)

/** A square picture. Until it has come, and without a connection, a ball of the given colour stands there, or nothing. */
export function pictureStamp(addressOf: () => string, size: number, colour = 'transparent'): Stamp {
  let isAskedFor = false
  let stamp = paintOnce(size, size, (pen) => {
    pen.beginPath()
    pen.arc(size / 2, size / 2, size * 0.4, 0, 2 * Math.PI)
    pen.fillStyle = colour
    pen.fill()
  })
  return (...place) => {
    if (!isAskedFor) {
      isAskedFor = true
      const pictureRequest = loadPicture(addressOf()).then((picture) => {
        if (picture) stamp = paintOnce(size, size, (pen) => pen.drawImage(picture, 0, 0, size, size))
        // The page that asked may be gone, or the connection back by then.
        else setTimeout(() => (isAskedFor = false), AGAIN_MS)
        coming.delete(pictureRequest)
      })
      coming.add(pictureRequest)
    }
    stamp(...place)
  }
}

/** One of the duck's world, such as "apple". */
export const iconStamp = (name: string, size: number, colour = '#FFBC38'): Stamp => pictureStamp(() => getIpIconUrl(name), size, colour)

/** Lays a path as SVG pictures write them, with capital letters. Mini programs cannot read one themselves. */
export function tracePath(context: Context, path: string): void {
  let [x, y] = [0, 0]
  context.beginPath()
  for (const [, kind, rest = ''] of path.matchAll(/([A-Z])([^A-Z]*)/g)) {
    const places = (rest.match(/-?[\d.]+/g) ?? []).map(Number)
    const size = { H: 1, V: 1, Q: 4, C: 6 }[kind!] ?? 2
    if (kind === 'Z') context.closePath()
    for (let i = 0; i < places.length; i += size) {
      const [a, b, c, d, e, f] = places.slice(i, i + size) as [number, number, number, number, number, number]
      if (kind === 'H') x = a
      else if (kind === 'V') y = a
      else [x, y] = places.slice(i + size - 2, i + size) as [number, number]
      if (kind === 'M' && !i) context.moveTo(x, y)
      else if (kind === 'C') context.bezierCurveTo(a, b, c, d, e, f)
      else if (kind === 'Q') context.quadraticCurveTo(a, b, c, d)
      else context.lineTo(x, y)
    }
  }
}

export function paintPath(context: Context, path: string, { fill = '', line = '', width = 4.8 }): void {
  tracePath(context, path)
  if (fill) {
    context.fillStyle = fill
    context.fill()
  }
  if (!line) return
  context.lineCap = context.lineJoin = 'round'
  context.lineWidth = width
  context.strokeStyle = line
  context.stroke()
}

/** A shadow on the ground, or any other oval. */
export function paintOval(context: Context, x: number, y: number, rx: number, ry: number, colour: string): void {
  context.beginPath()
  context.ellipse(x, y, rx, ry, 0, 0, 2 * Math.PI)
  context.fillStyle = colour
  context.fill()
}

export interface WordsLook {
  colour?: string
  line?: string
  size?: number
}

/** Centred on x and y, with an outline that keeps them legible on any ground. */
export function paintWords(context: Context, text: string, x: number, y: number, look: WordsLook = {}): void {
  const { colour = '#FFFFFF', line = '#8A5200', size = 27 } = look
  context.font = `bold ${size}px "Pembrik Num", sans-serif`
  context.textAlign = 'center'
  context.textBaseline = 'middle'
  context.lineJoin = 'round'
  context.lineWidth = size / 4.5
  context.strokeStyle = line
  context.fillStyle = colour
  context.strokeText(text, x, y)
  context.fillText(text, x, y)
}

/** The gold egg as the mascot holds it: 20 wide and 24 high for `size` 24. */
export function paintGoldEgg(context: Context, size = 24): void {
  const k = size / 24
  const shape = () => {
    context.beginPath()
    context.moveTo(10 * k, 1.6 * k)
    context.bezierCurveTo(15 * k, 1.6 * k, 19 * k, 9 * k, 19 * k, 14.2 * k)
    context.bezierCurveTo(19 * k, 19.2 * k, 15.1 * k, 22.4 * k, 10 * k, 22.4 * k)
    context.bezierCurveTo(4.9 * k, 22.4 * k, k, 19.2 * k, k, 14.2 * k)
    context.bezierCurveTo(k, 9 * k, 5 * k, 1.6 * k, 10 * k, 1.6 * k)
    context.closePath()
  }
  shape()
  context.fillStyle = '#FFBC38'
  context.fill()

  // The shade lies on the lower right.
  context.beginPath()
  context.moveTo(14.4 * k, 4.6 * k)
  context.bezierCurveTo(17.2 * k, 7.4 * k, 19 * k, 11.4 * k, 19 * k, 14.2 * k)
  context.bezierCurveTo(19 * k, 19.2 * k, 15.1 * k, 22.4 * k, 10 * k, 22.4 * k)
  context.bezierCurveTo(6.6 * k, 22.4 * k, 3.8 * k, 21 * k, 2.3 * k, 18.6 * k)
  context.bezierCurveTo(8.5 * k, 20.8 * k, 14.4 * k, 18.4 * k, 15.2 * k, 12.6 * k)
  context.bezierCurveTo(15.5 * k, 9.9 * k, 15.2 * k, 7 * k, 14.4 * k, 4.6 * k)
  context.fillStyle = '#F0931A'
  context.fill()

  context.beginPath()
  context.moveTo(5.4 * k, 12.4 * k)
  context.bezierCurveTo(5.7 * k, 9.9 * k, 6.7 * k, 7.7 * k, 8.1 * k, 6.3 * k)
  context.lineCap = 'round'
  context.lineWidth = 2.2 * k
  context.strokeStyle = '#FFF6DD'
  context.stroke()

  shape()
  context.lineWidth = 1.5 * k
  context.strokeStyle = '#95530C'
  context.stroke()
}
