/** Trips that members plan and walk: what was wished, the stops, and how far they have come. */
import { REFUSED } from '@/api/codes'
import type {
  TripCreateRequest,
  TripItem,
  TripPhoto as PhotoRecord,
  TripPlan,
  TripPlanDetail,
  TripStatus,
  TripWeatherNow,
} from '@/api/modules/trip'
import { defineFamily, refuse, type Call, type Database, type RowOf } from '../family'
import { firstTrips } from './first-trips'
import { DAY, dayAfter, dayText, MINUTE, momentOf, startOfDay, timeText } from '../time'
import { placesNamed } from '../places/places'
import { roofsFor, roofsNear } from './shelter'
import { mannerOf } from './trip-layout'
import { timed, type Hour, type Stop, type TimedStop } from './trip-stops'
import { weatherNow } from './weather'

/** What was chosen in the wizard, besides what has a column. */
export type Wishes = Pick<
  TripCreateRequest,
  | 'traveler_types'
  | 'travelers_custom'
  | 'preferences'
  | 'rain_mode'
  | 'transport'
  | 'comfort'
  | 'meal_prefs'
  | 'hotel_prefs'
  | 'target_spots'
  | 'advised_spots'
  | 'in_order'
>

/**
 * A row of `trip_plan` with the counts and the status that the `TRIPS` query adds. A row read from
 * the table itself lacks these, so progress has to be read through `TRIPS`, as `ownTrip` does.
 */
export interface Trip extends RowOf<typeof TABLES, 'trip_plan'> {
  pace: TripPlan['pace']
  stops: number
  done: number
  /** Those not reached yet, without the nights. */
  ahead: number
  /**
   * Decided in this order: 3 when called off, 0 while nothing is reached, 1 while a stop other
   * than a hotel is ahead, 2 otherwise.
   */
  status: TripStatus
}
export type TripStop = RowOf<typeof TABLES, 'trip_item'> & TimedStop
type TripPhoto = RowOf<typeof TABLES, 'trip_photo'>
export type TripCost = RowOf<typeof TABLES, 'trip_cost'>
export type TripEntry = RowOf<typeof TABLES, 'trip_entry'>

/** In SQL: each plan with what of it is done. It is walked wherever the member slept: our hotels are a proposal. */
export const TRIPS = `(
  SELECT *, CASE WHEN called_off THEN 3 WHEN done = 0 THEN 0 WHEN ahead > 0 THEN 1 ELSE 2 END AS status FROM (
    SELECT p.*, (SELECT COUNT(*) FROM trip_item WHERE plan_id = p.id) AS stops,
      (SELECT COUNT(*) FROM trip_item WHERE plan_id = p.id AND arrived_at > 0) AS done,
      (SELECT COUNT(*) FROM trip_item WHERE plan_id = p.id AND arrived_at = 0 AND kind <> 'hotel') AS ahead
    FROM trip_plan p))`

/** Somebody else's plan is answered for like one that never was. */
export const ownTrip = (db: Database, memberId: number, id: number): Trip =>
  db.one<Trip>(`SELECT * FROM ${TRIPS} WHERE id = :id AND member_id = :memberId`, { id, memberId }) ??
  refuse(REFUSED.notThere, '行程不存在')

/** The plan that an address names. */
export const tripIn = ({ db, memberId, input }: Call): Trip => ownTrip(db, memberId, input.id())

export const wishesOf = ({ wishes }: Trip): Wishes => JSON.parse(wishes) as Wishes

/** In which of its days a moment lies. Before the first one, and for whoever sets out later than planned, all of them are ahead. */
export function hourIn({ start_date, days }: Trip, at: number): Hour {
  // Counts from 0, while `day_index` in the table counts from 1. At 09:30 on the second day this
  // gives day 1 and, as minutes since midnight, clock 570.
  const day = (startOfDay(at) - momentOf(start_date)) / DAY
  return day >= 0 && day < days ? { day, clock: Math.floor((at - startOfDay(at)) / MINUTE) } : { day: 0, clock: 0 }
}

/** In their order, through all days. */
export const stopsOf = (db: Database, planId: number): TripStop[] =>
  db.all<TripStop>('SELECT * FROM trip_item WHERE plan_id = :planId ORDER BY sort', { planId })

