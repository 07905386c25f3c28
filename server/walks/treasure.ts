/** Hidden things on the walks: who stands there, or reads the code on the spot, has found one. */
import { REFUSED } from '@/api/codes'
import type { TreasureProof } from '@/api/modules/treasure'
import { book, hadReward } from '../eggs/ledger'
import { defineFamily, refuse, type Database } from '../family'
import { defineVisits } from '../year/annual-report'
import { SAMPLE_TREASURES, type SampleTreasure } from '../samples/treasure'
import { SAMPLE_PLACES } from '../samples/walk-places'
import { DAY, HOUR, startOfDay } from '../time'
import { STANDING_M } from './lights'
import { isFarAway } from '../places/places'
import { defineTrail } from '../places/trail'
import { distance } from '../places/distance'

/**
 * Map and point data come from the samples, not from a table; the tables hold just who found what
 * and when.
 */
export const TREASURES: readonly SampleTreasure[] = SAMPLE_TREASURES
export type HiddenPoint = SampleTreasure['points'][number]
export const POINT_REWARD = 5
/**
 * Paid on top of the reward for the last point, so the find that completes a map brings 5 + 50 =
 * 55.
 */
export const MAP_REWARD = 50
/** Whoever wants all of a map comes twice. */
export const POINTS_A_DAY = 5

/**
 * The yearly visits and the trail look up stored finds through this as well, so a map that members
 * have finds on has to stay in the list: without it their whole read ends in a refusal.
 */
export const treasureBy = (id: number): SampleTreasure =>
  TREASURES.find((map) => map.id === id) ?? refuse(REFUSED.notThere, '没有找到这张宝图')
/**
 * The `!` relies on every point naming a place that exists in SAMPLE_PLACES. The distance check
 * and the yearly visits read coordinates from the result without testing it.
 */
export const placeOf = ({ place }: HiddenPoint) => SAMPLE_PLACES.find(({ id }) => id === place)!

/** By the number of the point, how it was found. */
export const foundBy = (db: Database, memberId: number | undefined, mapId: number): Map<number, string> =>
  new Map(
    db
      .all<{ point_id: number; way: string }>('SELECT point_id, way FROM treasure_find WHERE member_id = :memberId AND map_id = :mapId', {
        memberId: memberId ?? 0,
        mapId,
      })
      .map(({ point_id, way }) => [point_id, way]),
  )

/**
 * Counts over all maps together, since the daily limit is one for the member and not one for each
 * map. Without a member the query asks for id 0.
 */
export const foundToday = (db: Database, memberId: number | undefined, now: number): number =>
  db.value<number>('SELECT COUNT(*) FROM treasure_find WHERE member_id = :memberId AND created_at >= :since', {
    memberId: memberId ?? 0,
    since: startOfDay(now),
  })!

/** Why a proof is none. */
function faultOf(point: HiddenPoint, proof: TreasureProof): string {
  // The presence of the key decides which kind of proof this is, not its value. An empty code is
  // still judged as a code.
  if ('qr_code' in proof) {
    if (point.way === 'geo') return '这里没有码，走到点位按定位解锁'
    // Only the proof is turned to upper case, so a code in the point data has to be written in
    // upper case to match at all.
    return proof.qr_code.toUpperCase() === point.code ? '' : '这不是这个点位的码，看看周围还有没有'
  }
  // A point whose way is neither 'geo' nor 'scan' passes both of these checks and can be opened by
  // either proof.
  if (point.way === 'scan') return '这个点位要扫现场的码'
  const metres = distance(placeOf(point), proof)
  // The limit itself still counts as standing there. Beyond it the metres are told, unless they
  // are so many that the number would not help.
  if (metres <= STANDING_M) return ''
  return isFarAway(metres) ? '离点位太远了，到了再试' : `离点位还有 ${metres} 米，走近一些再试`
}

/**
 * Answers with a verdict for everything that can happen on the spot, and refuses outright only for
 * a point that the given map does not have. Finding, counting and paying share one transaction.
 */
