/** Keeps members from running on a stale build: clears caches after a change, follows the host's updates, asks the server. */
import { getTopRoute } from '@/utils/auth'
import { SORVANE_HOME_PATH, TAB_PAGE_PATHS } from '@/utils/build-env'
import { clearAppCache, logGuardEvent } from '@/utils/diagnostics'
import { sheets } from './sheets'
import { readStorageSafe, writeStorageSafe } from './storage'
import { textsOf } from '@/utils/i18n'
import { flagIn, textIn } from '@/utils/fields'
import { callPlatform } from '@/utils/platform'

const say = textsOf('buildGuard')

/** When this build was made; as text, a later one sorts after an earlier one. */
export const APP_BUILD_ID: string = import.meta.env.VITE_APP_BUILD_ID ?? ''

const BUILD_MARKER_KEY = 'app_build_marker'
const REMOTE_KEY = 'mp_guard_remote'
const REMOTE_DELAY = 1200
const REMOTE_TIMEOUT = 6000

export interface RemoteGuard {
  min_build?: string
  latest_build?: string
  force?: boolean
  notes?: string
}

export interface BuildGuardOptions {
  apiBase: string
  brand: string
  /** Apply a downloaded host update at once, where nothing can be lost by it. */
  autoApply?: boolean
  remote?: boolean
  onForce?: (answer: RemoteGuard) => void
}

type UpdateManager = ReturnType<typeof uni.getUpdateManager>

/** Only mini programs have one. */
export function getHostUpdateManager(): UpdateManager | undefined {
  try {
    return typeof uni.getUpdateManager === 'function' ? uni.getUpdateManager() : undefined
  } catch {
    return undefined
  }
}

const applyHostUpdate = (manager: UpdateManager) => manager.applyUpdate()

/** Nothing is typed, paid or played there, unless a sheet is open. */
const HARMLESS = ['/pages/launch/index', '/pages/guide/index', SORVANE_HOME_PATH, ...TAB_PAGE_PATHS]

/** A restart leads back to the first page, and loses what is not sent yet: whoever has gone further is asked. */
export function isSensitivePageOpen(): boolean {
  const route = getTopRoute()
  return sheets.size > 0 || (!!route && !HARMLESS.includes(`/${route}`))
}

function noteBuildChange(): { buildChanged: boolean; cleared: number } {
  const old = String(readStorageSafe<unknown>(BUILD_MARKER_KEY, ''))
  if (old === APP_BUILD_ID) return { buildChanged: false, cleared: 0 }
  const change = `${old || 'none'}->${APP_BUILD_ID}`
  const { removed } = clearAppCache(`build-change:${change}`)
  writeStorageSafe(BUILD_MARKER_KEY, APP_BUILD_ID)
  logGuardEvent('build_changed', change)
  return { buildChanged: true, cleared: removed }
}

function followHostUpdates(autoApply: boolean): void {
  const manager = getHostUpdateManager()
  if (!manager) return logGuardEvent('update_skip', 'no update manager')
  const apply = (reason: string) => {
    clearAppCache(reason)
    applyHostUpdate(manager)
  }
  manager.onCheckForUpdate(({ hasUpdate }) => logGuardEvent('update_check', hasUpdate ? 'has_update' : 'no_update'))
  manager.onUpdateFailed(() => logGuardEvent('update_failed'))
  manager.onUpdateReady(async () => {
    const isSensitive = isSensitivePageOpen()
    logGuardEvent('update_ready', `sensitive=${isSensitive ? 'Y' : 'N'}`)
    if (autoApply && !isSensitive) return apply('update-auto')
    const { confirm } = await callPlatform('showModal', {
      title: say('readyTitle'),
      content: say('readyText'),
      confirmText: say('restart'),
      cancelText: say('later'),
    }).catch(() => ({ confirm: false }))
    if (confirm) apply('update-confirm')
  })
}

function hostVersion(): { version: string; env: string } {
  try {
    const { miniProgram } = uni.getAccountInfoSync()
    return { version: miniProgram.version ?? '', env: miniProgram.envVersion ?? '' }
  } catch {
    return { version: '', env: '' }
  }
}

async function askServer({ apiBase, brand, onForce }: BuildGuardOptions): Promise<void> {
  const base = apiBase.replace(/\/+$/, '')
  if (!base) return
  const query = Object.entries({ brand, build: APP_BUILD_ID, ...hostVersion() })
    .map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
    .join('&')
  const { data: body } = (await callPlatform('request', { url: `${base}/mp/version?${query}`, timeout: REMOTE_TIMEOUT })) as {
    data: unknown
  }
  const answer = (body as { data?: unknown } | null)?.data ?? body
  if (!answer || typeof answer !== 'object') return
  const { latest_build = '' } = answer as RemoteGuard
  const min_build = textIn(answer as RemoteGuard, 'min_build')
  const notes = textIn(answer as RemoteGuard, 'notes')
  writeStorageSafe(REMOTE_KEY, { at: Date.now(), data: answer })

  const below = min_build !== '' && APP_BUILD_ID < min_build
  const mustUpdate = below || flagIn(answer as RemoteGuard, 'force')
  logGuardEvent('remote_guard', JSON.stringify({ latest: latest_build, min: min_build, below, force: mustUpdate }))
  if (!mustUpdate) return
  if (typeof onForce === 'function') return onForce(answer as RemoteGuard)

  const { confirm } = await callPlatform('showModal', {
    title: say('forceTitle'),
    content: (notes && `${notes}\n\n`) + say('forceText'),
    confirmText: say('updateNow'),
    cancelText: say('later'),
  })
  if (!confirm) return
  clearAppCache('force-update')
  const manager = getHostUpdateManager()
  if (manager) return applyHostUpdate(manager)
  await callPlatform('showModal', {
    title: say('reopenTitle'),
    content: say('reopenText'),
    showCancel: false,
    confirmText: say('gotIt'),
  })
}

/** Each step stands alone: a guard that fails must never keep the app from opening. */
function guarded<T>(step: () => T, otherwise: T): T {
  try {
    return step()
  } catch {
    return otherwise
  }
}

export function initBuildGuard(options: BuildGuardOptions) {
  const { buildChanged, cleared } = guarded(noteBuildChange, { buildChanged: false, cleared: 0 })
  guarded(() => followHostUpdates(options.autoApply !== false), undefined)
  if (options.remote !== false) setTimeout(() => askServer(options).catch(() => {}), REMOTE_DELAY)
  logGuardEvent('guard_init', `${options.brand}|build=${APP_BUILD_ID}|changed=${buildChanged}`)
  return { build: APP_BUILD_ID, buildChanged, cleared }
}
