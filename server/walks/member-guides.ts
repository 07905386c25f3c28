/** City walks that members write: which places they name, where those are, and checking in there by a guide. */
import { REFUSED } from '@/api/codes'
import type { GuidePlace } from '@/api/modules/guide'
import { storeAddress } from '../brands/brands'
import { bookUnseen } from '../eggs/unseen-work'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { defineVisits } from '../year/annual-report'
import { SAMPLE_PLACES } from '../samples/walk-places'
import { DAY, startOfDay } from '../time'
import { STANDING_M } from './lights'
import { farFrom, placesWithin, quartersOf } from '../places/places'
import { houseById, restaurantsOf } from './restaurants'
import { defineTrail } from '../places/trail'
import { distance } from '../places/distance'
import { notBlocked } from '../friends/blocks'
import { hadReward } from '../eggs/ledger'

export type Guide = RowOf<typeof TABLES, 'member_guide'>
export type Stop = RowOf<typeof TABLES, 'member_guide_place'>
export const MOST_PLACES = 12
export const CHECKIN_REWARD = 8
/** As many as the longest guide has: more a day are made up. */
export const PAID_A_DAY = MOST_PLACES

/** What we know of a place by its name: whoever sends a position may have made it up. `target` names it in whatever guide. */
type Known = Pick<Stop, 'target' | 'name' | 'address' | 'spot_id' | 'zone_key' | 'kind' | 'latitude' | 'longitude'>
/**
 * Tries places, then restaurants, then quarters, and the first with exactly this name wins. The
 * prefix of `target` keeps their numbers apart, and `spot_id` is 0 for whatever is not a place.
 */
export function knownPlace(db: Database, name: string, city: string): Known | undefined {
  const place = placesWithin(db, name, city).find((one) => one.name === name)
  if (place) {
    const { id, address, zone_key, kind, latitude, longitude } = place
    return { target: `spot:${id}`, name, address, spot_id: id, zone_key, kind, latitude, longitude }
  }
  const restaurant = restaurantsOf(db, city, name).find((one) => one.name === name)
  if (restaurant) {
    const { id, address, zone_key, latitude, longitude } = restaurant
    return { target: `food:${id}`, name, address, spot_id: 0, zone_key, kind: 'food', latitude, longitude }
  }
  const quarter = quartersOf(city).find((one) => one.name === name)
  if (!quarter) return undefined
  const { zone_key, district, latitude, longitude } = quarter
  return { target: `zone:${zone_key}`, name, address: district, spot_id: 0, zone_key, kind: 'zone', latitude, longitude }
}

/**
 * A latitude of 0 stands for no known position. Such a place gets a score of 0 and no `lat` or
 * `lng` at all.
 */
export const placeRecord = (place: Known): GuidePlace => ({
  name: place.name,
  matched_name: place.name,
  address: place.address,
  spot_id: place.spot_id,
  zone_key: place.zone_key,
  poi_kind: place.kind,
  match_score: place.latitude ? 100 : 0,
  note: '',
  ...(place.latitude && { lat: place.latitude, lng: place.longitude }),
})

/** Those that a text names, in its order; a name within a longer one is no place of its own. */
export function placesIn(db: Database, text: string, city: string): GuidePlace[] {
  // Stretches of the text that already belong to a name, with the end not included.
  const taken: [from: number, until: number][] = []
  const found = placesWithin(db, text, city).flatMap(({ name }) => {
    const from = text.indexOf(name)
    // Whoever comes first keeps the stretch, so a longer name has to be found before one inside
    // it. If a name holds 0 to 3, one from 1 to 2 is dropped, while one starting at 3 only touches
    // it and stays. Two places of the same name start at the same spot, so the second is dropped
    // too.
    if (taken.some(([start, end]) => from < end && from + name.length > start)) return []
    taken.push([from, from + name.length])
    return [{ from, place: knownPlace(db, name, city)! }]
  })
  return found.sort((one, other) => one.from - other.from).map(({ place }) => placeRecord(place))
}

/** Restaurants move. Of a guessed place nobody knows whether a reader comes there now, but who has been there stays known. */
function whereNow(db: Database, stop: Stop): Stop {
  // The prefix has five letters, so "food:27" leaves 27. Other stops, and restaurants no longer
  // found, keep what was stored.
  const house = stop.target.startsWith('food:') && houseById(db, Number(stop.target.slice(5)))
  if (!house) return stop
  const { latitude, longitude, is_guess } = house
  // A guessed position becomes 0, which `checkIn` takes for none. Only the copy changes; the
  // stored row keeps its address and position.
  return { ...stop, address: storeAddress(house), ...(is_guess ? { latitude: 0, longitude: 0 } : { latitude, longitude }) }
}

