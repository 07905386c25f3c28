/** The look that the member's last brand page had: pages opened from it follow. */
import { readStorageSafe, removeStorageSafe, writeStorageSafe } from '@/utils/storage'
import { isThemedMode, normalizeThemeMode, type ThemedMode } from './presets'

const ACTIVE = 'cold_start_ui_active'
const THEME = 'cold_start_ui_theme'
const BRAND = 'cold_start_ui_brand_id'
const HOMEPAGE = 'cold_start_ui_homepage_id'
const CACHE = 'brand_mini_template_cache_v1'
const FRESH = 600000

export const wholeNumber = (value: unknown) => Math.trunc(Number(value)) || 0

export function readStoredLook() {
  const theme = readStorageSafe<string>(THEME, '')
  return {
    isOn: readStorageSafe<string>(ACTIVE, '') === '1' && isThemedMode(theme),
    mode: isThemedMode(theme) ? (normalizeThemeMode(theme) as ThemedMode) : ('cold_start' as const),
    brandId: wholeNumber(readStorageSafe<unknown>(BRAND, 0)),
    homepageId: wholeNumber(readStorageSafe<unknown>(HOMEPAGE, 0)),
  }
}

export function storeLook(mode: ThemedMode): void {
  writeStorageSafe(ACTIVE, '1')
  writeStorageSafe(THEME, mode)
}

/** The home of the brand before does not stay with this one. */
export function storeBrand(id: number, homepageId: number): void {
  const isOther = id > 0 && id !== readStoredLook().brandId
  if (isOther) writeStorageSafe(BRAND, String(id))
  if (isOther || homepageId > 0) writeStorageSafe(HOMEPAGE, String(homepageId))
}
export const forgetLook = () => [ACTIVE, THEME, BRAND, HOMEPAGE].forEach(removeStorageSafe)

type Cache = Record<string, { ts?: unknown; data?: unknown } | undefined>
const isObject = (value: unknown): value is object => !!value && typeof value === 'object'

function readCache(): Cache {
  const cache = readStorageSafe<unknown>(CACHE, {})
  return isObject(cache) ? (cache as Cache) : {}
}

export function readCachedBrand(key: string): object | undefined {
  const entry = readCache()[key]
  const isFresh = typeof entry?.ts === 'number' && Number.isFinite(entry.ts) && Date.now() - entry.ts <= FRESH
  return isFresh && isObject(entry.data) ? entry.data : undefined
}

export const cacheBrand = (key: string, data: object) => writeStorageSafe(CACHE, { ...readCache(), [key]: { ts: Date.now(), data } })
