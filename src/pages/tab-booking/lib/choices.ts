/** What the booking form offers. */
import { t } from '@/utils/i18n'
import { clockAt, clockText, dayText, serverNow } from '@/utils/server-time'

const DAY = 24 * 3600_000

const twoDigits = (value: number) => String(value).padStart(2, '0')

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

/** Now, or one of the hours from 11 to 21 that are not over. */
export const arrivalOptions = (now = serverNow()): Arrival[] => [
  { label: t('tabBooking.arriveNow'), type: 'now', at: '' },
  ...Array.from({ length: 11 }, (_, index) => index + 11)
    .filter((hour) => hour >= clockAt(now).hour)
    .map((hour): Arrival => {
      const [from, to] = [hour, hour + 1].map((full) => `${twoDigits(full)}:00`)
      return { label: `${from}～${to}`, type: 'slot', at: from! }
    }),
]

/** Every half hour from 11:00 to 22:00. */
export const RESERVATION_TIMES = Array.from(
  { length: 23 },
  (_, index) => `${twoDigits(11 + Math.floor(index / 2))}:${index % 2 ? '30' : '00'}`,
)

/** Of today only what is still to come. */
export const timesOn = (date: string, now = serverNow()): string[] =>
  date === dayText(now) ? RESERVATION_TIMES.filter((time) => time > clockText(now)) : RESERVATION_TIMES

/** The words themselves are sent. */
export const HALL_TYPES = ['大厅', '包间']
export const hallNames = () => [t('tabBooking.mainHall'), t('tabBooking.privateRoom')]

/** The first day on which a table can be had: late in the evening it is tomorrow. */
export function firstDate(now = serverNow()): string {
  const today = dayText(now)
  return timesOn(today, now).length ? today : dayText(now + DAY)
}