/**
 * Stops have no column for their order: the walk goes by id, so they must be inserted in the order
 * of the walk.
 */
export const stopsOf = (db: Database, guideId: number): Stop[] =>
  db.all<Stop>('SELECT * FROM member_guide_place WHERE guide_id = :guideId ORDER BY id', { guideId }).map((stop) => whereNow(db, stop))

/** For a guide: others see only what its writer shows, and nothing of whom they blocked. The reader is `:me`. */
export const READABLE = `(member_id = :me OR (status = 1 AND is_public = 1 AND ${notBlocked('member_id')}))`
/**
 * A guide that is hidden and one that does not exist get the same answer, so a reader cannot tell
 * them apart.
 */
export const guideFor = (db: Database, id: number, me = 0): Guide =>
  db.one<Guide>(`SELECT * FROM member_guide WHERE id = :id AND ${READABLE}`, { id, me }) ?? refuse(REFUSED.notThere, '攻略不存在或未公开')

/**
 * Looks at the target alone, not at the guide. A stop without a target counts as not visited.
 */
export const hasCheckedIn = (db: Database, memberId: number, target: string): boolean =>
  !!target && db.has('SELECT 1 FROM guide_checkin WHERE member_id = :memberId AND target = :target', { memberId, target })

/** What the next check-in by this guide brings. Nobody is paid for following their own. */
export function rewardFor(db: Database, memberId: number, guide: Guide, now: number): number {
  const today = { memberId, since: startOfDay(now) }
  // Check-ins that brought nothing are left out, so following one's own guide does not use up the
  // day's paid ones.
  const paid = db.value<number>(
    'SELECT COUNT(*) FROM guide_checkin WHERE member_id = :memberId AND reward > 0 AND created_at >= :since',
    today,
  )!
  // After 11 paid check-ins today the next still brings 8, after 12 it brings 0.
  return guide.member_id !== memberId && paid < PAID_A_DAY ? CHECKIN_REWARD : 0
}

/** Once for each place, whichever guide leads there. */
export function checkIn(
  db: Database,
  memberId: number,
  guide: Guide,
  stop: Stop,
  here: { latitude: number; longitude: number },
  now: number,
) {
  const { target, name, latitude, longitude } = stop
  // Asked before the position, so whoever has been there hears that even if the place has none
  // now. Each refusal here returns before anything is written.
  if (hasCheckedIn(db, memberId, target)) return { ok: false, message: '这个地点已经打过卡了' }
  if (!latitude) return { ok: false, message: '这个地点没有位置，打不了卡' }
  const metres = distance(here, { latitude, longitude })
  if (metres > STANDING_M) return { ok: false, message: farFrom(name, metres) }
  // Names member and target but not the guide, so the same place in another guide has the same
  // source and is not paid again.
  const source = `guide-checkin:${memberId}:${target}`
  const reward = hadReward(db, memberId, source) ? 0 : rewardFor(db, memberId, guide, now)
  // Check-in and reward stand or fall together. If the same check-in arrives twice at once, UNIQUE
  // (member_id, target) makes the second insert fail before anything is booked for it.
  const came = db.transaction(() => {
    const { id: guide_id, city } = guide
    // The position stored is that of the stop, not the one the phone sent. A check-in without a
    // reward is stored as well, with 0.
    db.insert('guide_checkin', { member_id: memberId, target, guide_id, latitude, longitude, city, reward, created_at: now })
    // A phone can claim to be anywhere.
    return reward && bookUnseen(db, { memberId, amount: reward, kind: 'activity', title: `跟着攻略到了「${name}」`, source }, now)
  })
  return { ok: true, message: came ? `获得 ${came} 枚金蛋` : '已记下这一站' }
}

// `from` is included and `until` is not, so a check-in on the border of two periods counts in one
// of them only.
defineVisits((db, year) =>
  db.all(
    `SELECT 'checkin' AS kind, created_at AS at, city, latitude, longitude FROM guide_checkin
    WHERE member_id = :memberId AND created_at >= :from AND created_at < :until`,
    year,
  ),
)
// One entry for each guide, at the time of the latest check-in by it. The join leaves out guides
// that were deleted, and those of others show only while they are public.
defineTrail((db, memberId, limit) =>
  db
    .all<{ id: number; title: string; city: string; at: number }>(
      `SELECT g.id, g.title, g.city, MAX(c.created_at) AS at FROM guide_checkin c JOIN member_guide g ON g.id = c.guide_id
      WHERE c.member_id = :memberId AND (g.member_id = :memberId OR (g.status = 1 AND g.is_public = 1)) GROUP BY g.id ORDER BY at DESC LIMIT :limit`,
      { memberId, limit },
    )
    .map(({ id, title, city, at }) => ({ type: 'visit', at, title, city, route: `/pages/citywalk/guide?id=${id}` })),
)

