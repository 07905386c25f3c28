import { getAccessToken } from '@/utils/auth'
import { getLocale, t } from '@/utils/i18n'
import { callPlatform } from '@/utils/platform'
import { toPlainValues } from '@/utils/request/plain-values'
import { siteRoot } from '@/utils/server-address'

interface WebCall {
  path: string
  refusal: string
  method?: 'GET' | 'POST'
  data?: object
  timeout: number
}

/**
 * The brands' web pages have an API of their own beside "/api/v1". Calls to it do without the request client:
 * no toast, no renewed session, and only the number 200 means success.
 */
async function callWebApi<T>({ path, refusal, ...options }: WebCall, header?: Record<string, string>): Promise<T> {
  const answer = await callPlatform('request', { url: siteRoot + path, ...options, header: { ...header, 'Accept-Language': getLocale() } })
  const { code, message, data } = (answer.data || {}) as { code?: unknown; message?: string; data?: T }
  if (code !== 200) throw Object.assign(new Error(message || refusal), { bizCode: code })
  return toPlainValues(data) ?? ({} as T)
}

/** Reads what anybody may see: no session goes with it. */
export function h5webGet<T>(path: string, query: object = {}): Promise<T> {
  const fields = Object.entries(query).filter(([, value]) => value !== undefined && value !== null && value !== '')
  const text = fields.map(([name, value]) => `${name}=${encodeURIComponent(String(value))}`).join('&')
  return callWebApi({ path: text ? `${path}?${text}` : path, method: 'GET', timeout: 20000, refusal: t('request.failed') })
}

export function h5webPost<T>(path: string, data: object, refusal: string): Promise<T> {
  return callWebApi(
    { path, method: 'POST', data, timeout: 30000, refusal },
    { 'Content-Type': 'application/json', Authorization: `Bearer ${getAccessToken()}` },
  )
}
