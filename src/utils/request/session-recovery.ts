/** What follows when the server no longer accepts the session: renew it and send the call once more, or log in anew. */
import { REFUSED, SESSION_OVER } from '@/api/codes'
import {
  clearSession,
  getAccessToken,
  getEndedSessions,
  getRefreshToken,
  isPreviewMode,
  isTokenExpiringSoon,
  RenewalRefused,
} from '@/utils/auth'
import { redirectToLoginOnce } from '@/utils/auth/login-redirect'
import { renewSession } from '@/utils/auth/renewal'
import { maskSecrets } from '@/utils/errorHandler/secrets'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import type { RequestOptions } from './options'
import { withoutQuery } from '@/utils/request-guard/transport'
import { createRequestError, createSilent401Error } from './errors'

/** Here the codes of an expired session mean a wrong password or code. */
export const isLoginCall = (url: string) => /\/auth\/(?:refresh-token|send-sms-code|(?:[a-z]+-)?login)/.test(url)

/** Here somebody who is logged in types a password or a code, and its refusal only says that it was wrong. */
const CHECKS_SECRET = /^\/(?:user\/(?:bind-phone|set-password|pay-password\/set|bank-cards)|wallet\/withdraw)$/

export function isSessionCode(code: unknown, { url, method = 'GET' }: RequestOptions): boolean {
  if (isLoginCall(url)) return false
  const isMistyped = method.toUpperCase() === 'POST' && CHECKS_SECRET.test(url)
  return Number(code) === REFUSED.loginMissing || (SESSION_OVER.includes(Number(code)) && !isMistyped)
}

export interface Refusal {
  /** What the server said; nothing for a bare HTTP 401. */
  body?: { message?: string }
  /** The count of ended sessions when the call was sent. */
  session: number
}

/** Tells from a device's log what the storage held; never a token itself. */
function logAuthSnapshot(url: string, extra: unknown): void {
  try {
    const stored = String(uni.getStorageSync('auth_token') ?? '')
    const refresh = String(uni.getStorageSync('auth_refresh_token') ?? '')
    const token = getAccessToken()
    logger.warn(
      `[AuthDiag] 401 快照: ${JSON.stringify({
        url: withoutQuery(url),
        extra: maskSecrets(extra),
        storageTokenPresent: !!stored,
        storageTokenLen: stored.length,
        storageTokenHasDots: stored.includes('.'),
        getTokenLen: token.length,
        getTokenOk: !!token,
        refreshTokenPresent: !!refresh,
        refreshTokenOk: !!getRefreshToken(),
        refreshTokenLen: refresh.length,
        deviceIdPresent: !!uni.getStorageSync('auth_device_id'),
        expiringSoon: isTokenExpiringSoon(),
      })}`,
    )
  } catch (error) {
    logger.warn('[AuthDiag] 诊断失败: ', error)
  }
}

/** What a session is renewed with; one that can't be renewed stands for itself. */
const renewalToken = () => getRefreshToken() || getAccessToken()
let refusedToken = ''
let lastEnd = { session: -1, at: 0 }
const JUST_NOW_MS = 1000
/**
 * Only a new login helps what has failed: the server won't renew the session, and all that asked was quiet; or a call has just
 * ended it, on a page that stays open.
 */
export const isSessionRefused = () =>
  (!!refusedToken && refusedToken === renewalToken()) || (lastEnd.session === getEndedSessions() && Date.now() - lastEnd.at < JUST_NOW_MS)

/** False when only a new login helps. A network that fails meanwhile is the call's own failure. */
async function renewed(): Promise<boolean> {
  const refreshToken = getRefreshToken()
  if (!refreshToken) {
    refusedToken = getAccessToken()
    return false
  }
  try {
    await renewSession()
    return true
  } catch (error) {
    logger.warn('[AuthRecovery] refresh token 恢复失败', error)
    if (error instanceof RenewalRefused) {
      refusedToken = refreshToken
      return false
    }
    throw createRequestError(t('request.failedRetry'))
  }
}

export async function recoverSession<T>(options: RequestOptions, { body, session }: Refusal, resend: () => Promise<T>): Promise<T> {
  const isOver = () => session !== getEndedSessions()
  if (isPreviewMode() || isOver()) throw createSilent401Error()
  if (options.silent401) {
    if (!options.retryCount && (await renewed().catch(() => false)) && !isOver()) return resend()
    throw createSilent401Error()
  }

  logAuthSnapshot(options.url, body ?? 'HTTP 401')
  if (!options.retryCount && (await renewed()) && !isOver()) return resend()
  // Of the calls that were refused together, one speaks for all.
  if (isOver()) throw createSilent401Error()
  const wasLoggedIn = !!getAccessToken()
  clearSession()
  lastEnd = { session: getEndedSessions(), at: Date.now() }
  // A page that can't even be read without a login would ask for it again, and let nobody go back.
  redirectToLoginOnce({ isVisitor: !wasLoggedIn && (options.method ?? 'GET').toUpperCase() !== 'GET' })
  if (!body) throw createRequestError(t(wasLoggedIn ? 'request.sessionOver' : 'request.loginFirst'), { isSessionOver: true })
  uni.showToast({ title: body.message || t('request.sessionOverHint'), icon: 'none', duration: 2500 })
  throw createSilent401Error()
}
