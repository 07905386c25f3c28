/** Many people tap twice, and the second tap is meant for what stood there before. */
// #ifdef MP
import { onUnload } from '@dcloudio/uni-app'
// #endif
import { inject, onBeforeUnmount, onUnmounted, provide, ref, watch } from 'vue'

const REST_MS = 400
/** One goes and the next one comes in the same breath. */
const BREATH_MS = 50
let oneLeftAt = 0

/** As far as a finger strays between two taps. */
const STRAY = 40
let last = { x: 0, y: 0, control: {}, leftAt: -Infinity }

const STAYS = 'stays'
/** For pages and dialogs: what leaves along with them is no row, and beneath it lies nothing that has moved up. */
export function holdRows(isOpen = () => true): void {
  let isThere = true
  const leave = () => void (isThere = false)
  onBeforeUnmount(leave)
  // #ifdef MP
  // There a page ends after all that it holds.
  onUnload(leave)
  // #endif
  provide(STAYS, () => isThere && isOpen())
}

/**
 * For each control of a row: tells whether a tap is meant for it. Where the one that was tapped last has left with its row, the
 * next row lies beneath the finger, and takes no tap there for a moment.
 */
export function useMeantTaps() {
  const control = {}
  const doOthersStay = inject(STAYS, () => true)
  onBeforeUnmount(() => {
    if (last.control === control && doOthersStay()) last.leftAt = Date.now()
  })
  return (event: unknown): boolean => {
    const { clientX: x = 0, clientY: y = 0 } = (event as Partial<TouchEvent>).changedTouches?.[0] ?? {}
    if (Math.abs(Date.now() - last.leftAt) < REST_MS && Math.hypot(x - last.x, y - last.y) < STRAY) {
      // Some tap three times.
      last.leftAt = Date.now()
      return false
    }
    last = { x, y, control, leftAt: -Infinity }
    return true
  }
}

/**
 * A control whose meaning has changed, or that took the place of another one, says for a moment that it is new, and lies
 * under a `pk-rest` then.
 */
export function useJustChanged(meaning: () => unknown) {
  const isNew = ref(false)
  let timer: ReturnType<typeof setTimeout> | undefined

  function rest() {
    clearTimeout(timer)
    isNew.value = true
    timer = setTimeout(() => void (isNew.value = false), REST_MS)
  }

  if (Date.now() - oneLeftAt < BREATH_MS) rest()
  // A figure that changes, such as a clock or a price, leaves the meaning as it is.
  watch(() => String(meaning()).replace(/[\d.,:]+/g, ''), rest)
  onBeforeUnmount(() => void (oneLeftAt = Date.now()))
  onUnmounted(() => clearTimeout(timer))
  return isNew
}
