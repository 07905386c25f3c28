/** The login form: what is typed, what is missing, and the four ways in. */
import { computed, reactive, ref } from 'vue'
import { authApi } from '@/api/modules/auth'
import type { SessionBundle } from '@/api/modules/session'
import { userApi } from '@/api/modules/user'
import '@/components/login/texts'
import { usePageTimers } from '@/composables/usePageTimers'
import { useSmsCode } from '@/composables/useSmsCode'
import { useUserStore } from '@/stores/user'
import { canUseOAuth } from '@/utils/build-env'
import { confirmDialog } from '@/utils/dialog'
import { t, textsOf, type TextKey, type TextKeys } from '@/utils/i18n'
import { getStoredInviteCode } from '@/subjects/members/invite'
import { logger } from '@/utils/log'
import { openPage } from '@/utils/navigation'
import { isMobile, plainIfMobile } from '@/utils/phone'
import { reasonOr } from '@/utils/request'
import { requestKeys } from '@/utils/request-key'
import { HostRefusal, loginByApple, loginByWechat } from './host-login'
import { hasPointsWaiting, leaveLogin, offerToStay, readLastDay } from './leave'

const say = textsOf('loginPage')
const GOODBYE_PAUSE = 1500

const tell = (key: TextKeys['loginPage'], options: { icon?: 'success' | 'none'; duration?: number } = {}) =>
  uni.showToast({ title: say(key), icon: 'none', ...options })

export function useLogin() {
  const mode = ref<'phone' | 'password'>('phone')
  const form = reactive({ phone: '', code: '', account: '', password: '' })
  const agreed = ref(false)
  const busy = ref(false)
  const waitsForHost = ref(false)
  const { secondsLeft, send } = useSmsCode(undefined, { unsaid: 'loginPage.sendFailedRetry' })
  const { later, isGone } = usePageTimers()
  const once = requestKeys()
  let target = ''

  const phoneReady = computed(() => form.phone.length === 11 && form.code.length === 6 && agreed.value && !busy.value)
  const passwordReady = computed(() => !!form.account.trim() && form.password.length >= 6 && agreed.value && !busy.value)
  const ready = computed(() => (mode.value === 'phone' ? phoneReady.value : passwordReady.value))
  const codeReady = computed(() => !secondsLeft.value && !busy.value)
  const codeLabel = computed(() => (secondsLeft.value ? say('resendIn', { n: secondsLeft.value }) : say('getCode')))

  function hasConsent(): boolean {
    if (!agreed.value) tell('agreeRequiredToast')
    return agreed.value
  }

  /** One thing at a time; the request client tells of its own failures. */
  async function run(step: () => Promise<void>): Promise<void> {
    busy.value = true
    try {
      await step()
    } catch (error) {
      logger.error('登录页操作失败:', error)
      if ((error as { isWordless?: boolean }).isWordless) tell('loginFailed')
    } finally {
      busy.value = false
    }
  }

  async function sendCode(): Promise<void> {
    if (!hasConsent() || !codeReady.value) return
    if (!isMobile(form.phone)) return tell('phoneInvalid')
    await run(async () => {
      if (await send(form.phone)) tell('codeSent', { icon: 'success' })
    })
  }

  async function offerBinding(text: TextKey): Promise<boolean> {
    const wantsTo = await confirmDialog({
      title: say('createdTitle'),
      note: t(text),
      yes: say('bind'),
      no: say('later'),
    })
    return wantsTo && openPage('/pages/user/security')
  }

  /** `newAccountText` is for hosts, through which one person easily gets two accounts. */
  async function enter(answer: SessionBundle | null, newAccountText?: TextKey): Promise<void> {
    if (!answer?.token) {
      uni.showToast({ title: answer?.message || say('loginFailed'), icon: 'none' })
      return
    }
    try {
      await useUserStore().login(answer)
    } catch (error) {
      uni.showToast({ title: reasonOr(error, say('loginFailed')), icon: 'none' })
      return
    }
    tell('loginSuccess', { icon: 'success' })
    const pointsWait = target ? Promise.resolve(false) : hasPointsWaiting()
    const lastDay = readLastDay()
    await new Promise<void>((resolve) => void later(GOODBYE_PAUSE, resolve))
    const closes = await lastDay
    if (closes) await offerToStay(closes)
    if (newAccountText && answer.is_new_user && (await offerBinding(newAccountText))) return
    const isWorthALook = await pointsWait
    if (!isGone()) await leaveLogin(target, isWorthALook)
  }

  async function logIn(): Promise<void> {
    if (!hasConsent() || !ready.value) return
    const { phone, code, password } = form
    const account = plainIfMobile(form.account.trim())
    if (mode.value === 'phone' && !isMobile(phone)) return tell('phoneInvalid')
    await run(async () =>
      enter(
        await (mode.value === 'phone'
          ? authApi.phoneLogin({ ...once({ phone, code }), invite_code: getStoredInviteCode() })
          : userApi.login({ account, phone: account, password })),
      ),
    )
  }

  async function enterByHost(ask: () => Promise<SessionBundle>, newAccountText: TextKey): Promise<void> {
    await run(async () => {
      waitsForHost.value = true
      try {
        const answer = await ask()
        waitsForHost.value = false
        await enter(answer, newAccountText)
      } catch (error) {
        if (error instanceof HostRefusal && error.key) tell(error.key, { duration: error.duration })
        throw error
      } finally {
        waitsForHost.value = false
      }
    })
  }

  async function logInByWechat(): Promise<void> {
    if (!hasConsent() || busy.value) return
    if (!canUseOAuth()) return tell('appWechatNotConfigured', { duration: 2500 })
    await enterByHost(loginByWechat, 'loginPage.createdByWechat')
  }

  async function logInByApple(): Promise<void> {
    if (hasConsent() && !busy.value) await enterByHost(loginByApple, 'loginPage.createdByApple')
  }

  /** Gives the form back; a host that answers later is still listened to. */
  function cancelWaiting(): void {
    waitsForHost.value = false
    busy.value = false
  }

  /** Whoever forgot the password comes back to the way in that needs none. */
  function offerCode(): void {
    const account = plainIfMobile(form.account)
    if (!form.phone && isMobile(account)) form.phone = account
    mode.value = 'phone'
  }

  function open(redirect: string): void {
    target = redirect
    agreed.value = false
  }

  return {
    mode,
    form,
    agreed,
    busy,
    waitsForHost,
    ready,
    codeReady,
    codeLabel,
    sendCode,
    logIn,
    logInByWechat,
    logInByApple,
    cancelWaiting,
    offerCode,
    open,
  }
}
