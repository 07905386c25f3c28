/** How well an account is protected, and its links to WeChat and Apple. */
import { computed, reactive } from 'vue'
import { isRefused } from '@/api/codes'
import { ACCOUNT_REFUSED } from '@/api/codes/account'
import { bodyOf } from '@/api/helpers'
import { userApi, type SecurityInfo } from '@/api/modules/user'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { appleCredentialOf, askHostLogin, identityTokenOf } from '@/utils/auth/host'
import { confirmDialog, noticeDialog, showToast } from '@/utils/dialog'
import type { Foreign } from '@/utils/fields'
import { t, textsOf, type TextKey } from '@/utils/i18n'
import { isAlreadyTold, reasonOr, whileLoading } from '@/utils/request'

const say = textsOf('securityPage')
const HOST_PATIENCE = 8000

interface Refusal {
  message?: string
  errMsg?: string
  data?: { conflict_label?: string; conflict_phone?: string; can_transfer?: boolean }
}

export function useSecurity() {
  const state = reactive({ phone: '', hasPassword: false, hasPayPassword: false, isVerified: false, hasWechat: false, hasApple: false })

  const items = computed(() => [
    { key: 'phone', label: say('scorePhone'), done: !!state.phone },
    { key: 'password', label: say('scorePassword'), done: state.hasPassword },
    { key: 'payPassword', label: say('scorePayPassword'), done: state.hasPayPassword },
    { key: 'realname', label: say('scoreRealname'), done: state.isVerified },
    { key: 'wechat', label: say('scoreWechat'), done: state.hasWechat },
    { key: 'apple', label: 'Apple', done: state.hasApple },
  ])
  const score = computed(() => Math.round((items.value.filter(({ done }) => done).length / items.value.length) * 100))
  const level = computed(() =>
    say(score.value >= 90 ? 'levelVeryHigh' : score.value >= 70 ? 'levelHigh' : score.value >= 50 ? 'levelMedium' : 'levelLow'),
  )
  const phoneText = computed(() => (state.phone ? `${state.phone.slice(0, 3)}****${state.phone.slice(-4)}` : say('statusUnbound')))

  const {
    record,
    state: loading,
    open: load,
  } = useRecord(async () => {
    const info: Foreign<SecurityInfo> = bodyOf(await userApi.getSecurityInfo())
    Object.assign(state, {
      phone: String(info.phone_full || info.phone || info.phoneNumber || ''),
      hasPassword: !!info.has_password,
      hasPayPassword: !!info.has_pay_password,
      isVerified: !!info.real_name_verified,
      hasWechat: !!info.has_wechat,
      hasApple: !!info.has_apple,
    })
    return info
  })
  /** Until the server has answered, nothing is known to be missing. */
  const isKnown = computed(() => !!record.value)
  const isLoading = computed(() => loading.value === 'loading')

  const { run: unbind } = useAction(
    async (flag: 'hasWechat' | 'hasApple', texts: { title: TextKey; note: TextKey; done: TextKey }, send: () => Promise<unknown>) => {
      if (!(await confirmDialog({ title: t(texts.title), note: t(texts.note), yes: t('common.confirm'), no: t('common.cancel') }))) return
      await send()
      state[flag] = false
      showToast(t(texts.done))
    },
    { unsaid: 'securityPage.unbindFailed' },
  )

  const { run: bindWechat } = useAction(bindByWechat, { unsaid: 'securityPage.wechatBindFailed' })
  async function bindByWechat() {
    let code: string | undefined
    try {
      code = (await whileLoading(say('binding'), () => askHostLogin('weixin', HOST_PATIENCE))).code
    } catch (error) {
      const isTimeout = (error as Refusal).message === 'TIMEOUT'
      return showToast(say(isTimeout ? 'wechatBindTimeout' : 'wechatBindFailed'))
    }
    if (!code) return showToast(say('wechatCodeFailed'))
    await userApi.bindWechat({ code, platform: 'app' })
    state.hasWechat = true
    showToast(say('wechatBindSuccess'))
  }

  const toggleWechat = () =>
    state.hasWechat
      ? unbind(
          'hasWechat',
          { title: 'securityPage.unbindWechatTitle', note: 'securityPage.unbindWechatNote', done: 'securityPage.wechatUnbound' },
          userApi.unbindWechat,
        )
      : bindWechat()

  /** The Apple account belongs to somebody else: an empty account gives it up, one with data needs a person. */
  async function settleConflict(identity_token: string, { conflict_label, conflict_phone, can_transfer }: NonNullable<Refusal['data']>) {
    const facts = { who: conflict_label || say('otherAccount'), phone: conflict_phone ? `（${conflict_phone}）` : '' }
    const title = say('appleTakenTitle')
    if (!can_transfer) return noticeDialog({ title, note: say('appleCannotMove', facts), ok: say('gotIt') })
    const note = say('appleCanMove', facts)
    if (!(await confirmDialog({ title, note, yes: say('move'), no: t('common.cancel') }))) return
    await userApi.appleTransfer({ identity_token })
    state.hasApple = true
    showToast(say('appleMoved'))
  }

  /** What is still thrown here comes from moving the account over. */
  const { run: bindApple } = useAction(bindByApple, { unsaid: 'securityPage.moveFailed' })
  async function bindByApple() {
    let identity_token: string
    try {
      identity_token = identityTokenOf(appleCredentialOf(await askHostLogin('apple', 120_000)))
    } catch (error) {
      const { message = '', errMsg = '' } = error as Refusal
      return /cancel/i.test(message + errMsg) ? undefined : showToast(say('appleFailed'))
    }
    if (!identity_token) return showToast(say('appleNoToken'))
    try {
      await userApi.bindApple({ identity_token })
      state.hasApple = true
      showToast(say('appleBound'))
    } catch (error) {
      if (isRefused(error, ACCOUNT_REFUSED.taken)) await settleConflict(identity_token, (error as Refusal).data ?? {})
      else if (!isAlreadyTold(error)) showToast(reasonOr(error, say('bindFailed')))
    }
  }

  const toggleApple = () =>
    state.hasApple
      ? unbind(
          'hasApple',
          { title: 'securityPage.unbindAppleTitle', note: 'securityPage.unbindAppleNote', done: 'securityPage.appleUnbound' },
          userApi.unbindApple,
        )
      : bindApple()

  return { state, isLoading, isKnown, items, score, level, phoneText, load, toggleWechat, toggleApple }
}
