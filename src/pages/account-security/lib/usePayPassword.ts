/** The payment password: setting it, changing it, and confirming a withdrawal with it. */
import { computed, reactive, ref, shallowRef } from 'vue'
import { userApi } from '@/api/modules/user'
import { walletApi, type WithdrawBody } from '@/api/modules/wallet'
import { usePageTimers } from '@/composables/usePageTimers'
import { showToast } from '@/utils/dialog'
import { isPlainObject } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { goBack } from '@/utils/navigation'
import { requestKeys } from '@/utils/request-key'

const PAYLOAD_KEY = 'pending_withdraw_payload'
const SIX_DIGITS = /^\d{6}$/
const messageOf = (error: unknown) => (error as { message?: string } | undefined)?.message

type Payload = Omit<WithdrawBody, 'pay_password'>

function readPayload(): Payload | undefined {
  try {
    const stored: unknown = uni.getStorageSync(PAYLOAD_KEY)
    return isPlainObject(stored) ? (stored as unknown as Payload) : undefined
  } catch {
    return undefined
  }
}

export function usePayPassword() {
  const mode = ref<'manage' | 'confirm-withdraw'>('manage')
  const hasPayPassword = ref(false)
  const isVerified = ref(false)
  const payload = shallowRef<Payload>()
  const busy = ref(false)
  /** Until the server has answered, the member may well be verified and have a password. */
  const isKnown = ref(false)
  const isLoading = ref(true)
  const form = reactive({ oldPassword: '', password: '', confirmPassword: '', verifyPassword: '' })
  const { later } = usePageTimers()
  const once = requestKeys()

  const isConfirming = computed(() => mode.value === 'confirm-withdraw' && hasPayPassword.value)
  const title = computed(() =>
    t(
      mode.value === 'confirm-withdraw'
        ? 'payPasswordPage.confirmTitle'
        : hasPayPassword.value
          ? 'payPasswordPage.changeTitle'
          : 'payPasswordPage.setTitle',
    ),
  )

  function open(wanted?: string) {
    mode.value = wanted === 'confirm-withdraw' ? wanted : 'manage'
    payload.value = readPayload()
    if (mode.value === 'manage' || payload.value) return
    showToast(t('payPasswordPage.payloadGone'))
    later(1000, goBack)
  }

  async function loadState() {
    isLoading.value = true
    const info = await userApi.getSecurityInfo().catch(() => undefined)
    isLoading.value = false
    if (!info) return
    isKnown.value = true
    hasPayPassword.value = !!info.has_pay_password
    isVerified.value = !!info.real_name_verified
  }

  function changeInstead() {
    mode.value = 'manage'
    form.verifyPassword = ''
  }

  function problem(): string | undefined {
    if (!isVerified.value) return 'payPasswordPage.realnameFirst'
    if (!SIX_DIGITS.test(form.password)) return 'payPasswordPage.sixDigits'
    if (form.password !== form.confirmPassword) return 'payPasswordPage.mismatch'
    return hasPayPassword.value && !form.oldPassword ? 'payPasswordPage.oldMissing' : undefined
  }

  async function save() {
    const wrong = problem()
    if (wrong || busy.value) return wrong && showToast(t(wrong))
    busy.value = true
    try {
      await userApi.setPayPassword({ pay_password: form.password, old_pay_password: form.oldPassword })
      Object.assign(form, { password: '', confirmPassword: '', oldPassword: '' })
      showToast(t('payPasswordPage.saved'), { done: true })
      if (mode.value === 'manage') return void later(800, goBack)
      hasPayPassword.value = true
    } catch (error) {
      showToast(messageOf(error) || t('payPasswordPage.saveFailed'))
    }
    busy.value = false
  }

  async function withdraw() {
    if (!SIX_DIGITS.test(form.verifyPassword)) return showToast(t('payPasswordPage.verifyPh'))
    if (!payload.value || busy.value) return
    busy.value = true
    try {
      const answer = await walletApi.withdraw({ ...once(payload.value), pay_password: form.verifyPassword })
      if (!answer?.withdraw_no) throw new Error(t('payPasswordPage.noNumber'))
      uni.removeStorageSync(PAYLOAD_KEY)
      showToast(t('payPasswordPage.withdrawn'), { done: true })
      // Busy until the page has gone: the same withdrawal must not be sent twice.
      later(1000, () => uni.redirectTo({ url: '/pages/user/wallet', fail: goBack }))
    } catch (error) {
      busy.value = false
      showToast(messageOf(error) || t('payPasswordPage.withdrawFailed'))
    }
  }

  return {
    mode,
    isKnown,
    isLoading,
    hasPayPassword,
    isVerified,
    payload,
    busy,
    form,
    isConfirming,
    title,
    open,
    loadState,
    changeInstead,
    save,
    withdraw,
  }
}
