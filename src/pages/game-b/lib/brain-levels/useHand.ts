/** What fingers do in the scene, told as events: a tap, a drag, a swipe, a long press, several fingers. It also knows where things lie meanwhile. */
import { computed, onBeforeUnmount, shallowRef } from 'vue'
import type { Room } from '@/components/game/board-room'
import type { Point, PointerSteps } from '@/composables/usePointer'
import type { BrainEvent, BrainVerdict, BrainWay } from './judge'
import { elementAt, type BrainElement } from './vocabulary'

/** In px: from here on a finger moves, swipes, and two of them spread. */
const MOVED = 8
const SWIPED = 40
const SPREAD = 90
const LONG_MS = 350
/** No tap is what comes so soon after several fingers, or after a move. */
const AFTER_FINGERS_MS = 260
const AFTER_MOVE_MS = 200
/** A mouse has one finger: a click on another thing so soon after the first is the second one. */
const SECOND_CLICK_MS = 500

interface Options {
  items: () => BrainElement[]
  /** Of the scene, in px. */
  size: () => Room
  send: (event: BrainEvent) => BrainVerdict | undefined
  /** Takes a sideways swipe as a shake, where the phone can't tell of one. */
  takeAsShake: () => boolean
}
interface Touch {
  id: string
  item?: BrainElement
  from: Point
  at: number
  hasMoved: boolean
}

const wayOf = (dx: number, dy: number): BrainWay => (Math.abs(dx) > Math.abs(dy) ? (dx > 0 ? 'right' : 'left') : dy > 0 ? 'down' : 'up')