export function unlock(db: Database, memberId: number, map: SampleTreasure, pointId: number, proof: TreasureProof, now: number) {
  const point = map.points.find(({ id }) => id === pointId) ?? refuse(REFUSED.notThere, '没有找到这个点位')
  const verdict = (status: string, message: string) => ({ ok: status === 'unlocked', status, message })
  return db.transaction(() => {
    const found = foundBy(db, memberId, map.id)
    // Asked before the daily limit, so a point found earlier still answers 'unlocked' when the day
    // is used up. It pays nothing again.
    if (found.has(pointId)) return verdict('unlocked', '这个点位已经解锁过了')
    // Comes before the proof is looked at: after five finds in a day even a correct proof gets
    // 'limit'.
    if (foundToday(db, memberId, now) >= POINTS_A_DAY) return verdict('limit', `今天已经解锁 ${POINTS_A_DAY} 个点位，明天再来`)
    const fault = faultOf(point, proof)
    if (fault) return verdict('refused', fault)

    // Records the proof that was used, which for a point open to both ways cannot be told from the
    // point.
    const way = 'qr_code' in proof ? 'scan' : 'geo'
    // The trigger on this table raises treasure_total in the same step. UNIQUE (member_id,
    // point_id) leaves out the map, so point ids have to differ across all maps.
    db.insert('treasure_find', { member_id: memberId, map_id: map.id, point_id: pointId, way, created_at: now })
    // A phone can claim to be anywhere, and a code can be passed on.
    const pay = (amount: number, title: string, source: string) => {
      // Each source pays one time. Returning 0 instead of failing keeps the find, and lets the sum
      // below show whether anything was paid.
      if (hadReward(db, memberId, source)) return 0
      book(db, { memberId, amount, kind: 'activity', title, source, bound: true }, now)
      return amount
    }
    // `found` was read before the insert, so the new find is added by hand: with 6 found on a map
    // of 7, 6 + 1 = 7 completes it.
    const isAll = found.size + 1 === map.points.length
    const eggs =
      pay(POINT_REWARD, `找到「${point.title}」`, `treasure:${memberId}:${pointId}`) +
      (isAll ? pay(MAP_REWARD, `集齐「${map.title}」`, `treasure-map:${memberId}:${map.id}`) : 0)
    if (!eggs) return verdict('unlocked', '找到了，奖励你以前的账号已经领过')
    return verdict('unlocked', isAll ? `全部集齐，${eggs} 枚金蛋到账` : `找到了，${eggs} 枚金蛋到账`)
  })
}

// Finds count as check-ins in the annual report. The range is half open, so a find at the first
// moment of the next year belongs to that year.
defineVisits((db, year) =>
  db
    .all<{ map_id: number; point_id: number; at: number }>(
      'SELECT map_id, point_id, created_at AS at FROM treasure_find WHERE member_id = :memberId AND created_at >= :from AND created_at < :until',
      year,
    )
    .map(({ map_id, point_id, at }) => {
      // The place's own coordinates stand for the visit, whichever proof was used. No `within` is
      // set, so the report takes it for an exact spot when it estimates distances.
      const { city, latitude, longitude } = placeOf(treasureBy(map_id).points.find(({ id }) => id === point_id)!)
      return { kind: 'checkin', at, city, latitude, longitude }
    }),
)

// Newest first, so the limit cuts off the oldest finds.
defineTrail((db, memberId, limit) =>
  db
    .all<{ map_id: number; point_id: number; at: number }>(
      'SELECT map_id, point_id, created_at AS at FROM treasure_find WHERE member_id = :memberId ORDER BY created_at DESC LIMIT :limit',
      { memberId, limit },
    )
    .map(({ map_id, point_id, at }) => {
      const { city, points } = treasureBy(map_id)
      const title = points.find(({ id }) => id === point_id)!.title
      return { type: 'visit', at, title, city, route: `/pages/citywalk/treasure?id=${map_id}` }
    }),
)

/** How many things each sample member has found on each map. */
const FOUND: [mapId: number, found: [member_id: number, count: number][]][] = [
  [1, [[2, 7], [3, 4], [5, 3], [1, 2], [9, 1]]], // prettier-ignore
  [2, [[7, 6], [8, 5], [4, 2]]], // prettier-ignore
  [3, [[4, 5], [6, 3]]], // prettier-ignore
]
/**
 * Member 2 has 7 finds on map 1: the first five start at six days back and lie an hour apart, the
 * other two are at seven days back plus 5 and 6 hours. No sample find is recent enough to use up
 * today's limit.
 */
const sampleFinds = (now: number) =>
  FOUND.flatMap(([map_id, members]) =>
    members.flatMap(([member_id, count]) =>
      treasureBy(map_id)
        .points.slice(0, count)
        .map(({ id, way }, index) => ({
          member_id,
          map_id,
          point_id: id,
          way: way === 'geo' ? 'geo' : 'scan',
          created_at: now - (4 + member_id) * DAY - Math.floor(index / POINTS_A_DAY) * DAY + index * HOUR,
        })),
    ),
  )

/** The total makes a board of many players quick. */
const TABLES = `
  CREATE TABLE treasure_find (
    id INTEGER PRIMARY KEY AUTOINCREMENT, member_id INTEGER NOT NULL, map_id INTEGER NOT NULL, point_id INTEGER NOT NULL, way TEXT NOT NULL,
    created_at INTEGER NOT NULL, UNIQUE (member_id, point_id));
  CREATE TABLE treasure_total (map_id INTEGER NOT NULL, member_id INTEGER NOT NULL, points INTEGER NOT NULL, PRIMARY KEY (map_id, member_id));
  CREATE INDEX treasure_total_board ON treasure_total (map_id, points, member_id);
  CREATE TRIGGER treasure_found AFTER INSERT ON treasure_find BEGIN
    INSERT INTO treasure_total VALUES (NEW.map_id, NEW.member_id, 1) ON CONFLICT (map_id, member_id) DO UPDATE SET points = points + 1;
  END`

export default defineFamily({
  tables: TABLES,
  personal: { treasure_find: 'delete', treasure_total: 'delete' },
  // Only the finds are given; treasure_total fills itself through the insert trigger.
  firstData: (now) => ({ treasure_find: sampleFinds(now) }),
})
