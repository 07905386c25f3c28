/** What members do, whatever it is, and how much of it there was beside the time before. */
import type { Database } from '../family'

/** In SQL: rows of `member_id`, `kind` and the moment `at`. */
export const DEEDS = `(
  SELECT member_id, 'signins' AS kind, created_at AS at FROM signin
  UNION ALL SELECT member_id, 'tasks', joined_at FROM participation
  UNION ALL SELECT payer_id, 'orders', paid_at FROM purchase WHERE paid_at IS NOT NULL
  UNION ALL SELECT member_id, 'posts', created_at FROM post WHERE source = 'user' AND brand_id = 0
  UNION ALL SELECT member_id, 'comments', created_at FROM comment
  UNION ALL SELECT member_id, 'trials', created_at FROM trial_application
  UNION ALL SELECT member_id, 'games', finished_at FROM game_round WHERE finished_at IS NOT NULL)`

/** How many members did one of these things, or anything at all, from one moment up to another. */
export const doersOf = (db: Database, since: number, until: number, kinds: string[] = []): number =>
  db.value<number>(
    `SELECT COUNT(DISTINCT member_id) FROM ${DEEDS}
    WHERE at >= :since AND at < :until AND (:all OR kind IN (SELECT value FROM json_each(:kinds)))`,
    { since, until, kinds, all: !kinds.length },
  )!

/** In percent, with a decimal where that says more; nothing can be said where there was nothing before. */
export function changeOf(value: number, before: number): number | undefined {
  const change = (100 * (value - before)) / before
  return before ? (Math.abs(change) < 100 ? Math.round(10 * change) / 10 : Math.round(change)) : undefined
}
