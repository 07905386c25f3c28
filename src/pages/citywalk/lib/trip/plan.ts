/** What all pages of a trip say of its plan. */
import type { TripDay, TripItem, TripPlan } from '@/api/modules/trip'
import { hasOwn, numberIn, rowsOf } from '@/utils/fields'
import { textsOf, type TextKeys } from '@/utils/i18n'
import type { Coordinates } from '@/utils/location'
import { dayText, parseServerTime } from '@/utils/server-time'
import './texts'

export const sayOfTrip = textsOf('trip')

/** All stops, in the order in which they are walked. */
export const stopsIn = (days: TripDay[] | undefined): TripItem[] => rowsOf(days).flatMap(({ items }) => rowsOf(items) as TripItem[])

export const isReached = ({ status }: Pick<TripItem, 'status'>): boolean => Number(status) === 1

/** One whose date nobody can read is never over. */
function isOver({ trip_date }: Pick<TripDay, 'trip_date'>): boolean {
  const time = parseServerTime(trip_date)
  return time !== undefined && dayText(time) < dayText()
}

/**
 * Those still to be reached, as the member knows it: first those that follow where they have been last, then those that they
 * have passed over. A night is over with its day, and for whoever has been farther: few sleep just where the plan says.
 */
export function aheadIn(days: TripDay[] | undefined, stops = stopsIn(days)): TripItem[] {
  const over = stopsIn((rowsOf(days) as TripDay[]).filter(isOver)).map(({ id }) => id)
  const farthest = stops.map(isReached).lastIndexOf(true)
  const ahead = stops.filter((stop, index) => !isReached(stop) && !(stop.kind === 'hotel' && (index < farthest || over.includes(stop.id))))
  const hourOf = ({ arrive_at }: TripItem) => String(arrive_at ?? '')
  const [latest] = stops
    .filter(isReached)
    .sort((one, other) => hourOf(one).localeCompare(hourOf(other)))
    .slice(-1)
  const isPassed = (stop: TripItem) => !!latest && stops.indexOf(stop) < stops.indexOf(latest)
  return [...ahead.filter((stop) => !isPassed(stop)), ...ahead.filter(isPassed)]
}

/** How far it is through these stops, as the plan estimates the ways between them: the same on every page and on shared cards. */
export const kmThrough = (stops: Partial<TripItem>[]): number =>
  Math.round(stops.reduce((metres, stop) => metres + numberIn(stop, 'distance_m'), 0) / 100) / 10

/** Where a stop lies, if that is known. */
export function pointOf({ lat, lng }: Pick<TripItem, 'lat' | 'lng'>): Coordinates | undefined {
  const [latitude, longitude] = [Number(lat), Number(lng)]
  return latitude && longitude ? { latitude, longitude } : undefined
}

/** By which a map finds a stop: its street in its city, and its name. */
export const wordsFor = ({ name, address }: Pick<TripItem, 'name' | 'address'>, { city = '' }: Partial<TripPlan> = {}): string =>
  [city + (address ?? ''), name].filter(Boolean).join(' ')

/** In percent. */
export function progressOf({ progress_stops, done_stops }: Pick<TripPlan, 'progress_stops' | 'done_stops'>): number {
  const stops = Number(progress_stops) || 0
  return stops ? Math.min(100, Math.round(((Number(done_stops) || 0) / stops) * 100)) : 0
}

const STANDS = ['waiting', 'under', 'walked', 'calledOff'] as const
export const sayStand = ({ status }: Pick<TripPlan, 'status'>): string => sayOfTrip(STANDS[Number(status)] ?? 'waiting')

const KINDS = ['sight', 'food', 'mall', 'hotel', 'metro', 'street', 'shop']
export const sayKind = ({ kind }: Pick<TripItem, 'kind'>): string => sayOfTrip(KINDS.includes(kind) ? kind : 'place')

const RIDES: Record<string, { words: TextKeys['trip']; icon: string }> = {
  walk: { words: 'byWalk', icon: 'walk' },
  metro: { words: 'byMetro', icon: 'train' },
  car: { words: 'byCar', icon: 'car' },
  bike: { words: 'byBike', icon: 'bicycle' },
}
export const isRide = (word: string): boolean => hasOwn(RIDES, word)
const rideOf = ({ transit_mode }: Pick<TripItem, 'transit_mode'>) => RIDES[transit_mode] ?? RIDES.walk!
export const sayRide = (stop: Pick<TripItem, 'transit_mode'>): string => sayOfTrip(rideOf(stop).words)
export const rideIcon = (stop: Pick<TripItem, 'transit_mode'>): string => rideOf(stop).icon

const SOURCES: Record<string, TextKeys['trip']> = { amap: 'measured', estimate: 'estimated', metro_est: 'metroEstimated', nearby: 'near' }
/** How a way was measured; nothing where nobody says. */
export const saySource = ({ leg_source }: Pick<TripItem, 'leg_source'>): string =>
  SOURCES[leg_source] ? sayOfTrip(SOURCES[leg_source]) : ''

export const sayFar = (metres: number): string =>
  metres < 1000 ? sayOfTrip('metres', { n: Math.round(metres) }) : sayOfTrip('kilometres', { n: Math.round(metres / 100) / 10 })
