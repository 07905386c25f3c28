/** Logging in by phone without leaving the page: whoever stands in a shop with a code in hand goes nowhere else. */
import { reactive, ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { authApi } from '@/api/modules/auth'
import type { LoginForm } from '@/components/login/LoginFields.vue'
import '@/components/login/texts'
import { useAction } from '@/composables/useAction'
import { useSmsCode } from '@/composables/useSmsCode'
import { useUserStore } from '@/stores/user'
import { showToast } from '@/utils/dialog'
import { t, type TextKeys } from '@/utils/i18n'
import { getStoredInviteCode } from '@/subjects/members/invite'
import { isMobile } from '@/utils/phone'
import { requestKeys } from '@/utils/request-key'

const tell = (key: TextKeys['venueBrandMemberClaimPage'], done = false) => showToast(t(`venueBrandMemberClaimPage.${key}`), { done })

export function useClaimLogin(whenIn: () => unknown) {
  const form = ref<LoginForm>(reactive({ phone: '', code: '', account: '', password: '' }))
  const agreed = ref(false)
  const { secondsLeft, isSending, send } = useSmsCode()
  const once = requestKeys()

  function isReady(): boolean {
    if (!isMobile(form.value.phone.trim())) tell('phoneWrong')
    else if (!agreed.value) showToast(t('loginPage.agreeRequiredToast'))
    else return true
    return false
  }

  async function sendCode(): Promise<void> {
    if (!secondsLeft.value && !isSending.value && isReady() && (await send(form.value.phone.trim()))) tell('codeSent')
  }

  const { busy, run: logIn } = useAction(async () => {
    if (!isReady()) return
    const [phone, code] = [form.value.phone.trim(), form.value.code.trim()]
    if (code.length < 4) return tell('codeMissing')
    const answer = bodyOf(await authApi.phoneLogin({ ...once({ phone, code }), invite_code: getStoredInviteCode() }))
    if (!answer.token) return tell('loginWrong')
    await useUserStore().login(answer)
    form.value.code = ''
    tell('loginSuccess', true)
    await whenIn()
  })

  return { form, agreed, secondsLeft, sendCode, busy, logIn }
}
