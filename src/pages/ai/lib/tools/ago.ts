/** How long ago something was said or written, in words of the page. */
import { t } from '@/utils/i18n'
import { clockAt, serverNow } from '@/utils/server-time'

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

interface Words {
  now: string
  minutes: string
  hours: string
  /** For what is older than a day. */
  date: (time: number) => string
}

export function sayAgo(time: number, now: number, { now: justNow, minutes, hours, date }: Words): string {
  const ago = now - time
  if (ago < MINUTE) return t(justNow)
  if (ago < HOUR) return t(minutes, { n: Math.floor(ago / MINUTE) })
  if (ago < DAY) return t(hours, { n: Math.floor(ago / HOUR) })
  return date(time)
}

/** "3/7 9:05" */
export function shortMoment(time: number): string {
  const { month, day, hour, minute } = clockAt(time)
  return `${month}/${day} ${hour}:${String(minute).padStart(2, '0')}`
}

/** As the server writes it. */
export const timeNow = () => String(serverNow())
