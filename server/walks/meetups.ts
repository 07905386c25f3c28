/** Where two people meet half way: by how far each of them has to go, not by the middle of the map. */
import type { MeetupPoints, MeetupResult, MeetupShop } from '@/api/modules/meetup'
import { isOpen, storeById, takes } from '../brands/brands'
import { defineFamily, type Database, type RowOf } from '../family'
import { minutesFor, waitingAt } from '../in-store/store-queue'
import { QUARTERS, quartersOf } from '../places/places'
import { restaurantsToGoTo, type Restaurant } from './restaurants'
import { distance } from '../places/distance'

interface Point {
  latitude: number
  longitude: number
}
/** So far from the middle between both one looks for a quarter. */
const REACH_M = 15_000
/**
 * Quarters offered in the answer; the first of them also decides where shops are looked for.
 */
const MOST_ZONES = 3
/** Around the quarter where they meet. */
const SHOPS_WITHIN_M = 2500
const MOST_SHOPS = 8
/** Ways that differ by less are about equally fair. */
const SAME_M = 500
/** Older ones go: nobody needs a record of where they were. */
const KEPT = 10

const waysTo = (place: Point, me: Point, peer: Point) => {
  const [mine, theirs] = [distance(me, place), distance(peer, place)]
  const difference = Math.abs(mine - theirs)
  // The longer way plus the difference, so both a long way and an unfair one count against a
  // place. Ways of 3000 and 5000 m give 7000, while 4500 and 4600 m give 4700 and win.
  return { mine, theirs, difference, detour: Math.max(mine, theirs) + difference }
}
/**
 * Smallest detour first. `map` makes a new list, so sorting leaves the one passed in, such as
 * QUARTERS, in its order.
 */
const byFairness = <Place extends Point>(places: readonly Place[], me: Point, peer: Point) =>
  places.map((place) => ({ place, ...waysTo(place, me, peer) })).sort((one, other) => one.detour - other.detour)

function shopRecord(
  db: Database,
  { place, mine, theirs, difference }: ReturnType<typeof byFairness<Restaurant>>[number],
  now: number,
): MeetupShop {
  const { id, name, score, price, store_id } = place
  const store = store_id ? storeById(db, store_id) : undefined
  const hasQueue = !!store && takes(store, 'queue')
  // Undefined means no queue or a closed store, and both queue fields are then left out. Zero
  // means open with nobody waiting: the fields are there, and the minutes are 0 without asking
  // `minutesFor`.
  const waiting = hasQueue && isOpen(store, now) ? waitingAt(db, store_id, now) : undefined
  // Spreading 0 or undefined adds nothing, so a shop without a score or price lacks the field
  // instead of showing 0.
  return {
    id,
    name,
    distance_to_me_m: mine,
    distance_to_peer_m: theirs,
    diff_m: difference,
    ...(score && { rating: score }),
    ...(price && { avg_price: price }),
    ...(waiting !== undefined && { queue_waiting: waiting, queue_est_minutes: waiting && minutesFor(db, store_id, waiting, now) }),
    booking_supported: !!store && !!(store.queue_enabled || store.reservation_enabled),
    ...(store && {
      booking: { merchant_store_id: store_id, queue_enabled: hasQueue, reservation_enabled: takes(store, 'reservation') },
    }),
  }
}

