/** Applying for a trial that costs no money: where it goes, why one wants it, and what the server says. */
import { reactive, ref } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, orMissing } from '@/api/helpers'
import { trialApi, type TrialRecord } from '@/api/modules/trial'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { openPage, pageUrl } from '@/utils/navigation'
import { isAlreadyTold, reasonOr, whileLoading } from '@/utils/request'
import { requestKeys } from '@/utils/request-key'
import { useReceiver } from './useReceiver'

export const MOST_WORDS = 200

export function useTrialApply() {
  let trialId = ''
  // Zero means that no variant was named; submit then takes the first one of the trial.
  const specId = ref(0)
  // Within this composable only a successful application without payment moves it, straight to 2.
  const step = ref(0)
  const reason = ref('')
  const isAgreed = ref(false)
  /** As the server numbers it. */
  const applicationNo = ref('')
  const receiver = useReceiver()
  const once = requestKeys()
  const { isGone } = usePageTimers()
  const keptForm = useKeptForm()

  const trial = useRecord(
    async (id: string) => (await orMissing(trialApi.getTrialProductDetail(id), REFUSED.notThere)) as TrialRecord | undefined,
  )

  // Has to run before submit, which needs the loaded record and falls back on the id kept here.
  async function open({ id = '', spec_id }: Record<string, string>): Promise<void> {
    trialId = id
    // A missing or unreadable number gives NaN, which becomes 0.
    specId.value = Number(spec_id) || 0
    // The trial's id in the key keeps the reasons written for different trials apart. The reactive
    // wrapper unwraps the ref, so a text put back into the form's field lands in reason itself.
    if (id) keptForm.keep(`trial_wish_${id}`, reactive({ reason }), 'reason')
    if (id) await Promise.all([trial.open(id), receiver.loadUsual()])
    else trial.state.value = 'missing'
  }

  // The wish is put together outside the try, so a trial must be loaded by then. After that an
  // answer leads either to the payment page or to step 2, and a failure to a message and a reload.
  const { busy, run: submit } = useAction(async () => {
    if (!isAgreed.value) return showToast(t('trialPaymentPage.agreeFirst'))
    const wish = {
      // Not every record says its own number.
      trial_id: trial.record.value!.id || trialId,
      spec_id: specId.value || trial.record.value!.specifications?.[0]?.id,
      address_id: receiver.address.value.id,
      reason: reason.value.trim(),
    }
    try {
      const answer = bodyOf(await whileLoading(t('trialApplyPage.submitting'), () => trialApi.applyTrial(once(wish))))
      // Forgotten only once the server has answered without an error, so after a refusal the
      // written reason is still kept for another attempt.
      keptForm.forget()
      // The price may have changed since the member came here.
      if (Number(answer.need_pay))
        return void (
          isGone() || openPage(pageUrl('/pages/trial/payment/index', { id: answer.application_id, applied: 1 }), { replace: true })
        )
      // Reached only when need_pay is missing or reads as zero, such as '0'. Without an
      // application number the id stands in, say 57 as '57'; without either the text stays empty
      // instead of reading 'undefined'.
      applicationNo.value = answer.application_no || String(answer.application_id ?? '')
      step.value = 2
      showToast(t('trialApplyPage.toastSuccess'), { done: true })
    } catch (error) {
      // A failure the member has already been told about gets no second toast, but the trial is
      // reloaded either way.
      if (!isAlreadyTold(error)) showToast(reasonOr(error, t('trialApplyPage.toastFailed')))
      // It may have been applied for elsewhere: then the page says so.
      void trial.reload()
    }
  })

  return {
    trial: trial.record,
    state: trial.state,
    reload: trial.reload,
    open,
    specId,
    step,
    reason,
    isAgreed,
    address: receiver.address,
    choose: receiver.choose,
    busy,
    submit,
    applicationNo,
  }
}
