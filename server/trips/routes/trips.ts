/** Trips: planned, laid out, changed on the way, and reached stop by stop. */
import { REFUSED } from '@/api/codes'
import type { tripApi, TripCreateRequest } from '@/api/modules/trip'
import { degrees } from '../../community/new-post'
import { answers, defineFamily, refuse, type Call, type Input } from '../../family'
import { answerOnce } from '../../eggs/requests'
import { dayAfter, dayText, isDay } from '../../time'
import { cityNamed } from '../city-named'
import { dropStop, layOutTrip, newTrip, reorder } from '../planning'
import { arriveAt } from '../reached'
import { photosOf, type Trip, tripDetail, tripIn, tripRecord, TRIPS } from '../trips'

/**
 * Takes the requests that create a trip, lay it out, change its stops, mark arrivals and add
 * photos, and leaves the work to the planning, arrival and trip helpers. Creating and laying out
 * are separate calls, and the list shows a trip only once it is laid out. Changes to stops load
 * the trip inside the same transaction that alters it.
 */
const TRAVELERS = ['solo', 'couple', 'kids', 'elders'] as const
const COMFORTS = ['few_transfer', 'less_walk', 'elevator'] as const
const MOST_PICKS = 40
const MOST_PHOTOS = 100

/**
 * What isn't text becomes an empty string and is dropped with the blanks: [" tea ", 5, ""] gives
 * ["tea"]. Long words are cut to 20, not refused.
 */
const words = (input: Input, name: string) =>
  input
    .list<unknown>(name, [], 20)
    .map((word) => (typeof word === 'string' ? word.trim().slice(0, 20) : ''))
    .filter(Boolean)

/**
 * Entries that are no whole number are dropped without a refusal.
 */
const placesIn = (input: Input, name: string) => input.list(name, [], MOST_PICKS).map(Number).filter(Number.isSafeInteger)

/**
 * Builds the wish field by field, so nothing else in the request gets through. Bad dates and times
 * are refused. Lists of known words are filtered from the constants, which drops unknown words and
 * duplicates and fixes the order.
 */
function wishIn({ input, now }: Call): TripCreateRequest {
  const start_date = input.text('start_date')
  // Days are compared as text, so isDay has to come first and stop whatever is no day. Leaving
  // today is allowed.
  if (!isDay(start_date) || start_date < dayText(now)) refuse(REFUSED.badRequest, '出发的日子已经过了，换一天')
  if (start_date > dayAfter(dayText(now), 366)) refuse(REFUSED.badRequest, '最多提前一年')
  const start_time = input.text('start_time')
  // From 00:00 to 23:59 with both digits of the hour: 09:05 passes, 9:05 does not.
  if (!/^([01]\d|2[0-3]):[0-5]\d$/.test(start_time)) refuse(REFUSED.badRequest, '出发的时间不对')
  // These preferences are bent into shape instead of refused: a nightly budget of "abc" or -50
  // becomes 0, and any type but "chain" becomes "chain_or_homestay".
  const hotel = input.record('hotel_prefs', {})
  return {
    title: [...input.text('title')].slice(0, 60).join(''),
    city: cityNamed(input.text('city', undefined, 30)),
    start_date,
    start_time,
    days: input.integer('days', undefined, 1, 5),
    people: input.integer('people', 1, 1, 20),
    duration_min: input.integer('duration_min', 480, 30),
    budget: Math.round(Math.min(1_000_000, Math.max(0, input.number('budget', 0)))),
    traveler_type: input.oneOf('traveler_type', TRAVELERS, 'solo'),
    traveler_types: TRAVELERS.filter((type) => words(input, 'traveler_types').includes(type)),
    travelers_custom: words(input, 'travelers_custom'),
    preferences: words(input, 'preferences'),
    rain_mode: input.oneOf('rain_mode', ['indoor', 'keep', 'ask'], 'indoor'),
    transport: input.oneOf('transport', ['walk', 'metro', 'taxi'], 'metro'),
    comfort: COMFORTS.filter((comfort) => words(input, 'comfort').includes(comfort)),
    meal_prefs: words(input, 'meal_prefs'),
    hotel_prefs: {
      budget_per_night: Math.max(0, Math.round(Number(hotel.budget_per_night) || 0)),
      room: String(hotel.room ?? '标间2床').slice(0, 20),
      type: hotel.type === 'chain' ? 'chain' : 'chain_or_homestay',
      max_km_to_next: 2,
    },
    target_spots: placesIn(input, 'target_spots'),
    advised_spots: placesIn(input, 'advised_spots'),
    in_order: input.flag('in_order'),
    source: 'pembrik_create',
  }
}

