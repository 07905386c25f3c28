/** Brands that members keep for later. To follow a brand is another thing, with a count of its own. */
import { defineFamily, type Database } from '../family'
import { defineKeptPlaces } from '../year/annual-report'
import { HOUR } from '../time'
import { recordAction } from '../members/actions'
import { defineTrail, type TrailEvent } from '../places/trail'

export const isFavoriteBrand = (db: Database, memberId: number | undefined, brandId: number) =>
  memberId !== undefined &&
  db.has('SELECT 1 FROM favorite_brand WHERE member_id = :memberId AND brand_id = :brandId', { memberId, brandId })

/**
 * COUNT gives a row even where nobody keeps the brand, so the result is then 0 and not missing.
 * The index on brand_id serves this lookup, since the primary key begins with the member.
 */
export const brandFavorites = (db: Database, brandId: number) =>
  db.value<number>('SELECT COUNT(*) FROM favorite_brand WHERE brand_id = :brandId', { brandId })!

/**
 * Asking for the state that already holds changes nothing: the ignored insert keeps the first
 * created_at and reports 0 changes, so no second action is recorded. To drop a brand and keep it
 * again makes a new row, though, with a new time and another action.
 */
export function setFavoriteBrand(db: Database, memberId: number, brandId: number, isFavorite: boolean, now: number): void {
  if (!isFavorite) db.run('DELETE FROM favorite_brand WHERE member_id = :memberId AND brand_id = :brandId', { memberId, brandId })
  // Tasks that ask for a brand to be kept take this as well as a follow.
  else if (db.run('INSERT OR IGNORE INTO favorite_brand VALUES (:memberId, :brandId, :now)', { memberId, brandId, now }).changes)
    recordAction(db, memberId, 'follow', `brand:${brandId}`, now)
}

// `from` is counted and `until` is not, so a favourite on the boundary of two adjoining spans
// falls into one of them alone.
defineKeptPlaces((db, year) =>
  db.value<number>(
    'SELECT COUNT(*) FROM favorite_brand WHERE member_id = :memberId AND created_at >= :from AND created_at < :until',
    year,
  )!,
)
// The join leaves out a favourite whose brand has no row, and the aliases have to match the fields
// of TrailEvent.
defineTrail((db, memberId, limit) =>
  db.all<TrailEvent>(
    `SELECT 'favorite' AS type, f.created_at AS at, b.name AS title, '/pages/venue/brand/index?id=' || b.id AS route
    FROM favorite_brand f JOIN brand b ON b.id = f.brand_id WHERE f.member_id = :memberId ORDER BY f.created_at DESC LIMIT :limit`,
    { memberId, limit },
  ),
)

export default defineFamily({
  tables: `
    CREATE TABLE favorite_brand (member_id INTEGER NOT NULL, brand_id INTEGER NOT NULL, created_at INTEGER NOT NULL, PRIMARY KEY (member_id, brand_id));
    CREATE INDEX favorite_brand_brand ON favorite_brand (brand_id);
  `,
  personal: { favorite_brand: 'delete' },
  firstData: (now) => ({
    favorite_brand: [
      [1, 1],
      [1, 3],
      [1, 4],
      [2, 1],
      [2, 13],
      [3, 1],
      [4, 7],
      [5, 1],
      [6, 3],
      [11, 7],
    ].map(([member_id, brand_id], i) => ({ member_id, brand_id, created_at: now - (20 + i * 50) * HOUR })),
  }),
})
