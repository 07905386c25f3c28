/**
 * The browser's key for going back, answered by the page as long as it wants to:
 *   useHeldBack(() => isReading.value, () => (isReading.value = false))
 * Nobody can refuse a browser that goes back. So it gets the page twice, and going back from the one leads to the other. Whoever
 * leaves the page meanwhile waits for `letBackGo` first. The key of a phone is heard by `onBackPress`.
 * Nor can anybody refuse the host of a mini program. But it asks by itself, in the words of `warning`, before something is lost.
 */
import { onUnload } from '@dcloudio/uni-app'
import { shallowReactive, watch } from 'vue'
import { isAnswer } from '@/utils/dialog'
import { callPlatform } from '@/utils/platform'

/** What closes the sheets over the page in front, the one opened last at the end: `start/dialogs` calls it before the key means anything else. */
export const sheets = shallowReactive(new Set<() => unknown>())

/** On the way from the second to the first. */
let going: Promise<void> | undefined
/** Such a step leads from a page to itself: nobody has left anything. */
export const isLettingGo = () => !!going
const isSecond = (state: unknown) => !!(state as { isSecond?: boolean } | null)?.isSecond

let isHostAsking = false
function letHostAsk(warning: string): Promise<unknown> {
  if (!warning && !isHostAsking) return Promise.resolve()
  isHostAsking = !!warning
  return callPlatform(warning ? 'enableAlertBeforeUnload' : 'disableAlertBeforeUnload', warning ? { message: warning } : {}).catch(() => {})
}

/** Before a page is left on purpose: a step back would only lead to the page itself. */
export function letBackGo(): Promise<void> {
  // #ifdef H5
  if (!going && isSecond(history.state)) {
    going = new Promise<void>((resolve) => {
      window.addEventListener('popstate', () => resolve(), { once: true })
      // Whatever a browser makes of that, it holds nobody up.
      setTimeout(resolve, 1000)
    }).then(() => {
      going = undefined
    })
    history.back()
  }
  // #endif
  // #ifdef MP
  void letHostAsk('')
  // #endif
  return going ?? Promise.resolve()
}

export function useHeldBack(isWanted: () => boolean, back: () => unknown, warning = () => ''): void {
  // #ifdef MP
  watch(() => (isWanted() ? warning() : ''), letHostAsk, { flush: 'sync' })
  onUnload(() => letHostAsk(''))
  // #endif
  // #ifdef H5
  const { pathname } = window.location
  const isHere = () => window.location.pathname === pathname
  /** A page that is loaded anew is still there twice. */
  let isHeld = isSecond(history.state)
  function hold() {
    isHeld = true
    history.pushState({ ...history.state, isSecond: true }, '')
  }
  async function settle() {
    await going
    if (!isHere() || isWanted() === isHeld) return
    if (isHeld) void letBackGo()
    else hold()
  }
  function hear(event: PopStateEvent) {
    if (!isHere()) return
    const { state } = event
    const isPressed = isHeld && !going && !isSecond(state)
    isHeld = isSecond(state)
    if (going) return
    if (!isPressed || isAnswer(event)) return void settle()
    if (!isWanted()) return history.back()
    hold()
    back()
  }
  watch(isWanted, settle)
  window.addEventListener('popstate', hear)
  onUnload(() => window.removeEventListener('popstate', hear))
  // #endif
}
