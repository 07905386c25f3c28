/** Sending what a member writes to the operator, once, and going back when it has arrived. */
import { feedbackApi, type FeedbackBody } from '@/api/modules/feedback'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { usePageTimers } from '@/composables/usePageTimers'
import { showToast } from '@/utils/dialog'
import { t, type TextKey } from '@/utils/i18n'
import { goBack } from '@/utils/navigation'
import { reasonOr } from '@/utils/request'

/** The keys of what is said afterwards. */
export function useFeedback(done: TextKey = 'feedbackPage.thanks', failed: TextKey = 'feedbackPage.failed') {
  const { leave } = usePageTimers()
  const { keep, forget } = useKeptForm('images')

  /** `prepare` may take a while, for pictures that are uploaded first. */
  const { busy: submitting, run: send } = useAction(async (prepare: () => FeedbackBody | Promise<FeedbackBody>) => {
    try {
      const body = await prepare()
      await feedbackApi.sendFeedback({
        ...body,
        title: body.title || t('customerServicePage.defaultTitle'),
        // Not every server has a place of its own for the contact and the pictures.
        content: [body.content, body.contact, ...(body.images ?? [])].filter(Boolean).join('\n'),
      })
    } catch (error) {
      return showToast(reasonOr(error, t(failed)))
    }
    forget()
    showToast(t(done), { done: true })
    await leave(goBack)
  })

  return { submitting, send, keep }
}