/** Who wrote what, by the numbers of the places. */
const SAMPLES: [member_id: number, city: string, title: string, summary: string, content: string, places: number[]][] = [
  [
    2,
    '杭州',
    '下班以后的运河｜轻松不赶路',
    '五站，走完刚好天黑',
    '从大兜路开始，慢慢往北走。桥头的风最大，也最舒服。',
    [3, 2, 102, 101, 1],
  ],
  [2, '杭州', '吴山脚下吃吃逛逛｜本地好味', '留着肚子出门', '御街这头人少，走到河坊街再吃糖画。最后上山吹风。', [143, 147, 5, 141]],
  [7, '广州', '带爸妈走西关｜亲子友好', '平路多，歇脚的地方也多', '老人家喜欢看戏台，小孩喜欢坐小艇，各有各的开心。', [264, 12, 263, 261]],
  [
    4,
    '上海',
    '梧桐树下的周末｜拍照出片',
    '八点前出门，路是空的',
    '武康大楼要早点去，晚了都是人。安福路的咖啡九点才开门。',
    [7, 381, 385, 382],
  ],
]
/**
 * Ids follow the order of the walk, as `stopsOf` sorts by them: the first guide has 100 to 104,
 * the second starts at 200. This leaves room for a hundred stops each. `guide_id` counts like the
 * ids in `firstData`, so both must go through SAMPLES in the same order.
 */
const sampleStops = () =>
  SAMPLES.flatMap(([, , , , , places], index) =>
    places.map((placeId, order) => {
      // Each number in SAMPLES must exist in SAMPLE_PLACES, or building the first data throws.
      const { id, name, address, zone_key, kind, latitude, longitude } = SAMPLE_PLACES.find((place) => place.id === placeId)!
      return {
        id: 100 * (index + 1) + order,
        guide_id: index + 1,
        target: `spot:${id}`,
        spot_id: id,
        note: '',
        name,
        address,
        zone_key,
        kind,
        latitude,
        longitude,
      }
    }),
  )

/**
 * Stops carry no member, so the trigger removes them with their guide. Check-ins have no such
 * trigger: they outlive the guide and still keep the member from checking in there twice.
 */
const TABLES = `
  CREATE TABLE member_guide (
    id INTEGER PRIMARY KEY AUTOINCREMENT, member_id INTEGER NOT NULL, title TEXT NOT NULL, summary TEXT NOT NULL, content_text TEXT NOT NULL,
    city TEXT NOT NULL, zone_key TEXT NOT NULL, source_type TEXT NOT NULL, source_url TEXT NOT NULL, source_platform TEXT NOT NULL,
    source_note TEXT NOT NULL, is_public INTEGER NOT NULL, status INTEGER NOT NULL, created_at INTEGER NOT NULL);
  CREATE INDEX member_guide_by_member ON member_guide (member_id);
  CREATE TABLE member_guide_place (
    id INTEGER PRIMARY KEY AUTOINCREMENT, guide_id INTEGER NOT NULL, target TEXT NOT NULL, name TEXT NOT NULL, address TEXT NOT NULL,
    spot_id INTEGER NOT NULL, zone_key TEXT NOT NULL, kind TEXT NOT NULL, latitude REAL NOT NULL, longitude REAL NOT NULL, note TEXT NOT NULL);
  CREATE INDEX member_guide_places ON member_guide_place (guide_id);
  CREATE TRIGGER member_guide_gone AFTER DELETE ON member_guide BEGIN DELETE FROM member_guide_place WHERE guide_id = OLD.id; END;
  CREATE TABLE guide_checkin (
    id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, target TEXT NOT NULL, guide_id INTEGER NOT NULL, latitude REAL NOT NULL,
    longitude REAL NOT NULL, city TEXT NOT NULL, reward INTEGER NOT NULL DEFAULT 0, created_at INTEGER NOT NULL, UNIQUE (member_id, target))`

export default defineFamily({
  tables: TABLES,
  personal: { member_guide: 'delete', guide_checkin: 'delete' },
  // A guide gets the quarter of its first place. The four are dated 5, 11, 17 and 23 days before
  // `now`.
  firstData: (now) => ({
    member_guide: SAMPLES.map(([member_id, city, title, summary, content_text, [first]], index) => ({
      id: index + 1,
      member_id,
      city,
      title,
      summary,
      content_text,
      is_public: 1,
      status: 1,
      source_type: 'manual',
      source_url: '',
      source_platform: '',
      source_note: '',
      zone_key: SAMPLE_PLACES.find(({ id }) => id === first)!.zone_key,
      created_at: now - (5 + 6 * index) * DAY,
    })),
    member_guide_place: sampleStops(),
  }),
})
