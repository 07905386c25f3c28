/** Places that members light up by standing there: once each. Whoever is the first at a place gets the most. */
import { PLACE_REFUSED } from '@/api/codes/place'
import type { SpotPointInfo } from '@/api/modules/footprint'
import { book, hadReward } from '../eggs/ledger'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { defineVisits } from '../year/annual-report'
import { SAMPLE_ZONES } from '../samples/places'
import { SAMPLE_PLACES } from '../samples/walk-places'
import { DAY, HOUR, lastYear, startOfDay } from '../time'
import { placesNear, WORTH_SEEING, type NearPlace, type Place } from '../places/places'
import { defineTrail } from '../places/trail'

export type Light = RowOf<typeof TABLES, 'footprint_light'>
export interface Point {
  latitude: number
  longitude: number
}

/** How far from a place one still stands at it. */
export const STANDING_M = 150
/** So many lights a day bring eggs. */
export const DAILY_REWARDS = 5
const rewardOf = (seq: number) => (seq === 1 ? 100 : 10)

export const lightOf = (db: Database, memberId: number, placeId: number) =>
  db.one<Light>('SELECT * FROM footprint_light WHERE member_id = :memberId AND spot_id = :placeId', { memberId, placeId })

/** How many have lit it, also those whose account is closed. */
const lightsAt = (db: Database, placeId: number): number =>
  db.value<number>('SELECT lights FROM footprint_total WHERE spot_id = :placeId', { placeId }) ?? 0

export const rewardedToday = (db: Database, memberId: number, now: number): number =>
  db.value<number>('SELECT COUNT(*) FROM footprint_light WHERE member_id = :memberId AND reward > 0 AND created_at >= :since', {
    memberId,
    since: startOfDay(now),
  })!

export const placesToLight = (db: Database, point: Point, metres: number): NearPlace[] => placesNear(db, point, metres, WORTH_SEEING)

/** Whether the next light of the day brings no eggs any more. */
const capOf = (db: Database, memberId: number, now: number) => ({
  capped: Number(rewardedToday(db, memberId, now) >= DAILY_REWARDS),
  daily_limit: DAILY_REWARDS,
})

export function pointInfo(db: Database, placeId: number, memberId = 0, now: number): SpotPointInfo {
  const lightable = SAMPLE_PLACES.some(({ id, kind }) => id === placeId && WORTH_SEEING.some((worth) => worth === kind))
  const total_users = lightsAt(db, placeId)
  const my_seq = lightOf(db, memberId, placeId)?.seq ?? 0
  return { exists: total_users > 0, lightable, total_users, my_seq, next_seq: total_users + 1, ...capOf(db, memberId, now) }
}

/**
 * `wantedId` 0 takes the nearest that the member has not lit yet. Every reading must lie near: one stray one lights nothing. Each place
 * brings eggs once: where nobody asked for it, none is lit on a day that brings no more.
 */
export function light(db: Database, memberId: number, wantedId: number, readings: Point[], now: number) {
  const standing = readings.map((reading) => placesToLight(db, reading, STANDING_M))
  const here = standing[0]!.filter(({ id }) => standing.every((places) => places.some((place) => place.id === id)))
  const place =
    here.find(({ id }) => (wantedId ? id === wantedId : !lightOf(db, memberId, id))) ??
    here.find(({ id }) => !wantedId || id === wantedId) ??
    refuse(PLACE_REFUSED.tooFar, '离得有点远，走近一些再点亮')

  return db.transaction(() => {
    const lit = lightOf(db, memberId, place.id)
    if (lit) return { ok: true, already: 1, name: place.name, reward: 0, seq_no: lit.seq, is_first: Number(lit.seq === 1) }
    const seq = lightsAt(db, place.id) + 1
    const cap = capOf(db, memberId, now)
    if (cap.capped && !wantedId) return { ok: true, already: 0, name: place.name, reward: 0, seq_no: 0, is_first: 0, ...cap }
    const source = `footprint:${memberId}:${place.id}`
    const reward = cap.capped || hadReward(db, memberId, source) ? 0 : rewardOf(seq)
    db.insert('footprint_light', { member_id: memberId, spot_id: place.id, seq, reward, created_at: now })
    // A phone can claim to be anywhere.
    if (reward) book(db, { memberId, amount: reward, kind: 'activity', title: `点亮「${place.name}」`, source, bound: true }, now)
    return {
      ok: true,
      already: 0,
      name: place.name,
      reward,
      seq_no: seq,
      is_first: Number(seq === 1),
      ...cap,
    }
  })
}

