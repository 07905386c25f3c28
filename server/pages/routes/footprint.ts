/** Places that members light up by standing there: once each, and the earlier the better. */
import type { footprintApi, LightedSpot, NearbySpot } from '@/api/modules/footprint'
import { distance } from '../../brands/brands'
import { book } from '../../eggs/ledger'
import { hadReward } from '../../members/former-logins'
import { answers, defineFamily, refuse, type Call, type Database, type RowOf } from '../../family'
import { defineVisits } from '../../places/annual-report'
import { SAMPLE_SPOTS } from '../../samples/cities'
import { startOfDay } from '../../time'

type Spot = RowOf<typeof TABLES, 'footprint_spot'>
type Light = RowOf<typeof TABLES, 'footprint_light'>

/** How far from a place one still stands at it; phones are not more exact between houses. */
const STANDING_M = 200
const DAILY_REWARDS = 10
/** The first to light a place earn more. */
const rewardOf = (seq: number) => (seq === 1 ? 10 : seq <= 10 ? 5 : 2)

const placeOf = (lat: unknown, lng: unknown) => ({ latitude: Number(lat), longitude: Number(lng) })

const around = (db: Database, place: { latitude: number; longitude: number }, radius: number) =>
  db
    .all<Spot>('SELECT * FROM footprint_spot')
    .map((spot) => ({ ...spot, distance_m: distance(place, spot) }))
    .filter(({ distance_m }) => distance_m <= radius)
    .sort((one, other) => one.distance_m - other.distance_m)

const lightOf = (db: Database, memberId: number, spotId: number) =>
  db.one<Light>('SELECT * FROM footprint_light WHERE member_id = :memberId AND spot_id = :spotId', { memberId, spotId })

function nearby({ db, memberId, input }: Call): { items: NearbySpot[] } {
  const spots = around(db, placeOf(input.number('lat'), input.number('lng')), input.integer('radius', STANDING_M, 1, 5000))
  return {
    items: spots.slice(0, input.integer('limit', 12, 1, 20)).map(({ id, name, latitude, longitude, distance_m }) => ({
      spot_id: id,
      name,
      lat: latitude,
      lng: longitude,
      distance_m,
      lighted: lightOf(db, memberId, id) ? 1 : 0,
    })),
  }
}

function light({ db, memberId, input, now }: Call): LightedSpot {
  input.oneOf('spot_type', ['spot'])
  const wanted = input.integer('spot_id', 0, 0)
  // Every sample must lie near the place: one stray reading lights nothing.
  const samples = [
    { lat: input.number('lat'), lng: input.number('lng') },
    ...input.list<{ lat?: unknown; lng?: unknown } | null>('samples', []),
  ]
  const standing = samples.map((sample) => around(db, placeOf(sample?.lat, sample?.lng), STANDING_M))
  const here = standing[0]!.filter(({ id }) => standing.every((spots) => spots.some((spot) => spot.id === id)))
  const spot =
    here.find(({ id }) => (wanted ? id === wanted : !lightOf(db, memberId, id))) ??
    here.find(({ id }) => !wanted || id === wanted) ??
    refuse(70001, '离得有点远，走近一些再点亮')

  return db.transaction(() => {
    const lit = lightOf(db, memberId, spot.id)
    if (lit) return { ok: true, already: 1, name: spot.name, reward: 0, seq_no: lit.seq, is_first: lit.seq === 1 ? 1 : 0 }
    const count = db.value<number>('SELECT COUNT(*) FROM footprint_light WHERE spot_id = :id', { id: spot.id })!
    const today = db.value<number>(
      'SELECT COUNT(*) FROM footprint_light WHERE member_id = :memberId AND reward > 0 AND created_at >= :since',
      { memberId, since: startOfDay(now) },
    )!
    const seq = count + 1
    const isCapped = today >= DAILY_REWARDS
    const source = `footprint:${memberId}:${spot.id}`
    const reward = isCapped || hadReward(db, memberId, source) ? 0 : rewardOf(seq)
    db.insert('footprint_light', { member_id: memberId, spot_id: spot.id, seq, reward, created_at: now })
    if (reward) book(db, { memberId, amount: reward, kind: 'activity', title: `点亮「${spot.name}」`, source }, now)
    return {
      ok: true,
      already: 0,
      name: spot.name,
      reward,
      seq_no: seq,
      is_first: seq === 1 ? 1 : 0,
      capped: isCapped ? 1 : 0,
      daily_limit: DAILY_REWARDS,
    }
  })
}

defineVisits((db, year) =>
  db.all(
    `SELECT 'light' AS kind, l.created_at AS at, s.city, s.latitude, s.longitude, l.seq = 1 AS isFirst
    FROM footprint_light l JOIN footprint_spot s ON s.id = l.spot_id WHERE l.member_id = :memberId AND l.created_at >= :from AND l.created_at < :until`,
    year,
  ),
)

const TABLES = `
  CREATE TABLE footprint_spot (id INTEGER PRIMARY KEY, city TEXT NOT NULL, name TEXT NOT NULL, latitude REAL NOT NULL, longitude REAL NOT NULL);
  CREATE TABLE footprint_light (
    id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, spot_id INTEGER NOT NULL, seq INTEGER NOT NULL, reward INTEGER NOT NULL,
    created_at INTEGER NOT NULL, UNIQUE (member_id, spot_id), UNIQUE (spot_id, seq))`

export default defineFamily({
  tables: TABLES,
  personal: {
    // Who came first, second and third stays so.
    footprint_light: 'keep',
  },
  firstData: () => ({ footprint_spot: SAMPLE_SPOTS.map((spot) => ({ ...spot })) }),
  routes: {
    'GET /footprint/nearby': answers<typeof footprintApi.getNearby>(nearby),
    'POST /footprint/light': answers<typeof footprintApi.lightSpot>(light),
  },
})
