/** What a web page says of itself to those who show its link, and the few things only a browser can do. */
import { withoutSession } from '@/utils/own-server'
import { parseQuery } from '@/utils/query'
import { siteRoot } from '@/utils/server-address'
import { asOwnInvite } from './payload'

export interface WebShareData {
  title: string
  description: string
  image: string
  url: string
}

const isBrowser = () => typeof document !== 'undefined' && !!document.head
const pageAddress = () => globalThis.location?.href || `${siteRoot}/`

/** Sets parameters of an address; an empty value removes one. After a "#" the route behind it has the parameters. */
export function setUrlQuery(url: string, params: Record<string, string | number | null | undefined>): string {
  if (!url) return url
  const hash = url.indexOf('#')
  const address = hash < 0 ? new URL(url, pageAddress()).href : url.slice(hash + 1)
  const [path = '', ...query] = address.split('?')
  const isKept = ([name, value]: [string, unknown]) => (value !== '' && value !== undefined && value !== null) || !(name in params)
  const text = Object.entries({ ...parseQuery(query.join('?')), ...params })
    .filter(isKept)
    .map(([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(String(value))}`)
    .join('&')
  return url.slice(0, hash + 1) + path + (text && `?${text}`)
}

export function applyShareMeta(data: Partial<WebShareData>): WebShareData {
  const { title = '', description = '', image = '', url } = data
  const share = { title, description, image, url: asOwnInvite(withoutSession(url || pageAddress())) }
  if (!isBrowser()) return share
  document.title = title
  const tags: [attribute: 'name' | 'property', name: string, content: string][] = [
    ['name', 'description', description],
    ['property', 'og:type', 'article'],
    ['property', 'og:title', title],
    ['property', 'og:description', description],
    ['property', 'og:image', image],
    ['property', 'og:url', share.url],
    ['name', 'twitter:card', 'summary_large_image'],
    ['name', 'twitter:title', title],
    ['name', 'twitter:description', description],
    ['name', 'twitter:image', image],
  ]
  for (const [attribute, name, content] of tags) {
    let tag = document.head.querySelector(`meta[${attribute}="${name}"]`)
    if (!tag) {
      tag = document.createElement('meta')
      tag.setAttribute(attribute, name)
      document.head.append(tag)
    }
    tag.setAttribute('content', content)
  }
  return share
}

/** For browsers without a clipboard, or that refuse it. */
export async function copyTextLegacy(text: string): Promise<boolean> {
  if (!isBrowser()) return false
  const area = document.createElement('textarea')
  area.value = text
  area.readOnly = true
  area.style.cssText = 'position:fixed;left:-9999px;top:0'
  document.body.append(area)
  area.select()
  area.setSelectionRange(0, text.length)
  try {
    return document.execCommand('copy')
  } catch {
    return false
  } finally {
    area.remove()
  }
}

export async function copyInBrowser(text: string): Promise<boolean> {
  try {
    await navigator.clipboard.writeText(text)
    return true
  } catch {
    return copyTextLegacy(text)
  }
}

/** Stands above everything, also above pages that are not ours. */
export function showWebToast(text: string): void {
  if (!isBrowser()) return
  const box = document.createElement('div')
  box.textContent = text
  box.setAttribute('role', 'status')
  box.style.cssText =
    'position:fixed;left:50%;bottom:72px;transform:translateX(-50%);max-width:80%;box-sizing:border-box;padding:10px 18px;' +
    'border-radius:22px;background:rgba(28,25,22,.88);color:#fff;font-size:14px;line-height:1.5;text-align:center;z-index:2147483647;pointer-events:none'
  document.body.append(box)
  setTimeout(() => box.remove(), 2200)
}
