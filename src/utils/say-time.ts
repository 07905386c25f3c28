/** Times as people say them: 今天 18:05, 12 月 20 日 09:30. */
import { t } from '@/utils/i18n'
import { parseServerTime } from '@/utils/server-time'

/** A month for a text with its number or its name, as the language has it: `{m} 月 {d} 日`, `{m} {d}`. */
export const monthWord = (month: number): string => t('common.months').split(' ')[month - 1] ?? String(month)

const DAY = 24 * 3600_000
const NEAR: Record<number, string> = { [-1]: 'common.yesterday', 0: 'common.today', 1: 'common.tomorrow' }
const midnight = (time: Date) => new Date(time.getFullYear(), time.getMonth(), time.getDate()).getTime()

/** The year only where it is another one; what is no time stays as the server wrote it. */
export function sayDay(value: unknown, now = Date.now()): string {
  const time = parseServerTime(value)
  if (time === undefined) return String(value ?? '').trim()
  const [date, today] = [new Date(time), new Date(now)]
  // Days are not all of the same length where clocks change.
  const near = NEAR[Math.round((midnight(date) - midnight(today)) / DAY)]
  const parts = { y: date.getFullYear(), m: monthWord(date.getMonth() + 1), d: date.getDate() }
  return t(near ?? (parts.y === today.getFullYear() ? 'common.monthDay' : 'common.yearMonthDay'), parts)
}

export function sayMoment(value: unknown, now = Date.now()): string {
  const time = parseServerTime(value)
  const clock =
    time === undefined ? [] : [new Date(time).getHours(), new Date(time).getMinutes()].map((part) => String(part).padStart(2, '0'))
  return [sayDay(value, now), clock.join(':')].filter(Boolean).join(' ')
}
