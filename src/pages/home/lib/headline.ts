/** The two lines on top of the page: of all that could be said, what matters most to this member now. */
import { textsOf } from '@/utils/i18n'
import type { Absence } from './useVisits'

const say = textsOf('homePage')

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
      ? say('longAway', { n: absence.days })
      : say(hour < 5 || hour >= 18 ? 'evening' : hour < 11 ? 'morning' : hour < 13 ? 'noon' : 'afternoon')
  return name ? say('greet', { greeting, name }) : greeting
}

export function headlineOf(now: Standing): string {
  const lines: [holds: unknown, words: () => string][] = [
    [now.absence.gained, () => say('cameMeanwhile', { n: now.absence.gained })],
    [now.waiting, () => say('rewardsWait', { n: now.waiting })],
    [now.isBonusDay && now.signinEggs, () => say('bonusToday', { day: now.day, n: now.signinEggs })],
    [now.stepEggs, () => say('stepsLeft', { n: now.stepEggs })],
    [now.signinEggs && now.day > 1, () => say('dayInRow', { n: now.day })],
    [now.signinEggs, () => say('signinToday', { n: now.signinEggs })],
    [now.earnedToday, () => say('todayMade', { n: now.earnedToday })],
    [now.tasks, () => say('tasksToday', { n: now.tasks })],
  ]
  return lines.find(([holds]) => holds)?.[1]() ?? say('welcome')
}