export default defineFamily({
  spoken: { '/trip/plans': 'items.title plan.title checklists.name pace_history.note' },
  routes: {
    'GET /trip/plans': answers<typeof tripApi.getPlans>(({ db, memberId, input, now }) => {
      // -1 stands for trips of every status; the condition below lets all through when it is
      // negative.
      const filter = { memberId, status: input.integer('status', -1, -1, 3) }
      // Shared by the page and the sums, so that both count the same trips.
      const mine = `FROM ${TRIPS} WHERE member_id = :memberId AND laid_out_at > 0 AND (:status < 0 OR status = :status)`
      const { size, offset } = input.page()
      // Parts the planned trips still ahead from those whose day went by. Ahead, the soonest
      // leads: 3 May before 9 May. In the other groups that sort key is NULL, so the latest
      // start_date leads.
      const today = dayText(now)
      // What one is out on, then what comes next, then the newest of the rest.
      const order = `CASE WHEN status = 1 THEN 0 WHEN status = 0 AND start_date >= :today THEN 1 ELSE 2 END,
        CASE WHEN status = 0 AND start_date >= :today THEN start_date END, start_date DESC, id DESC`
      const trips = db.all<Trip>(`SELECT * ${mine} ORDER BY ${order} LIMIT :size OFFSET :offset`, { ...filter, today, size, offset })
      // Taken over all matching trips, not just this page. SUM over no rows is NULL, hence the
      // COALESCE.
      const sums = 'COUNT(*) AS total, COUNT(DISTINCT city) AS cities, COALESCE(SUM(stops), 0) AS stops'
      return {
        items: trips.map((trip) => tripRecord(db, trip, now)),
        ...db.one<{ total: number; cities: number; stops: number }>(`SELECT ${sums} ${mine}`, filter)!,
      }
    }),
    'POST /trip/plans': answers<typeof tripApi.createPlan>((call) =>
      answerOnce(call, () => ({ id: newTrip(call.db, call.memberId, wishIn(call), call.now) })),
    ),
    'GET /trip/plans/:id': answers<typeof tripApi.getPlan>((call) => tripDetail(call.db, tripIn(call), call.now)),
    'POST /trip/plans/:id/generate': answers<typeof tripApi.layOut>((call) =>
      // Nobody measures ways here, so nobody has to rest from it.
      call.db.transaction(() => ({ legs: layOutTrip(call.db, tripIn(call), call.now), paused_seconds: 0 })),
    ),

    'POST /trip/plans/:id/items/reorder': answers<typeof tripApi.reorder>((call) => {
      const ids = call.input.list('ids').map(Number)
      call.db.transaction(() => reorder(call.db, tripIn(call), ids))
      return {}
    }),
    'DELETE /trip/plans/:id/items/:item': answers<typeof tripApi.deleteStop>((call) => {
      call.db.transaction(() => dropStop(call.db, tripIn(call), call.input.id('item')))
      return {}
    }),
    'POST /trip/plans/:id/items/:item/arrive': answers<typeof tripApi.arrive>((call) => {
      const place = { latitude: degrees(call, 'lat', 90), longitude: degrees(call, 'lng', 180) }
      // A phone may report an arrival later than it happened; without a time, now counts. arriveAt
      // refuses times too far back and cuts those ahead of now.
      const at = call.input.integer('arrived_at', call.now)
      // Marking the stop and booking its eggs belong together, and arriveAt leaves the transaction
      // to its caller.
      return call.db.transaction(() => arriveAt(call.db, tripIn(call), call.input.id('item'), place, at, call.now))
    }),

    'GET /trip/plans/:id/photos': answers<typeof tripApi.getPhotos>((call) => ({ photos: photosOf(call.db, tripIn(call).id) })),
    'POST /trip/plans/:id/photos': answers<typeof tripApi.addPhoto>((call) => {
      const { db, input, now } = call
      const { id: plan_id } = tripIn(call)
      const taken = db.value<number>('SELECT COUNT(*) FROM trip_photo WHERE plan_id = :plan_id', { plan_id })!
      // Counted before the insert: with 99 photos one more goes in, with 100 none.
      if (taken >= MOST_PHOTOS) refuse(REFUSED.badRequest, `一趟行程最多放 ${MOST_PHOTOS} 张照片`)
      const picture = input.picture('url') || refuse(REFUSED.badRequest, '请先选一张图片')
      return { id: db.insert('trip_photo', { plan_id, picture, created_at: now }) }
    }),
  },
})
