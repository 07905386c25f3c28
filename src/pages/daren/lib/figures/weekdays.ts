/** The last seven days by their names. Both pages of figures have words of their own for them. */
import { t } from '@/utils/i18n'
import { clockAt, serverNow } from '@/utils/server-time'

/** As the pages count them, Monday first. */
export const WEEKDAYS = ['mon', 'tue', 'wed', 'thu', 'fri', 'sat', 'sun'] as const
const DAY = 24 * 3600_000

/** Today last. */
export const lastWeekdays = (page: 'darenDashboardPage' | 'darenFansStatsPage', now = serverNow()): string[] =>
  Array.from({ length: 7 }, (_, i) => t(`${page}.${WEEKDAYS[(clockAt(now - (6 - i) * DAY).weekday + 6) % 7]!}`))
