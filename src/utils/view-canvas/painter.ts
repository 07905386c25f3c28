/** Draws in a page's view what `Pen` wrote down. This part runs there, where the canvas is, and knows nothing of the app. */
import { STEP, TRAITS, WORDS, type Frame, type Gradient, type Source } from './words'

type Context = CanvasRenderingContext2D
type Sheet = HTMLCanvasElement | HTMLImageElement

/** So many frames may be late before the next ones no longer wait for the screen. */
const LATE = 2

const sheets = new Map<number, Sheet>()
const canvases = new Map<string, HTMLCanvasElement>()

/** In the app a canvas is an empty box (see `build/native-app`), which this fills. */
function canvasAt(selector: string): HTMLCanvasElement {
  const knownCanvas = canvases.get(selector)
  if (knownCanvas?.isConnected) return knownCanvas
  const place = document.querySelector(selector)
  if (!place) throw new Error(`No canvas '${selector}'`)
  const canvas = Object.assign(document.createElement('canvas'), { width: knownCanvas?.width ?? 0, height: knownCanvas?.height ?? 0 })
  canvas.style.cssText = 'display:block;width:100%;height:100%'
  place.append(canvas)
  canvases.set(selector, canvas)
  return canvas
}

function paintOf(context: Context, value: unknown) {
  if (typeof value !== 'object') return value
  const { of, stops } = value as Gradient
  const fill =
    of.length > 4 ? context.createRadialGradient(...(of as [0, 0, 0, 0, 0, 0])) : context.createLinearGradient(...(of as [0, 0, 0, 0]))
  for (let i = 0; i < stops.length; i += 2) fill.addColorStop(stops[i] as number, stops[i + 1] as string)
  return fill
}

function replay(context: Context, notes: unknown[]): void {
  const pen = context as unknown as Record<string, unknown>
  for (let i = 0; i < notes.length;) {
    const note = notes[i++] as number
    const word = Math.floor(note / STEP)
    const values = notes.slice(i, (i += note % STEP))
    const name = WORDS[word]!
    try {
      if (word < TRAITS.length) pen[name] = paintOf(context, values[0])
      else {
        if (name === 'drawImage') values[0] = sheets.get(values[0] as number)
        ;(pen[name] as (...values: unknown[]) => void)(...values)
      }
    } catch {
      // A stroke that can't be drawn must not take the rest with it.
    }
  }
}

function load(address: string): Promise<HTMLImageElement> {
  return new Promise((resolve) => {
    const picture = new Image()
    picture.onload = picture.onerror = () => resolve(picture)
    // The page lies beside the app's own files.
    picture.src = address.replace(/^\/(?!\/)/, '')
  })
}

/** Pictures first: sheets may need them. */
async function bring(sources: Source[]): Promise<void> {
  await Promise.all(
    sources.map(async (source) => {
      if (source.length === 2 && !sheets.has(source[0])) sheets.set(source[0], await load(source[1]))
    }),
  )
  for (const source of sources) {
    if (source.length === 2) continue
    const [id, width, height, notes, isWhole] = source
    if (isWhole || !sheets.has(id)) sheets.set(id, Object.assign(document.createElement('canvas'), { width, height }))
    replay((sheets.get(id) as HTMLCanvasElement).getContext('2d')!, notes)
  }
}

let waiting = 0
let last: Promise<unknown> = Promise.resolve()
/** Frames come unevenly: each waits for its turn on the screen. */
function inTurn<T>(work: () => Promise<T>): Promise<T> {
  waiting++
  const done = last.then(async () => {
    try {
      return await work()
    } finally {
      waiting--
    }
  })
  last = done.catch(() => {})
  return done
}
const nextFrame = () => new Promise((resolve) => requestAnimationFrame(resolve))

const WORK = {
  paint: ({ selector, notes, sources, size }: Frame) =>
    inTurn(async () => {
      if (sources.length) await bring(sources)
      if (waiting <= LATE) await nextFrame()
      const canvas = canvasAt(selector)
      if (size) [canvas.width, canvas.height] = size
      replay(canvas.getContext('2d')!, notes)
    }),
  /** Its width and height; nothing where it can't be loaded. */
  async load(id: number, address: string) {
    const picture = await load(address)
    if (!picture.naturalWidth) return undefined
    sheets.set(id, picture)
    return [picture.naturalWidth, picture.naturalHeight]
  },
  copy: (selector: string) => inTurn(async () => canvasAt(selector).toDataURL('image/jpeg', 0.92)),
}
export type Work = typeof WORK

/** `CanvasView` hears the answers. Of a page that has just gone nobody does, and nothing breaks. */
function tell(id: number, answer?: unknown): void {
  document.querySelector('.canvas-view')?.dispatchEvent(new CustomEvent('painted', { detail: { id, answer } }))
}

/** From now on the app's code can call this view. */
export function mounted(): void {
  const viewCanvas = (id: number, what: keyof Work, values: never[]) =>
    void (WORK[what] as (...values: never[]) => Promise<unknown>)(...values).then(
      (answer) => tell(id, answer),
      () => tell(id),
    )
  Object.assign(window, { viewCanvas })
  tell(0)
}
