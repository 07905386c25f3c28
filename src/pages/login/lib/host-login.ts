/** Logging in through WeChat or Apple: what the host answers, and what its refusals mean. */
import type { SessionBundle } from '@/api/modules/session'
import { appleCredentialOf, askHostLogin, identityTokenOf, type AppleCredential, type HostAnswer } from '@/utils/auth/host'
import { getStoredInviteCode } from '@/subjects/members/invite'
import { type TextKeys } from '@/utils/i18n'
import { requestClient } from '@/utils/request'

/**
 * In milliseconds, so the host gets two minutes to answer.
 */
const PATIENCE = 120000

export type Host = 'weixin' | 'apple'

/** A reason of our own; `key` is the text for the member, and none means that silence is right. */
export class HostRefusal extends Error {
  constructor(
    readonly key: TextKeys['loginPage'] | undefined,
    readonly duration = 2000,
  ) {
    super(key)
  }
}

/**
 * Cancelling is the one case where the hosts differ in kind: WeChat has a text for it, Apple has
 * none and so stays silent.
 */
const TEXTS = {
  weixin: {
    timeout: 'wechatLoginTimeout',
    cancelled: 'appWechatCanceled',
    unavailable: 'appWechatNotConfigured',
    failed: 'appWechatAuthFailed',
  },
  apple: { timeout: 'loginTimeoutRetry', cancelled: undefined, unavailable: 'appleNotConfigured', failed: 'appleFailed' },
} as const

/**
 * Reads both message and errMsg, and takes a null failure as an empty text. The first match wins,
 * so a text that speaks of cancelling and of a provider counts as cancelled. "provider not exist"
 * means unavailable and is shown for 2500 ms instead of 2000; whatever matches nothing is a plain
 * failure.
 */
function explain(host: Host, failure: unknown): HostRefusal {
  const { message, errMsg } = (failure ?? {}) as { message?: string; errMsg?: string }
  const text = `${message ?? ''} ${errMsg ?? ''}`
  const texts = TEXTS[host]
  if (text.includes('TIMEOUT')) return new HostRefusal(texts.timeout)
  if (/cancel|取消/i.test(text)) return new HostRefusal(texts.cancelled)
  if (/未配置|provider|不存在|不支持|appid|not\s*(?:config|exist|found|support)/i.test(text))
    return new HostRefusal(texts.unavailable, 2500)
  return new HostRefusal(texts.failed)
}

/**
 * Only what the host throws is turned into a HostRefusal. An error of the server request made
 * afterwards reaches the caller as it is.
 */
async function askHost(host: Host): Promise<HostAnswer> {
  try {
    return await askHostLogin(host, PATIENCE)
  } catch (failure) {
    throw explain(host, failure)
  }
}

function fullNameOf({ fullName }: AppleCredential): string {
  if (typeof fullName === 'string') return fullName
  // Empty parts are dropped before joining, so '' and '林' give '林' without a leading space, and no
  // name at all gives ''.
  return [fullName?.givenName, fullName?.familyName].filter(Boolean).join(' ').trim()
}

export async function loginByWechat(): Promise<SessionBundle> {
  const { code } = await askHost('weixin')
  // The host may answer without a code. There is nothing to send the server then, so it ends here
  // with a reason of its own.
  if (!code) throw new HostRefusal('wechatCredFail')
  return requestClient.post('/auth/wechat-login', { code, platform: 'app', invite_code: getStoredInviteCode() })
}

/**
 * Apple's answer is unpacked in two steps, credential and then identity token. Without the token
 * no request is made.
 */
export async function loginByApple(): Promise<SessionBundle> {
  const answer = await askHost('apple')
  const credential = appleCredentialOf(answer)
  const identity_token = identityTokenOf(credential)
  if (!identity_token) throw new HostRefusal('appleNoCredential')
  return requestClient.post('/auth/apple-login', { identity_token, full_name: fullNameOf(credential), invite_code: getStoredInviteCode() })
}