/** The same, day by day; a day without any has an empty list. */
export const daysOf = <Item extends { day_index: number }>({ days }: Pick<Trip, 'days'>, stops: Item[]): Item[][] =>
  Array.from({ length: days }, (_, day) => stops.filter(({ day_index }) => day_index === day + 1))

/**
 * Picks what belongs to the stop itself. Its id, its old way and its old place in the plan are
 * left out, so `keepStops` can set way and place anew; `arrived_at` comes along, so a stop that
 * was reached stays reached.
 */
const columnsOf = (stop: Stop): Stop => {
  const { place_id, restaurant_id, kind, name, address, latitude, longitude, indoor, stay_min, arrived_at } = stop
  return { place_id, restaurant_id, kind, name, address, latitude, longitude, indoor, stay_min, arrived_at }
}

/** Their ways and hours, as the member wants to travel. */
export function hoursOf(db: Database, trip: Trip, days: readonly (readonly Stop[])[]): TimedStop[][] {
  const { transport, comfort } = wishesOf(trip)
  const stations = placesNamed(db, '', trip.city, ['metro'])
  const manner = mannerOf({ transport, lessWalk: comfort.includes('less_walk') }, trip.speed, stations)
  // Reckons from the moment kept in `laid_out_at` and not from now, so working the hours out again
  // later starts from the same day and clock. The default of 0 lies before the first day and gives
  // day 0 at clock 0.
  return timed(days, trip.start_time, manner, hourIn(trip, trip.laid_out_at))
}

/**
 * Keeps these stops and no others, in this order, with new ways and hours. Those that have an id keep it. Belongs into the
 * transaction that changes them.
 */
export function keepStops(db: Database, trip: Trip, days: readonly (readonly Stop[])[]): void {
  // The loop below joins `hours` and `days` by index, so both need the same days and stops in the
  // same order.
  const hours = hoursOf(db, trip, days)
  const keptIds = days.flat().flatMap(({ id }) => id ?? [])
  // This has to run before the inserts: their new ids are not in the list, so a later delete would
  // take them away again. With no ids to keep, `NOT IN` holds for each row and the plan is emptied
  // before it is filled.
  db.run(`DELETE FROM trip_item WHERE plan_id = :planId AND id NOT IN (SELECT value FROM json_each(:kept))`, {
    planId: trip.id,
    kept: keptIds,
  })
  // The plan put aside for rain no longer fits once the stops change. A caller that wants to keep
  // one in `dry` has to write it after this call, or it is wiped here.
  db.update('trip_plan', trip.id, { dry: {} })
  // Runs on across the days, because `stopsOf` orders by `sort` alone. Days with three and two
  // stops get 1 to 3 and 4 to 5; starting again at 1 each day would mix them.
  let sort = 0
  days.forEach((stops, day) =>
    stops.forEach((stop, index) => {
      const { distance_m, walk_min, transit_mode, leg_source, arrive_time } = hours[day]![index]!
      const row = { ...columnsOf(stop), distance_m, walk_min, transit_mode, leg_source, arrive_time, day_index: day + 1, sort: ++sort }
      if (stop.id) db.update('trip_item', stop.id, row)
      else db.insert('trip_item', { plan_id: trip.id, ...row })
    }),
  )
}

/**
 * A `walked_kmh` of 0, the default, stands for no measured speed. Without a chosen pace the note
 * is then shown and `used_kmh` is whatever `speed` holds, by default 4; a chosen pace or a
 * measured speed leaves the note empty.
 */
const paceHistory = ({ pace, speed, walked_legs, walked_kmh }: Trip): TripPlan['pace_history'] => ({
  insufficient: !walked_kmh,
  samples: walked_legs,
  avg_kmh: walked_kmh,
  used_kmh: speed,
  note: walked_kmh || pace ? '' : '再走几段，就按你自己的速度来排',
})

/**
 * One object shared by the trips that are not under way, so nobody may change it or its `alarms`.
 */
