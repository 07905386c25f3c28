import type { SigninStatus } from '@/api/modules/signin'
import { t } from '@/utils/i18n'
import { clockAt, dayText, serverNow } from '@/utils/server-time'

const DAY = 24 * 3600_000
const DAYS = ['Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat', 'Sun'] as const

/** One day of a `WeekStrip`. */
export interface WeekDay {
  name: string
  state: 'signed' | 'missed' | 'open' | 'coming'
  isToday: boolean
  /** What signing in on this day brings. */
  reward: number
}

/**
 * What signing in on a day brings: a streak that is full then pays its reward on top. One that was full before is claimed by
 * itself. Where the server doesn't say whether a reward is paid, its own figure for the day holds.
 */
const bonusOf = ({ rewards = [] }: SigninStatus, streak: number): number =>
  rewards.filter(({ days, claimed }) => !(claimed ?? true) && days === streak).reduce((sum, { points }) => sum + points, 0)

/** Today's reward with all that comes along, or came along. */
export function rewardToday(status: SigninStatus): number {
  const { today_reward, has_signed_today, continuous_days: streak, rewards = [] } = status
  return (
    today_reward +
    (has_signed_today ? (rewards.find(({ days, claimed }) => claimed && days === streak)?.points ?? 0) : bonusOf(status, streak + 1))
  )
}

/** Monday to Sunday. */
export function weekOf(status: SigninStatus, now = serverNow()): WeekDay[] {
  const { signed_dates = [], has_signed_today, continuous_days, today_reward } = status
  const today = (clockAt(now).weekday + 6) % 7
  const streakToday = continuous_days + (has_signed_today ? 0 : 1)
  return DAYS.map((day, index) => {
    const ahead = index - today
    const date = dayText(now + ahead * DAY)
    const isSigned = signed_dates.includes(date) || (!ahead && has_signed_today)
    return {
      name: t(ahead ? `week.${day}` : 'common.today'),
      state: isSigned ? 'signed' : ahead < 0 ? 'missed' : ahead ? 'coming' : 'open',
      isToday: !ahead,
      reward: today_reward + bonusOf(status, streakToday + ahead),
    }
  })
}
