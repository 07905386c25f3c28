/**
 * Canvases of the native app. The app's code runs in one engine, each page in another, and between them goes text: a pen of our
 * own writes down what is drawn, and once a frame the page's view draws it. Whoever draws notices nothing of it.
 */
import type { ComponentPublicInstance } from 'vue'
import { Pen, type Drawable } from './pen'
import type { Work } from './painter'
import type { Source } from './words'

type Timer = ReturnType<typeof setTimeout>
interface Page {
  $getAppWebview: () => { evalJS: (code: string) => void } | null
}
export interface ViewAnswer {
  /** Of the question; 0 when the view has just opened. */
  id: number
  answer?: unknown
}

const FRAME_MS = 1000 / 60
/** Frames that a view has not drawn yet. On a slow phone fewer come, instead of ever later ones. */
const MOST_WAITING = 3
/** A view that doesn't answer so long has lost one. */
const LOST_MS = 1000

/** More notes than any chart or signature has: then it is a game, which draws all of it again anyway. */
const MOST_KEPT = 50_000

let ids = 0

class Picture implements Drawable {
  id = ++ids
  width = 0
  height = 0
  onload?: () => void
  onerror?: () => void
  private address = ''

  get src() {
    return this.address
  }
  set src(address: string) {
    this.address = address
    void viewOf()
      .ask('load', this.id, address)
      .then((size) => {
        if (size) [this.width, this.height] = size as [number, number]
        ;(size ? this.onload : this.onerror)?.()
      })
  }
}

/** A canvas that nobody sees: views draw it when they need it. */
class Sheet implements Drawable {
  id = ++ids
  readonly pen = new Pen()
  constructor(
    readonly width: number,
    readonly height: number,
  ) {}
  getContext = () => this.pen as unknown as CanvasRenderingContext2D
  createImage = () => new Picture() as unknown as HTMLImageElement
}

class Canvas {
  private readonly pen = new Pen(() => this.send())
  private size = [0, 0] as [number, number]
  private isNew = false
  private isSending = false

  constructor(
    private readonly view: View,
    private readonly selector: string,
  ) {}

  get width() {
    return this.size[0]
  }
  set width(width: number) {
    this.resize(width, this.height)
  }
  get height() {
    return this.size[1]
  }
  set height(height: number) {
    this.resize(this.width, height)
  }
  private resize(...size: [number, number]) {
    this.size = size
    this.isNew = true
    this.pen.reset()
    this.send()
  }

  /** All that is drawn at once goes together. */
  private send() {
    if (this.isSending) return
    this.isSending = true
    void Promise.resolve().then(() => {
      const { notes, used } = this.pen
      const sources = this.view.lacking(used)
      void this.view.paint({ selector: this.selector, notes, sources, size: this.isNew ? this.size : undefined })
      this.keep({ notes, used: [...used] })
      this.pen.notes = []
      used.clear()
      this.isSending = this.isNew = false
    })
  }

  private batches: { notes: unknown[]; used: Drawable[] }[] = []
  private keep(drawn: (typeof this.batches)[number]) {
    if (this.isNew) this.batches = []
    this.batches.push(drawn)
    // What comes with the size also says how large all is drawn.
    if (this.batches.reduce((sum, { notes }) => sum + notes.length, 0) > MOST_KEPT) this.batches.length = 1
  }
  /** For a view that was made anew. */
  drawAgain() {
    const { pen, batches } = this
    pen.notes = [...batches.flatMap(({ notes }) => notes), ...pen.look(), ...pen.notes]
    batches.flatMap(({ used }) => used).forEach((source) => pen.used.add(source))
    this.isNew = true
    this.send()
  }

  getContext = () => this.pen as unknown as CanvasRenderingContext2D
  createImage = () => new Picture() as unknown as HTMLImageElement
  requestAnimationFrame = (step: (time: number) => void) => this.view.nextFrame(step)
  cancelAnimationFrame = (handle: number) => this.view.forgetFrame(handle)

  /** The picture as a file. */
  async toFile(): Promise<string> {
    const picture = await this.view.ask('copy', this.selector)
    const name = `canvas-${Date.now()}`
    const bitmap = new plus.nativeObj.Bitmap!(name)
    return new Promise<string>((resolve, reject) =>
      bitmap.loadBase64Data(
        String(picture),
        () => bitmap.save(`_doc/${name}.jpg`, { overwrite: true, quality: 100 }, ({ target }) => resolve(target!), reject),
        reject,
      ),
    ).finally(() => bitmap.clear())
  }
}

