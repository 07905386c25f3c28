/** The sample trips, laid out like any other. */
import type { Values } from '../family'
import { SAMPLE_RESTAURANTS } from '../samples/restaurants'
import { SAMPLE_TRIPS, type SampleTrip } from '../samples/trips'
import { SAMPLE_PLACES } from '../samples/walk-places'
import { DAY, dayText, HOUR, MINUTE, momentOf } from '../time'
import type { Place } from '../places/places'
import { layOut } from './trip-layout'
import { minutesIn } from './trip-stops'

/**
 * START and MINUTES go into both the layout and the stored plan row, so the row tells the start
 * and length by which its stops were laid out.
 */
const START = '09:30'
const MINUTES = 480
/** So that a new stop of one trip moves none of the next. */
const MOST_STOPS = 100

/**
 * No day is given as wet and nothing as reached, so neither the forecast nor the clock goes into
 * the layout of a sample.
 */
const layoutOf = ({ city, days, preferences, target_spots, traveler_types }: SampleTrip) =>
  layOut(
    {
      days,
      minutes: MINUTES,
      start: START,
      picks: target_spots,
      themes: preferences,
      meals: ['本地老字号'],
      wet: [],
      transport: 'metro',
      lessWalk: false,
      isSlow: traveler_types.includes('kids'),
    },
    {
      places: SAMPLE_PLACES.filter((place) => place.city === city) as Place[],
      restaurants: SAMPLE_RESTAURANTS.filter((restaurant) => restaurant.city === city),
    },
  )

/**
 * `begins` counts days from today, and 0 means the trip is under way. Its first stop was then
 * reached two hours ago and its second 50 minutes ago; a third would land 20 minutes ahead, so
 * `reached` must stay at 2 or less there.
 */
function rowsOf(trip: SampleTrip, now: number): Record<string, Values[]> {
  const { id, member_id, title, city, days, people, traveler_types, preferences, target_spots, begins, reached = 0 } = trip
  const { days: laidOut, pace, speed } = layoutOf(trip)
  // Lies before now in every case: one day ago with `begins` 5, five days ago with -3, which is
  // two days before the start.
  const created_at = now + Math.min(begins - 2, -1) * DAY
  // Going through the date text drops the hour, so that clock minutes can be added.
  const first = momentOf(dayText(now + begins * DAY))
  /** Today's walk began two hours ago, whatever hour it is. */
  const reachedAt = (day: number, clock: string, index: number) =>
    begins ? first + day * DAY + minutesIn(clock) * MINUTE : now - 2 * HOUR + index * 70 * MINUTE
  // One list over all days: `sort` doesn't start anew with a day, and `reached` counts from the
  // first stop of the trip. The third stop of trip 2 gets id 202.
  const stops = laidOut.flatMap((items, day) => items.map((stop) => ({ ...stop, day })))
  return {
    trip_plan: [
      {
        id,
        member_id,
        title,
        city,
        days,
        people,
        start_date: dayText(first),
        start_time: START,
        duration_min: MINUTES,
        budget: 0,
        pace,
        speed,
        called_off: Number(!!trip.isCalledOff),
        laid_out_at: created_at,
        created_at,
        wishes: {
          traveler_types,
          travelers_custom: [],
          preferences,
          rain_mode: 'indoor',
          transport: 'metro',
          comfort: [],
          meal_prefs: ['本地老字号'],
          target_spots,
          hotel_prefs: { budget_per_night: 300, room: '大床房', type: 'chain_or_homestay', max_km_to_next: 2 },
        },
      },
    ],
    trip_item: stops.map(({ day, ...stop }, index) => ({
      ...stop,
      id: id * MOST_STOPS + index,
      plan_id: id,
      day_index: day + 1,
      sort: index + 1,
      arrived_at: index < reached ? reachedAt(day, stop.arrive_time, index) : 0,
    })),
    trip_photo: (trip.photos ?? []).map((picture, index) => ({
      id: id * MOST_STOPS + index,
      plan_id: id,
      picture,
      created_at: first + (10 + 3 * index) * HOUR,
    })),
    trip_cost: (trip.costs ?? []).map(([fen, category, note], index) => ({
      id: id * MOST_STOPS + index,
      plan_id: id,
      day_index: 1,
      fen,
      category,
      note,
      created_at: begins ? first + (12 + index) * HOUR : now - (2 - index) * 30 * MINUTE,
    })),
    trip_entry: (trip.entries ?? []).map(([name, category, checked], index) => ({
      id: id * MOST_STOPS + index,
      plan_id: id,
      name,
      category,
      checked,
    })),
  }
}

/**
 * Regroups the rows by table. The names are read from the first trip, so there must be at least
 * one, and rowsOf must return the same tables for each, with an empty list where a sample has
 * none.
 */
export function firstTrips(now: number): Record<string, Values[]> {
  const trips = SAMPLE_TRIPS.map((trip) => rowsOf(trip, now))
  return Object.fromEntries(Object.keys(trips[0]!).map((table) => [table, trips.flatMap((rows) => rows[table]!)]))
}
