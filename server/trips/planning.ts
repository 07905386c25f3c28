/** From what a member wishes to a trip with its days, also anew while they are on the way. */
import { REFUSED } from '@/api/codes'
import type { TripCreateRequest, TripLegs } from '@/api/modules/trip'
import { refuse, type Database } from '../family'
import { DAY, dayAfter, HOUR, MINUTE, timeText } from '../time'
import { placeById, placesNamed } from '../places/places'
import { restaurantsToGoTo } from '../walks/restaurants'
import { layOut } from './trip-layout'
import { minutesIn, type TimedStop } from './trip-stops'
import { daysOf, hourIn, keepStops, legsOf, stopsOf, wishesOf, type Trip } from './trips'
import { weatherOn } from './weather'

/** What the layout can't see to is left to the member: it goes into their checklist. */
function reminders({ days, budget, travelers_custom, comfort, hotel_prefs }: TripCreateRequest): [name: string, category: string][] {
  const { room, budget_per_night, type } = hotel_prefs
  const price = budget_per_night ? `，每晚 ${budget_per_night} 元以内` : ''
  return [
    ...(days > 1 ? [[`订「${room}」${price}${type === 'chain' ? '，要连锁的' : ''}`, 'book'] as [string, string]] : []),
    ...(budget ? [[`一共花 ${budget} 元以内`, 'other'] as [string, string]] : []),
    ...travelers_custom.map((name): [string, string] => [`给${name}带的东西`, 'other']),
    ...(comfort.includes('elevator') ? [['出站前看好有电梯的出口', 'other'] as [string, string]] : []),
    ...(comfort.includes('few_transfer') ? [['选换乘少的线路', 'other'] as [string, string]] : []),
  ]
}

/** Belongs into a transaction. It is not listed before it is laid out. */
export function newTrip(db: Database, memberId: number, request: TripCreateRequest, now: number): number {
  const { title, city, days, people, start_date, start_time, duration_min, budget, target_spots } = request
  if (!placesNamed(db, '', city).length) refuse(REFUSED.badRequest, `${city}还没有可以走的地方，换一座城市试试`)
  for (const place of target_spots.map((id) => placeById(db, id)))
    if (place.city !== city) refuse(REFUSED.badRequest, `${place.name}不在${city}，先把它去掉`)

  const { traveler_types, travelers_custom, preferences, rain_mode, transport, comfort, meal_prefs, hotel_prefs, advised_spots, in_order } =
    request
  const id = db.insert('trip_plan', {
    member_id: memberId,
    title,
    city,
    days,
    people,
    start_date,
    start_time,
    duration_min,
    budget,
    created_at: now,
    wishes: {
      traveler_types,
      travelers_custom,
      preferences,
      rain_mode,
      transport,
      comfort,
      meal_prefs,
      hotel_prefs,
      target_spots,
      advised_spots,
      in_order,
    },
  })
  for (const [name, category] of reminders(request)) db.insert('trip_entry', { plan_id: id, name, category })
  return id
}

const LEAST_LEGS = 3
/** Nobody trusts their best day. */
const MARGIN = 0.95
const rounded = (figure: number) => Math.round(figure * 10) / 10

/** How fast the member walks, by the hours at which they came to two stops of a day. */
function ownPace(db: Database, memberId: number): { samples: number; kmh: number } {
  const speeds = db
    .all<{ kmh: number }>(
      `SELECT b.distance_m * ${HOUR / 1000}.0 / (b.arrived_at - a.arrived_at - a.stay_min * 60000) AS kmh
      FROM trip_item b JOIN trip_item a ON a.plan_id = b.plan_id AND a.day_index = b.day_index AND a.sort = b.sort - 1
      WHERE b.plan_id IN (SELECT id FROM trip_plan WHERE member_id = :memberId) AND b.transit_mode = 'walk' AND a.arrived_at > 0
        AND b.arrived_at > a.arrived_at + a.stay_min * 60000`,
      { memberId },
    )
    // Slower, they sat somewhere; faster, they rode.
    .filter(({ kmh }) => kmh >= 1 && kmh <= 7)
  return { samples: speeds.length, kmh: speeds.reduce((sum, { kmh }) => sum + kmh, 0) / (speeds.length || 1) }
}

const WHOLE_DAY = DAY / MINUTE
/** Of each day, which ends at midnight. From a day on, `duration_min` is that of the whole trip. */
const minutesOf = ({ duration_min, start_time }: Trip) =>
  Math.min(duration_min < WHOLE_DAY ? duration_min : 480, WHOLE_DAY - minutesIn(start_time))

