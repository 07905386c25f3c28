/** Sending what a member writes to the operator, once, and going back when it has arrived. */
import { ref } from 'vue'
import { feedbackApi, type FeedbackBody } from '@/api/modules/feedback'
import { usePageTimers } from '@/composables/usePageTimers'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { goBack } from '@/utils/navigation'
import { reasonOr } from '@/utils/request'

/** The keys of what is said afterwards. */
export function useFeedback(done = 'feedbackPage.thanks', failed = 'feedbackPage.failed') {
  const submitting = ref(false)
  const { later } = usePageTimers()

  /** `prepare` may take a while, for pictures that are uploaded first. */
  async function send(prepare: () => FeedbackBody | Promise<FeedbackBody>): Promise<void> {
    if (submitting.value) return
    submitting.value = true
    try {
      await feedbackApi.sendFeedback(await prepare())
      showToast(t(done), { done: true })
      // Stays busy until the page has gone, so that a second tap sends nothing twice.
      later(1000, goBack)
    } catch (error) {
      submitting.value = false
      showToast(reasonOr(error, t(failed)))
    }
  }

  return { submitting, send }
}