const FAIR: TripWeatherNow = { has_alarm: false, alarms: [], advice: '', suggest_rain_plan: false }
/** Only who is out today asks for today's weather. */
function weatherFor(db: Database, trip: Trip, now: number): TripWeatherNow {
  const { city, start_date, days } = trip
  const today = dayText(now)
  // Day texts compare as dates because year, month and day stand in that order with fixed widths.
  // The end is exclusive: a trip of three days from the 1st runs through the 3rd, and the 4th gets
  // `FAIR`.
  if (today < start_date || today >= dayAfter(start_date, days)) return FAIR
  // The function runs only when it rains, so on a dry day neither stops nor roofs are read.
  return weatherNow(city, today, () => {
    const [stops, roofs] = [stopsOf(db, trip.id), roofsFor(db, trip)]
    return (daysOf(trip, stops)[hourIn(trip, now).day] ?? []).some((stop) => roofsNear(stop, roofs, stops).length)
  })
}

/**
 * The counts include nights. A plan can therefore have status 2 and still show 4/5, when the one
 * stop not reached is a hotel.
 */
export const tripRecord = (db: Database, trip: Trip, now: number): TripPlan => ({
  id: trip.id,
  title: trip.title,
  city: trip.city,
  days: trip.days,
  people: trip.people,
  start_date: trip.start_date,
  status: trip.status,
  progress_stops: trip.stops,
  done_stops: trip.done,
  progress_text: `${trip.done}/${trip.stops}`,
  pace: trip.pace,
  pace_history: paceHistory(trip),
  weather_now: weatherFor(db, trip, now),
})

/**
 * `arrive_time` is the planned hour and `arrive_at` the real one. An `arrived_at` of 0 means not
 * reached.
 */
const stopRecord = (stop: TripStop): TripItem => ({
  id: stop.id,
  spot_id: stop.place_id,
  name: stop.name,
  address: stop.address,
  kind: stop.kind,
  arrive_time: stop.arrive_time,
  arrive_at: stop.arrived_at ? timeText(stop.arrived_at) : '',
  stay_min: stop.stay_min,
  distance_m: stop.distance_m,
  walk_min: stop.walk_min,
  transit_mode: stop.transit_mode,
  leg_source: stop.leg_source,
  status: stop.arrived_at ? 1 : 0,
  lat: stop.latitude,
  lng: stop.longitude,
  indoor: !!stop.indoor,
  sort: stop.sort,
})

/** Nobody measures ways here. */
export const legsOf = (stops: TripStop[]) => ({ real: 0, estimated: stops.filter(({ distance_m }) => distance_m > 0).length })

export const costsOf = (db: Database, planId: number): TripCost[] =>
  db.all<TripCost>('SELECT * FROM trip_cost WHERE plan_id = :planId ORDER BY id DESC', { planId })
export const photosOf = (db: Database, planId: number): PhotoRecord[] =>
  db
    .all<TripPhoto>('SELECT * FROM trip_photo WHERE plan_id = :planId ORDER BY id DESC', { planId })
    .map(({ id, picture, created_at }) => ({ id, url: picture, created_at: timeText(created_at) }))
export const entriesOf = (db: Database, planId: number): TripEntry[] =>
  db.all<TripEntry>('SELECT * FROM trip_entry WHERE plan_id = :planId ORDER BY id', { planId })

/**
 * Reads stops, costs and entries afresh, but takes the counts and the status from the `trip`
 * passed in. After a change the trip has to be read again first, or the progress will not match
 * the stops listed.
 */
export function tripDetail(db: Database, trip: Trip, now: number): TripPlanDetail {
  const stops = stopsOf(db, trip.id)
  // Amounts are whole fen, added up as such and divided by 100 once, so 1050 and 250 give 13 yuan.
  // The `amount` of a single cost stays in fen.
  const costs = costsOf(db, trip.id)
  const entries = entriesOf(db, trip.id)
  return {
    plan: tripRecord(db, trip, now),
    days: daysOf(trip, stops).map((items, day) => ({
      day_index: day + 1,
      trip_date: dayAfter(trip.start_date, day),
      items: items.map(stopRecord),
    })),
    legs: legsOf(stops),
    ledger_total_yuan: costs.reduce((sum, { fen }) => sum + fen, 0) / 100,
    ledgers: costs.map(({ id, fen, category, note, day_index, created_at }) => ({
      id,
      amount: fen,
      category,
      note,
      day_index,
      created_at: timeText(created_at),
    })),
    checklists: entries.map(({ id, name, category, checked }) => ({ id, name, category, checked: checked ? 1 : 0 })),
    checklist_done: entries.filter(({ checked }) => checked).length,
    checklist_total: entries.length,
  }
}

