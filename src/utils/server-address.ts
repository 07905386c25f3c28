/** Addresses on our server: its pages and pictures, and the paths of requests. */
import { API_BASE_URL } from './build-env'
import type { PlainRecord } from './fields'

/** The server without its API prefix: web pages and pictures live there. */
export const siteRoot = API_BASE_URL.replace(/\/api\/v1\/?$/, '')

/** encodePath`/tasks/${id}/verify`: real ids stay as they are, and none can lead to another path. */
export function encodePath(texts: TemplateStringsArray, ...values: (string | number | null | undefined)[]): string {
  return texts.reduce((path, text, index) => {
    const value = String(values[index - 1] ?? '')
    if (value === '.' || value === '..') throw new Error(`Not an id: ${value}`)
    return path + encodeURIComponent(value) + text
  })
}

export function resolveImageUrl(address: unknown): string {
  const text = typeof address === 'string' ? address.trim() : ''
  if (!text || /^(?:(?:https?|wxfile|file):\/\/|data:)/i.test(text)) return text
  if (text.startsWith('//')) return `https:${text}`
  return `${siteRoot}${text.startsWith('/') ? '' : '/'}${text}`
}

const IMAGE_FIELDS = ['image', 'logo', 'cover_image', 'pic_url', 'thumbnail']

export function pickImageUrl(record: unknown, fields: string[] = IMAGE_FIELDS): string {
  const values = record as PlainRecord | null | undefined
  return resolveImageUrl(fields.map((field) => values?.[field]).find(Boolean))
}
