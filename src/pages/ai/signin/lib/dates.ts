/** Days as the server writes them, 2026-03-07. */
import { monthWord } from '@/utils/say-time'
import { clockAt, dayText, parseServerTime, serverNow } from '@/utils/server-time'

const DAY = 24 * 3600_000

export type DayState = 'signed' | 'today' | 'missed' | 'future'
export interface MonthCell {
  day?: number
  state?: DayState
  badge?: string
}

/** Blank cells up to the first day, Sunday first, then each day of the month. Nobody missed a day before `joined`. */
export function monthCells(
  year: number,
  month: number,
  entries: { date: string; signed: boolean; points?: number }[],
  joined = '',
  now = serverNow(),
): MonthCell[] {
  const byDate = new Map(entries.map((entry) => [entry.date, entry]))
  const today = dayText(now)
  const first = parseServerTime(`${year}-${month}-1`)!
  const blanks = Array.from({ length: clockAt(first).weekday }, () => ({}))
  const days = Array.from({ length: new Date(year, month, 0).getDate() }, (_, index): MonthCell => {
    const date = dayText(first + index * DAY)
    const entry = byDate.get(date)
    const points = Number(entry?.points) || 0
    return {
      day: index + 1,
      state: entry?.signed ? 'signed' : date === today ? 'today' : date > today ? 'future' : date >= joined ? 'missed' : undefined,
      badge: entry?.signed && points > 0 ? `+${points}` : '',
    }
  })
  return [...blanks, ...days]
}

export const partsOf = (date: string) => {
  // Some servers write the hour behind it.
  const [y = 0, m = 0, d = 0] = date.slice(0, 10).split('-').map(Number)
  return { y, m, d }
}
/** For a text that names the day. */
export const dateWords = (date: string) => {
  const { y, m, d } = partsOf(date)
  return { y, m: monthWord(m), d }
}
export const weekdayOf = (date: string) => {
  const time = parseServerTime(date)
  return time === undefined ? 0 : clockAt(time).weekday
}
