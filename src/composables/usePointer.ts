/**
 * Drawing, dragging and swiping on a board or a canvas, with a finger or, in the browser, a mouse:
 *   const touch = usePointer('#board', { start, move, end })
 *   <view id="board" @touchstart="touch.down" @touchmove.stop.prevent="touch.move" @touchend="touch.up" @touchcancel="touch.cancel">
 * Points are counted from the board's upper left corner, in px. The page does not scroll meanwhile.
 */
import { onHide, onShow } from '@dcloudio/uni-app'
import { getCurrentInstance, onBeforeUnmount } from 'vue'
import { numberOf, presentIn, recordOf, rowsOf, type PlainRecord } from '@/utils/fields'
import { secondTouches } from '@/utils/second-taps'
import { tellTouch } from './heard-touches'

export interface Point {
  x: number
  y: number
}
/** `finger` tells several fingers apart, in games that take more than one. */
type Step = (point: Point, finger: number) => void
export interface PointerSteps {
  start?: Step
  move?: Step
  end?: Step
  /** The phone took the touch away, as for a swipe back from its edge, or the page went. Without it, that is an end like any other. */
  cancel?: Step
  /** Where one taps, and neither steers nor draws: those who always tap twice have tapped once there. */
  once?: (point: Point) => boolean
  /** A finger that stays still plays here, too, as it aims or charges a throw: no other one takes its place. */
  holds?: boolean
}

/** A finger that stays so long, and strays no further, in px, only lies there. */
const REST_MS = 400
const STRAY = 12

export function usePointer(selector: string, steps: PointerSteps, { fingers = 1 } = {}) {
  const owner = getCurrentInstance()?.proxy
  const fingersDown = new Map<number, Point>()
  const isSecond = secondTouches((point) => !!steps.once?.(point))
  /** Where a touch acts as it comes, it has done its work at once: both thumbs choose cards. */
  const restMs = steps.end ? REST_MS : 0
  /** Where the last finger came, and when; never, once it draws or drags. */
  let came = { x: 0, y: 0, at: Infinity }

  function start(finger: number, point: Point) {
    // Where one finger plays, a thumb that rests on the board makes room for it.
    if (fingers === 1 && !steps.holds && Date.now() - came.at >= restMs) letGo()
    if (fingersDown.size >= fingers || fingersDown.has(finger) || isSecond(point)) return
    fingersDown.set(finger, point)
    came = { ...point, at: Date.now() }
    steps.start?.(point, finger)
  }
  function move(finger: number, point: Point) {
    if (!fingersDown.has(finger)) return
    fingersDown.set(finger, point)
    if (Math.hypot(point.x - came.x, point.y - came.y) > STRAY) came.at = Infinity
    steps.move?.(point, finger)
  }
  function release(finger: number, step: Step | undefined) {
    const last = fingersDown.get(finger)
    if (last && fingersDown.delete(finger)) step?.(last, finger)
  }
  const end = (finger: number) => release(finger, steps.end)
  const cancel = (finger: number) => release(finger, steps.cancel ?? steps.end)
  /** Whoever leaves the page with a finger on the board lets go. */
  const letGo = () => [...fingersDown.keys()].forEach(cancel)
  onHide(letGo)

  // A canvas tells where it was touched; of a board the place must be asked for, which takes a moment.
  let place: Promise<Point> = Promise.resolve({ x: 0, y: 0 })
  const askPlace = () =>
    new Promise<Point>((resolve) => {
      const query = uni.createSelectorQuery()
      if (owner) query.in(owner)
      query
        .select(selector)
        .boundingClientRect((box) => {
          const { left, top } = recordOf(box)
          resolve({ x: numberOf(left), y: numberOf(top) })
        })
        .exec()
    })

  const touchesOf = (event: unknown, list: 'touches' | 'changedTouches') =>
    rowsOf(Array.from((recordOf(event)[list] ?? []) as ArrayLike<PlainRecord>))
  /** Phones don't tell that a finger was lifted when what it touched has gone meanwhile: the next touch shows which are still down. */
  function forgetLifted(event: unknown) {
    const [down, come] = (['touches', 'changedTouches'] as const).map((list) =>
      touchesOf(event, list).map(({ identifier }) => numberOf(identifier)),
    )
    if (down!.length) [...fingersDown.keys()].filter((finger) => !down!.includes(finger) || come!.includes(finger)).forEach(cancel)
  }
  function each(event: unknown, step: (finger: number, point: Point) => void) {
    for (const touch of touchesOf(event, 'changedTouches')) {
      const finger = numberOf(touch.identifier)
      if (touch.x !== undefined) step(finger, { x: numberOf(touch.x), y: numberOf(touch.y) })
      else
        void place.then((corner) =>
          step(finger, {
            x: numberOf(presentIn(touch, 'clientX', 'pageX')) - corner.x,
            y: numberOf(presentIn(touch, 'clientY', 'pageY')) - corner.y,
          }),
        )
    }
  }

  let handlers = {
    down(event: unknown) {
      tellTouch(event)
      forgetLifted(event)
      if (!fingersDown.size) place = askPlace()
      each(event, start)
    },
    move: (event: unknown) => each(event, move),
    up: (event: unknown) => each(event, end),
    cancel: (event: unknown) => each(event, cancel),
  }

  // #ifdef H5
  // Here one kind of event tells of fingers and mouse alike, at once and without the framework's detour.
  const ignore = () => {}
  handlers = { down: ignore, move: ignore, up: ignore, cancel: ignore }
  let board: Element | null = null

  const pointOf = ({ clientX, clientY }: PointerEvent): Point => {
    const { left, top } = board!.getBoundingClientRect()
    return { x: clientX - left, y: clientY - top }
  }
  const onDown = (event: PointerEvent) => {
    const touched = event.button ? null : (event.target as Element).closest(selector)
    if (!touched) return
    board = touched
    start(event.pointerId, pointOf(event))
  }
  const onMove = (event: PointerEvent) => fingersDown.has(event.pointerId) && move(event.pointerId, pointOf(event))
  const onUp = (event: PointerEvent) => end(event.pointerId)
  const onCancel = (event: PointerEvent) => cancel(event.pointerId)

  const listen = () => {
    window.addEventListener('pointerdown', onDown)
    window.addEventListener('pointermove', onMove)
    window.addEventListener('pointerup', onUp)
    window.addEventListener('pointercancel', onCancel)
  }
  const rest = () => {
    window.removeEventListener('pointerdown', onDown)
    window.removeEventListener('pointermove', onMove)
    window.removeEventListener('pointerup', onUp)
    window.removeEventListener('pointercancel', onCancel)
  }
  listen()
  onShow(listen)
  onHide(rest)
  onBeforeUnmount(rest)
  // #endif

  return handlers
}
