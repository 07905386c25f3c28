/**
 * Which of the sample members somebody has ever been, and when last. It outlives the sessions: whoever was used once keeps a life
 * of their own, and the shops of the others are looked after by the clock.
 */
import { defineFamily, type Database } from '../family'
import { SAMPLE_MEMBERS } from '../samples/members'
import { DAY, HOUR } from '../time'

const PATIENCE = 2 * DAY

/** In SQL: members as whom nobody has ever logged in. */
export const NEVER_CAME = '(SELECT member_id FROM sample_member WHERE NOT has_come)'
/** In SQL, for the number of a member: somebody is, or once was, this member. */
export const hasCome = (id = 'member_id') => `${id} NOT IN ${NEVER_CAME}`
/** Those as whom nobody has been here for two days. */
export const AWAY = '(SELECT member_id FROM sample_member WHERE is_away)'

/** Once an hour is enough. */
export function noteVisit(db: Database, memberId: number, now: number): void {
  const visit = { memberId, now, since: now - HOUR }
  if (db.has('SELECT 1 FROM sample_member WHERE member_id = :memberId AND (seen_at <= :since OR is_away OR NOT has_come)', visit))
    db.run('UPDATE sample_member SET has_come = 1, is_away = 0, seen_at = :now WHERE member_id = :memberId', visit)
}

/** Data may be older than this table: then open sessions, uploads and sign-ins after the first start tell who came. */
export function recallVisits(db: Database): void {
  const visits = db.all<{ member_id: number; at: number }>(
    `SELECT member_id, MAX(at) AS at FROM (
      SELECT member_id, ends_at - IIF(kind = 'access', 7, 60) * ${DAY} AS at FROM session_token
      UNION ALL SELECT member_id, sent_at FROM upload
      UNION ALL SELECT member_id, created_at FROM signin WHERE created_at > (SELECT MIN(made_at) FROM made_tables)
        AND id NOT IN (SELECT row_id FROM given_row WHERE table_name = 'signin'))
    WHERE member_id IN ${NEVER_CAME} GROUP BY member_id`,
  )
  for (const { member_id, at } of visits)
    db.run('UPDATE sample_member SET has_come = 1, seen_at = :at WHERE member_id = :member_id', { member_id, at })
}

const TABLES = `
  CREATE TABLE sample_member (
    member_id INTEGER PRIMARY KEY, has_come INTEGER NOT NULL DEFAULT 0, is_away INTEGER NOT NULL DEFAULT 0, seen_at INTEGER NOT NULL);`

export default defineFamily({
  tables: TABLES,
  personal: {
    // It says nothing but that somebody was here.
    sample_member: 'keep',
  },
  // What waits in their shops at the first start stays for two days: somebody may want to see it.
  firstData: (now) => ({ sample_member: SAMPLE_MEMBERS.map(({ id }) => ({ member_id: id, seen_at: now })) }),
  passTime: (db, now) =>
    void db.run('UPDATE sample_member SET is_away = 1 WHERE NOT is_away AND seen_at <= :since', { since: now - PATIENCE }),
})
