/** What members do in a quarter: say that they are there, write what they found, and suggest a picture of it. */
import { REFUSED } from '@/api/codes'
import { PLACE_REFUSED } from '@/api/codes/place'
import { notify } from '../messages/notifications'
import { bookUnseenReward, takeBackUnseen } from '../eggs/unseen-work'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { defineVisits } from '../year/annual-report'
import { SAMPLE_ZONES } from '../samples/places'
import { defineReview } from '../shared/reviews'
import { dayText, HOUR, lastYear } from '../time'
import { tellWalkDeed } from './marks'
import { farFrom, quarterBy, type Quarter } from '../places/places'
import { defineTrail } from '../places/trail'
import { distance } from '../places/distance'
import { earnedAnew, hadReward } from '../eggs/ledger'

interface Point {
  latitude: number
  longitude: number
}

export const isWithin = (quarter: Quarter, point: Point): boolean => distance(quarter, point) <= quarter.radius

/** Once a day in each quarter. Where exactly is not kept. */
export function checkInAt(db: Database, memberId: number, quarter: Quarter, point: Point, now: number): void {
  const metres = distance(quarter, point) - quarter.radius
  if (metres > 0) refuse(PLACE_REFUSED.tooFar, farFrom(quarter.name, metres))
  db.transaction(() => {
    const row = { memberId, key: quarter.zone_key, day: dayText(now), now }
    if (
      !db.run('INSERT OR IGNORE INTO zone_checkin (member_id, zone_key, day, created_at) VALUES (:memberId, :key, :day, :now)', row).changes
    )
      refuse(PLACE_REFUSED.checkedIn, '今天已经在这里打过卡了')
    tellWalkDeed(db, { memberId, target: 'zone', targetId: quarter.id, kind: 'checkin' }, now)
  })
}

export const checkinsOf = (db: Database, memberId: number, zone_key: string, now: number) => {
  const days = db.all<{ day: string }>('SELECT day FROM zone_checkin WHERE member_id = :memberId AND zone_key = :zone_key', {
    memberId,
    zone_key,
  })
  return { checked_today: days.some(({ day }) => day === dayText(now)), total: days.length }
}

defineVisits((db, year) =>
  db
    .all<{ at: number; zone_key: string }>(
      'SELECT created_at AS at, zone_key FROM zone_checkin WHERE member_id = :memberId AND created_at >= :from AND created_at < :until',
      year,
    )
    .map(({ at, zone_key }) => {
      const { city, latitude, longitude, radius: within } = quarterBy(zone_key)
      return { kind: 'checkin', at, city, latitude, longitude, within }
    }),
)

defineTrail((db, memberId, limit) =>
  db
    .all<{ at: number; zone_key: string }>(
      'SELECT created_at AS at, zone_key FROM zone_checkin WHERE member_id = :memberId ORDER BY created_at DESC LIMIT :limit',
      { memberId, limit },
    )
    .map(({ at, zone_key }) => {
      const { name, city } = quarterBy(zone_key)
      return { type: 'visit', at, title: name, city, route: `/pages/citywalk/detail?key=${zone_key}` }
    }),
)

/** For each thing that makes a post worth more. */
const POST_STEP = 100
const postSource = (db: Database, memberId: number, { zone_key }: Quarter) => earnedAnew(db, `walk-post:${memberId}:${zone_key}`)
/** What each of them brings this member now; nothing where the quarter has paid, or any quarter today. */
export const postStep = (db: Database, memberId: number | undefined, quarter: Quarter, now: number): number =>
  memberId &&
  (hadReward(db, memberId, postSource(db, memberId, quarter)) ||
    db.has('SELECT 1 FROM zone_post WHERE member_id = :memberId AND day = :day', { memberId, day: dayText(now) }))
    ? 0
    : POST_STEP
const titleOf = ({ name }: Quarter) => `在${name}发动态`

/**
 * Once for each quarter, and for one post a day, to who stands in it. Closed accounts count, too. Returns the eggs.
 */
export function payPost(db: Database, memberId: number, quarter: Quarter, postId: number, steps: number, now: number): number {
  const amount = steps * postStep(db, memberId, quarter, now)
  if (!amount) return 0
  const source = postSource(db, memberId, quarter)
  db.insert('zone_post', { post_id: postId, member_id: memberId, source, day: dayText(now) })
  return bookUnseenReward(db, { memberId, amount, kind: 'activity', title: titleOf(quarter), source }, now)
}

/** What was written for eggs and is gone again pays nothing, and leaves its place to the next post. */
function takeBackGone(db: Database, memberId: number, now: number): void {
  const isGone = 'member_id = :memberId AND post_id NOT IN (SELECT id FROM post WHERE member_id = :memberId)'
  for (const { source } of db.all<{ source: string }>(`SELECT source FROM zone_post WHERE ${isGone}`, { memberId }))
    takeBackUnseen(db, source, '删除动态收回', now)
  db.run(`DELETE FROM zone_post WHERE ${isGone}`, { memberId })
}

/** A picture that a member suggests for a quarter. */
export type Suggestion = RowOf<typeof TABLES, 'zone_cover'>
export const COVER = { waiting: 0, shown: 1, refused: 2 } as const
/** Nobody sits at the desk here. */
const CHECK_TIME = 60_000

