/** Whoever goes back by the phone's own key, the browser or the host is asked first, as long as that would lose something. */
import { onBackPress, onUnload } from '@dcloudio/uni-app'
import { useHeldBack } from '@/composables/useHeldBack'

/** `warning` is what a host says that asks by itself. */
export function useBackQuestion(losesRun: () => boolean, ask: () => unknown, warning: () => string): void {
  onBackPress(({ from }) => {
    if (from !== 'backbutton' || !losesRun()) return false
    void ask()
    return true
  })
  useHeldBack(losesRun, ask, warning)

  // #ifdef H5
  const warn = (event: BeforeUnloadEvent) => losesRun() && event.preventDefault()
  window.addEventListener('beforeunload', warn)
  onUnload(() => window.removeEventListener('beforeunload', warn))
  // #endif
}
