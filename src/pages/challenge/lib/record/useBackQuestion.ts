/** Whoever goes back by the phone's own key, the browser or the host is asked first, as long as that would lose something. */
import { onBackPress, onUnload } from '@dcloudio/uni-app'
import { watch } from 'vue'
// #ifdef MP
import { callPlatform } from '@/utils/platform'
// #endif

/** `warning` is what a host says that asks by itself. Before the page is left on purpose, `release` must have ended. */
export function useBackQuestion(losesRun: () => boolean, ask: () => unknown, warning: () => string) {
  onBackPress(({ from }) => {
    if (from !== 'backbutton' || !losesRun()) return false
    void ask()
    return true
  })
  let release = async () => {}

  // #ifdef H5
  /** Nobody can refuse a browser that goes back. So it gets this page twice, and going back from the one leads to the other. */
  const isSecond = (state: unknown) => !!(state as { isSecond?: boolean } | null)?.isSecond
  const { pathname } = window.location
  let isHeld = false
  let released: (() => void) | undefined
  function hold() {
    isHeld = true
    history.pushState({ ...history.state, isSecond: true }, '')
  }
  function hear({ state }: PopStateEvent) {
    if (!isHeld || isSecond(state) || window.location.pathname !== pathname) return
    isHeld = false
    const isWanted = released
    released = undefined
    if (isWanted) return isWanted()
    if (!losesRun()) return history.back()
    hold()
    void ask()
  }
  release = () =>
    new Promise((resolve) => {
      if (!isHeld) return resolve()
      released = resolve
      history.back()
      // Whatever a browser makes of that, it holds nobody up.
      setTimeout(resolve, 1000)
    })
  const warn = (event: BeforeUnloadEvent) => losesRun() && event.preventDefault()
  watch(losesRun, (loses) => loses && !isHeld && hold())
  window.addEventListener('popstate', hear)
  window.addEventListener('beforeunload', warn)
  onUnload(() => {
    window.removeEventListener('popstate', hear)
    window.removeEventListener('beforeunload', warn)
  })
  // #endif

  // #ifdef MP
  const guard = (isOn: boolean) =>
    void callPlatform(isOn ? 'enableAlertBeforeUnload' : 'disableAlertBeforeUnload', isOn ? { message: warning() } : {}).catch(() => {})
  watch(losesRun, guard, { flush: 'sync' })
  onUnload(() => guard(false))
  // #endif

  return { release }
}