export function suggestCover(db: Database, memberId: number, { zone_key }: Quarter, image: string, now: number): number {
  const row = { member_id: memberId, zone_key, status: COVER.waiting }
  if (db.has('SELECT 1 FROM zone_cover WHERE member_id = :member_id AND zone_key = :zone_key AND status = :status', row))
    refuse(REFUSED.applicationState, '你拍的封面还在审核，请稍等')
  return db.insert('zone_cover', { ...row, image, created_at: now })
}

/** Of a quarter that has no picture of ours: the first that was accepted. */
export const suggestedCover = (db: Database, zone_key: string): string =>
  db.value<string>('SELECT image FROM zone_cover WHERE zone_key = :zone_key AND status = :shown ORDER BY id LIMIT 1', {
    zone_key,
    shown: COVER.shown,
  }) ?? ''

function decide(db: Database, id: number, isGood: boolean, reason: string, now: number): void {
  const cover = db.one<Suggestion>('SELECT * FROM zone_cover WHERE id = :id', { id }) ?? refuse(REFUSED.notThere, '没有这张图片')
  if (cover.status !== COVER.waiting) refuse(REFUSED.applicationState, '这张图片已经审核过了')
  const { name } = quarterBy(cover.zone_key)
  db.transaction(() => {
    db.update('zone_cover', id, { status: isGood ? COVER.shown : COVER.refused })
    const notice = isGood
      ? { title: '你拍的封面通过了', content: `谢谢你给${name}拍的照片。` }
      : { title: '你拍的封面没有通过', content: reason || '换一张清楚些的再试试。' }
    notify(
      db,
      cover.member_id,
      { category: 'system', ...notice, route: `/pages/citywalk/detail?key=${cover.zone_key}`, bizType: 'zone_cover', bizId: id },
      now,
    )
  })
}
defineReview('walk-cover', decide)

const sampleCheckin = (member_id: number, zone_key: string, created_at: number) => ({
  member_id,
  zone_key,
  created_at,
  day: dayText(created_at),
})
/** So many days ago. */
const FIRST_MEMBER_WAS_AT = {
  'hz-wulin': 3,
  'hz-lakeside': 3,
  'hz-hefang': 9,
  'sz-pingjiang': 25,
  'sh-bund': 40,
  'gz-yongqing': 71,
  'gz-shamian': 71,
}

/** In December of last year, one after the other. */
const LAST_DECEMBER: [day: string, member: number, ...zones: string[]][] = [
  ['05', 1, 'hz-qianjiang', 'hz-longjing'],
  ['13', 1, 'sh-wukang', 'sh-yuyuan'],
  ['14', 1, 'sz-shantang'],
  ['19', 1, 'nj-laomendong'],
  ['06', 2, 'hz-lakeside', 'hz-hefang'],
  ['13', 2, 'gz-shamian', 'gz-beijinglu'],
  ['07', 3, 'hz-canal', 'hz-wulin'],
  ['20', 3, 'sh-bund', 'sh-yuyuan'],
]
const lastDecember = (now: number) =>
  LAST_DECEMBER.flatMap(([day, member, ...zones]) =>
    zones.map((zone, index) => sampleCheckin(member, zone, lastYear(now, `12-${day}`) + (10 + 2 * index) * HOUR)),
  )

const TABLES = `
  CREATE TABLE zone_checkin (
    id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, zone_key TEXT NOT NULL, day TEXT NOT NULL, created_at INTEGER NOT NULL,
    UNIQUE (member_id, zone_key, day));
  CREATE INDEX zone_checkin_zone ON zone_checkin (zone_key, created_at);
  CREATE TABLE zone_post (post_id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, source TEXT NOT NULL, day TEXT NOT NULL);
  CREATE TABLE zone_cover (
    id INTEGER PRIMARY KEY AUTOINCREMENT, member_id INTEGER NOT NULL, zone_key TEXT NOT NULL, image TEXT NOT NULL, status INTEGER NOT NULL,
    created_at INTEGER NOT NULL)`

export default defineFamily({
  notices: { zone_cover: { tab: 'footprint' } },
  tables: TABLES,
  personal: { zone_checkin: 'delete', zone_post: 'delete', zone_cover: 'delete' },
  onAction: (db, memberId, name, now) => void (name === 'removed' && takeBackGone(db, memberId, now)),
  passTime: (db, now) => {
    for (const { id } of db.all<Suggestion>('SELECT * FROM zone_cover WHERE status = 0 AND created_at <= :before', {
      before: now - CHECK_TIME,
    }))
      decide(db, id, true, '', now)
  },
  firstData: (now) => ({
    zone_checkin: SAMPLE_ZONES.flatMap(({ id, zone_key }) =>
      [2, 3, 4, 5, 6, 7, 8]
        .filter((member_id) => (member_id + id) % 3 === 0)
        .map((member_id) => sampleCheckin(member_id, zone_key, now - (3 + member_id * 5 + id * 7) * HOUR)),
    ).concat(
      Object.entries(FIRST_MEMBER_WAS_AT).map(([zone_key, days]) => sampleCheckin(1, zone_key, now - days * 24 * HOUR)),
      lastDecember(now),
    ),
  }),
})
