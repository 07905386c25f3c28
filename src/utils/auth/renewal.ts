/** Renewing the session: one refresh at a time, whoever asks for it. */
import { withoutNulls } from '@/utils/fields'
import { bareAnswer, toPlainValues } from '@/utils/request/plain-values'
import { inTime } from '@/utils/within'
import {
  getEndedSessions,
  getSessionVersion,
  getStoredUserInfo,
  isTokenExpiringSoon,
  noteRenewedFor,
  refreshAccessToken,
  RenewalRefused,
  saveSession,
  SessionRefused,
} from './session'

let running: Promise<void> | undefined
/** The session that the server wouldn't renew, though it didn't end it, or not in time. */
let givenUpVersion = -1

/** Whether a call should have the session renewed before it goes out. Once given up, only the timer and a real 401 ask again. */
export const isRenewalDue = () => isTokenExpiringSoon() && givenUpVersion !== getSessionVersion()

/**
 * Rejects with `RenewalRefused` when no further try helps; the stored session is left to the caller. One that hangs keeps nobody
 * waiting for longer than some seconds: the old token still serves, and a late answer counts.
 */
export function renewSession(): Promise<void> {
  const version = getSessionVersion()
  running ??= renew().finally(() => void (running = undefined))
  return inTime(running).catch((error: unknown) => {
    const isHanging = !!running
    if (isHanging || (error instanceof RenewalRefused && !(error instanceof SessionRefused))) givenUpVersion = version
    throw error
  })
}

async function renew(): Promise<void> {
  const session = getEndedSessions()
  const { token, user_info, expires_in, refresh_token } = toPlainValues(bareAnswer(await refreshAccessToken()) ?? {})
  if (!token) throw new RenewalRefused('登录凭证恢复失败')
  // Who logged out meanwhile stays logged out. What the answer leaves out of the member, such as the invite code, is known already.
  if (session !== getEndedSessions()) return
  noteRenewedFor(expires_in)
  saveSession(token, { ...getStoredUserInfo(), ...withoutNulls(user_info ?? {}) }, expires_in, refresh_token)
}
