/** Asking to be certified as a creator: the conditions, the form, and sending it. */
import { computed, reactive, ref, watchEffect } from 'vue'
import { bodyOf } from '@/api/helpers'
import { darenApi } from '@/api/modules/daren'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { numberOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { goBack } from '@/utils/navigation'
import { isAlreadyTold, reasonOr } from '@/utils/request'
import { rememberUploads } from '@/utils/upload/remembered'
import { within } from '@/utils/within'
import { orTurnedAway } from '../turned-away'

const PATIENCE_MS = 6000
const REQUIRED = ['realName', 'phone', 'idCard', 'reason'] as const

export function useCertification() {
  const form = reactive({ realName: '', phone: '', idCard: '', socialAccount: '', reason: '', idImage: '' })
  const hasAgreed = ref(false)
  const keptForm = useKeptForm()
  // Who somebody is stays off the device.
  keptForm.keep('certification', form, 'socialAccount', 'reason')
  const { leave } = usePageTimers()
  const upload = rememberUploads('creator_certification')
  const { record, state, open } = useRecord(async () => bodyOf(await orTurnedAway(darenApi.checkDaren())))

  const stage = computed(() => {
    const { is_daren, is_certified, is_certification_pending } = record.value ?? {}
    // Where the server doesn't say who is a creator, it decides when it has the form.
    return numberOf(is_daren, 1) !== 1 ? 'stranger' : is_certified ? 'certified' : is_certification_pending ? 'waiting' : 'open'
  })
  /** Ticked only where the server says so. */
  const conditions = computed(() => {
    const { certification, is_realname_verified } = record.value ?? {}
    const { realname, content, fans, violation, min_content = 0, min_fans = 0 } = certification ?? {}
    const firstCondition = { key: 'condRealname', n: 0, isMet: (realname ?? is_realname_verified) === true } as const
    if (!certification) return [firstCondition]
    return [
      firstCondition,
      { key: 'condContent', n: min_content, isMet: content === true },
      { key: 'condFans', n: min_fans, isMet: fans === true },
      { key: 'condViolation', n: 0, isMet: violation === true },
    ] as const
  })
  /** A look-up that fails takes nobody's form away, nor does another try: the server decides when it has it. */
  const isUsable = ref(false)
  watchEffect(() => {
    if (state.value !== 'loading') isUsable.value = !!record.value || !!getAccessToken()
  })

  const canSubmit = computed(() => REQUIRED.every((name) => form[name]) && hasAgreed.value)

  const { busy, run: submit } = useAction(
    async () => {
      if (!canSubmit.value) return
      try {
        const [idImage = ''] = form.idImage ? await upload([form.idImage]) : []
        // Without a word of the server nobody knows whether it has the form.
        if (!(await darenApi.certifyDaren({ ...form, idImage }))) {
          await within(PATIENCE_MS, open())
          if (stage.value !== 'waiting') return showToast(t('darenCertifyPage.submitFailed'))
        }
      } catch (error) {
        if (!isAlreadyTold(error)) showToast(reasonOr(error, t('darenCertifyPage.submitFailed')))
        throw error
      }
      keptForm.forget()
      showToast(t('darenCertifyPage.submitSuccessToast'), { done: true })
      await leave(goBack, 1500)
    },
    // It may wait for its answer already.
    { reread: open },
  )

  return { form, hasAgreed, record, isUsable, state, open, stage, conditions, canSubmit, busy, submit }
}
