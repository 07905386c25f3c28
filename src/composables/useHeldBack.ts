/**
 * The browser's key for going back, answered by the page as long as it wants to:
 *   useHeldBack(() => isReading.value, () => (isReading.value = false))
 * Nobody can refuse a browser that goes back. So it gets the page twice, and going back from the one leads to the other. Whoever
 * leaves the page meanwhile waits for `letBackGo` first. The key of a phone is heard by `onBackPress`.
 * The host of a mini program has a way back of its own over most pages, and asks there by itself, in the words of `warning`. On a page
 * with a head of its own, which gives none, `BackCatcher` calls `back`.
 * An iPhone's swipe from the edge asks nobody in the native app: it rests meanwhile, and the bar leads back.
 */
import { onHide, onShow, onUnload } from '@dcloudio/uni-app'
import { ref, watch } from 'vue'
// #ifdef APP-PLUS
import { getCurrentInstance, onMounted } from 'vue'
// #endif
import { isAnswer } from '@/utils/dialog'
import { callPlatform } from '@/utils/platform'
import { sheets } from '@/utils/sheets'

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

// #ifdef MP
function holdLikeSheet(isWanted: () => boolean, back: () => unknown): void {
  const isInFront = ref(true)
  onShow(() => void (isInFront.value = true))
  onHide(() => void (isInFront.value = false))
  watch(
    () => isWanted() && isInFront.value,
    (isHeld) => void (isHeld ? sheets.add(back) : sheets.delete(back)),
    { immediate: true, flush: 'sync' },
  )
  onUnload(() => sheets.delete(back))
}
// #endif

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

export function useHeldBack(isWanted: () => boolean, back: () => unknown, warning?: () => string): void {
  // #ifdef MP
  if (warning) {
    watch(() => (isWanted() ? warning() : ''), letHostAsk, { flush: 'sync' })
    onUnload(() => letHostAsk(''))
  } else holdLikeSheet(isWanted, back)
  // #endif
  // #ifdef APP-PLUS
  const page = getCurrentInstance()?.root.proxy as unknown as { $getAppWebview: () => PlusWebviewWebviewObject | null }
  const setSwipe = (isHeld: boolean) => {
    // With no page below it, a swipe would leave an empty app.
    const canLeave = !isHeld && getCurrentPages().length > 1
    page.$getAppWebview()?.setStyle({ popGesture: canLeave ? 'close' : 'none' })
  }
  onMounted(() => watch(isWanted, setSwipe, { immediate: isWanted() }))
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
