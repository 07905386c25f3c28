/** An operator looks at a layout before it is published, through a link that the back office gives out for the web app. */
import { API_BASE_URL } from '@/utils/build-env'
import { t } from '@/utils/i18n'
import { callPlatform } from '@/utils/platform'
import { parseQuery } from '@/utils/query'
import { isValidPageConfig } from './cache'
import type { PageConfig } from './types'

const BANNER_ID = 'page-config-preview-fallback'

export interface PreviewLink {
  versionId: number
  token: string
}

/** The link of this page, if the app was opened with one. */
export function readPreviewLink(page: string): PreviewLink | undefined {
  const place = globalThis.location
  if (!place) return undefined
  const query = { ...parseQuery(place.search ?? ''), ...parseQuery((place.hash ?? '').split('?').slice(1).join('?')) }
  if (query.preview !== '1' || (query.page && query.page !== page)) return undefined
  return { versionId: Number(query.version || query.version_id) || 0, token: (query.token ?? '').trim() }
}

export async function fetchPreview(page: string, { versionId, token }: PreviewLink): Promise<PageConfig | undefined> {
  if (versionId <= 0 || !token) return undefined
  const answer = await callPlatform('request', {
    url: `${API_BASE_URL}/page-config/${encodeURIComponent(page)}/draft-preview?version_id=${encodeURIComponent(versionId)}&token=${encodeURIComponent(token)}`,
    method: 'GET',
    header: { Accept: 'application/json' },
    timeout: 8000,
  })
  const { code, data } = (answer.data ?? {}) as { code?: unknown; data?: unknown }
  return answer.statusCode >= 200 && answer.statusCode <= 299 && Number(code) === 200 && isValidPageConfig(data) ? data : undefined
}

/** An operator must not take the published layout for the draft. */
export function showPreviewFallback(): void {
  if (typeof document === 'undefined' || document.getElementById(BANNER_ID)) return
  const banner = document.createElement('div')
  banner.id = BANNER_ID
  banner.textContent = t('pageConfig.previewExpired')
  banner.style.cssText =
    'position:fixed;top:0;left:0;right:0;z-index:99999;padding:8px 12px;background:#fff3cd;color:#664d03;font-size:13px;text-align:center;border-bottom:1px solid #ffecb5'
  document.body.appendChild(banner)
}
