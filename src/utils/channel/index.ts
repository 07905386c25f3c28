/** Remembers through which channel a member came, and reports the visit. */
import { onAppLaunch } from '@/utils/app-hooks'
import { getDeviceId } from '@/utils/auth'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'
import { requestClient } from '@/utils/request'

const CHANNEL_VISIT_AT_KEY = 'channel_visit_at'
const VISIT_INTERVAL_MS = 60000

interface LaunchOptions {
  query?: Record<string, unknown>
  scene?: number | string
  [name: string]: unknown
}

function readCode(options?: LaunchOptions): string {
  const { ch, channel_code: code } = options?.query ?? options ?? {}
  const text = String(ch || code || '').trim()
  return /^[A-Za-z0-9_-]{3,64}$/.test(text) ? text : ''
}

function reportVisit(code: string, scene: unknown): void {
  const now = Date.now()
  if (now - readStorageSafe(CHANNEL_VISIT_AT_KEY, 0) < VISIT_INTERVAL_MS) return
  writeStorageSafe(CHANNEL_VISIT_AT_KEY, now)
  requestClient
    .request({
      url: '/content/attribution/track',
      method: 'POST',
      data: { code, visitor_id: getDeviceId(), page: '', scene: String(scene ?? '') },
      silent401: true,
      silentFail: true,
      changes: false,
      showLoading: false,
    })
    .catch(() => {})
}

/** The code of the launch, or "" when there is none that could be real. */
export function captureChannelCode(options?: LaunchOptions): string {
  const code = readCode(options)
  if (code) {
    writeStorageSafe('channel_code', code)
    writeStorageSafe('channel_code_at', Date.now())
    reportVisit(code, options?.scene)
  }
  return code
}

onAppLaunch((options) => captureChannelCode(options as LaunchOptions))