class View {
  private readonly answers = new Map<number, (answer: unknown) => void>()
  private readonly canvases = new Map<string, Canvas>()
  private open!: () => void
  private readonly isOpen = new Promise<void>((resolve) => (this.open = resolve))

  constructor(private readonly page: Page) {}

  canvasAt(selector: string): Canvas {
    const canvas = this.canvases.get(selector) ?? new Canvas(this, selector)
    this.canvases.set(selector, canvas)
    return canvas
  }

  async ask<What extends keyof Work>(what: What, ...values: Parameters<Work[What]>): Promise<unknown> {
    const id = ++ids
    const answer = new Promise((resolve) => this.answers.set(id, resolve))
    const code = `viewCanvas(${id},'${what}',${JSON.stringify(values)})`
    await this.isOpen
    if (this.isClosed) return undefined
    this.page.$getAppWebview()?.evalJS(code)
    return answer
  }
  private isClosed = false
  /** Whoever still waits hears nothing any more: a picture is then asked for again from another page. */
  close(): void {
    this.isClosed = true
    this.open()
    this.answers.forEach((hear) => hear(undefined))
    this.answers.clear()
  }
  hear({ id, answer }: ViewAnswer): void {
    if (!id) this.begin()
    this.open()
    this.answers.get(id)?.(answer)
    this.answers.delete(id)
  }

  /** An iPhone short of memory throws views away, and makes them anew as the member comes back: empty, and without our pictures. */
  private hasBegun = false
  private begin() {
    if (this.hasBegun) {
      this.answers.forEach((hear) => hear(undefined))
      this.answers.clear()
      this.known.clear()
      this.canvases.forEach((canvas) => canvas.drawAgain())
    }
    this.hasBegun = true
  }

  // ── what it has already ──
  private readonly known = new Map<Drawable, number>()
  lacking(used: Iterable<Drawable>): Source[] {
    const missing: Source[] = []
    for (const source of used) {
      const knownNotes = this.known.get(source)
      if (source instanceof Picture) {
        if (knownNotes === undefined) missing.push([source.id, source.src])
        this.known.set(source, 0)
      } else if (source instanceof Sheet) {
        const { id, width, height, pen } = source
        if (knownNotes === pen.notes.length) continue
        missing.push(...this.lacking(pen.used), [id, width, height, pen.notes.slice(knownNotes), knownNotes === undefined])
        this.known.set(source, pen.notes.length)
      }
    }
    return missing
  }

  // ── frames ──
  private waiting = 0
  private sentAt = 0
  async paint(...frame: Parameters<Work['paint']>): Promise<void> {
    this.waiting++
    this.sentAt = Date.now()
    await this.ask('paint', ...frame)
    this.waiting = Math.max(0, this.waiting - 1)
  }

  private due = 0
  private readonly frames = new Map<number, Timer>()
  /** They are asked for at even times, so that what moves glides. */
  nextFrame(step: (time: number) => void): number {
    const handle = ++ids
    this.due = Math.max(this.due + FRAME_MS, Date.now())
    const come = () => {
      if (Date.now() - this.sentAt > LOST_MS) this.waiting = 0
      if (this.waiting >= MOST_WAITING) {
        this.due = Date.now() + FRAME_MS / 4
        this.frames.set(handle, setTimeout(come, FRAME_MS / 4))
        return
      }
      this.frames.delete(handle)
      step(this.due)
    }
    this.frames.set(handle, setTimeout(come, this.due - Date.now()))
    return handle
  }
  forgetFrame(handle: number): void {
    clearTimeout(this.frames.get(handle))
    this.frames.delete(handle)
  }
}

/** Each page has one. */
const views = new WeakMap<object, View>()

/** Of the page that holds the component, else of the one in front. */
function viewOf(component?: ComponentPublicInstance | null): View {
  const page = (component?.$.root.proxy ?? getCurrentPages().at(-1)) as Page
  const view = views.get(page) ?? new View(page)
  views.set(page, view)
  return view
}

/** `component` holds the canvas. */
export const canvasInView = (selector: string, component?: ComponentPublicInstance | null) => viewOf(component).canvasAt(selector)
export const openSheet = (width: number, height: number) => new Sheet(width, height)
export type ViewCanvas = Canvas

/** For `CanvasView`, which stands in each page and goes with it. */
export const closeView = (component: ComponentPublicInstance) => viewOf(component).close()
/** For `CanvasView`. */
export const hearView = (component: ComponentPublicInstance, answer: ViewAnswer) => viewOf(component).hear(answer)
