/** Answers kept on the device for a while, so that the page paints before the server has answered. Each names its member. */
import { getAccessToken, getStoredUserInfo } from '@/utils/auth'
import { registerStorageKeys } from '@/utils/diagnostics/storage'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'
import { isPlainObject } from '@/utils/fields'

export const TASK_LIST_CACHE_PREFIX = 'task_list_cache_v1_'
export const TASK_LIST_CACHE_MS = 60_000
export const SIGNIN_REWARD_CACHE_KEY = 'signin_reward_cache_v1'
export const SIGNIN_REWARD_CACHE_MS = 6 * 3600_000
registerStorageKeys({ cache: [SIGNIN_REWARD_CACHE_KEY] })

const member = () => (getAccessToken() ? String(getStoredUserInfo()?.id ?? '') : '')

export function readCached<T extends object>(key: string, lifetime: number): Partial<T> | undefined {
  const entry = readStorageSafe<unknown>(key, undefined)
  if (!isPlainObject(entry) || entry.member !== member() || !(Date.now() - Number(entry.ts) <= lifetime)) return undefined
  return isPlainObject(entry.data) ? (entry.data as Partial<T>) : undefined
}

export const keepCached = (key: string, data: object) => writeStorageSafe(key, { ts: Date.now(), member: member(), data })
