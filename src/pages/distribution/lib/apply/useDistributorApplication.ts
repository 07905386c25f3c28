/** Applying as a distributor: where the application stands, what is typed, and sending it. */
import { computed, reactive, ref, watch } from 'vue'
import { bodyOf, orRefused } from '@/api/helpers'
import { distributionApi, type ApplicationStatus, type DistributionApplicationStatus } from '@/api/modules/distribution'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { useRecord } from '@/composables/useRecord'
import { showToast } from '@/utils/dialog'
import { textIn } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { isCallbackPhone } from '@/utils/phone'

const say = textsOf('distributionApplyPage')

export function useDistributorApplication() {
  const status = ref<ApplicationStatus>('')
  const reason = ref('')
  const form = reactive({ real_name: '', phone: '', wechat: '', reason: '', invite_code: '' })
  const isAgreed = ref(false)
  const keptForm = useKeptForm()
  keptForm.keep('distributor', form, 'real_name', 'phone', 'wechat', 'reason')

  const { record, state, open } = useRecord(
    // Whoever never applied may get an empty status, no answer at all, or a refusal that says so: the form is theirs.
    async (): Promise<Partial<DistributionApplicationStatus>> => {
      const answer = bodyOf(await orRefused(distributionApi.getApplication()))
      // One that was sent stands, also where the next answer says nothing of it.
      return answer.status ? answer : (record.value ?? answer)
    },
    { failure: '获取申请状态失败:' },
  )
  watch(record, (answer) => {
    status.value = answer?.status ?? ''
    reason.value = textIn(answer, 'reject_reason')
  })

  const { busy, run: send } = useAction(
    async () => {
      const answer = bodyOf(await distributionApi.apply({ ...form }))
      // An earlier application may have been approved meanwhile.
      status.value = answer.status === 'approved' ? answer.status : 'pending'
      keptForm.forget()
      if (status.value === 'pending') showToast(say('submitSuccess'), { done: true })
    },
    { failure: '提交申请失败:', unsaid: 'distributionApplyPage.submitFailed' },
  )
  const isComplete = computed(() => [form.real_name, form.phone, form.wechat].every((text) => text.trim()) && isAgreed.value && !busy.value)

  function submit() {
    if (!isComplete.value) return
    if (isCallbackPhone(form.phone)) return send()
    showToast(say('phoneInvalid'))
  }
  /** Only takes the card away: the form stands below it already. */
  const applyAgain = () => void (status.value = '')

  return { record, state, open, status, reason, form, isAgreed, isComplete, busy, submit, applyAgain }
}