export function useHand({ items, size, send, takeAsShake }: Options) {
  /** How far the thing in the hand was dragged, in px. */
  const drag = shallowRef<{ id: string; dx: number; dy: number }>()
  const slide = shallowRef<{ id: string; value: number }>()
  /** Where things were dropped rightly, in percent. */
  const places = shallowRef<Record<string, Point>>({})
  const things = computed(() => items().map((item) => ({ ...item, ...places.value[item.id] })))

  const fingers = new Map<number, Point>()
  let heldTouch: Touch | undefined
  /** The way between two fingers when they came; 0 once they have spread. */
  let spread = 0
  let noTapBefore = 0
  let clicked: { id: string; at: number } | undefined

  const hit = ({ x, y }: Point) => elementAt(things.value, (x / size().width) * 100, (y / size().height) * 100)
  /** Some scenes have a ground that can be touched. */
  const groundId = () => things.value.find(({ kind }) => kind === 'blank')?.id ?? ''
  const apart = () => {
    const [one, other] = [...fingers.values()]
    return Math.hypot(one!.x - other!.x, one!.y - other!.y)
  }
  const valueAt = ({ x, w }: BrainElement, at: number) => {
    const track = (w / 100) * size().width
    const trackStart = (x / 100) * size().width - track / 2
    return track > 0 ? Math.min(100, Math.max(0, Math.round((100 * (at - trackStart)) / track))) : 0
  }

  function letGo() {
    heldTouch = undefined
    drag.value = undefined
    slide.value = undefined
  }

  function start(point: Point, finger: number) {
    const now = Date.now()
    fingers.set(finger, point)
    if (fingers.size > 1) {
      letGo()
      noTapBefore = now + AFTER_FINGERS_MS
      spread = apart()
      return void send({ type: 'multi', count: fingers.size, ids: [...fingers.values()].flatMap((at) => hit(at)?.id ?? []) })
    }
    const item = hit(point)
    heldTouch = { id: item?.id ?? groundId(), item, from: point, at: now, hasMoved: false }
    if (item?.draggable) drag.value = { id: item.id, dx: 0, dy: 0 }
    if (!isMouse || !item) return
    const before = clicked
    clicked = { id: item.id, at: now }
    if (before && before.id !== item.id && now - before.at < SECOND_CLICK_MS) send({ type: 'multi', count: 2, ids: [before.id, item.id] })
  }

  function move(point: Point, finger: number) {
    fingers.set(finger, point)
    if (fingers.size > 1) {
      if (!spread || apart() - spread <= SPREAD) return
      spread = 0
      return void send({ type: 'multi_spread', count: fingers.size })
    }
    if (!heldTouch) return
    const { item, from } = heldTouch
    const [dx, dy] = [point.x - from.x, point.y - from.y]
    if (!heldTouch.hasMoved && Math.max(Math.abs(dx), Math.abs(dy)) > MOVED) {
      heldTouch.hasMoved = true
      noTapBefore = Date.now() + AFTER_MOVE_MS
    }
    if (item?.draggable) drag.value = { id: item.id, dx, dy }
    if (item?.kind === 'slider') slide.value = { id: item.id, value: valueAt(item, point.x) }
  }

  function end(point: Point, finger: number) {
    fingers.delete(finger)
    const touch = heldTouch
    letGo()
    if (!touch) return
    const { id, item, from } = touch
    const [dx, dy] = [point.x - from.x, point.y - from.y]
    if (item?.kind === 'slider') send({ type: 'set_value', id, value: valueAt(item, point.x) })
    else if (item?.draggable && touch.hasMoved) drop(item, dx, dy)
    else if (Math.max(Math.abs(dx), Math.abs(dy)) > SWIPED) {
      const dir = wayOf(dx, dy)
      const isSideways = dir === 'left' || dir === 'right'
      if (!isSideways || !takeAsShake()) send({ type: 'swipe', id, dir })
    } else press(touch)
  }

  /** First it may be a swipe. What was dropped rightly stays where it lies. */
  function drop(item: BrainElement, dx: number, dy: number) {
    const { id } = item
    const { width, height } = size()
    const [x, y] = [item.x + (100 * dx) / width, item.y + (100 * dy) / height]
    const outside = Math.min(x, y) < 0 || Math.max(x, y) > 100
    let verdict = send({ type: 'swipe', id, dir: wayOf(dx, dy) })
    if (!verdict?.matched) {
      const others = things.value.filter((thing) => thing.id !== id)
      verdict = send({ type: 'drop', id, targetId: outside ? undefined : elementAt(others, x, y)?.id, outside })
    }
    if (verdict?.matched && verdict.feedback !== 'wrong') places.value = { ...places.value, [id]: { x, y } }
  }

  /** A slow tap is still one, where no level waits for a long press. */
  function press({ id, at }: Touch) {
    const now = Date.now()
    const ms = now - at
    const isLong = ms >= LONG_MS
    if (isLong && (send({ type: 'longpress', id, ms })?.matched || send({ type: 'hold', id, ms })?.matched)) return
    if (id && (isLong || now >= noTapBefore)) send({ type: 'tap', id })
  }

  function cancel(_: Point, finger: number) {
    fingers.delete(finger)
    letGo()
  }

  let isMouse = false
  // #ifdef H5
  const onDown = ({ pointerType }: PointerEvent) => void (isMouse = pointerType === 'mouse')
  /** The wheel spreads the two fingers that a mouse lacks. */
  const onWheel = (event: WheelEvent) => {
    if (!(event.target as Element).closest('#brainScene')) return
    event.preventDefault()
    send({ type: 'multi_spread', count: 2 })
  }
  window.addEventListener('pointerdown', onDown, true)
  window.addEventListener('wheel', onWheel, { passive: false })
  onBeforeUnmount(() => {
    window.removeEventListener('pointerdown', onDown, true)
    window.removeEventListener('wheel', onWheel)
  })
  // #endif

  return {
    steps: { start, move, end, cancel } satisfies PointerSteps,
    drag,
    slide,
    places,
    things,
    /** For the next level: everything lies as it did at first. */
    reset() {
      letGo()
      places.value = {}
    },
  }
}
