import { momentText } from '@/utils/server-time'

/** "12/24 09:07", or with the year in front; a dash for no time. */
export function shortTime(text: string | undefined, withYear = false): string {
  const full = text ? momentText(text).replaceAll('-', '/') : ''
  return withYear ? full || '-' : full.slice(5) || '-'
}
