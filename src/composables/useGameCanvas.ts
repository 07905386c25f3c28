/**
 * The canvas of a game page: sized for the screen's density, with a frame loop and clocks that rest while the page is hidden.
 *   const game = useGameCanvas({ selector: '#duckDashCanvas' })
 *   await game.ready()
 *   game.run({ every: 1 / 30, step: (seconds) => …, draw: (ahead) => … })
 * The game draws in the page's own pixels, `game.W` by `game.H`. Rounds have all this from `useCanvasRound`.
 */
import { onHide, onReady, onShow } from '@dcloudio/uni-app'
import { getCurrentInstance, onBeforeUnmount } from 'vue'
import { densityUpTo } from '@/game-kit/canvas/pictures'
import { isPlainObject, numberOf, presentIn } from '@/utils/fields'
import { logger } from '@/utils/log'
import { findCanvas, type FoundCanvas } from './canvas'
import { clamp } from '@/utils/clamp'
import { readGameViewport, type GameViewport } from './useGameSafeArea'

export { clamp }

/** A mini program's canvas has frames and pictures of its own; a browser's leaves both to the window. */
export interface GameCanvasNode extends HTMLCanvasElement {
  requestAnimationFrame?: (callback: FrameStep) => number
  cancelAnimationFrame?: (handle: number) => void
  createImage?: () => HTMLImageElement
}
type FrameStep = (time: number) => void
type Timer = ReturnType<typeof setInterval>

/** A game's time goes in even steps, on a slow phone too, so that it is the same game there. */
export interface GameLoop {
  /** Seconds between two steps. */
  every?: number
  /** Called as often as the time asks for. Music games read their own clock and leave it out. */
  step?: (seconds: number) => void
  /**
   * Called once in each frame. `ahead` are the seconds since the last step: what is drawn so much further on its way glides.
   * `passed` are those since the last frame.
   */
  draw: (ahead: number, passed: number) => void
}

export interface GameCanvasOptions {
  selector: string
  /** The highest density used: more costs time and is hardly seen. */
  dprCap?: number
  onReady?: (game: GameCanvas) => void
}

export interface GameCanvas {
  readonly canvas: GameCanvasNode | undefined
  readonly ctx: CanvasRenderingContext2D | undefined
  readonly W: number
  readonly H: number
  readonly dpr: number
  readonly viewport: GameViewport
  readonly safeAreaStyle: string
  readonly paused: boolean
  /** Called after the canvas has changed its size. */
  onResize?: (game: GameCanvas) => void
  ready: () => Promise<GameCanvas | undefined>
  resize: () => Promise<GameCanvas | undefined>
  /** Until `stop`. */
  run: (loop: GameLoop) => void
  stop: () => void
  raf: (callback: FrameStep) => number | undefined
  caf: (handle: number | undefined) => void
  setInterval: (callback: () => void, delay: number) => symbol | undefined
  clearInterval: (token: symbol | undefined) => void
  onHideCleanup: (step: () => void) => () => void
  toLocal: (point: unknown) => { x: number; y: number }
  pause: () => void
  resume: () => void
  destroy: () => void
}

const [USUAL_WIDTH, USUAL_HEIGHT] = [375, 320]
const MOST_TRIES = 60
const TRY_AGAIN_MS = 80
const LOOK_FOR_RESIZE_MS = 700
/** After a hitch a game goes on where it was, instead of jumping ahead. */
const LONGEST_GAP = 0.1
/** Frames come a little early or late; without this a step would now and then fall into the next one. */
const EARLY = 0.001