/** The clock has begun anew on the way to a stop. In beds one may lie later. */
const isPastMidnight = (day: readonly TimedStop[], start: string) =>
  day.some(({ kind, arrived_at, arrive_time }, index) => {
    const before = day[index - 1]
    const since = before?.arrived_at ? timeText(before.arrived_at).slice(11, 16) : (before?.arrive_time ?? start)
    return !arrived_at && kind !== 'hotel' && arrive_time < since
  })

/** What was reached stays; all else is chosen anew. Belongs into a transaction. */
export function layOutTrip(db: Database, trip: Trip, now: number): TripLegs {
  if (trip.called_off) refuse(REFUSED.badRequest, '这趟行程已经取消了')
  if (trip.status === 2) refuse(REFUSED.badRequest, '这趟已经走完了，不用再排')
  const { city, days, start_date } = trip
  const wishes = wishesOf(trip)
  const dropped = JSON.parse(trip.dropped) as string[]
  const isWanted = ({ name }: { name: string }) => !dropped.includes(name)
  const usualPace = ownPace(db, trip.member_id)
  const reached = stopsOf(db, trip.id).filter(({ arrived_at }) => arrived_at)
  const layout = layOut(
    {
      days,
      minutes: minutesOf(trip),
      start: trip.start_time,
      reached: daysOf(trip, reached),
      now: hourIn(trip, now),
      picks: wishes.target_spots,
      advised: wishes.advised_spots,
      themes: wishes.preferences,
      meals: wishes.meal_prefs,
      transport: wishes.transport,
      wet: Array.from({ length: days }, (_, day) => day).filter(
        (day) => wishes.rain_mode === 'indoor' && weatherOn(city, dayAfter(start_date, day)).rain,
      ),
      inOrder: wishes.in_order,
      lessWalk: wishes.comfort.includes('less_walk'),
      isSlow: wishes.traveler_types.some((type) => type === 'kids' || type === 'elders') || wishes.comfort.includes('less_walk'),
      ownSpeed: usualPace.samples >= LEAST_LEGS ? rounded(usualPace.kmh * MARGIN) : undefined,
    },
    { places: placesNamed(db, '', city).filter(isWanted), restaurants: restaurantsToGoTo(db, city).filter(isWanted) },
  )
  if (layout.days.some((day) => isPastMidnight(day, trip.start_time)))
    refuse(REFUSED.badRequest, '走到半夜也走不完：换一天、早点出发或少选几站')
  const { pace, speed } = layout
  const isOwnPace = !pace && usualPace.samples >= LEAST_LEGS
  const figures = { pace, speed, walked_legs: usualPace.samples, walked_kmh: isOwnPace ? rounded(usualPace.kmh) : 0, laid_out_at: now }
  db.update('trip_plan', trip.id, figures)
  keepStops(db, { ...trip, ...figures }, layout.days)
  return legsOf(stopsOf(db, trip.id))
}

/** The order of one day. What was reached was reached in that order. Belongs into a transaction. */
export function reorder(db: Database, trip: Trip, ids: number[]): void {
  const days = daysOf(trip, stopsOf(db, trip.id))
  const day = days.find((stops) => stops.length === ids.length && stops.every(({ id }) => ids.includes(id)))
  if (!day || new Set(ids).size !== ids.length) return refuse(REFUSED.badRequest, '这一天的站点变了，刷新后再试')
  const ordered = ids.map((id) => day.find((stop) => stop.id === id)!)
  const reachedIn = (stops: typeof day) => stops.flatMap(({ id, arrived_at }) => (arrived_at ? id : [])).join()
  if (reachedIn(ordered) !== reachedIn(day)) refuse(REFUSED.badRequest, '到过的站点保持原来的先后')
  keepStops(
    db,
    trip,
    days.map((stops) => (stops === day ? ordered : stops)),
  )
}

/** It won't come back with the next layout. Belongs into a transaction. */
export function dropStop(db: Database, trip: Trip, stopId: number): void {
  const stops = stopsOf(db, trip.id)
  const stop = stops.find(({ id }) => id === stopId) ?? refuse(REFUSED.notThere, '这一站已经不在行程里了')
  db.update('trip_plan', trip.id, { dropped: [...(JSON.parse(trip.dropped) as string[]), stop.name] })
  keepStops(
    db,
    trip,
    daysOf(
      trip,
      stops.filter((one) => one !== stop),
    ),
  )
}
