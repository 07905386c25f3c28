/**
 * What members did, in one list: tasks, statistics and rankings look here for proof instead of into each other's tables.
 * Names: signin, task (one that was done), post, comment, share, follow, game, survey, exchange, checkin, review, like, photo (a post with a picture, beside post), member (of a brand), removed (a post, at the time it was written), unsaid (a comment, likewise), untold (a mark on the walks, likewise), receipt (one that was read).
 */
import { allFamilies, defineFamily, type Database } from '../family'
import { startOfDay } from '../time'

export function recordAction(db: Database, memberId: number, name: string, subject: string, now: number): void {
  db.insert('action', { member_id: memberId, name, subject, created_at: now })
  for (const { onAction } of allFamilies()) onAction?.(db, memberId, name, now)
}

/** When it was undone: the latest of its kind. Returns when that had been. Tasks that counted it: see `undoAction` in tasks/tasks. */
export function forgetAction(db: Database, memberId: number, name: string, subject: string): number | undefined {
  const latest = db.one<{ id: number; created_at: number }>(
    'SELECT id, created_at FROM action WHERE member_id = :memberId AND name = :name AND subject = :subject ORDER BY id DESC LIMIT 1',
    { memberId, name, subject },
  )
  if (latest) db.run('DELETE FROM action WHERE id = :id', { id: latest.id })
  return latest?.created_at
}

/** How many rows of this table the member has added today, for what may be done so often a day; `which` is SQL for those that count. */
export const addedToday = (db: Database, table: string, memberId: number, now: number, which = '1'): number =>
  db.value<number>(`SELECT COUNT(*) FROM ${table} WHERE member_id = :memberId AND created_at >= :today AND ${which}`, {
    memberId,
    today: startOfDay(now),
  })!
/** The same for what reaches a shop's phone, in whichever of its stores. */
export const askedToday = (db: Database, table: string, memberId: number, { brand_id }: { brand_id: number }, now: number): number =>
  addedToday(db, table, memberId, now, `store_id IN (SELECT id FROM store WHERE brand_id = ${brand_id})`)

/** `action` is "name" for any subject, or "name:subject". */
export function countActions(db: Database, memberId: number, action: string, since: number, until = Number.MAX_SAFE_INTEGER): number {
  const [name, ...rest] = action.split(':')
  const subject = rest.join(':')
  return db.value<number>(
    `SELECT COUNT(*) FROM action
    WHERE member_id = :memberId AND name = :name AND (:subject = '' OR subject = :subject) AND created_at >= :since AND created_at < :until`,
    { memberId, name, subject, since, until },
  )!
}

export default defineFamily({
  tables: `
    CREATE TABLE action (id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, name TEXT NOT NULL, subject TEXT NOT NULL, created_at INTEGER NOT NULL);
    CREATE INDEX action_member ON action (member_id, name, created_at);
  `,
  personal: {
    // How many took part is counted here.
    action: 'keep',
  },
})
