/**
 * Tells a game's frame of every finger that comes down. Mini programs keep touches of a canvas from the elements around it, and
 * so do `.stop` and `.prevent`: whoever handles such a touch passes it on by `tellTouch`, as `usePointer` does.
 */
import { onHide, onShow } from '@dcloudio/uni-app'
import { onBeforeUnmount, onMounted } from 'vue'

const ears = new Set<() => void>()
let last: number | undefined

/** A touch that is told in several places counts once. */
export function tellTouch(event: unknown): void {
  const { timeStamp } = event as { timeStamp?: number }
  if (timeStamp !== undefined && timeStamp === last) return
  last = timeStamp
  ears.forEach((hear) => hear())
}

/** As long as the page is seen. */
export function onTouch(hear: () => void): void {
  let listen = (): unknown => ears.add(hear)
  let rest = (): unknown => ears.delete(hear)
  // #ifdef H5
  // Here mouse and keyboard play, too, and nothing is kept from the window.
  const heard = ['pointerdown', 'keydown'] as const
  listen = () => heard.forEach((name) => window.addEventListener(name, hear, true))
  rest = () => heard.forEach((name) => window.removeEventListener(name, hear, true))
  // #endif
  onMounted(listen)
  onShow(listen)
  onHide(rest)
  onBeforeUnmount(rest)
}
