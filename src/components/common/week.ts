import type { SigninStatus } from '@/api/modules/signin'
import { numberOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { clockAt, dayText, serverNow } from '@/utils/server-time'

const DAY = 24 * 3600_000
const DAYS = ['Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat', 'Sun'] as const

/** One day of a `WeekStrip`. */
export interface WeekDay {
  name: string
  state: 'signed' | 'missed' | 'open' | 'coming'
  isToday: boolean
  /** What signing in brings today, or on a coming day that fills a streak; 0 for the others. */
  reward: number
}

/** Monday to Sunday. */
export function weekOf(status: SigninStatus, now = serverNow()): WeekDay[] {
  const { signed_dates = [], has_signed_today, continuous_days, base_points, today_reward, rewards = [] } = status
  const today = (clockAt(now).weekday + 6) % 7
  const streakToday = continuous_days + (has_signed_today ? 0 : 1)
  /** Some servers name no dates: then the streak says which days were signed. */
  const isInStreak = (ahead: number) => !signed_dates.length && ahead < 0 && streakToday + ahead > 0
  return DAYS.map((day, index) => {
    const ahead = index - today
    const date = dayText(now + ahead * DAY)
    const full = rewards.find(({ days, claimed }) => !(claimed ?? true) && days === streakToday + ahead)
    const isSigned = signed_dates.includes(date) || isInStreak(ahead) || (!ahead && has_signed_today)
    return {
      name: t(ahead ? `week.${day}` : 'common.today'),
      state: isSigned ? 'signed' : ahead < 0 ? 'missed' : ahead ? 'coming' : 'open',
      isToday: !ahead,
      reward: ahead ? (full ? numberOf(base_points) + full.points : 0) : today_reward,
    }
  })
}
