/** The last published layout of each page, kept for half an hour. */
import { isPlainObject, recordOf } from '@/utils/fields'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'
import type { PageConfig } from './types'

const LIFETIME = 30 * 60 * 1000

export const cacheKeyOf = (page: string) => `page_config_${page}`

export const isModule = (value: unknown): value is PageConfig['modules'][number] =>
  isPlainObject(value) && typeof value.module_code === 'string' && !!value.module_code.trim()

export const isValidPageConfig = (value: unknown): value is PageConfig =>
  isPlainObject(value) && Array.isArray(value.modules) && value.modules.every(isModule)

export function versionOf(value: unknown): number | undefined {
  const number = typeof value === 'string' && !value.trim() ? Number.NaN : Number(value ?? Number.NaN)
  return Number.isInteger(number) && number >= 0 ? number : undefined
}

interface PageConfigCacheEntry {
  data: PageConfig
  ts: number
  version_no?: number
}

/** Whatever its age: an old look is better than none. */
export function readCacheEntry(key: string): PageConfigCacheEntry | undefined {
  const entry = recordOf(readStorageSafe<unknown>(key, undefined))
  return isValidPageConfig(entry.data) ? (entry as unknown as PageConfigCacheEntry) : undefined
}

export function readPageConfigCache(key: string): { data: PageConfig; versionNo?: number } | undefined {
  const entry = readCacheEntry(key)
  if (!entry || typeof entry.ts !== 'number' || Date.now() - entry.ts > LIFETIME) return undefined
  return { data: entry.data, versionNo: versionOf(entry.version_no) }
}

export function storePageConfig(page: string, data: PageConfig): void {
  const version_no = versionOf(data.version_no)
  writeStorageSafe(cacheKeyOf(page), { data, ts: Date.now(), ...(version_no !== undefined && { version_no }) })
}
