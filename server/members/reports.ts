/** What apps report in the background. Anybody can send it without end, so only the latest is kept. */
import type { Database } from '../family'
import { DAY } from '../time'

const KEPT = 30 * DAY
/** Of each member, and of all visitors together. */
const MOST = { member: 2000, visitors: 50_000 }
const LONGEST = { member: 4000, visitors: 1000 }

/** Whether a report is short enough to be kept. */
export const isShort = (content: string, memberId: number | undefined) => content.length <= LONGEST[memberId ? 'member' : 'visitors']

/** The oldest of so many are far to seek, so not every visitor's report looks for them. */
const VISITORS_TURN = 50
const turns = new WeakMap<Database, { report: number; page_event: number }>()

/** Belongs behind each new row of these tables. */
export function forgetOldReports(db: Database, table: 'report' | 'page_event', memberId: number | undefined, now: number): void {
  if (!turns.has(db)) turns.set(db, { report: 0, page_event: 0 })
  if (!memberId && turns.get(db)![table]++ % VISITORS_TURN) return
  db.run(`DELETE FROM ${table} WHERE created_at < :since`, { since: now - KEPT })
  db.run(
    `DELETE FROM ${table} WHERE member_id IS :memberId AND id <= (
      SELECT id FROM ${table} WHERE member_id IS :memberId ORDER BY id DESC LIMIT 1 OFFSET :most)`,
    { memberId, most: MOST[memberId ? 'member' : 'visitors'] },
  )
}
