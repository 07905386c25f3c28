import { t } from '@/utils/i18n'
import { clockAt, daysBetween, parseServerTime, serverNow } from '@/utils/server-time'

/** "Today", "yesterday" or the day of the month; nothing for what is no time. */
export function dayName(time: unknown, now = serverNow()): string {
  const moment = parseServerTime(time)
  if (!moment) return ''
  const days = daysBetween(moment, now)
  const { month, day } = clockAt(moment)
  return days === 0 ? t('homePage.today') : days === 1 ? t('homePage.yesterday') : t('homePage.monthDay', { m: month, d: day })
}

export function updatedAt(time: unknown): string {
  const d = dayName(time)
  return d && t('homePage.updatedAt', { d })
}
