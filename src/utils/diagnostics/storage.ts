/** What of the device's storage may go because the server has it too, and clearing that. */
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'
import { isUnsent } from '@/utils/unsent'
import { logGuardEvent } from './log'

export interface StorageKeys {
  /** Keys of data that can be fetched again. */
  cache?: string[]
  /** Beginnings of such keys. */
  prefixes?: string[]
  /** What a member made or chose, which no clearing may touch. A name that ends in "*" stands for all keys beginning so. */
  keep?: string[]
}

const REGISTER_KEY = 'storage_key_register'
const HEALED_KEY = 'self_heal_last'
const HEAL_PAUSE = 10 * 60_000
/** Browsers name no limit; the tightest end here. */
const BROWSER_KB = 5120

export const APP_CACHE_KEYS = ['qv_platform_caps_v2', 'page_theme_global_cache', 'brand_mini_template_cache_v1', 'mp_guard_remote']
export const APP_CACHE_PREFIXES = ['page_config_', 'page_snapshot_v1_', 'task_list_cache_v1_', 'community_feed_v8_', 'cold_start_ui_']
export const APP_CACHE_PROTECTED_KEYS = [
  'auth_token',
  'auth_refresh_token',
  'auth_user_info',
  'auth_token_expire',
  'auth_device_id',
  'app_sign_secret',
  'appLocale',
  'appLocaleUserSelected',
  'i18nPack:*',
  'userPersonalization',
  'themeColorUserSelected',
  'qv_privacy_settings',
  'hasLaunched',
  'has_guided',
  REGISTER_KEY,
  HEALED_KEY,
]
export {
  APP_CACHE_KEYS as SELF_HEAL_CACHE_KEYS,
  APP_CACHE_PREFIXES as SELF_HEAL_CACHE_PREFIXES,
  APP_CACHE_PROTECTED_KEYS as SELF_HEAL_KEEP_KEYS,
}

const isName = (value: unknown): value is string => typeof value === 'string'

function addNames({ cache, prefixes, keep }: StorageKeys): boolean {
  const groups: [string[], unknown][] = [
    [APP_CACHE_KEYS, cache],
    [APP_CACHE_PREFIXES, prefixes],
    [APP_CACHE_PROTECTED_KEYS, keep],
  ]
  return groups
    .map(([knownNames, names]) => {
      const fresh = Array.isArray(names) ? names.filter(isName).filter((name) => name && !knownNames.includes(name)) : []
      knownNames.push(...fresh)
      return fresh.length > 0
    })
    .includes(true)
}

/** What earlier runs registered: a clearing at launch comes before the modules that own the keys are loaded. */
const remembered = readStorageSafe<StorageKeys>(REGISTER_KEY, {})
addNames(remembered)

let willWrite = false

/** A module announces its keys as it loads: those of the first page are written together. */
export function registerStorageKeys(keys: StorageKeys): void {
  if (!addNames(keys) || willWrite) return
  willWrite = true
  setTimeout(() => {
    willWrite = false
    writeStorageSafe(REGISTER_KEY, { cache: APP_CACHE_KEYS, prefixes: APP_CACHE_PREFIXES, keep: APP_CACHE_PROTECTED_KEYS })
  })
}

const isKept = (key: string) =>
  isUnsent(key) || APP_CACHE_PROTECTED_KEYS.some((name) => (name.endsWith('*') ? key.startsWith(name.slice(0, -1)) : key === name))
const isCache = (key: string) =>
  !isKept(key) && (APP_CACHE_KEYS.includes(key) || APP_CACHE_PREFIXES.some((prefix) => key.startsWith(prefix)))

export interface StorageUsage {
  keys: string[]
  currentKB: number
  limitKB: number
  usage: number
}

export function getStorageUsage(): StorageUsage | null {
  try {
    const { keys, currentSize, limitSize } = uni.getStorageInfoSync()
    const limitKB = limitSize === Number.MAX_VALUE ? BROWSER_KB : limitSize
    return { keys: [...keys], currentKB: currentSize, limitKB, usage: limitKB > 0 ? currentSize / limitKB : 0 }
  } catch {
    return null
  }
}

function removeAll(keys: string[]): string[] {
  return keys.filter((key) => {
    try {
      uni.removeStorageSync(key)
      return true
    } catch {
      return false
    }
  })
}

export interface HealResult {
  level: string
  removed: number
  freedKB: number
  beforeKB: number
  afterKB: number
  error: string
}

/** Level "all" spares only what must never go; any other level removes what can be fetched again. */
export function clearStorageByLevel(level = 'cache'): HealResult {
  const before = getStorageUsage()
  const beforeKB = before?.currentKB ?? 0
  let removed = 0
  let error = ''
  try {
    removed = removeAll((before?.keys ?? []).filter((key) => (level === 'all' ? !isKept(key) : isCache(key)))).length
  } catch (reason) {
    error = reason instanceof Error ? reason.message : String(reason)
  }
  const afterKB = getStorageUsage()?.currentKB ?? beforeKB
  return { level, removed, freedKB: Math.max(0, Math.round(beforeKB - afterKB)), beforeKB, afterKB, error }
}

/** Removes cached server data; the member stays logged in. */
export function clearAppCache(reason: string): { removed: number; keys: string[] } {
  const stored = getStorageUsage()?.keys ?? []
  const keys = removeAll(
    stored.length ? stored.filter((key) => key && isCache(key)) : APP_CACHE_KEYS.filter((key) => readStorageSafe<unknown>(key, '') !== ''),
  )
  logGuardEvent('clear_cache', `${reason}|removed=${keys.length}`)
  return { removed: keys.length, keys }
}

export function markSelfHeal(tag: string): void {
  writeStorageSafe(HEALED_KEY, { at: Date.now(), tag })
}

/** A storage that stays damaged must not be cleared at every launch. */
export function isSelfHealSuppressed(): boolean {
  const { at = 0 } = readStorageSafe<{ at?: number }>(HEALED_KEY, {})
  return at <= Date.now() && Date.now() - at < HEAL_PAUSE
}
