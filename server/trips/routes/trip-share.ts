/** Copies of trips for friends, who see the stops and nothing that is the member's alone. */
import { randomBytes } from 'node:crypto'
import { REFUSED } from '@/api/codes'
import type { SharedStopKind, tripShareApi, TripShareSnapshot } from '@/api/modules/trip-share'
import { TRIP_REFUSED } from '@/api/codes/trip'
import { answers, defineFamily, refuse, type RowOf } from '../../family'
import { timeText } from '../../time'
import { firstTrips } from '../first-trips'
import { stopsOf, tripIn, type Trip, type TripStop } from '../trips'

/**
 * Publishes a copy of a trip under a random token and gives it to whoever brings that token. The
 * copy is frozen: later changes to the stops show only once the trip is shared again, which renews
 * the copy and keeps the token. Whether the trip was called off is not part of the copy but read
 * from the plan at each opening.
 */
const KINDS: Partial<Record<TripStop['kind'], SharedStopKind>> = {
  sight: 'sight',
  food: 'food',
  hotel: 'hotel',
  mall: 'shop',
  metro: 'transit',
  street: 'street',
}

/**
 * Names every field it copies, so a caller may pass whole rows and a column added to them later
 * does not reach friends by itself. Kinds that KINDS doesn't list become "other".
 */
export function snapshotOf(
  { title, city, start_date, days, people }: Pick<Trip, 'title' | 'city' | 'start_date' | 'days' | 'people'>,
  stops: Pick<TripStop, 'day_index' | 'arrive_time' | 'name' | 'kind' | 'stay_min' | 'distance_m'>[],
): TripShareSnapshot {
  // Adds up one field over all stops, 0 if there are none. For the kilometres, 1840 metres become
  // 18.4, then 18, then 1.8.
  const sum = (field: 'stay_min' | 'distance_m') => stops.reduce((total, stop) => total + stop[field], 0)
  return {
    title,
    city,
    start_date,
    days,
    people,
    stops_n: stops.length,
    km: Math.round(sum('distance_m') / 100) / 10,
    walk_min: sum('stay_min'),
    note: '',
    stops: stops.map(({ day_index, arrive_time, name, kind, stay_min, distance_m }) => ({
      day: day_index,
      arrive_time,
      name,
      kind: KINDS[kind] ?? 'other',
      stay_min,
      distance_m,
    })),
  }
}

/**
 * One row for each trip: the primary key on plan_id is what the upsert below runs into. That
 * insert names no columns, so its values must keep the order given here.
 */
const TABLES = `
  CREATE TABLE trip_share (
    plan_id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, token TEXT NOT NULL UNIQUE, snapshot TEXT NOT NULL, published_at INTEGER NOT NULL);
  CREATE INDEX trip_share_member ON trip_share (member_id)`
type Share = RowOf<typeof TABLES, 'trip_share'>

/** Those of the sample trips, by the plan. The last one was called off. */
const SAMPLE_TOKENS: Record<number, string> = { 1: 'sample-hangzhou', 3: 'sample-suzhou', 4: 'sample-shanghai' }

export default defineFamily({
  tables: TABLES,
  personal: { trip_share: 'delete' },
  spoken: { '/trip/share/': 'snapshot.title' },
  firstData(now) {
    const { trip_plan, trip_item } = firstTrips(now) as unknown as { trip_plan: Trip[]; trip_item: TripStop[] }
    return {
      trip_share: trip_plan.flatMap((trip) => {
        // A trip without a sample token yields an empty list, which flatMap drops.
        const token = SAMPLE_TOKENS[trip.id]
        const stops = trip_item.filter(({ plan_id }) => plan_id === trip.id)
        const { id, member_id, created_at } = trip
        return token ? { plan_id: id, member_id, token, snapshot: snapshotOf(trip, stops), published_at: created_at } : []
      }),
    }
  },
  routes: {
    'POST /trip/plans/:id/share': answers<typeof tripShareApi.share>((call) =>
      call.db.transaction(() => {
        const { db, memberId, now } = call
        const trip = tripIn(call)
        const stops = stopsOf(db, trip.id)
        if (trip.called_off) refuse(REFUSED.badRequest, '这趟行程已经取消了，不能再分享')
        if (!stops.length) refuse(REFUSED.badRequest, '先把行程排出来，再分享')
        // 16 bytes make 32 hex characters. If the trip has been shared before, the conflict clause
        // leaves the stored token alone and this one is dropped.
        const token = randomBytes(16).toString('hex')
        db.run(
          `INSERT INTO trip_share VALUES (:planId, :memberId, :token, :snapshot, :now)
          ON CONFLICT (plan_id) DO UPDATE SET snapshot = excluded.snapshot, published_at = excluded.published_at`,
          { planId: trip.id, memberId, token, snapshot: snapshotOf(trip, stops), now },
        )
        // Read back instead of returning the token made above, because after a second sharing the
        // row still holds the first one, and links already sent out depend on it.
        return { token: db.value<string>('SELECT token FROM trip_share WHERE plan_id = :id', { id: trip.id })! }
      }),
    ),
    'GET /trip/share/:token': answers<typeof tripShareApi.getShared>(({ db, input }) => {
      const share =
        db.one<Share & { called_off: number }>(
          'SELECT s.*, p.called_off FROM trip_share s JOIN trip_plan p ON p.id = s.plan_id WHERE token = :token',
          { token: input.text('token') },
        ) ?? refuse(REFUSED.notThere, '分享不存在或已失效')
      // Told apart from an unknown token: the row is still there, but its trip was called off.
      if (share.called_off) refuse(TRIP_REFUSED.paused, '这份分享已被作者暂停')
      return { snapshot: JSON.parse(share.snapshot) as TripShareSnapshot, published_at: timeText(share.published_at) }
    }),
  },
})
