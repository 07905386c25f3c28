/** Stops that a member has reached: eggs for being there, and what footprints and the year tell of it. */
import { REFUSED } from '@/api/codes'
import type { TripArriveResult } from '@/api/modules/trip'
import { bookUnseen } from '../eggs/unseen-work'
import { refuse, type Database } from '../family'
import { defineVisits } from '../year/annual-report'
import { DAY, startOfDay } from '../time'
import { farFrom } from '../places/places'
import { defineTrail } from '../places/trail'
import { stopsOf, TRIPS, type Trip, type TripStop } from './trips'
import type { Point } from './trip-path'
import { distance } from '../places/distance'
import { hadReward } from '../eggs/ledger'

/** The app asks at 150 metres, and phones err. */
const REACH_M = 200
const EGGS = 5
/** So many places a day bring eggs. */
const DAILY = 5
/** An arrival that waited on a phone. */
const OLDEST = 7 * DAY

/** A phone can claim to be anywhere: each place pays once, in whatever trip. */
function rewardFor(db: Database, memberId: number, placeId: number, name: string, now: number): number {
  const source = `trip-stop:${memberId}:${placeId}`
  const today = db.value<number>('SELECT COUNT(*) FROM ledger WHERE member_id = :memberId AND source GLOB :mine AND created_at >= :since', {
    memberId,
    mine: `trip-stop:${memberId}:*`,
    since: startOfDay(now),
  })!
  if (!placeId || today >= DAILY || hadReward(db, memberId, source)) return 0
  return bookUnseen(db, { memberId, amount: EGGS, kind: 'activity', title: `走到「${name}」`, source }, now)
}

/** Belongs into a transaction. */
export function arriveAt(db: Database, trip: Trip, stopId: number, place: Point, at: number, now: number): TripArriveResult {
  const stop = stopsOf(db, trip.id).find(({ id }) => id === stopId) ?? refuse(REFUSED.notThere, '这一站已经不在行程里了')
  if (trip.called_off) refuse(REFUSED.badRequest, '这趟行程已经取消了')
  const answer = { ok: true, message: '', already: false, reward: 0, plan_finished: false, done_stops: trip.done, total_stops: trip.stops }
  if (stop.arrived_at) return { ...answer, already: true, plan_finished: trip.status === 2 }
  const metres = distance(stop, place)
  if (metres > REACH_M) return { ...answer, ok: false, message: farFrom(stop.name, metres) }
  if (at < Math.max(trip.created_at, now - OLDEST)) refuse(REFUSED.badRequest, '到站的时间不对，没有记上')

  // A phone's clock may be fast.
  db.update('trip_item', stopId, { arrived_at: Math.min(at, now) })
  const reward = rewardFor(db, trip.member_id, stop.place_id, stop.name, now)
  const ahead = trip.ahead - Number(stop.kind !== 'hotel')
  return { ...answer, reward, done_stops: trip.done + 1, plan_finished: !ahead }
}

defineVisits((db, year) =>
  db.all(
    `SELECT 'checkin' AS kind, i.arrived_at AS at, p.city, i.latitude, i.longitude FROM trip_item i JOIN trip_plan p ON p.id = i.plan_id
    WHERE p.member_id = :memberId AND i.arrived_at >= :from AND i.arrived_at < :until AND i.arrived_at > 0`,
    year,
  ),
)

const routeOf = (id: number) => `/pages/citywalk/trip-detail?id=${id}`
defineTrail((db, memberId, limit) =>
  db
    .all<TripStop & { city: string }>(
      `SELECT i.*, p.city FROM trip_item i JOIN trip_plan p ON p.id = i.plan_id
      WHERE p.member_id = :memberId AND i.arrived_at > 0 ORDER BY i.arrived_at DESC LIMIT :limit`,
      { memberId, limit },
    )
    .map(({ name, city, arrived_at, plan_id }) => ({ type: 'visit', at: arrived_at, title: name, city, route: routeOf(plan_id) })),
)
defineTrail((db, memberId, limit) =>
  db
    .all<Trip & { at: number }>(
      `SELECT *, (SELECT MAX(arrived_at) FROM trip_item WHERE plan_id = t.id) AS at FROM ${TRIPS} t
      WHERE member_id = :memberId AND done > 0 ORDER BY at DESC LIMIT :limit`,
      { memberId, limit },
    )
    .map(({ id, title, city, at }) => ({ type: 'trip', at, title, city, route: routeOf(id) })),
)

/** How far somebody walked between the stops that they reached: sport counts it, rides not. */
export function walkedMetres(db: Database, trip: Trip): number {
  const stops = stopsOf(db, trip.id)
  return stops.reduce((sum, { distance_m, transit_mode, arrived_at }, index) => {
    const isWalked = arrived_at && stops[index - 1]?.arrived_at && transit_mode === 'walk'
    return sum + (isWalked ? distance_m : 0)
  }, 0)
}