/** Lays the path; the caller fills or strokes it. */
export function roundRectPath(ctx: CanvasRenderingContext2D, x: number, y: number, width: number, height: number, radius: number): void {
  ctx.beginPath()
  if (typeof ctx.roundRect === 'function') {
    ctx.roundRect(x, y, width, height, radius)
    return
  }
  const r = Math.min(Math.max(numberOf(radius), 0), width / 2, height / 2)
  const [right, bottom] = [x + width, y + height]
  ctx.moveTo(x + r, y)
  ctx.lineTo(right - r, y)
  ctx.quadraticCurveTo(right, y, right, y + r)
  ctx.lineTo(right, bottom - r)
  ctx.quadraticCurveTo(right, bottom, right - r, bottom)
  ctx.lineTo(x + r, bottom)
  ctx.quadraticCurveTo(x, bottom, x, bottom - r)
  ctx.lineTo(x, y + r)
  ctx.quadraticCurveTo(x, y, x + r, y)
  ctx.closePath()
}

export function useGameCanvas({ selector, dprCap, onReady: tellReady }: GameCanvasOptions): GameCanvas {
  const owner = getCurrentInstance()?.proxy
  const viewport = readGameViewport()
  let canvas: GameCanvasNode | undefined
  let ctx: CanvasRenderingContext2D | undefined
  let [W, H, dpr] = [0, 0, 1]
  let isPaused = false
  let isDestroyed = false

  /** Adopts a canvas at its present size. */
  function fit({ node, width, height }: FoundCanvas) {
    canvas = node
    W = width
    H = height
    node.width = Math.round(W * dpr)
    node.height = Math.round(H * dpr)
    ctx = node.getContext('2d') ?? undefined
    if (!ctx) return
    // #ifdef H5
    // The framework multiplies the coordinates of most drawing functions itself, but not of all.
    Object.assign(ctx, { __hidpi__: false })
    // #endif
    if (typeof ctx.setTransform === 'function') ctx.setTransform(dpr, 0, 0, dpr, 0, 0)
    else (ctx as CanvasRenderingContext2D).scale(dpr, dpr)
  }

  // ── finding it ──
  let found: Promise<GameCanvas | undefined> | undefined
  let poll: Timer | undefined

  async function setUp(tell?: (game: GameCanvas) => void): Promise<GameCanvas | undefined> {
    for (let tries = 1; ; tries++) {
      const answer = await findCanvas(selector, owner)
      if (isDestroyed) return undefined
      if (answer) {
        dpr = densityUpTo(dprCap)
        fit({ node: answer.node, width: Math.max(1, answer.width || USUAL_WIDTH), height: Math.max(1, answer.height || USUAL_HEIGHT) })
        break
      }
      if (tries >= MOST_TRIES) {
        logger.warn('[gameCanvas] 画布节点超过安全阈值仍不可用，放行开局（页面按无画布降级）')
        return game
      }
      await new Promise((resolve) => setTimeout(resolve, TRY_AGAIN_MS))
      if (isDestroyed) return undefined
    }
    try {
      tell?.(game)
    } catch (error) {
      logger.error('[gameCanvas] onReady 回调异常（已捕获，不阻断开局）:', error)
    }
    if (!isDestroyed) poll ??= setInterval(lookForResize, LOOK_FOR_RESIZE_MS)
    return game
  }

  async function lookForResize() {
    if (isPaused || !ctx) return
    const answer = await findCanvas(selector, owner)
    if (isPaused || isDestroyed || !answer || answer.width <= 0 || answer.height <= 0) return
    if (Math.abs(answer.width - W) < 1 && Math.abs(answer.height - H) < 1) return
    fit(answer)
    try {
      game.onResize?.(game)
    } catch {
      /* the next frame draws anyway */
    }
  }

  // ── frames ──
  let pending: number | undefined
  let remembered: FrameStep | undefined

  function raf(callback: FrameStep): number | undefined {
    if (typeof callback !== 'function' || isDestroyed) return undefined
    remembered = callback
    if (isPaused) return undefined
    if (pending !== undefined) return pending
    const frame = (time?: number) => {
      pending = undefined
      if (isPaused || isDestroyed) return
      callback(Number.isFinite(time) ? time! : Date.now())
    }
    if (canvas?.requestAnimationFrame) pending = canvas.requestAnimationFrame(frame)
    else if (typeof requestAnimationFrame === 'function') pending = requestAnimationFrame(frame)
    else pending = setTimeout(frame, 16) as unknown as number
    return pending
  }

  function caf(handle: number | undefined) {
    if (handle === undefined) return
    if (canvas?.cancelAnimationFrame) canvas.cancelAnimationFrame(handle)
    else if (typeof cancelAnimationFrame === 'function') cancelAnimationFrame(handle)
    else clearTimeout(handle)
    if (handle === pending) pending = undefined
  }

  function stop() {
    caf(pending)
    remembered = undefined
  }

  function run({ every = 1 / 60, step, draw }: GameLoop) {
    let last: number | undefined
    let ahead = 0
    const frame = (time: number) => {
      const passed = clamp((time - (last ?? time)) / 1000, 0, LONGEST_GAP)
      last = time
      // Asked for first, so that `stop` within a step ends the loop.
      raf(frame)
      if (step) ahead += passed
      for (; step && ahead > every - EARLY && remembered === frame; ahead -= every) step(every)
      draw(remembered === frame ? Math.max(0, ahead) : 0, passed)
    }
    stop()
    raf(frame)
  }

  // ── clocks ──
  const intervals = new Map<symbol, { callback: () => void; delay: number; timer?: Timer }>()
  const cleanups = new Set<() => void>()

  function wind() {
    if (isPaused || isDestroyed) return
    for (const interval of intervals.values()) interval.timer ??= setInterval(interval.callback, interval.delay)
  }

  function pause() {
    if (isPaused || isDestroyed) return
    isPaused = true
    caf(pending)
    for (const interval of intervals.values()) {
      clearInterval(interval.timer)
      interval.timer = undefined
    }
  }

  function resume() {
    if (!isPaused || isDestroyed) return
    isPaused = false
    wind()
    if (remembered) raf(remembered)
  }

  function destroy() {
    if (isDestroyed) return
    pause()
    isDestroyed = true
    clearInterval(poll)
    cleanups.clear()
    intervals.clear()
    remembered = canvas = ctx = undefined
  }

  const game: GameCanvas = {
    get canvas() {
      return canvas
    },
    get ctx() {
      // #ifdef H5
      // When the element changes its size, the framework takes the canvas back: full density, and its own way of counting.
      if (canvas && (ctx as { __hidpi__?: boolean } | undefined)?.__hidpi__) fit({ node: canvas, width: W, height: H })
      // #endif
      return ctx
    },
    get W() {
      return W
    },
    get H() {
      return H
    },
    get dpr() {
      return dpr
    },
    get paused() {
      return isPaused
    },
    viewport,
    safeAreaStyle: viewport.style,
    ready: () => (found ??= setUp(tellReady)),
    resize: () => (found = setUp()),
    run,
    stop,
    raf,
    caf,
    setInterval(callback, delay) {
      if (typeof callback !== 'function') return undefined
      const token = Symbol('interval')
      intervals.set(token, { callback, delay })
      wind()
      return token
    },
    clearInterval(token) {
      const interval = token && intervals.get(token)
      if (!interval) return
      clearInterval(interval.timer)
      intervals.delete(token)
    },
    onHideCleanup(step) {
      cleanups.add(step)
      return () => cleanups.delete(step)
    },
    toLocal(point) {
      const givenPoint = isPlainObject(point) ? point : {}
      return {
        x: clamp(numberOf(presentIn(givenPoint, 'x', 'clientX', 'pageX')), 0, W || USUAL_WIDTH),
        y: clamp(numberOf(presentIn(givenPoint, 'y', 'clientY', 'pageY')), 0, H || USUAL_HEIGHT),
      }
    },
    pause,
    resume,
    destroy,
  }

  onReady(() => void game.ready())
  onHide(() => {
    pause()
    cleanups.forEach((step) => step())
  })
  onShow(resume)
  onBeforeUnmount(destroy)
  return game
}
