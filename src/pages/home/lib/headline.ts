/** The two lines on top of the page: of all that could be said, what matters most to this member now. */
import { t } from '@/utils/i18n'
import type { Absence } from './useVisits'

export interface Standing {
  absence: Absence
  /** Rewards that wait. */
  waiting: number
  /** What signing in brings today; 0 once it is done, or before it is known. */
  signinEggs: number
  isBonusDay: boolean
  /** Which day in a row today is. */
  day: number
  stepEggs: number
  earnedToday: number
  tasks: number
}

/** Before the server has answered. */
export const UNKNOWN_STANDING: Standing = {
  absence: { days: 0, gained: 0 },
  waiting: 0,
  signinEggs: 0,
  isBonusDay: false,
  day: 1,
  stepEggs: 0,
  earnedToday: 0,
  tasks: 0,
}

const LONG_DAYS = 3

export function greetingOf({ name, hour, absence }: { name: string; hour: number; absence: Absence }): string {
  const greeting =
    absence.days >= LONG_DAYS
      ? t('homePage.longAway', { n: absence.days })
      : t(`homePage.${hour < 5 || hour >= 18 ? 'evening' : hour < 11 ? 'morning' : hour < 13 ? 'noon' : 'afternoon'}`)
  return name ? t('homePage.greet', { greeting, name }) : greeting
}

export function headlineOf(now: Standing): string {
  const lines: [holds: unknown, say: () => string][] = [
    [now.absence.gained, () => t('homePage.cameMeanwhile', { n: now.absence.gained })],
    [now.waiting, () => t('homePage.rewardsWait', { n: now.waiting })],
    [now.isBonusDay && now.signinEggs, () => t('homePage.bonusToday', { day: now.day, n: now.signinEggs })],
    [now.stepEggs, () => t('homePage.stepsLeft', { n: now.stepEggs })],
    [now.signinEggs && now.day > 1, () => t('homePage.dayInRow', { n: now.day })],
    [now.signinEggs, () => t('homePage.signinToday', { n: now.signinEggs })],
    [now.earnedToday, () => t('homePage.todayMade', { n: now.earnedToday })],
    [now.tasks, () => t('homePage.tasksToday', { n: now.tasks })],
  ]
  return lines.find(([holds]) => holds)?.[1]() ?? t('homePage.welcome')
}
