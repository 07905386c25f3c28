// #ifdef H5
import { isLettingGo } from '@/composables/useHeldBack'
import { leaveQuestion } from '@/utils/dialog'

/** Going back leaves dialogs open on the web: answered on another page they would still act for the one that is gone. */
window.addEventListener('popstate', (event) => {
  if (!isLettingGo() && leaveQuestion(event)) (uni as unknown as { hideModal: () => void }).hideModal()
})
// #endif
