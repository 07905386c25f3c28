/** When a store is open, read from what its owner typed: "11:00～14:00，17:00至21:30". */
import { clockAt, serverNow } from '@/utils/server-time'

const DAY = 24 * 60

const minutesOf = (hour: string, minute: string) => Number(hour) * 60 + Number(minute)

function rangesOf(text: string): [start: number, end: number][] {
  return text
    .replace(/[，；;]/g, ',')
    .replace(/[～~—–至到]/g, '-')
    .replace(/\s+/g, '')
    .split(',')
    .map((part) => /(\d{1,2}):(\d{2})-(\d{1,2}):(\d{2})/.exec(part))
    .filter((match) => !!match)
    .map(([, fromHour, fromMinute, toHour, toMinute]) => {
      const start = minutesOf(fromHour!, fromMinute!)
      const end = minutesOf(toHour!, toMinute!)
      // Past midnight.
      return [start, end > start ? end : end + DAY]
    })
}

/** Unknown hours count as closed. */
export function isOpenAt(hours: unknown, time = serverNow()): boolean {
  const { hour, minute } = clockAt(time)
  const now = hour * 60 + minute
  return rangesOf(String(hours ?? '')).some(([start, end]) => {
    const moment = end > DAY && now < start ? now + DAY : now
    return moment >= start && moment <= end
  })
}