/** `dropped` are the names of stops that the member has thrown out, `dry` is the plan that gave way to rain; `speed` is in km/h. */
const TABLES = `
  CREATE TABLE trip_plan (
    id INTEGER PRIMARY KEY AUTOINCREMENT, member_id INTEGER NOT NULL, title TEXT NOT NULL, city TEXT NOT NULL, days INTEGER NOT NULL,
    people INTEGER NOT NULL, start_date TEXT NOT NULL, start_time TEXT NOT NULL, duration_min INTEGER NOT NULL, budget INTEGER NOT NULL,
    wishes TEXT NOT NULL, dropped TEXT NOT NULL DEFAULT '[]', dry TEXT NOT NULL DEFAULT '{}',
    pace TEXT NOT NULL DEFAULT '', speed REAL NOT NULL DEFAULT 4, walked_legs INTEGER NOT NULL DEFAULT 0, walked_kmh REAL NOT NULL DEFAULT 0, called_off INTEGER NOT NULL DEFAULT 0,
    laid_out_at INTEGER NOT NULL DEFAULT 0, created_at INTEGER NOT NULL);
  CREATE INDEX trip_plan_member ON trip_plan (member_id);
  CREATE TABLE trip_item (
    id INTEGER PRIMARY KEY AUTOINCREMENT, plan_id INTEGER NOT NULL, day_index INTEGER NOT NULL, sort INTEGER NOT NULL,
    place_id INTEGER NOT NULL, restaurant_id INTEGER NOT NULL, kind TEXT NOT NULL, name TEXT NOT NULL, address TEXT NOT NULL,
    latitude REAL NOT NULL, longitude REAL NOT NULL, indoor INTEGER NOT NULL, stay_min INTEGER NOT NULL, arrive_time TEXT NOT NULL,
    distance_m INTEGER NOT NULL, walk_min INTEGER NOT NULL, transit_mode TEXT NOT NULL, leg_source TEXT NOT NULL, arrived_at INTEGER NOT NULL);
  CREATE INDEX trip_item_plan ON trip_item (plan_id, sort);
  CREATE TABLE trip_photo (
    id INTEGER PRIMARY KEY AUTOINCREMENT, plan_id INTEGER NOT NULL, picture TEXT NOT NULL, created_at INTEGER NOT NULL);
  CREATE INDEX trip_photo_plan ON trip_photo (plan_id);
  CREATE TABLE trip_cost (
    id INTEGER PRIMARY KEY AUTOINCREMENT, plan_id INTEGER NOT NULL, day_index INTEGER NOT NULL, fen INTEGER NOT NULL, category TEXT NOT NULL,
    note TEXT NOT NULL, created_at INTEGER NOT NULL);
  CREATE INDEX trip_cost_plan ON trip_cost (plan_id);
  CREATE TABLE trip_entry (
    id INTEGER PRIMARY KEY AUTOINCREMENT, plan_id INTEGER NOT NULL, name TEXT NOT NULL, category TEXT NOT NULL, checked INTEGER NOT NULL DEFAULT 0);
  CREATE INDEX trip_entry_plan ON trip_entry (plan_id)`

/**
 * A further table with a `plan_id` has to be named in this list as well, since the schema has no
 * foreign keys that would clear it.
 */
function forget(db: Database, memberId: number): void {
  for (const table of ['trip_item', 'trip_photo', 'trip_cost', 'trip_entry'])
    db.run(`DELETE FROM ${table} WHERE plan_id IN (SELECT id FROM trip_plan WHERE member_id = :memberId)`, { memberId })
  // Last, because the deletes above find their rows through `trip_plan`. With the plans gone first
  // they would match nothing and leave stops, photos, costs and entries behind.
  db.run('DELETE FROM trip_plan WHERE member_id = :memberId', { memberId })
}

export default defineFamily({
  tables: TABLES,
  personal: { trip_plan: forget },
  firstData: firstTrips,
})
