import type { SigninStatus } from '@/api/modules/signin'
import { t } from '@/utils/i18n'
import { clockAt, dayText, serverNow } from '@/utils/server-time'

const DAY = 24 * 3600_000
const DAYS = ['Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat', 'Sun']

/** One day of a `WeekStrip`. */
export interface WeekDay {
  name: string
  state: 'signed' | 'missed' | 'open' | 'coming'
  isToday: boolean
  /** What signing in on this day brings. */
  reward: number
}

/** Monday to Sunday. A day on which a streak is full also brings the streak's reward. */
export function weekOf(
  { signed_dates = [], has_signed_today, continuous_days, today_reward, rewards = [] }: SigninStatus,
  now = serverNow(),
): WeekDay[] {
  const today = (clockAt(now).weekday + 6) % 7
  const streakToday = continuous_days + (has_signed_today ? 0 : 1)
  return DAYS.map((day, index) => {
    const ahead = index - today
    const date = dayText(now + ahead * DAY)
    const isSigned = signed_dates.includes(date) || (!ahead && has_signed_today)
    const bonus = rewards.find(({ days }) => days === streakToday + ahead)?.points ?? 0
    return {
      name: t(ahead ? `week.${day}` : 'common.today'),
      state: isSigned ? 'signed' : ahead < 0 ? 'missed' : ahead ? 'coming' : 'open',
      isToday: !ahead,
      reward: today_reward + bonus,
    }
  })
}
