/** Times as people say them: 今天 18:05, 12 月 20 日 09:30, 3 小时前. */
import { t, type TextKey } from '@/utils/i18n'
import { clockAt, clockText, daysBetween, parseServerTime, serverNow } from '@/utils/server-time'

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

/** A month for a text with its number or its name, as the language has it: `{m} 月 {d} 日`, `{m} {d}`. */
export const monthWord = (month: number): string => t('common.months').split(' ')[month - 1] ?? String(month)
/** Sunday is 0. */
export const weekdayWord = (weekday: number): string => t('common.weekdays').split(' ')[weekday]!

const NEAR: Record<number, TextKey> = { [-1]: 'common.yesterday', 0: 'common.today', 1: 'common.tomorrow' }

/** The year only where it is another one; what is no time stays as the server wrote it. No line ends within a day. */
export function sayDay(value: unknown, now = serverNow(), hasYear?: boolean): string {
  const time = parseServerTime(value)
  if (time === undefined) return String(value ?? '').trim()
  const { year, month, day } = clockAt(time)
  const far = (hasYear ?? year !== clockAt(now).year) ? 'common.yearMonthDay' : 'common.monthDay'
  return t(NEAR[daysBetween(now, time)] ?? far, { y: year, m: monthWord(month), d: day }).replace(/ /g, '\u00a0')
}

const IS_DAY = /^\s*\d{4}\D\d{1,2}\D\d{1,2}\s*$/

/** A day alone is no moment, least of all midnight. */
const momentOf = (value: unknown) => (IS_DAY.test(String(value)) ? undefined : parseServerTime(value))

export function sayMoment(value: unknown, now = serverNow(), hasYear?: boolean): string {
  const time = momentOf(value)
  return [sayDay(value, now, hasYear), time === undefined ? '' : clockText(time)].filter(Boolean).join(' ')
}

/** The ends of a period. Over New Year the year stands at both, or at neither while both are near. */
export function sayEnds(from: unknown, to: unknown, say = sayDay, now = serverNow()): [from: string, to: string] {
  const times = [from, to].map(parseServerTime).filter((time) => time !== undefined)
  const isOverNewYear = new Set(times.map((time) => clockAt(time).year)).size > 1
  const hasYear = isOverNewYear ? times.some((time) => Math.abs(time - now) > 180 * DAY) : undefined
  return [say(from, now, hasYear), say(to, now, hasYear)]
}

/** "2026-12-21 09:00 - 2026-12-28 18:00", as the server names a period; any other text stays as it is. */
export function saySpan(value: unknown, now = serverNow()): string {
  const text = String(value ?? '').trim()
  const ends = text.split(' - ')
  const [from, to] = ends.map(parseServerTime)
  if (ends.length !== 2 || from === undefined || to === undefined) return text
  const hasClock = text.includes(':')
  const [first, last] = sayEnds(from, to, hasClock ? sayMoment : sayDay, now)
  const isOneDay = daysBetween(from, to) === 0
  return [first, isOneDay ? hasClock && clockText(to) : last].filter(Boolean).join(' - ')
}

/** For what somebody wrote or did; after a week it is the day that counts. */
export function sayAgo(value: unknown, now = serverNow()): string {
  const time = momentOf(value)
  if (time === undefined) return sayDay(value, now)
  // The clock of a phone may lag behind.
  const age = Math.max(0, now - time)
  if (age < MINUTE) return t('common.justNow')
  if (age < HOUR) return t('common.minutesAgo', { n: Math.floor(age / MINUTE) })
  if (age < DAY) return t('common.hoursAgo', { n: Math.floor(age / HOUR) })
  return age < 7 * DAY ? t('common.daysAgo', { n: Math.floor(age / DAY) }) : sayDay(value, now)
}
