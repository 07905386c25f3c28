/** Drawing on an off-screen canvas, the same in the browser, in the mini program and in the native app. */
import { callPlatform } from '@/utils/platform'
import { resolveImageUrl } from '@/utils/server-address'

export type Context = UniApp.CanvasContext
/** The component that holds the canvas; without one it is looked for in the page. */
export type CanvasScope = object | null | undefined
export type Paint = string | ReturnType<Context['createLinearGradient']>
export interface Picture {
  path: string
  width: number
  height: number
}

const SLOW_PICTURE = 10000
/** Browsers ask for pictures in the lightest form that they can read, but not for files. */
const FORM = {
  // #ifdef H5
  accept: 'image/webp,*/*',
  // #endif
}
/** A browser page that lies beneath another never reports its canvas. */
const SILENT_CANVAS = 5000

export const TEXT_FONT = 'sans-serif'
export const DISPLAY_FONT = '"PingFang SC", "Noto Sans SC", sans-serif'

export function openShareCanvas(canvasId: string, scope: CanvasScope, width: number, height: number) {
  const ctx = uni.createCanvasContext(canvasId, scope as never) as Context | undefined
  if (!ctx) throw new Error(`canvas context 未就绪: ${canvasId}`)
  try {
    ctx.clearRect(0, 0, width, height)
  } catch {
    /* the drawing covers it anyway */
  }

  const commit = () =>
    inTime(
      new Promise<void>((resolve) => {
        try {
          ctx.draw(false, () => resolve())
        } catch {
          resolve()
        }
      }),
      `canvas draw timeout: ${canvasId}`,
    )
  return { ctx, canvas: undefined, dpr: uni.getSystemInfoSync().pixelRatio || 1, canvasId, commit }
}

/** The whole canvas as a temporary file, as large as it is logically whatever the screen's density, or `scale` times that. */
export function exportCanvas(canvasId: string, scope: CanvasScope, width: number, height: number, scale = 1): Promise<string> {
  return inTime(
    new Promise((resolve, reject) => {
      uni.canvasToTempFilePath(
        {
          canvasId,
          width,
          height,
          destWidth: width * scale,
          destHeight: height * scale,
          fileType: 'jpg',
          quality: 0.92,
          success: ({ tempFilePath }) => resolve(tempFilePath),
          fail: reject,
        },
        scope as never,
      )
    }),
    `canvas export timeout: ${canvasId}`,
  )
}

function inTime<T>(work: Promise<T>, message: string): Promise<T> {
  let timer: ReturnType<typeof setTimeout>
  const late = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error(message)), SILENT_CANVAS)
  })
  return Promise.race([work, late]).finally(() => clearTimeout(timer))
}

const downloads = new Map<string, Promise<{ tempFilePath: string; statusCode?: number }>>()

/** A card is drawn anew with each word that arrives, its picture is fetched once. */
function download(url: string) {
  const running = downloads.get(url) ?? callPlatform('downloadFile', { url, timeout: SLOW_PICTURE, header: FORM })
  downloads.set(url, running)
  // A server's page about its trouble comes as a file, too.
  running.then(
    ({ statusCode = 200 }) => statusCode !== 200 && downloads.delete(url),
    () => downloads.delete(url),
  )
  return running
}

/** Loads a picture before anything is drawn; nothing when there is no address or it fails. */
export async function loadPicture(address: string | null | undefined): Promise<Picture | undefined> {
  if (!address) return undefined
  // Beside the pages lie pictures that came with the app.
  const isOurs = address.startsWith('/pages/')
  // "uploads/a.png" lies at the server, but "_doc/a.png" on the phone.
  const source = isOurs || /^(_|[a-z][\w+.-]*:)/i.test(address) ? address : resolveImageUrl(address)
  try {
    // Downloaded first: a browser exports no canvas with a picture on it that it may not read.
    const file = /^https?:/i.test(source) ? (await download(source)).tempFilePath : source
    const { path, width, height } = await callPlatform('getImageInfo', { src: file })
    return { path: (!isOurs && path) || file, width, height }
  } catch {
    return undefined
  }
}

export function fillRect(ctx: Context, x: number, y: number, width: number, height: number, paint: Paint): void {
  ctx.setFillStyle(paint as string)
  ctx.fillRect(x, y, width, height)
}

function traceRounded(ctx: Context, x: number, y: number, width: number, height: number, radius: number): void {
  const r = Math.min(radius, width / 2, height / 2)
  ctx.beginPath()
  ctx.moveTo(x + r, y)
  ctx.arcTo(x + width, y, x + width, y + height, r)
  ctx.arcTo(x + width, y + height, x, y + height, r)
  ctx.arcTo(x, y + height, x, y, r)
  ctx.arcTo(x, y, x + width, y, r)
  ctx.closePath()
}

