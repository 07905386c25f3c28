import { t } from '@/utils/i18n'
import { parseServerTime } from '@/utils/server-time'

const DAY = 24 * 60 * 60 * 1000
const startOfDay = (time: number) => new Date(time).setHours(0, 0, 0, 0)

/** "Today", "yesterday" or the day of the month; nothing for what is no time. */
export function dayName(time: unknown, now = Date.now()): string {
  const moment = parseServerTime(time)
  if (!moment) return ''
  const days = Math.round((startOfDay(now) - startOfDay(moment)) / DAY)
  const date = new Date(moment)
  return days === 0
    ? t('homePage.today')
    : days === 1
      ? t('homePage.yesterday')
      : t('homePage.monthDay', { m: date.getMonth() + 1, d: date.getDate() })
}

export function updatedAt(time: unknown): string {
  const d = dayName(time)
  return d && t('homePage.updatedAt', { d })
}
