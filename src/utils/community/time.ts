/** When something was posted, as people say it. */
import { t } from '@/utils/i18n'
import { clockAt, parseServerTime, serverNow } from '@/utils/server-time'

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

export function postTime(text: string, now = serverNow()): string {
  const time = parseServerTime(text)
  if (time === undefined) return text
  // The clock of a phone may lag behind.
  const age = Math.max(0, now - time)
  if (age < MINUTE) return t('communityPage.justNow')
  if (age < HOUR) return t('communityPage.minAgo', { n: Math.floor(age / MINUTE) })
  if (age < DAY) return t('communityPage.hourAgo', { n: Math.floor(age / HOUR) })
  if (age < 7 * DAY) return t('communityPage.dayAgo', { n: Math.floor(age / DAY) })
  const { year, month, day } = clockAt(time)
  return year === clockAt(now).year ? `${month}-${day}` : `${year}-${month}-${day}`
}
