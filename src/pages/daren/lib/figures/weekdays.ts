/** The days of a week by their names. Both pages of figures have words of their own for them. */
import { t } from '@/utils/i18n'
import { clockAt, serverNow } from '@/utils/server-time'

/** As the pages count them, Monday first. */
export const WEEKDAYS = ['mon', 'tue', 'wed', 'thu', 'fri', 'sat', 'sun'] as const

/** "5-7" is said as its weekday where seven days end today. Any other label stays: a server may begin its week on Monday. */
export function weekLabels(labels: string[], now = serverNow()): string[] {
  const { month, day, weekday } = clockAt(now)
  if (labels.length !== 7 || labels[6] !== `${month}-${day}`) return labels
  return labels.map((_, i) => t(`darenDashboardPage.${WEEKDAYS[(weekday + i) % 7]!}`))
}
