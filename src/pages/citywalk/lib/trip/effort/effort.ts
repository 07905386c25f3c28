/** How tiring a trip is, by what can be worked out from its plan. Rides cover ground, but tire nobody. */
import type { TripDay, TripItem, TripPlan } from '@/api/modules/trip'
import { numberIn, rowsOf } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { monthWord } from '@/utils/say-time'
import { clockAt } from '@/utils/server-time'
import { kmThrough, stopsIn } from '../plan'
import { sunsetFor } from './sunset'
import './texts'

export const say = textsOf('tripEffort')

const METRES_A_MINUTE = 75
const RIDES = ['metro', 'car', 'bike']
/** Up to so many kilometres on foot it is easy, then moderate. */
const MODERATE_KM = 3
const HARD_KM = 7
export const LEVELS = [0, 1, 2] as const
const SPEEDS: Record<string, number> = { slow: 3, fast: 5 }

export function effortOf(stops: Partial<TripItem>[]) {
  const walks = stops.filter(({ transit_mode = '' }) => !RIDES.includes(transit_mode))
  const km = kmThrough(walks)
  const metres = walks.map((stop) => numberIn(stop, 'distance_m'))
  return {
    km: kmThrough(stops),
    minutes: minutesOf(metres.reduce((sum, way) => sum + way, 0)),
    stops: stops.length,
    longest: Math.max(0, ...metres),
    indoor: stops.filter(({ indoor, kind }) => indoor || kind === 'mall').length,
    level: LEVELS[km > HARD_KM ? 2 : km > MODERATE_KM ? 1 : 0],
  }
}

/** Whoever sleeps between two days starts afresh: the hardest one counts, of several the first. */
export function hardestOf(days: TripDay[] | undefined) {
  const all = rowsOf(days).map((day, index) => {
    const items = stopsIn([day as TripDay])
    return { number: index + 1, items, ...effortOf(items) }
  })
  return all.sort((one, other) => other.level - one.level || other.minutes - one.minutes)[0] ?? { number: 1, items: [], ...effortOf([]) }
}

/** The ways to the stops of a day, in metres, with the one from where the night was spent; a ride has none to be walked. */
export const legsOf = (stops: TripItem[]) =>
  stops
    .map((stop) => ({ ride: RIDES.includes(stop.transit_mode) && stop.transit_mode, metres: numberIn(stop, 'distance_m') }))
    .filter(({ metres }, index) => index || metres)
export const minutesOf = (metres: number): number => Math.round(metres / METRES_A_MINUTE)

type Plan = Partial<TripPlan>

const measuredPace = ({ pace_history }: Plan) => (pace_history && !pace_history.insufficient ? pace_history : undefined)

export const speedOf = (plan: Plan): number => numberIn(measuredPace(plan), 'used_kmh') || (SPEEDS[plan.pace ?? ''] ?? 4)

export function paceText(plan: Plan): string {
  const pace = measuredPace(plan)
  if (pace && Number(pace.avg_kmh) > 0) return say('measured', { n: pace.samples, avg: pace.avg_kmh, used: pace.used_kmh })
  return plan.pace_history?.note || say(plan.pace && SPEEDS[plan.pace] ? plan.pace : 'middle')
}

export function windowText({ start_date = '', city = '' }: Plan): string {
  const month = Number(start_date.slice(5, 7)) || clockAt().month
  const { region, sunset } = sunsetFor(city, month)
  return say('before', { end: `${parseInt(sunset) - 1}:30`, month: monthWord(month), region: say(region), sunset })
}

export const weatherText = ({ weather_now }: Plan): string =>
  weather_now?.has_alarm ? say('alarm') : (weather_now?.suggest_rain_plan && weather_now.advice) || say('usual')
