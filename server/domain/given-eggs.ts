/** How many gold eggs a member may give to others in a day, as tips and as transfers together. */
import type { Database } from '../family'
import { dayText, momentOf } from '../time'

export const DAILY_LIMIT = 10_000

export const leftToGive = (db: Database, memberId: number, now: number): number =>
  DAILY_LIMIT -
  db.one<{ given: number }>(
    `SELECT COALESCE(SUM(amount), 0) AS given FROM (
      SELECT amount FROM egg_transfer WHERE member_id = :memberId AND created_at >= :since
      UNION ALL SELECT amount FROM tip WHERE member_id = :memberId AND created_at >= :since)`,
    { memberId, since: momentOf(dayText(now)) },
  )!.given
