/** What the booking form offers. */
import { t } from '@/utils/i18n'
import { isOpenAt } from '@/subjects/brands/opening-hours'
import { clockAt, clockText, dayText, parseServerTime, serverNow } from '@/utils/server-time'

const DAY = 24 * 3600_000
const MINUTE = 60_000

/** Those at which the store receives guests, not as it closes. Where its hours say nothing, it is asked for any. */
function served(times: string[], hours?: string): string[] {
  const open = times.filter((time) => isOpenAt(hours, parseServerTime(`2026-01-01 ${time}`)! + MINUTE))
  return open.length ? open : times
}

export const PARTIES = [
  ['party12', 2],
  ['party34', 4],
  ['party56', 6],
  ['party6plus', 8],
] as const
export const partyOptions = () => PARTIES.map(([key, value]) => ({ label: t(`tabBooking.${key}`), value }))

export interface Arrival {
  label: string
  type: 'now' | 'slot'
  at: string
}

const ARRIVALS = Array.from({ length: 11 }, (_, index) => `${index + 11}:00`)

/** Now, or one of the hours from 11 to 21 that are not over. */
export const arrivalOptions = (hours?: string, now = serverNow()): Arrival[] => [
  { label: t('tabBooking.arriveNow'), type: 'now', at: '' },
  ...served(ARRIVALS, hours)
    .filter((at) => Number.parseInt(at, 10) >= clockAt(now).hour)
    .map((at): Arrival => ({ label: `${at}～${Number.parseInt(at, 10) + 1}:00`, type: 'slot', at })),
]

/** Every half hour from 11:00 to 22:00. */
export const RESERVATION_TIMES = Array.from({ length: 23 }, (_, index) => `${11 + Math.floor(index / 2)}:${index % 2 ? '30' : '00'}`)

/** Of today only what is still to come. */
export const timesOn = (date: string, hours?: string, now = serverNow()): string[] =>
  served(RESERVATION_TIMES, hours).filter((time) => date !== dayText(now) || time > clockText(now))

/** The words themselves are sent. */
export const HALL_TYPES = ['大厅', '包间']
export const hallNames = () => [t('tabBooking.mainHall'), t('tabBooking.privateRoom')]

/** The first day on which a table can be had: late in the evening it is tomorrow. */
export function firstDate(hours?: string, now = serverNow()): string {
  const today = dayText(now)
  return timesOn(today, hours, now).length ? today : dayText(now + DAY)
}