defineVisits((db, year) =>
  db.all(
    `SELECT 'light' AS kind, l.created_at AS at, p.city, p.latitude, p.longitude, l.seq = 1 AS isFirst
    FROM footprint_light l JOIN place p ON p.id = l.spot_id WHERE l.member_id = :memberId AND l.created_at >= :from AND l.created_at < :until`,
    year,
  ),
)

/** The newest first. */
export const litBy = (db: Database, memberId: number, limit = -1) =>
  db.all<Pick<Place, 'id' | 'name' | 'city' | 'latitude' | 'longitude'> & { seq: number; users: number; at: number }>(
    `SELECT p.id, p.name, p.city, p.latitude, p.longitude, l.seq, t.lights AS users, l.created_at AS at
    FROM footprint_light l JOIN place p ON p.id = l.spot_id JOIN footprint_total t ON t.spot_id = l.spot_id
    WHERE l.member_id = :memberId ORDER BY l.created_at DESC, l.id DESC LIMIT :limit`,
    { memberId, limit },
  )

defineTrail((db, memberId, limit) =>
  litBy(db, memberId, limit).map(({ id, name, city, at }) => ({
    type: 'light',
    at,
    title: name,
    city,
    route: `/pages/citywalk/spot?id=${id}`,
  })),
)

/** Who of the sample members walks where. */
const WALKERS: Record<string, number[]> = {
  杭州: [2, 5, 3, 7],
  广州: [7, 2],
  上海: [4, 8],
  苏州: [1, 6, 4],
  南京: [6],
  深圳: [4],
  北京: [5],
  成都: [3],
}
/** First lit in December of last year, by the day. */
const LAST_DECEMBER: Record<string, string> = { 'hz-lakeside': '07', 'cd-kuanzhai': '21', 'gz-yongqing': '13', 'gz-tower': '14' }
/** What the first member has seen besides. */
const SEEN = [2, 3]
/** Before eggs came for it, they had lit nine places in ten: a quarter a day, and some of it another one later. */
function sampleLights(now: number) {
  const places = SAMPLE_PLACES.filter(({ id, kind }) => WORTH_SEEING.some((worth) => worth === kind) && id % 10 !== 4)
  return places.flatMap(({ id, city, zone_key }) => {
    const { id: quarter } = SAMPLE_ZONES.find((zone) => zone.zone_key === zone_key)!
    const walkers = WALKERS[city]!
    const before = LAST_DECEMBER[zone_key]
    const ago = (days: number) => now - days * DAY - (id % 7) * HOUR
    const lit = (member_id: number, seq: number, created_at: number) => ({ member_id, spot_id: id, seq, reward: 0, created_at })
    const [first, second] = [0, 1].map((turn) => walkers[(quarter + turn) % walkers.length]!)
    const firstAt = before ? lastYear(now, `12-${before}`) + (9 + (id % 7)) * HOUR : ago(10 + quarter)
    const lights = [lit(first!, 1, firstAt), ...(second !== first && id % 2 ? [lit(second!, 2, ago(4 + (quarter % 5)))] : [])]
    return SEEN.includes(id) ? [...lights, lit(1, lights.length + 1, ago(3))] : lights
  })
}

const TABLES = `
  CREATE TABLE footprint_light (
    id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, spot_id INTEGER NOT NULL, seq INTEGER NOT NULL, reward INTEGER NOT NULL,
    created_at INTEGER NOT NULL, UNIQUE (member_id, spot_id), UNIQUE (spot_id, seq));
  CREATE TABLE footprint_total (spot_id INTEGER PRIMARY KEY, lights INTEGER NOT NULL);
  CREATE TRIGGER footprint_lit AFTER INSERT ON footprint_light BEGIN
    INSERT INTO footprint_total VALUES (NEW.spot_id, 1) ON CONFLICT (spot_id) DO UPDATE SET lights = lights + 1;
  END`

export default defineFamily({
  tables: TABLES,
  // Who comes later keeps their place: the total stays.
  personal: { footprint_light: 'delete' },
  firstData: (now) => ({ footprint_light: sampleLights(now) }),
})
