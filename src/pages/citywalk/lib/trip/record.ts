/** Trips as their pages read them: every field there, figures as numbers, however the answer writes and wraps them. */
import { bodyOf } from '@/api/helpers'
import type { TripDay, TripItem, TripLedgerEntry, TripPlan, TripPlanDetail, TripStatus, TripWeatherNow } from '@/api/modules/trip'
import { isPlainObject, isYes, numberIn, recordOf, rowsOf, textIn, type Foreign } from '@/utils/fields'

/** Some answers are wrapped twice. */
export const insideOf = <Answer extends object>(answer: Answer | { data?: Answer } | null | undefined): Partial<Answer> =>
  bodyOf(bodyOf(answer) as Answer)

function weatherOf(now: Foreign<TripWeatherNow>): TripWeatherNow {
  return {
    has_alarm: isYes(now.has_alarm),
    alarms: rowsOf(now.alarms).map((alarm) => ({ title: textIn(alarm, 'title'), text: textIn(alarm, 'text') })),
    advice: textIn(now, 'advice'),
    suggest_rain_plan: isYes(now.suggest_rain_plan),
  }
}

/** A short part of a title stays in one line: it breaks at the dots, and not within "Two of us". */
const SHORT = 18
const unbroken = (title: string) =>
  title
    .split(' · ')
    .map((part) => (part.length > SHORT ? part : part.replace(/ /g, '\u00a0')))
    .join('\u00a0· ')

export function planOf(plan: Foreign<TripPlan>): TripPlan {
  const pace = recordOf(plan.pace_history)
  return {
    id: numberIn(plan, 'id'),
    title: unbroken(textIn(plan, 'title')),
    city: textIn(plan, 'city'),
    days: numberIn(plan, 'days'),
    people: numberIn(plan, 'people'),
    start_date: textIn(plan, 'start_date'),
    status: numberIn(plan, 'status') as TripStatus,
    progress_stops: numberIn(plan, 'progress_stops'),
    done_stops: numberIn(plan, 'done_stops'),
    progress_text: textIn(plan, 'progress_text') || `${numberIn(plan, 'done_stops')}/${numberIn(plan, 'progress_stops')}`,
    pace: textIn(plan, 'pace') as TripPlan['pace'],
    pace_history: {
      // Nobody has measured anything where there is none.
      insufficient: !isPlainObject(plan.pace_history) || isYes(pace.insufficient),
      samples: numberIn(pace, 'samples'),
      avg_kmh: numberIn(pace, 'avg_kmh'),
      used_kmh: numberIn(pace, 'used_kmh'),
      note: textIn(pace, 'note'),
    },
    weather_now: weatherOf(recordOf(plan.weather_now)),
  }
}

const stopOf = (stop: Foreign<TripItem>): TripItem => ({
  id: numberIn(stop, 'id'),
  spot_id: numberIn(stop, 'spot_id'),
  name: textIn(stop, 'name'),
  address: textIn(stop, 'address'),
  kind: textIn(stop, 'kind') as TripItem['kind'],
  arrive_time: textIn(stop, 'arrive_time'),
  arrive_at: textIn(stop, 'arrive_at'),
  stay_min: numberIn(stop, 'stay_min'),
  distance_m: numberIn(stop, 'distance_m'),
  walk_min: numberIn(stop, 'walk_min'),
  transit_mode: textIn(stop, 'transit_mode') as TripItem['transit_mode'],
  leg_source: textIn(stop, 'leg_source') as TripItem['leg_source'],
  status: numberIn(stop, 'status') === 1 ? 1 : 0,
  lat: numberIn(stop, 'lat'),
  lng: numberIn(stop, 'lng'),
  indoor: isYes(stop.indoor),
  sort: numberIn(stop, 'sort'),
})

const dayOf = (day: Foreign<TripDay>, index: number): TripDay => ({
  day_index: numberIn(day, 'day_index') || index + 1,
  trip_date: textIn(day, 'trip_date'),
  items: rowsOf(day.items).map(stopOf),
})

const costOf = (cost: Foreign<TripLedgerEntry>): TripLedgerEntry => ({
  id: numberIn(cost, 'id'),
  amount: numberIn(cost, 'amount'),
  category: textIn(cost, 'category'),
  note: textIn(cost, 'note'),
  created_at: textIn(cost, 'created_at'),
  day_index: numberIn(cost, 'day_index') || 1,
})

/** Nothing where there is no such trip. One whose plan is missing still has its stops, costs and lists; its plan has no id then. */
export function tripOf(answer: unknown): TripPlanDetail | undefined {
  const trip = insideOf(answer as Foreign<TripPlanDetail> | null)
  const [days, ledgers, checklists] = [rowsOf(trip.days), rowsOf(trip.ledgers), rowsOf(trip.checklists)]
  if (!isPlainObject(trip.plan) && ![...days, ...ledgers, ...checklists].length) return undefined
  return {
    plan: planOf(recordOf(trip.plan)),
    days: days.map(dayOf),
    ledger_total_yuan: numberIn(trip, 'ledger_total_yuan'),
    ledgers: ledgers.map(costOf),
    checklists: checklists.map((entry) => ({
      id: numberIn(entry, 'id'),
      name: textIn(entry, 'name'),
      category: textIn(entry, 'category') || 'pack',
      checked: numberIn(entry, 'checked') === 1 ? 1 : 0,
    })),
    checklist_done: numberIn(trip, 'checklist_done'),
    checklist_total: numberIn(trip, 'checklist_total'),
  }
}
