/**
 * What members say of places with one tap: been there, kept, liked, shared. One row for each member, place and kind; counts
 * are counted rows. A quarter is marked by its number, a restaurant by its own.
 */
import type { CitywalkInteractions } from '@/api/modules/citywalk'
import { defineFamily, type Database } from '../family'
import { defineKeptPlaces } from '../year/annual-report'
import { SAMPLE_RESTAURANTS } from '../samples/restaurants'
import { SAMPLE_ROUTE_BOOKS } from '../samples/route-books'
import { SAMPLE_PLACES } from '../samples/walk-places'
import { HOUR } from '../time'
import { QUARTERS } from '../places/places'
import { defineTrail } from '../places/trail'

export const MARKS = ['visit', 'favorite', 'like', 'share'] as const
export type MarkKind = (typeof MARKS)[number]
export type MarkTarget = 'zone' | 'spot' | 'food' | 'guide'

export interface Deed {
  memberId: number
  target: MarkTarget
  targetId: number
  /** Besides marks, being there and saying so. */
  kind: MarkKind | 'checkin'
}
const listeners: ((db: Database, deed: Deed, now: number) => void)[] = []
/** For who wants to know of a new mark or check-in, within its transaction. */
export const onWalkDeed = (listen: (typeof listeners)[number]) => void listeners.push(listen)
export const tellWalkDeed = (db: Database, deed: Deed, now: number) => listeners.forEach((listen) => listen(db, deed, now))
const goneListeners: ((db: Database, mark: Deed) => void)[] = []
/** The same for a mark that is taken back. */
export const onMarkGone = (listen: (typeof goneListeners)[number]) => void goneListeners.push(listen)

/** How a place stands with all members, and with one of them. */
export function marksOf(db: Database, target: MarkTarget, targetId: number, memberId = 0): CitywalkInteractions {
  const rows = db.all<{ kind: MarkKind; count: number; mine: number }>(
    `SELECT kind, COUNT(*) AS count, MAX(member_id = :memberId) AS mine FROM walk_mark
    WHERE target = :target AND target_id = :targetId GROUP BY kind`,
    { target, targetId, memberId },
  )
  const of = (kind: MarkKind) => rows.find((row) => row.kind === kind)
  return {
    target_type: target,
    target_id: targetId,
    visit_count: of('visit')?.count ?? 0,
    favorite_count: of('favorite')?.count ?? 0,
    like_count: of('like')?.count ?? 0,
    share_count: of('share')?.count ?? 0,
    my_visit: !!of('visit')?.mine,
    my_favorite: !!of('favorite')?.mine,
    my_like: !!of('like')?.mine,
    my_share: !!of('share')?.mine,
  }
}

/** Sets a mark, or takes it back; what was shared stays shared. Tells whether it is set now. */
export function toggleMark(db: Database, { memberId, target, targetId, kind }: Deed & { kind: MarkKind }, now: number): boolean {
  const mark = { memberId, target, targetId, kind }
  return db.transaction(() => {
    if (
      db.run(
        'INSERT OR IGNORE INTO walk_mark (member_id, target, target_id, kind, created_at) VALUES (:memberId, :target, :targetId, :kind, :now)',
        { ...mark, now },
      ).changes
    ) {
      tellWalkDeed(db, mark, now)
      return true
    }
    if (kind === 'share') return true
    db.run('DELETE FROM walk_mark WHERE member_id = :memberId AND target = :target AND target_id = :targetId AND kind = :kind', mark)
    goneListeners.forEach((listen) => listen(db, mark))
    return false
  })
}

defineKeptPlaces((db, year) =>
  db.value<number>(
    `SELECT COUNT(*) FROM walk_mark
    WHERE member_id = :memberId AND kind = 'favorite' AND target <> 'guide' AND created_at >= :from AND created_at < :until`,
    year,
  )!,
)

/** Where a marked quarter or place stands; the other kinds tell of theirs themselves. */
const marked = (db: Database, target: MarkTarget, id: number) => {
  const quarter = target === 'zone' && QUARTERS.find((one) => one.id === id)
  if (quarter) return { title: quarter.name, city: quarter.city, route: `/pages/citywalk/detail?key=${quarter.zone_key}` }
  const place = db.one<{ name: string; city: string }>('SELECT name, city FROM place WHERE id = :id', { id })
  return { title: place?.name ?? '', city: place?.city, route: `/pages/citywalk/spot?id=${id}` }
}
defineTrail((db, memberId, limit) =>
  db
    .all<{ target: MarkTarget; target_id: number; kind: 'favorite' | 'like' | 'share'; created_at: number }>(
      `SELECT target, target_id, kind, created_at FROM walk_mark
      WHERE member_id = :memberId AND kind <> 'visit' AND target IN ('zone', 'spot') ORDER BY created_at DESC LIMIT :limit`,
      { memberId, limit },
    )
    .map(({ target, target_id, kind, created_at }) => ({ type: kind, at: created_at, ...marked(db, target, target_id) })),
)

/** What the sample members have marked so far: a few of them each place worth seeing, some more each quarter. */
function sampleMarks(now: number) {
  const seen = SAMPLE_PLACES.filter(({ kind }) => kind === 'sight' || kind === 'street')
  const targets = [
    ...Array.from({ length: 21 }, (_, index) => ({ target: 'zone', target_id: index + 1, most: 7, kinds: ['like', 'favorite'] })),
    ...seen.map(({ id }) => ({ target: 'spot', target_id: id, most: 4, kinds: ['visit', 'like'] })),
    ...SAMPLE_RESTAURANTS.map(({ id }) => ({ target: 'food', target_id: id, most: 5, kinds: ['visit', 'like'] })),
    ...SAMPLE_ROUTE_BOOKS.map(({ id }) => ({ target: 'guide', target_id: id, most: 6, kinds: ['favorite'] })),
  ]
  return targets.flatMap(({ target, target_id, most, kinds }) =>
    [2, 3, 4, 5, 6, 7, 8].flatMap((member_id) =>
      (['visit', 'like', 'favorite'] as const)
        .filter((kind, place) => kinds.includes(kind) && (member_id * 5 + target_id * 3 + place * 4) % 11 < most)
        .map((kind) => ({ member_id, target, target_id, kind, created_at: now - (1 + ((member_id * 7 + target_id) % 40)) * 13 * HOUR })),
    ),
  )
}

export default defineFamily({
  tables: `
    CREATE TABLE walk_mark (
      id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, target TEXT NOT NULL, target_id INTEGER NOT NULL, kind TEXT NOT NULL,
      created_at INTEGER NOT NULL, UNIQUE (member_id, target, target_id, kind));
    CREATE INDEX walk_mark_target ON walk_mark (target, target_id)`,
  personal: { walk_mark: 'delete' },
  firstData: (now) => ({ walk_mark: sampleMarks(now) }),
})
