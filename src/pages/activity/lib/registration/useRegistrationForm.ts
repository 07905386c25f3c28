/** Registering for one activity: what its form asks for, sending it, and undoing it. */
import { computed, reactive, ref, watchEffect } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, orSaidMissing } from '@/api/helpers'
import { registrationApi, type RegistrationForm } from '@/api/modules/registration'
import { loadSubscribeTemplates, requestSubscribeConsent, SUBSCRIBE_SCENES } from '@/api/modules/subscribe'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { confirmDialog, showToast } from '@/utils/dialog'
import { isBlank, numberOf } from '@/utils/fields'
import { t, textsOf } from '@/utils/i18n'
import { reportActivityInvite, reportKeptActivityInvite } from '@/subjects/members/invite'
import { goBack, openLogin } from '@/utils/navigation'
import { removeStorageSafe } from '@/utils/storage'
import { fieldsIn, ownIn, problemIn, summaryOf } from './form'
import { usePhonePrefill } from './usePhonePrefill'

/** Earlier versions kept the consent; now it is given anew for each activity. */
const LEGACY_ACTIVITY_AGREEMENT_KEYS = [
  'activity_agreed',
  'activityAgreement',
  'activityRegistrationAgreed',
  'registration_agreed',
  'agree_agreement',
]

const say = textsOf('activityRegistrationPage')

export function useRegistrationForm() {
  const id = ref('')
  const words = reactive({ real_name: '', phone: '', remark: '' })
  const isAgreed = ref(false)
  /** The number of the registration that was just made; 0 until then. */
  const made = ref<number>()
  const { hint, fillName, prefill } = usePhonePrefill(words)
  const { later } = usePageTimers()
  const keptForm = useKeptForm()

  const {
    record: form,
    state,
    open: read,
    reload,
  } = useRecord(
    async (wantedId: string): Promise<RegistrationForm | undefined> => {
      // An empty answer, or none, asks for what forms usually ask for; a later one changes nothing.
      const answer = registrationApi.getRegistrationForm(wantedId).then((found): RegistrationForm => {
        const body = bodyOf(found)
        return isBlank(body) && form.value ? form.value : { fields: [], ...body }
      })
      const found = await orSaidMissing(answer, REFUSED.notThere)
      // Also for whoever comes back from the login, or with a new phone number.
      void prefill()
      return found
    },
    { failure: '加载表单配置失败:' },
  )
  /** Where its questions did not load, the usual ones are asked, also while they are read again. */
  const isUsable = ref(false)
  watchEffect(() => {
    if (state.value !== 'loading') isUsable.value = state.value !== 'missing'
  })
  const fields = computed(() => fieldsIn(form.value))
  const summary = computed(() => summaryOf(form.value))
  const ownRegistration = computed(() => ownIn(form.value))
  const blocked = computed(() => form.value?.block_reason ?? '')
  const hasAgreement = computed(() => !!(form.value?.show_agreement ?? true))
  const problem = computed(() => (hasAgreement.value && !isAgreed.value ? 'agreementRequired' : problemIn(fields.value, words)))

  async function open(query: Partial<Record<string, string>>): Promise<void> {
    LEGACY_ACTIVITY_AGREEMENT_KEYS.forEach((key) => removeStorageSafe(key))
    const { atype, aid } = query
    void reportActivityInvite({ ...query, activity_type: atype || 'marketing', activity_id: aid || query.id })
    // The friend whose link led here counts only before one registers: what got no answer is told again.
    if (getAccessToken()) void reportKeptActivityInvite()
    if (!query.id) {
      state.value = 'missing'
      showToast(say('titleFallback'))
      later(800, goBack)
      return
    }
    id.value = query.id
    // The number comes from the account each time, and so does a name that nobody has changed.
    fillName()
    keptForm.keep(`registration_${query.id}`, words, 'real_name', 'remark')
    void loadSubscribeTemplates()
    await read(query.id)
  }

  async function submitActivityRegistration(): Promise<void> {
    if (hasAgreement.value && !isAgreed.value) return showToast(say('agreementRequired'))
    if (!getAccessToken()) return void openLogin()
    if (problem.value) return showToast(say(problem.value))
    await requestSubscribeConsent(SUBSCRIBE_SCENES.ACTIVITY_REGISTER).catch(() => {})
    const [real_name, phone, remark] = [words.real_name.trim(), words.phone.trim(), words.remark.trim()]
    const answer = await registrationApi.submitRegistration(id.value, { real_name, name: real_name, phone, remark })
    made.value = numberOf(answer?.registration_id)
    keptForm.forget()
    showToast(say('submitSuccess'), { done: true })
  }
  const { busy, run: submit } = useAction(submitActivityRegistration, {
    unsaid: 'activityRegistrationPage.submitFailed',
    // The last place may be taken: the page says so then.
    reread: reload,
  })

  const { busy: cancelling, run: cancel } = useAction(
    async () => {
      const isSure = await confirmDialog({
        title: say('cancelRegistration'),
        note: say('cancelNote'),
        yes: t('voucherPage.cancelConfirmBtn'),
        no: say('keep'),
        danger: true,
      })
      if (!isSure) return
      await registrationApi.cancelRegistration(ownRegistration.value.id)
      form.value = { ...form.value, has_registered: 0, my_status: null, my_registration_id: 0, block_reason: '' }
      showToast(say('cancelSuccess'))
    },
    { unsaid: 'activityRegistrationPage.cancelFailed', reread: reload },
  )

  return {
    id,
    words,
    hint,
    isAgreed,
    made,
    form,
    isUsable,
    state,
    reload,
    fields,
    summary,
    ownRegistration,
    blocked,
    hasAgreement,
    problem,
    open,
    busy,
    submit,
    cancelling,
    cancel,
  }
}
