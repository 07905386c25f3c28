/** What creators hand in to a brand: the link of their work, a picture of it, or both. */
import { REFUSED } from '@/api/codes'
import { defineFamily, refuse, type Database, type Input } from '../family'
import { traceOf } from '../members/realname'

export interface DeliveredWork {
  url: string
  screenshot: string
}

export const isWebLink = (link: string) => /^https?:\/\/[^\s/]+\S*$/i.test(link)

export function workIn(input: Input): DeliveredWork {
  const [url, screenshot] = [input.text('content_url', '', 500), input.picture('content_screenshot')]
  // Brands open it: nothing but a page of the web.
  if (url && !isWebLink(url)) refuse(REFUSED.badRequest, '请输入有效的作品链接')
  if (!url && !screenshot) refuse(REFUSED.badRequest, '请填写作品链接或上传结果截图')
  return { url, screenshot }
}

/** Where creators publish, one work has several addresses; these parts name it in all of them. */
const WORKS = [
  /^(douyin\.com)\/.*[?&]modal_id=(\d+)/,
  /^(?:ies)?(douyin\.com)\/(?:share\/)?(?:video|note)\/(\d+)/,
  /^(xiaohongshu\.com)\/(?:explore|discovery\/item|user\/profile\/[^/?]+)\/([\da-f]{24})/,
  /^(mp\.weixin\.qq\.com)\/s\?.*?(__biz=[^&]+)&.*?(idx=\d+)&.*?(mid=\d+)/,
  /^(bilibili\.com)\/video\/(\w+)/,
]
/** Say how a page was reached, not which it is. */
const TRACKING =
  /^(utm_.*|from.*|share.*|source.*|src|ref|referer|spm.*|scene|xsec_.*|chksm|clicktime|enterid|sessionid|timestamp|t|ts|_|vd_source|wx.*|nsukey|isappinstalled|gclid|fbclid|previous_page|extra_params|region|lang)$/i

/** One address for all the ways to write it. */
function addressOf(link: string): string {
  const { host, pathname, searchParams } = new URL(link)
  for (const name of new Set(searchParams.keys())) if (TRACKING.test(name)) searchParams.delete(name)
  searchParams.sort()
  const path = pathname
    .replace(/%([2-7][\da-f])/gi, (_, hex: string) => String.fromCharCode(parseInt(hex, 16)))
    .replace(/\/+/g, '/')
    .replace(/\/$/, '')
  const address = `${host.replace(/^(www|m)\./, '').replace(/\.+(?=:|$)/, '')}${path}${searchParams.size ? `?${searchParams}` : ''}`
  for (const work of WORKS) {
    const parts = work.exec(address)
    if (parts) return parts.slice(1).join(' ')
  }
  return address
}

/** A post is paid for once, whoever hands it in. `work` names what it was made for; the same work may bring it again. */
export function claimLink(db: Database, link: string, work: string): void {
  if (!link) return
  if (!URL.canParse(link)) refuse(REFUSED.badRequest, '请输入有效的作品链接')
  const trace = traceOf(db, addressOf(link))
  db.run('INSERT OR IGNORE INTO delivered_link (trace, work) VALUES (:trace, :work)', { trace, work })
  if (!db.has('SELECT 1 FROM delivered_link WHERE trace = :trace AND work = :work', { trace, work }))
    refuse(REFUSED.notNow, '这个链接已经交过了')
}

export default defineFamily({
  // Kept when an account closes: it says nothing about anybody.
  tables: 'CREATE TABLE delivered_link (trace TEXT PRIMARY KEY, work TEXT NOT NULL)',
})
