/** How many gold eggs a member may give to others in a day, as tips and as transfers together. */
import type { Database } from '../family'
import { dayText, momentOf } from '../time'
import { levelOf } from './levels'
import { memberById } from './members'

export const DAILY_LIMIT = 10_000
/** New accounts cannot send: many of them would gather what is given once to each. */
export const LEAST_LEVEL = 2
/** What they may tip in a day all the same. */
export const NEW_TIPS = 50

export const isNew = (db: Database, memberId: number) => levelOf(memberById(db, memberId).growth).level < LEAST_LEVEL

export const tippedToday = (db: Database, memberId: number, now: number): number =>
  db.one<{ given: number }>('SELECT COALESCE(SUM(amount), 0) AS given FROM tip WHERE member_id = :memberId AND created_at >= :since', {
    memberId,
    since: momentOf(dayText(now)),
  })!.given

export const leftToGive = (db: Database, memberId: number, now: number): number =>
  DAILY_LIMIT -
  db.one<{ given: number }>(
    `SELECT COALESCE(SUM(amount), 0) AS given FROM (
      SELECT amount FROM egg_transfer WHERE member_id = :memberId AND created_at >= :since
      UNION ALL SELECT amount FROM tip WHERE member_id = :memberId AND created_at >= :since)`,
    { memberId, since: momentOf(dayText(now)) },
  )!.given