export function findMeetup(db: Database, { my_lat, my_lng, peer_lat, peer_lng, city }: MeetupPoints, now: number): MeetupResult {
  const me = { latitude: my_lat, longitude: my_lng }
  const peer = { latitude: peer_lat, longitude: peer_lng }
  // Serves only to find quarters nearby, and as the meeting point when there is none.
  const middle = { latitude: (my_lat + peer_lat) / 2, longitude: (my_lng + peer_lng) / 2 }
  const near = QUARTERS.filter((quarter) => distance(middle, quarter) <= REACH_M)
  // Without a quarter in reach all those of the given city are compared, and without a city there
  // are none. The rest has to work with an empty list.
  const zones = byFairness(near.length ? near : city ? quartersOf(city) : [], me, peer).slice(0, MOST_ZONES)
  const [best] = zones
  const { mine, theirs, difference } = best ?? waysTo(middle, me, peer)
  const centre = best?.place ?? middle
  // The search needs the city of the chosen quarter, so without a quarter there are no shops.
  const around = best ? restaurantsToGoTo(db, best.place.city).filter((shop) => distance(centre, shop) <= SHOPS_WITHIN_M) : []
  // Among those that are about equally fair, the ones that one can queue at from here come first.
  const rank = ({ place, detour }: { place: Restaurant; detour: number }) => 2 * Math.floor(detour / SAME_M) + Number(!place.store_id)
  // Each 500 m of detour counts 2 and a missing store 1, so a store only wins within the same
  // step. A detour of 1200 m with a store ranks 4, 1100 m without one 5, and 1600 m with one 6.
  // Sorting is stable, so equal ranks stay in order of fairness.
  const shops = byFairness(around, me, peer).sort((one, other) => rank(one) - rank(other))
  // `balance_score` goes from 0 to 100: ways of 4000 and 6000 m differ by a fifth of their sum and
  // give 80. When both ways are 0 it is 100, which avoids dividing by zero. `zone_fallback` tells
  // that the quarters came from the city's list, not from within reach.
  return {
    center: { lat: centre.latitude, lng: centre.longitude },
    zones: zones.map(({ place: { zone_key, name, district }, ...ways }) => ({
      zone_key,
      name,
      district,
      distance_to_me_m: ways.mine,
      distance_to_peer_m: ways.theirs,
    })),
    shops: shops.slice(0, MOST_SHOPS).map((shop) => shopRecord(db, shop, now)),
    balance_score: mine + theirs ? Math.round(1000 * (1 - difference / (mine + theirs))) / 10 : 100,
    zone_fallback: !near.length && zones.length > 0,
    radius_m: REACH_M,
    distance_m: distance(me, peer),
  }
}

/**
 * The columns are read from the type of TABLES, so that has to stay a literal text; declared as
 * `string` it would lose them.
 */
export type Meetup = RowOf<typeof TABLES, 'meetup'>

/** The same once more takes the place of the earlier one. */
export function keepMeetup(db: Database, memberId: number, points: MeetupPoints, result: MeetupResult, now: number): void {
  const { balance_score, distance_m, zones } = result
  // The order matters. The earlier one goes first, so a repeat does not push out another meetup,
  // and trimming comes last, so the new row counts among the ten.
  db.transaction(() => {
    // Only the four coordinates are compared, and exactly: another city replaces the row, a
    // slightly moved point makes a new one.
    db.run(
      `DELETE FROM meetup WHERE member_id = :memberId AND my_lat = :my_lat AND my_lng = :my_lng AND peer_lat = :peer_lat AND peer_lng = :peer_lng`,
      { memberId, my_lat: points.my_lat, my_lng: points.my_lng, peer_lat: points.peer_lat, peer_lng: points.peer_lng },
    )
    // `zone_name` may not be null, so a meetup without a quarter gets an empty name.
    db.insert('meetup', { member_id: memberId, ...points, zone_name: zones[0]?.name ?? '', balance_score, distance_m, created_at: now })
    db.run(
      `DELETE FROM meetup WHERE member_id = :memberId
      AND id NOT IN (SELECT id FROM meetup WHERE member_id = :memberId ORDER BY id DESC LIMIT ${KEPT})`,
      { memberId },
    )
  })
}
/**
 * Newest first. It needs no limit, as `keepMeetup` leaves at most KEPT rows for a member.
 */
export const meetupsOf = (db: Database, memberId: number): Meetup[] =>
  db.all<Meetup>('SELECT * FROM meetup WHERE member_id = :memberId ORDER BY id DESC', { memberId })

const TABLES = `
  CREATE TABLE meetup (
    id INTEGER PRIMARY KEY AUTOINCREMENT, member_id INTEGER NOT NULL, my_lat REAL NOT NULL, my_lng REAL NOT NULL, peer_lat REAL NOT NULL,
    peer_lng REAL NOT NULL, city TEXT NOT NULL, zone_name TEXT NOT NULL, balance_score REAL NOT NULL, distance_m INTEGER NOT NULL,
    created_at INTEGER NOT NULL);
  CREATE INDEX meetup_member ON meetup (member_id)`

export default defineFamily({ tables: TABLES, personal: { meetup: 'delete' } })
