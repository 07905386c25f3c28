/** A shared trip as its page reads it. */
import type { SharedTripStop, TripShareSnapshot } from '@/api/modules/trip-share'
import { rowsOf } from '@/utils/fields'
import { textsOf, type TextKeys } from '@/utils/i18n'
import './texts-shared'

export const sayOfShared = textsOf('tripShared')
const say = sayOfShared

/**
 * These are also keys of the texts. Without the list, a kind such as 'title' would pick a text
 * that is no kind at all.
 */
const KINDS = ['sight', 'shop', 'food', 'hotel', 'transit', 'street', 'park', 'museum', 'other']
const sayKind = (kind: TextKeys['tripShared']) => say(KINDS.includes(kind) ? kind : 'place')

/** The stops day by day, each day in the order in which they came. */
export function daysOfShared({ stops }: Partial<TripShareSnapshot>): { day: number; stops: SharedTripStop[] }[] {
  const all = rowsOf(stops) as unknown as SharedTripStop[]
  // A day that is missing, zero or no number counts as the first.
  const dayOf = ({ day }: SharedTripStop) => Number(day) || 1
  // Only days that have a stop appear. Stops of the days 2, none, 1 give day 1 with two stops and
  // day 2 with one; the filter keeps their order within a day.
  return [...new Set(all.map(dayOf))]
    .sort((one, other) => one - other)
    .map((day) => ({ day, stops: all.filter((stop) => dayOf(stop) === day) }))
}

/** 45 分, 1h30, 3h06, 2h. */
export function sayStay(minutes: unknown): string {
  // 186 minutes give 3 hours and a rest of 6, padded to 06; at 120 the rest is zero and its part
  // stays empty.
  const all = Number(minutes) || 0
  if (!all) return '—'
  return all < 60
    ? say('minutes', { n: all })
    : say('hours', { h: Math.floor(all / 60), m: all % 60 ? String(all % 60).padStart(2, '0') : '' })
}

/**
 * 1240 metres become 1.2 km, and exactly 1000 become 1.0 km.
 */
const sayFar = (metres: number) =>
  metres < 1000 ? say('metres', { metres: String(metres) }) : say('kilometres', { km: (metres / 1000).toFixed(1) })

export function sayStop({ kind, stay_min, distance_m }: SharedTripStop): string {
  const metres = Number(distance_m) || 0
  const stay = Number(stay_min) || 0
  // Parts that don't apply are false and drop out before joining, so no separator is left over.
  return [
    sayKind(kind),
    // A night isn't counted in minutes.
    stay > 0 && say('stopStay', { n: stay }),
    metres > 0 && say('fromLast', { far: sayFar(metres) }),
  ]
    .filter(Boolean)
    .join(' · ')
}
