import { getCurrentPageUrl } from '@/utils/auth'
import { callPlatform } from '@/utils/platform'
import { clearStorageByLevel, markSelfHeal } from './storage'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'

const LAST_KEY = 'launch_diag_last'
const MOST_TEXT = 4000

/** Keeps what the last start of the app went through, for the support. */
export const saveLastLaunch = (text: string) => writeStorageSafe(LAST_KEY, { at: Date.now(), text: text.slice(-MOST_TEXT) })

/** Clears what the level allows, notes it, and begins anew on the home page. */
export function runLaunchSelfHeal({ level = 'cache', reason = 'manual' }: { level?: string; reason?: string } = {}): string {
  let summary: string
  try {
    const chosen = level === 'all' ? 'all' : 'cache'
    const { removed, freedKB } = clearStorageByLevel(chosen)
    markSelfHeal(`${chosen}:${reason || 'manual'}`)
    summary = `自愈(${chosen}) 清 ${removed} 键/释放 ${freedKB}KB`
  } catch (error) {
    summary = `自愈失败: ${error instanceof Error ? error.message : String(error)}`
  }
  const { text = '' } = readStorageSafe<{ text?: string }>(LAST_KEY, {})
  saveLastLaunch(`${text}\n${summary}`)
  callPlatform('reLaunch', { url: '/pages/home/index' }).catch(() => {})
  return summary
}

/** What a healed app opens again: the page that was in front. */
export function getReloadTarget(fallback: string): string {
  try {
    return getCurrentPageUrl() || fallback
  } catch {
    return fallback
  }
}
