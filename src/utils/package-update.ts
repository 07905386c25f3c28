/** Offers a newer installable package of the native app. Updates of single resources inside the app are switched off. */
import { registerStorageKeys } from '@/utils/diagnostics'
import { readStorageSafe, writeStorageSafe } from './storage'
import { flagIn } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { callPlatform } from '@/utils/platform'
import { requestClient } from '@/utils/request'

const say = textsOf('packageUpdate')
const APP_UPDATE_STATE_KEY = 'app_update_state'
const CHECK_PAUSE = 30 * 60_000
const MOST_BAD_CODES = 20
registerStorageKeys({ keep: [APP_UPDATE_STATE_KEY] })

interface UpdateState {
  /** A package that was applied and waits to be seen running; 0 = none. */
  pendingCode?: number
  lastAppliedCode?: number
  lastAppliedAt?: number
  badCodes?: number[]
  lastCheckAt?: number
}

interface PackageAnswer {
  has_update?: boolean
  url?: string
  package_type?: string
  version_code?: number
  title?: string
  notes?: string
  force_update?: boolean
}

export type PackageCheck =
  | { skipped: true }
  | { hasUpdate: false }
  | { hasUpdate: true; skippedBad: true }
  | { hasUpdate: true; packageType: 'apk' }
  | { hasUpdate: true; packageType: 'wgt'; skippedWgt: true }
  | { error: string }

const readState = () => readStorageSafe<UpdateState>(APP_UPDATE_STATE_KEY, {})
const mergeState = (change: UpdateState) => writeStorageSafe(APP_UPDATE_STATE_KEY, { ...readState(), ...change })

/** Nothing outside the native app: there the host brings new versions. */
async function getAppVersionInfo(): Promise<{ versionCode: number; appVersionCode: number } | null> {
  if (typeof plus === 'undefined') return null
  const installed = await new Promise<PlusRuntimeWidgetInfo>((resolve) => plus.runtime.getProperty(plus.runtime.appid!, resolve))
  return { versionCode: Number(installed.versionCode) || 0, appVersionCode: Number(plus.runtime.versionCode) || 0 }
}

async function settlePending(): Promise<void> {
  const { pendingCode = 0, badCodes = [] } = readState()
  const installed = pendingCode ? await getAppVersionInfo() : null
  if (!installed) return
  if (installed.versionCode === pendingCode) mergeState({ pendingCode: 0, lastAppliedCode: pendingCode, lastAppliedAt: Date.now() })
  else if (installed.versionCode < pendingCode)
    mergeState({ pendingCode: 0, badCodes: [...badCodes.filter((code) => code !== pendingCode), pendingCode].slice(-MOST_BAD_CODES) })
  else mergeState({ pendingCode: 0 })
}

const toast = (title: string) => void uni.showToast({ title, icon: 'none' })

async function offerDownload(answer: PackageAnswer): Promise<void> {
  const { url = '', title, notes } = answer
  const { confirm } = await callPlatform('showModal', {
    title: title || say('title'),
    content: `${notes || say('notes')}\n\n${say('installYourself')}`,
    confirmText: say('download'),
    cancelText: say('later'),
    showCancel: !flagIn(answer, 'force_update'),
  })
  if (!confirm) return
  // The address comes from outside; nothing but a web address may reach the system.
  if (!/^https?:\/\//i.test(url)) return
  plus.runtime.openURL(url, () =>
    callPlatform('setClipboardData', { data: url, showToast: false })
      .then(() => toast(say('copied')))
      .catch(() => {}),
  )
}

async function checkServer(silent: boolean, throttle: boolean): Promise<PackageCheck> {
  try {
    if (throttle && Date.now() - (readState().lastCheckAt ?? 0) < CHECK_PAUSE) return { skipped: true }
    const installed = await getAppVersionInfo()
    if (!installed) return { skipped: true }
    const response = await requestClient.request<PackageAnswer & { data?: PackageAnswer }>({
      url: '/app/version',
      method: 'GET',
      data: {
        platform: uni.getSystemInfoSync().platform,
        version_code: installed.versionCode,
        base_version_code: installed.appVersionCode,
        _t: Date.now(),
      },
      silentFail: true,
    })
    mergeState({ lastCheckAt: Date.now() })
    const answer = response?.data ?? response ?? {}

    if (!answer.has_update || !answer.url) {
      if (!silent) toast(say('newest'))
      return { hasUpdate: false }
    }
    if (answer.package_type === 'apk') {
      offerDownload(answer).catch(() => {})
      return { hasUpdate: true, packageType: 'apk' }
    }
    if (readState().badCodes?.includes(Number(answer.version_code))) return { hasUpdate: true, skippedBad: true }
    if (!silent) toast(say('noResources'))
    return { hasUpdate: true, packageType: 'wgt', skippedWgt: true }
  } catch (error) {
    return { error: error instanceof Error ? error.message : String((error as { message?: string })?.message ?? error) }
  }
}

/** Runs in the background; the answer is for those who want to wait for it. */
export function checkPackageUpdate({ silent = true, throttle = true } = {}): Promise<PackageCheck> {
  settlePending().catch(() => {})
  return checkServer(silent, throttle)
}
