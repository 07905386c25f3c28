/** Lets the server reach this device: finds its push id, reports it for the member, and follows a tapped message. */
import { getAccessToken, getDeviceId } from '@/utils/auth'
import { syncAppBadge } from '@/utils/badges'
import { setSystemBadge } from '@/utils/badges/icon'
import { canUsePush, getClientPlatform } from '@/utils/build-env'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'
import { recordOf, type PlainRecord } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { handlePushClick } from '@/utils/launch/push-click'
import { registerLazyModule } from '@/utils/lazy-modules'
import { openFromOutside } from '@/utils/navigation'
import { callPlatform } from '@/utils/platform'
import { requestClient } from '@/utils/request'
import { resolvePushRoute } from './routes'

export { resolvePushRoute } from './routes'

export const PUSH_STATE_KEY = 'app_push_state'
const CLIENT_ID_TIMEOUT = 4000
const REPORT_PAUSE = 10 * 60_000

interface PushState {
  clientId?: string
  cidSource?: string
  reportedAt?: number
  reported?: boolean
  lastError?: string
}
const readState = () => recordOf(readStorageSafe<unknown>(PUSH_STATE_KEY, {})) as PushState
const mergeState = (fields: PushState) => writeStorageSafe(PUSH_STATE_KEY, { ...readState(), ...fields })

let client: { id: string; source: string } | undefined

const idOf = (answer: unknown) => {
  const { cid, clientid, clientId } = recordOf(answer)
  return String(cid || clientid || clientId || '')
}

function askRuntime(): Promise<string> {
  return new Promise((resolve) => {
    const timer = setTimeout(resolve, CLIENT_ID_TIMEOUT, '')
    callPlatform('getPushClientId')
      .then(idOf, () => '')
      .then((id) => {
        clearTimeout(timer)
        resolve(id)
      })
  })
}

function readNativeClient(): string {
  try {
    return idOf(plus.push.getClientInfo())
  } catch {
    return ''
  }
}

export async function getPushClientId({ force = false } = {}): Promise<string> {
  if (!canUsePush()) return ''
  if (client && !force) return client.id
  const id = await askRuntime()
  const found = id ? { id, source: 'getPushClientId' } : { id: readNativeClient(), source: 'getClientInfo' }
  if (found.id) client = found
  return found.id
}

/** True when a report was sent; its outcome is kept for the next time. */
export async function reportPushToken(force = false): Promise<boolean> {
  if (!canUsePush() || !getAccessToken()) return false
  const id = await getPushClientId()
  const { clientId, reportedAt = 0 } = readState()
  // Without an id the next login or start tries again.
  if (!id || (!force && clientId === id && Date.now() - reportedAt < REPORT_PAUSE)) return false
  void sendReport(id)
  return true
}

async function sendReport(id: string): Promise<void> {
  try {
    await requestClient.request({
      url: '/user/push-token',
      method: 'POST',
      data: { platform: getClientPlatform(), push_client_id: id, registration_id: id, device_id: getDeviceId() },
      silentFail: true,
      changes: false,
      showLoading: false,
    })
    const isFirst = !readState().reported
    mergeState({ clientId: id, cidSource: client?.source, reportedAt: Date.now(), reported: true })
    if (isFirst) uni.showToast({ title: t('appPush.enabled'), icon: 'none', duration: 1500 })
  } catch {
    mergeState({ lastError: 'report_failed', reportedAt: Date.now() })
  }
}

/** Sets the icon's number that a message carries; false when it carries none. */
export function applyPushBadge(message: { payload?: unknown }): boolean {
  if (!canUsePush()) return false
  const payload = recordOf(message?.payload)
  const badge = payload.badge ?? recordOf(payload.extras).badge
  const number = typeof badge === 'string' && !badge.trim() ? Number.NaN : Number(badge ?? Number.NaN)
  return Number.isFinite(number) && number >= 0 && setSystemBadge(Math.trunc(number))
}

interface PushEvent {
  type: 'click' | 'receive'
  data: { title?: string; payload?: unknown } & PlainRecord
}

let isListening = false

export function initAppPush(): void {
  if (isListening || !canUsePush() || typeof uni.onPushMessage !== 'function') return
  isListening = true
  uni.onPushMessage((event) => {
    const { type, data } = event as unknown as PushEvent
    if (type !== 'click') return void (applyPushBadge(data) || syncAppBadge())
    const params = recordOf(data.payload)
    handlePushClick({ title: data.title, params })
    const { route, matched } = resolvePushRoute(params)
    if (matched) openFromOutside(route)
  })
}

/** The next member reports this device anew, and finds none of the last one's messages in the phone's list. */
export function unbindAppPush(): void {
  if (!canUsePush()) return
  mergeState({ clientId: '', reportedAt: 0 })
  plus.push.clear()
}

registerLazyModule('push', { getPushClientId, reportPushToken, resolvePushRoute, applyPushBadge, initAppPush, unbindAppPush })
