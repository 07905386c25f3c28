/** The three wheels of a birthday: year, month and day, as rows of their lists. */
import { normalizeBirthday } from '@/game-kit/birthday/zodiac'

export const FIRST_YEAR = 1930
/** What the wheels show before anybody has chosen. */
const USUAL_YEAR = 2000

export type Wheels = [year: number, month: number, day: number]

export const usualWheels = (): Wheels => [USUAL_YEAR - FIRST_YEAR, 0, 0]
export const daysIn = ([year, month]: Readonly<Wheels>): number => new Date(Date.UTC(FIRST_YEAR + year, month + 1, 0)).getUTCDate()

/** A shorter month takes its last day: the 31st of March becomes the 28th of February. */
export const turnTo = ([year, month, day]: Readonly<Wheels>): Wheels => [year, month, Math.min(day, daysIn([year, month, day]) - 1)]

/** Undefined for what is no birthday, or lies beyond the wheels. */
export function wheelsAt(birthday: unknown, lastYear: number): Wheels | undefined {
  const [year = 0, month = 0, day = 0] = normalizeBirthday(birthday).split('-').map(Number)
  const isListed = year >= FIRST_YEAR && year <= lastYear && month >= 1 && month <= 12 && day >= 1
  return isListed ? turnTo([year - FIRST_YEAR, month - 1, day - 1]) : undefined
}

export const birthdayOf = ([year, month, day]: Readonly<Wheels>): string =>
  [FIRST_YEAR + year, ...[month + 1, day + 1].map((part) => String(part).padStart(2, '0'))].join('-')
