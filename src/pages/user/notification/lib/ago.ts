/** How long ago something was told, as each page of messages says it. */
import { t } from '@/utils/i18n'
import { dayText, momentText, parseServerTime, serverNow } from '@/utils/server-time'

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

/** `texts` has the words; after a week `later` says when it was. */
function since(value: unknown, now: number, texts: string, later: (time: number) => string): string {
  const time = parseServerTime(value)
  if (time === undefined) return ''
  // The clock of a phone may lag behind.
  const age = Math.max(0, now - time)
  if (age < HOUR) return t(`${texts}.minAgo`, { n: Math.floor(age / MINUTE) })
  if (age < DAY) return t(`${texts}.hourAgo`, { n: Math.floor(age / HOUR) })
  return age < 7 * DAY ? t(`${texts}.dayAgo`, { n: Math.floor(age / DAY) }) : later(time)
}

export function formatRelativeTime(value: unknown, now = serverNow()): string {
  const time = parseServerTime(value)
  return time !== undefined && now - time < MINUTE ? t('communityPage.justNow') : since(value, now, 'communityPage', dayText)
}

/** With the time of day, for a page that shows one message alone. */
export const formatDetailTime = (value: unknown, now = serverNow()) => since(value, now, 'communityPage', momentText)

export const formatNewsTime = (value: unknown, now = serverNow()) => since(value, now, 'notificationAnnouncementPage', dayText)
