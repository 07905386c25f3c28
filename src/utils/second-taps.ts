/**
 * Many people always tap twice. The second tap is meant for what the first one hit: nothing hears it, whether the same control lies
 * there, the next row or another page. The framework asks here before it tells anybody of a tap: see `build/second-taps`.
 * What is made for quick taps, such as digits and the arrows of a game, says so with `data-quick="1"` beside its `@click`.
 */
interface Tap {
  type: string
  timeStamp: number
  clientX?: number
  clientY?: number
  changedTouches?: ArrayLike<{ clientX: number; clientY: number }>
  currentTarget?: { dataset?: Record<string, unknown> } | null
  detail?: unknown
}

interface Place {
  x: number
  y: number
}

const SECOND_TAP_MS = 350
/** As far as a finger strays between two taps, in px. The cells of a board lie farther apart. */
const STRAY = 24
/** The cards in a hand don't. */
const LEAST_STRAY = 12

const follows = (first: Place & { at: number }, { x, y }: Place, at: number, stray: number) =>
  at - first.at < SECOND_TAP_MS && Math.hypot(x - first.x, y - first.y) < stray

let last = { x: 0, y: 0, at: -Infinity, timeStamp: -1, isSecond: false, isQuick: false, followsQuick: false }

export function isHeard(event: Tap): boolean {
  // For a browser, a key that is pressed clicks as well: that is no tap, and counts as none.
  if (!/^(?:tap|click|onClick)$/.test(event.type) || event.detail === 0) return true
  const { clientX: x, clientY: y } = event.changedTouches?.[0] ?? event
  // What a component tells of a tap comes without its place.
  if (x === undefined || y === undefined) return true

  let at = Date.now()
  // #ifdef H5
  // A busy phone tells of a tap late, and still knows when it came.
  at = event.timeStamp
  // #endif
  // One tap is told to all that lies there, one around the other.
  if (event.timeStamp !== last.timeStamp) {
    const isSecond = follows(last, { x, y }, at, STRAY)
    const first = isSecond ? last : { x, y, at }
    last = { ...first, timeStamp: event.timeStamp, isSecond, isQuick: false, followsQuick: last.isQuick }
  }
  const isQuick = !!event.currentTarget?.dataset?.quick
  if (isQuick) Object.assign(last, { isQuick, at })
  return !last.isSecond || (isQuick && last.followsQuick)
}

interface Node {
  dispatchEvent: (event: Tap) => unknown
}
let isAsked = false
/** The native app finds the framework on the phone, where no build can change it. All elements have one way there to tell of a tap. */
export function askBeforeTaps(element: object): void {
  if (isAsked) return
  let common: object | null = element
  while (common && !Object.prototype.hasOwnProperty.call(common, 'dispatchEvent')) common = Object.getPrototypeOf(common) as object | null
  if (!common) return
  isAsked = true
  const { dispatchEvent } = common as Node
  ;(common as Node).dispatchEvent = function (event) {
    return isHeard(event) && dispatchEvent.call(this, event)
  }
}

/** For a board that listens to the finger itself, and is tapped in some places: tells of each touch, where it begins, whether it is a second tap. */
export function secondTouches(isTapped: (place: Place) => boolean) {
  let first = { x: 0, y: 0, at: -Infinity }
  return (place: Place): boolean => {
    const at = Date.now()
    const isSecond = isTapped(place) && follows(first, place, at, LEAST_STRAY)
    if (!isSecond) first = { ...place, at }
    return isSecond
  }
}
