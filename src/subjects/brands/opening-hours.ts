/** When a store is open, read from what its owner typed: "11:00～14:00，17:00至21:30". */
import { clockAt, serverNow } from '@/utils/server-time'

const DAY = 24 * 60

/** What the server says in place of the hours while a store takes nobody. */
const PAUSED = /^(?:暂停营业|Closed for now)$/
/** Those words, to be shown in place of "open" and "closed" too; empty for any hours. */
export const pausedWords = (hours: unknown): string => PAUSED.exec(String(hours ?? '').trim())?.[0] ?? ''
/** Whoever names none of the stores begins at one that takes guests. */
export const pausedLast = <Store extends { business_hours?: unknown }>(stores: Store[]): Store[] =>
  [false, true].flatMap((isPaused) => stores.filter(({ business_hours }) => !!pausedWords(business_hours) === isPaused))

const minutesOf = (hour: string, minute: string) => Number(hour) * 60 + Number(minute)

function rangesOf(text: string): [start: number, end: number][] {
  const plain = text.replace(/\s+/g, '').replace(/[～~—–至到]/g, '-')
  return [...plain.matchAll(/(\d{1,2}):(\d{2})-(\d{1,2}):(\d{2})/g)].map(([, fromHour, fromMinute, toHour, toMinute]) => {
    const start = minutesOf(fromHour!, fromMinute!)
    const end = minutesOf(toHour!, toMinute!)
    // Past midnight.
    return [start, end > start ? end : end + DAY]
  })
}

/** Whether it has yet to open on this day, for the first time or after a break. */
export function opensLater(hours: unknown, time = serverNow()): boolean {
  const { hour, minute } = clockAt(time)
  return rangesOf(String(hours ?? '')).some(([start]) => start > hour * 60 + minute)
}

/** When it opens next, on this day or the following one; undefined where nobody can read the hours. */
export function nextOpening(hours: unknown, time = serverNow()): { clock: string; isToday: boolean } | undefined {
  const { hour, minute } = clockAt(time)
  const starts = rangesOf(String(hours ?? ''))
    .map(([start]) => start)
    .sort((one, other) => one - other)
  const today = starts.find((start) => start > hour * 60 + minute)
  const start = today ?? starts[0]
  if (start === undefined) return undefined
  const clock = [Math.floor(start / 60), start % 60].map((part) => String(part).padStart(2, '0')).join(':')
  return { clock, isToday: today !== undefined }
}

/** Hours that nobody can read count as closed, unless the caller would rather send people there. */
export function isOpenAt(hours: unknown, time = serverNow(), unknown = false): boolean {
  const { hour, minute } = clockAt(time)
  const now = hour * 60 + minute
  const ranges = rangesOf(String(hours ?? ''))
  if (!ranges.length) return unknown && !pausedWords(hours)
  return ranges.some(([start, end]) => {
    const moment = end > DAY && now < start ? now + DAY : now
    return moment >= start && moment <= end
  })
}
