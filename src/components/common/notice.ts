/** The body of an announcement: rich text as it came, or plain text with its web addresses made into links. */
import { escapeHtml } from '@/utils/rich-text'

/** An address ends at a space, and before Chinese punctuation, which often follows without one. */
const ADDRESS = /https?:\/\/[^\s<\u3000-\u303F\uFF00-\uFFEF“”‘’…—]+/gi

export function noticeHtml(content: string): string {
  const html = /<\/?[a-z][^]*>/i.test(content) ? content : escapeHtml(content).replace(ADDRESS, '<a href="$&">$&</a>')
  return html.replace(/\r\n?|\n/g, '<br>')
}
