/** The body of an announcement: rich text as it came, or plain text with its web addresses made into links. */
import { LINKS } from '@/utils/links'
import { escapeHtml } from '@/utils/rich-text'

export function noticeHtml(content: string): string {
  const html = /<\/?[a-z][^]*>/i.test(content) ? content : escapeHtml(content).replace(LINKS, '<a href="$&">$&</a>')
  return html.replace(/\r\n?|\n/g, '<br>')
}
