// #ifdef H5
import { isLettingGo } from '@/composables/useHeldBack'
import { isAsking, leaveQuestion } from '@/utils/dialog'

function hide() {
  const { hideModal, hideActionSheet } = uni as unknown as Record<'hideModal' | 'hideActionSheet', () => void>
  hideModal()
  hideActionSheet()
}
const positionOf = (state: unknown) => Number((state as { position?: unknown } | undefined)?.position)
/** Where the router stands, whatever the browser shows meanwhile. */
const here = () => positionOf((getApp() as { $router?: { options: { history: History } } } | undefined)?.$router?.options.history.state)

let isReturning = false

/**
 * Going back closes a question, a prompt or a list to choose from, and the page below it stays. Nobody can refuse a browser that goes back: it is sent forward again,
 * and the router hears of neither step. A page that is there twice, see `useHeldBack`, stays by itself.
 */
function hear(event: PopStateEvent) {
  if (isLettingGo() || !(isReturning || isAsking())) return
  hide()
  const steps = here() - positionOf(event.state)
  if (steps || isReturning) event.stopImmediatePropagation()
  isReturning = !!steps
  if (steps) history.go(steps)
  else leaveQuestion(event)
}
window.addEventListener('popstate', hear, true)

/** A page that closes by itself takes its question along: answered on another page it would still act for the one that is gone. */
uni.addInterceptor('navigateBack', {
  invoke() {
    if (!isAsking()) return
    hide()
    leaveQuestion()
  },
})
// #endif