export function fillRounded(ctx: Context, x: number, y: number, width: number, height: number, radius: number, paint: Paint): void {
  traceRounded(ctx, x, y, width, height, radius)
  ctx.setFillStyle(paint as string)
  ctx.fill()
}

export function fillDisc(ctx: Context, x: number, y: number, radius: number, paint: Paint): void {
  ctx.beginPath()
  ctx.arc(x, y, radius, 0, 2 * Math.PI)
  ctx.setFillStyle(paint as string)
  ctx.fill()
}

/** Fills a rounded box with the middle of a picture. */
export function drawCover(ctx: Context, picture: Picture, x: number, y: number, width: number, height: number, radius = 0): void {
  const scale = Math.max(width / picture.width, height / picture.height)
  ctx.save()
  traceRounded(ctx, x, y, width, height, radius)
  ctx.clip()
  drawScaled(ctx, picture, x + width / 2, y + height / 2, scale)
  ctx.restore()
}

/** Shows a whole picture in the middle of a box. */
export function drawWhole(ctx: Context, picture: Picture, x: number, y: number, width: number, height: number): void {
  drawScaled(ctx, picture, x + width / 2, y + height / 2, Math.min(width / picture.width, height / picture.height))
}

function drawScaled(ctx: Context, { path, width, height }: Picture, middleX: number, middleY: number, scale: number): void {
  ctx.drawImage(path, middleX - (width * scale) / 2, middleY - (height * scale) / 2, width * scale, height * scale)
}

export function gradient(ctx: Context, from: [number, number], to: [number, number], ...colours: string[]): Paint {
  const paint = ctx.createLinearGradient(...from, ...to)
  colours.forEach((colour, index) => paint.addColorStop(index / (colours.length - 1), colour))
  return paint
}

const channels = (hex: string) => [1, 3, 5].map((start) => Number.parseInt(hex.slice(start, start + 2), 16))

export const withOpacity = (hex: string, opacity: number) => `rgba(${channels(hex).join(', ')}, ${opacity})`

/** Lighter by a positive fraction of the way to white, darker by a negative one of the way to black. */
export function shade(hex: string, fraction: number): string {
  const target = fraction > 0 ? 255 : 0
  return `#${channels(hex)
    .map((channel) =>
      Math.round(channel + (target - channel) * Math.abs(fraction))
        .toString(16)
        .padStart(2, '0'),
    )
    .join('')}`
}

/** What the platform calls the line that letters stand on. */
let LETTERS = 'normal'
// #ifndef MP
LETTERS = 'alphabetic'
// #endif

export interface TextStyle {
  font: string
  colour: string
  baseline?: 'top' | 'middle'
  align?: 'left' | 'center' | 'right'
}

/** The font is set for each text anew: measuring forgets it where a drawing state was restored. */
export function setText(ctx: Context, { font, colour, baseline, align = 'left' }: TextStyle): void {
  ctx.font = font
  ctx.setFillStyle(colour)
  ctx.setTextBaseline((baseline ?? LETTERS) as 'normal')
  ctx.setTextAlign(align)
}

export function drawText(ctx: Context, text: string, x: number, y: number, style: TextStyle): void {
  setText(ctx, style)
  ctx.fillText(text, x, y)
}

export function measure(ctx: Context, text: string, font: string): number {
  ctx.font = font
  return ctx.measureText(text).width
}

/** Breaks text of the current font into lines; what does not fit ends in "…". */
export function breakLines(ctx: Context, text: string, maxWidth: number, maxLines = 2): string[] {
  const fits = (line: string) => ctx.measureText(line).width <= maxWidth
  const lines: string[] = []
  let line = ''
  for (const character of text) {
    if (line && !fits(line + character)) {
      if (lines.length === maxLines - 1) return [...lines, shorten(line, fits)]
      lines.push(line)
      line = ''
    }
    line += character
  }
  return line ? [...lines, line] : lines
}

function shorten(line: string, fits: (line: string) => boolean): string {
  const characters = [...line]
  while (characters.length && !fits(`${characters.join('')}…`)) characters.pop()
  return `${characters.join('')}…`
}

/** Draws text in lines and returns how many there are. */
export function wrapText(ctx: Context, text: string, x: number, y: number, maxWidth: number, lineHeight: number, maxLines = 2): number {
  const lines = breakLines(ctx, text, maxWidth, maxLines)
  lines.forEach((line, index) => ctx.fillText(line, x, y + index * lineHeight))
  return lines.length
}
