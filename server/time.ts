/** Times as the app reads them, "2026-05-01 08:30:00" and "2026-05-01", by the clocks of China, wherever the machine stands. */
import { CHINA } from '@/utils/server-time'

export const MINUTE = 60_000
export const HOUR = 60 * MINUTE
export const DAY = 24 * HOUR

export const timeText = (now: number) => new Date(now + CHINA).toISOString().slice(0, 19).replace('T', ' ')
export const dayText = (now: number) => timeText(now).slice(0, 10)

/** From one moment to another, to the minute. */
export const spanText = (from: number, to: number) => [from, to].map((time) => timeText(time).slice(0, 16)).join(' - ')

/** The moment at which a day begins, or a time text names. */
export const momentOf = (text: string) => Date.parse(`${text.slice(0, 10)}T${text.slice(11) || '00:00:00'}Z`) - CHINA

/** The moment at which this day began. */
export const startOfDay = (now: number) => momentOf(dayText(now))
/** What is good for so many days ends with the last of them, not at the minute at which it was got. */
export const lastMoment = (now: number, days: number) => startOfDay(now) + (days + 1) * DAY - 1
/** The moment at which this month began. */
export const startOfMonth = (now: number) => momentOf(`${dayText(now).slice(0, 7)}-01`)
/** "12-05" of the year before. */
export const lastYear = (now: number, day: string) => momentOf(`${Number(dayText(now).slice(0, 4)) - 1}-${day}`)

/** "2026-05-01" and 2 give "2026-05-03". */
export const dayAfter = (day: string, days: number) => new Date(Date.parse(`${day}T00:00:00Z`) + days * DAY).toISOString().slice(0, 10)

/** The day on which this week began. */
export const mondayOf = (now: number) => {
  const today = dayText(now)
  return dayAfter(today, -((new Date(today).getUTCDay() + 6) % 7))
}

/** The moment at which this week began. */
export const startOfWeek = (now: number) => momentOf(mondayOf(now))

/** So long ago, but in this week, or on this day, however young that is: for samples on its boards, which are empty at no midnight. */
const agoSince = (startOf: (now: number) => number) => (now: number, ago: number) => {
  const since = now - startOf(now)
  return Math.round(now - (ago < since ? ago : (since * ago) / (since + ago)))
}
export const agoInWeek = agoSince(startOfWeek)
export const agoToday = agoSince(startOfDay)

/** Whether a text names a day that exists: "2026-02-31" does not. */
export const isDay = (text: string) => /^\d{4}-\d{2}-\d{2}$/.test(text) && new Date(`${text}T00:00:00Z`).toJSON()?.slice(0, 10) === text
