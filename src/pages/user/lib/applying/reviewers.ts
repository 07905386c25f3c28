/** How a reviewer and the time of a review are shown. */
import { t } from '@/utils/i18n'
import { dayText, parseServerTime, serverNow } from '@/utils/server-time'

const COLOURS = ['#4B3FE3', '#EDAA45', '#15A877', '#E8463A', '#2D9CDB']

/** Everybody keeps the same colour, worked out from the name. */
export function colourOf(name = ''): string {
  let hash = 0
  for (let index = 0; index < name.length; index++) hash = name.charCodeAt(index) + ((hash << 5) - hash)
  return COLOURS[Math.abs(hash) % COLOURS.length]!
}

const MINUTE = 60_000
const HOUR = 60 * MINUTE

export function reviewTime(value: unknown, now = serverNow()): string {
  const time = parseServerTime(value)
  if (time === undefined) return String(value ?? '')
  const passed = now - time
  if (passed < HOUR) return t('announcementReviewsPage.minutesAgo', { n: Math.max(1, Math.floor(passed / MINUTE)) })
  return passed < 24 * HOUR ? t('announcementReviewsPage.hoursAgo', { n: Math.floor(passed / HOUR) }) : dayText(time)
}
