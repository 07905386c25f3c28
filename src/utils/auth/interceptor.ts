/** Keeps the session alive: before calls, and every half hour. */
import { fitsIcon } from '@/utils/dialog'
import { logger } from '@/utils/log'
import { callPlatform } from '@/utils/platform'
import { createSilent401Error } from '@/utils/request/errors'
import type { RequestOptions } from '@/utils/request/options'
import type { RequestClient } from '@/utils/request'
import { textsOf } from '@/utils/i18n'
import { redirectToLoginOnce } from './login-redirect'
import { buildLoginUrl } from './navigation'
import { isRenewalDue, renewSession } from './renewal'
import { clearSession, getAccessToken, getEndedSessions, getStoredUserInfo, isTokenExpiringSoon, SessionRefused } from './session'
import { getDeviceId } from './tokens'

const say = textsOf('otherDevice')
const HALF_HOUR = 1800000

let running: Promise<void> | undefined

/** Without a network the session stays, and calls go on with the token there is. */
async function renewOrLeave(): Promise<void> {
  try {
    await renewSession()
  } catch (error) {
    logger.error('Token刷新失败:', error)
    if (!(error instanceof SessionRefused)) return
    clearSession()
    redirectToLoginOnce()
  }
}

/** Calls that start while the token is about to expire wait for one refresh, and then go on whatever came of it. */
export function installAuthInterceptor(client: RequestClient): void {
  const inner = client.request.bind(client)
  client.request = async <T,>(options: RequestOptions) => {
    if (!options.silent401 && getAccessToken() && isRenewalDue()) {
      const session = getEndedSessions()
      await (running ??= renewOrLeave().finally(() => void (running = undefined)))
      // What one member asked for is not done for the next one on this phone.
      if (session !== getEndedSessions() && getAccessToken()) throw createSilent401Error()
    }
    return inner<T>(options)
  }
}

export function startSessionRefreshTimer(): void {
  setInterval(() => {
    if (isTokenExpiringSoon()) renewSession().catch((error) => logger.error('Token自动刷新失败:', error))
  }, HALF_HOUR)
}

/** Only a server that names the device in use can tell that it is another one. */
export async function checkOtherDevice(): Promise<void> {
  const active = (getStoredUserInfo() as { active_device_id?: string } | null)?.active_device_id
  if (!active || active === getDeviceId()) return
  const { confirm } = await callPlatform('showModal', {
    title: say('title'),
    content: say('text'),
    confirmText: say('confirm'),
    cancelText: say('cancel'),
  })
  if (!confirm) {
    clearSession({ isByChoice: true })
    // Also from pages where an ended session leaves the member: this one ends by their own word.
    await callPlatform('reLaunch', { url: buildLoginUrl() }).catch(() => {})
    return
  }
  try {
    const title = say('done')
    await callPlatform('showToast', { title, icon: fitsIcon(title) ? 'success' : 'none' })
  } catch (error) {
    logger.error('强制下线失败:', error)
    uni.showToast({ title: say('failed'), icon: 'none' })
  }
}
