/** The payment password: setting it, changing it, and confirming a withdrawal with it. */
import { computed, reactive, ref, shallowRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { userApi } from '@/api/modules/user'
import { walletApi, type WithdrawPayload } from '@/api/modules/wallet'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { showToast } from '@/utils/dialog'
import { isPlainObject } from '@/utils/fields'
import { t, textsOf, type TextKey } from '@/utils/i18n'
import { WITHDRAW_PAYLOAD_KEY } from '@/subjects/members/member-keys'
import { goBack, openPage } from '@/utils/navigation'
import { isAlreadyTold, reasonOr } from '@/utils/request'
import { requestKeys } from '@/utils/request-key'
import { readStorageSafe, removeStorageSafe } from '@/utils/storage'

const say = textsOf('payPasswordPage')
const SIX_DIGITS = /^\d{6}$/

/**
 * Whatever is stored but is not a plain object counts as nothing stored. The fields themselves are
 * not checked.
 */
function readPayload(): WithdrawPayload | undefined {
  const stored = readStorageSafe<unknown>(WITHDRAW_PAYLOAD_KEY, undefined)
  return isPlainObject(stored) ? (stored as unknown as WithdrawPayload) : undefined
}

export function usePayPassword() {
  const mode = ref<'manage' | 'confirm-withdraw'>('manage')
  const hasPayPassword = ref(false)
  const isVerified = ref(false)
  const payload = shallowRef<WithdrawPayload>()
  const form = reactive({ oldPassword: '', password: '', confirmPassword: '', verifyPassword: '' })
  const { later, leave } = usePageTimers()
  // One set of keys for the life of the page, shared by save and withdraw.
  const once = requestKeys()

  const title = computed(() => say(mode.value === 'confirm-withdraw' ? 'confirmTitle' : hasPayPassword.value ? 'changeTitle' : 'setTitle'))

  // Any mode other than 'confirm-withdraw' means managing the password. Confirming needs the
  // withdrawal that an earlier page has stored; without it the member is told so and taken back
  // after a second.
  function open(wantedMode?: string) {
    mode.value = wantedMode === 'confirm-withdraw' ? wantedMode : 'manage'
    payload.value = readPayload()
    if (mode.value === 'manage' || payload.value) return
    showToast(say('payloadGone'))
    later(1000, goBack)
  }

  const {
    record,
    state,
    open: loadState,
  } = useRecord(async () => {
    // Both flags are set before the record is handed over, so that they already hold the server's
    // word when isKnown turns true.
    const info = bodyOf(await userApi.getSecurityInfo())
    hasPayPassword.value = !!info.has_pay_password
    isVerified.value = !!info.real_name_verified
    return info
  })
  /** Until the server has answered, the member may well be verified and have a password: then it says what is missing. */
  const isKnown = computed(() => !!record.value)
  // While nothing is known the page assumes that a password exists and asks for it. If the answer
  // then shows none, the form for setting one appears, and saving it brings the confirmation back.
  const isConfirming = computed(() => mode.value === 'confirm-withdraw' && (hasPayPassword.value || !isKnown.value))
  const isLoading = computed(() => state.value === 'loading')

  // The stored withdrawal stays; only the mode and the password typed for confirming are dropped.
  function changeInstead() {
    mode.value = 'manage'
    form.verifyPassword = ''
  }

  // Names the first thing that is wrong, or nothing. The old password is asked for last and only
  // where one exists: '246810' typed twice passes for a first password, but gives 'oldMissing' for
  // a change without the old one.
  function problem(): TextKey | undefined {
    if (isKnown.value && !isVerified.value) return 'payPasswordPage.realnameFirst'
    if (!SIX_DIGITS.test(form.password)) return 'payPasswordPage.sixDigits'
    if (form.password !== form.confirmPassword) return 'payPasswordPage.mismatch'
    return hasPayPassword.value && !form.oldPassword ? 'payPasswordPage.oldMissing' : undefined
  }

  const { busy: saving, run: save } = useAction(
    async () => {
      // The real name may have been approved while the page was open.
      if (isKnown.value && !isVerified.value) await loadState()
      // Must come after the reload above, which may just have set isVerified.
      const wrong = problem()
      if (wrong) return showToast(t(wrong))
      // The phone keeps what was asked for until the answer comes: no password may be in it.
      await userApi.setPayPassword({ ...once({}), pay_password: form.password, old_pay_password: form.oldPassword })
      // No password is left in the form once it has served. After a failure this is not reached,
      // so the member need not type everything again.
      Object.assign(form, { password: '', confirmPassword: '', oldPassword: '' })
      showToast(say('saved'), { done: true })
      // When managing, the work is done and the page closes. On the way to a withdrawal it stays,
      // and hasPayPassword turns the page to the confirmation.
      if (mode.value === 'manage') return leave(goBack, 800)
      hasPayPassword.value = true
    },
    { unsaid: 'payPasswordPage.saveFailed' },
  )

  const { busy: withdrawing, run: withdraw } = useAction(async () => {
    if (!SIX_DIGITS.test(form.verifyPassword)) return showToast(say('verifyPh'))
    if (!payload.value) return
    try {
      // The password is added beside what once returns and not passed through it, as in save.
      const answer = await walletApi.withdraw({ ...once(payload.value), pay_password: form.verifyPassword })
      // An answer without a withdrawal number counts as a failure. It is thrown inside the try so
      // that it is told in the same way as a refusal.
      if (!bodyOf(answer).withdraw_no) throw new Error(say('noNumber'))
    } catch (error) {
      // The request client leaves refusals of this call to the page.
      if (!isAlreadyTold(error)) showToast(reasonOr(error, say('withdrawFailed')))
      // The payload is kept, so another try can follow, for instance after a mistyped password.
      return
    }
    // Removed as soon as the server has taken the withdrawal, so that opening this page again
    // cannot send it a second time.
    removeStorageSafe(WITHDRAW_PAYLOAD_KEY)
    showToast(say('withdrawn'), { done: true })
    // The wallet replaces this page, so going back from there does not lead to a finished
    // confirmation. If it cannot be opened, the page simply goes back.
    await leave(async () => void ((await openPage('/pages/user/wallet', { replace: true, missing: '' })) || goBack()))
  })
  // Saving and withdrawing share one flag, so a page can block both while either runs.
  const busy = computed(() => saving.value || withdrawing.value)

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
