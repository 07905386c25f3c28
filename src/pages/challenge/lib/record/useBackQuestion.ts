/** Whoever goes back by the phone's own key, the browser or the host is asked first, as long as that would lose something. */
import { onBackPress, onUnload } from '@dcloudio/uni-app'
import { useHeldBack } from '@/composables/useHeldBack'

export function useBackQuestion(losesRun: () => boolean, ask: () => unknown): void {
  onBackPress(({ from }) => {
    if (from !== 'backbutton' || !losesRun()) return false
    void ask()
    return true
  })
  useHeldBack(losesRun, ask)

  // #ifdef H5
  const warn = (event: BeforeUnloadEvent) => losesRun() && event.preventDefault()
  window.addEventListener('beforeunload', warn)
  onUnload(() => window.removeEventListener('beforeunload', warn))
  // #endif
}
