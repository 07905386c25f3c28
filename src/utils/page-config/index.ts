/**
 * The layout of the tab pages and of the game center as the server publishes it: answered at once from a copy that is
 * at most half an hour old, while a newer version is looked for behind it.
 */
import { afterPaint } from '@/utils/after-paint'
import { API_BASE_URL } from '@/utils/build-env'
import { isPlainObject } from '@/utils/fields'
import { callPlatform } from '@/utils/platform'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'
import { within } from '@/utils/within'
import { cacheKeyOf, isValidPageConfig, readCacheEntry, readPageConfigCache, storePageConfig, versionOf } from './cache'
import { fetchPreview, readPreviewLink, showPreviewFallback, type PreviewLink } from './preview'
import type { PageConfig } from './types'

export { cacheKeyOf, isValidPageConfig, readPageConfigCache } from './cache'
export * from './modules'
export type * from './types'

type Found = PageConfig | undefined
type Listener = (config: PageConfig) => void

const FETCH_TIMEOUT = 8000
const VERSION_TIMEOUT = 5000
const CHECK_PATIENCE = 4000

const fetches = new Map<string, Promise<Found>>()
const checks = new Map<string, { listeners: Listener[]; result: Promise<Found> }>()

function tell(listener: Listener | undefined, config: Found): Found {
  try {
    if (config) listener?.(config)
  } catch {
    /* a page that fails to redraw keeps what it shows */
  }
  return config
}

export function fetchPageConfig(page: string): Promise<Found> {
  const running = fetches.get(page)
  if (running) return running
  const request = async () =>
    requestClient.request({
      url: encodePath`/page-config/${page}`,
      method: 'GET',
      timeout: FETCH_TIMEOUT,
      headers: { isSilent: true },
      silent401: true,
      silentBizError: true,
      silentFail: true,
    })
  let painted = Promise.resolve()
  // #ifdef H5
  painted = new Promise<void>(afterPaint)
  // #endif
  const fetching = painted
    .then(() => within(FETCH_TIMEOUT, request()))
    .then((config) => {
      fetches.delete(page)
      if (!isValidPageConfig(config)) return undefined
      storePageConfig(page, config)
      return config
    })
  fetches.set(page, fetching)
  return fetching
}

export interface LoadOptions {
  /** Gets every layout that comes from the network, also a newer version found later. */
  onUpdate?: Listener
  waitForVersionCheck?: boolean
}

export async function loadPageConfig(pageKey = 'home', { onUpdate, waitForVersionCheck }: LoadOptions = {}): Promise<Found> {
  try {
    const page = pageKey.trim() || 'home'
    const link = readPreviewLink(page)
    if (link) return tell(onUpdate, await loadPreview(page, link))
    const cached = readPageConfigCache(cacheKeyOf(page))
    if (!cached) return tell(onUpdate, await fetchPageConfig(page))
    const newer = checkVersion(page, cached.versionNo, onUpdate)
    return (waitForVersionCheck && (await newer)) || cached.data
  } catch {
    return undefined
  }
}

async function loadPreview(page: string, link: PreviewLink): Promise<Found> {
  const draft = await within(FETCH_TIMEOUT, fetchPreview(page, link))
  if (draft) return draft
  showPreviewFallback()
  return (await fetchPageConfig(page)) ?? readCacheEntry(cacheKeyOf(page))?.data
}

function checkVersion(page: string, cachedVersion: number | undefined, onUpdate?: Listener): Promise<Found> {
  const key = `${page}:${cachedVersion ?? 'legacy'}`
  let check = checks.get(key)
  if (!check) {
    const listeners: Listener[] = []
    const result = findNewer(page, cachedVersion)
      .catch(() => undefined)
      .then((config) => {
        checks.delete(key)
        listeners.forEach((listener) => tell(listener, config))
        return config
      })
    check = { listeners, result }
    checks.set(key, check)
  }
  if (onUpdate) check.listeners.push(onUpdate)
  return check.result
}

async function findNewer(page: string, cachedVersion: number | undefined): Promise<Found> {
  if (cachedVersion !== undefined) {
    const published = await within(CHECK_PATIENCE, fetchVersion(page))
    if (published === undefined || published === cachedVersion) return undefined
  }
  return within(CHECK_PATIENCE, fetchPageConfig(page))
}

async function fetchVersion(page: string): Promise<number | undefined> {
  const answer = await callPlatform('request', {
    url: `${API_BASE_URL}${encodePath`/page-config/${page}/version`}`,
    method: 'GET',
    header: { Accept: 'application/json' },
    timeout: VERSION_TIMEOUT,
  })
  const isGood = (code: unknown) => Number(code) >= 200 && Number(code) <= 299
  const body = answer.data as { code?: unknown; data?: { version_no?: unknown } } | undefined
  return isGood(answer.statusCode) && isGood(body?.code) ? versionOf(body?.data?.version_no) : undefined
}

/** Tells the server what members do with a module; never disturbs them. */
export async function reportPageConfigEvent(event: unknown): Promise<unknown> {
  if (!isPlainObject(event)) return undefined
  return requestClient
    .request({
      url: '/page-config/event',
      method: 'POST',
      data: event,
      timeout: FETCH_TIMEOUT,
      headers: { isSilent: true },
      silent401: true,
      silentBizError: true,
      silentFail: true,
      changes: false,
    })
    .catch(() => undefined)
}
