/** Saying "I am here" in a shop. It brings eggs once a day, from whichever page and in whichever shop. */
import { PLACE_REFUSED } from '@/api/codes/place'
import { normalizeCityName } from '@/subjects/walks/city-name'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { dayText } from '../time'
import { brandById, HERE_M, metresTo, mustTake, type Store } from '../brands/brands'
import { isBooked } from '../eggs/ledger'
import { bookUnseen } from '../eggs/unseen-work'
import { defineVisits } from '../year/annual-report'
import { defineTrail, type TrailEvent } from '../places/trail'
import { payGuest } from './store-queue'

const CHECK_IN_REWARD = 50
/** For a scan of the code at the door or on a table: a picture of it would do as well. */
export const CODE_REWARD = 30

export type CheckIn = RowOf<typeof TABLES, 'check_in'>
interface Place {
  latitude: number
  longitude: number
}

export const checkInOf = (db: Database, memberId: number, now: number) =>
  db.one<CheckIn>('SELECT * FROM check_in WHERE member_id = :memberId AND day = :day', { memberId, day: dayText(now) })

/** Whichever way came first is the one that brings eggs that day. */
const sourceOf = (memberId: number, now: number) => `check-in:${memberId}:${dayText(now)}`
export const hasCheckInEggs = (db: Database, memberId: number | undefined, now: number) =>
  memberId !== undefined && isBooked(db, sourceOf(memberId, now))

function pay(db: Database, memberId: number, { brand_id }: Store, amount: number, now: number): number {
  const title = `到店签到：${brandById(db, brand_id).name}`
  // A phone can claim to be anywhere: what this brings buys things, and is never paid out.
  return bookUnseen(db, { memberId, amount, kind: 'activity', title, source: sourceOf(memberId, now) }, now)
}

/** It says that somebody scanned a code, not that they were there: it opens neither reviews nor what waits for guests. */
export const checkInByCode = (db: Database, memberId: number, store: Store, now: number): number =>
  db.transaction(() => {
    mustTake(store)
    if (hasCheckInEggs(db, memberId, now)) refuse(PLACE_REFUSED.checkedIn, '今天已经签到过了')
    return pay(db, memberId, store, CODE_REWARD, now)
  })

/** What saying so brings: where nobody can tell who is there, as much as a scan that was made anywhere, and no more. */
export const checkInReward = (store?: Pick<Store, 'is_guess'>) => (store?.is_guess ? CODE_REWARD : CHECK_IN_REWARD)

export function checkIn(db: Database, memberId: number, store: Store, place: Place, now: number): CheckIn {
  mustTake(store)
  const metres = metresTo(store, place)
  if (metres !== undefined && metres > HERE_M)
    refuse(PLACE_REFUSED.tooFar, metres > 5000 ? '离门店太远了，到了店里再签到' : `离门店还有 ${metres} 米，走近一些再签到`)
  return db.transaction(() => {
    if (checkInOf(db, memberId, now)) refuse(PLACE_REFUSED.checkedIn, '今天已经签到过了')
    // Whoever scanned a code here before still says now that they are there.
    const points =
      (hasCheckInEggs(db, memberId, now) ? 0 : pay(db, memberId, store, checkInReward(store), now)) + payGuest(db, memberId, store.id, now)
    const { id: store_id, city, latitude, longitude, is_guess } = store
    const storePlace = is_guess ? {} : { city, latitude, longitude }
    db.insert('check_in', { member_id: memberId, store_id, day: dayText(now), points, ...storePlace, created_at: now })
    return checkInOf(db, memberId, now)!
  })
}

defineVisits((db, year) =>
  db.all(
    `SELECT 'checkin' AS kind, c.created_at AS at, COALESCE(c.city, s.city) AS city, COALESCE(c.latitude, s.latitude) AS latitude,
      COALESCE(c.longitude, s.longitude) AS longitude
    FROM check_in c JOIN store s ON s.id = c.store_id WHERE c.member_id = :memberId AND c.created_at >= :from AND c.created_at < :until`,
    year,
  ),
)
defineTrail((db, memberId, limit) =>
  db
    .all<TrailEvent>(
      `SELECT 'visit' AS type, c.created_at AS at, b.name || '（' || s.name || '）' AS title, COALESCE(c.city, s.city) AS city,
        '/pages/square/store-detail?id=' || s.id AS route
      FROM check_in c JOIN store s ON s.id = c.store_id JOIN brand b ON b.id = s.brand_id
      WHERE c.member_id = :memberId ORDER BY c.created_at DESC LIMIT :limit`,
      { memberId, limit },
    )
    .map((event) => ({ ...event, city: normalizeCityName(event.city) })),
)

/** Where the store was that day, if that was known: it may move, and its guests have still been there. Older rows don't say it. */
const TABLES = `
  CREATE TABLE check_in (
    id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, store_id INTEGER NOT NULL, day TEXT NOT NULL, points INTEGER NOT NULL,
    city TEXT, latitude REAL, longitude REAL, created_at INTEGER NOT NULL, UNIQUE (member_id, day));
  CREATE INDEX check_in_store ON check_in (store_id, created_at);
`

export default defineFamily({
  tables: TABLES,
  personal: { check_in: 'delete' },
})
