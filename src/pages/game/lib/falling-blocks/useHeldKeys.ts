/** Keys that go on while a finger rests on them, and the same moves by the arrows of a keyboard, which repeats by itself. */
import { onHide, onShow, onUnload } from '@dcloudio/uni-app'
import { usePageTimers } from '@/composables/usePageTimers'

const REPEAT_MS = 90

/** `moves` by the names that browsers give to keys. */
export function useHeldKeys(moves: Record<string, () => void>, isOpen: () => boolean) {
  const { every } = usePageTimers()
  let stop: (() => void) | undefined

  function hold(move: () => void) {
    stop?.()
    stop = every(REPEAT_MS, move)
  }
  function release() {
    stop?.()
    stop = undefined
  }

  function press(event: KeyboardEvent) {
    const move = isOpen() ? moves[event.key] : undefined
    if (!move) return
    // Or the page would scroll.
    event.preventDefault()
    move()
  }
  // #ifdef H5
  const forget = () => window.removeEventListener('keydown', press)
  onShow(() => window.addEventListener('keydown', press))
  onHide(forget)
  onUnload(forget)
  // #endif

  return { hold, release }
}
