/** How many gold eggs a member may give to others in a day: tips, transfers, red packets, gifts of the own staff, and what a shop's tasks pay to one person. */
import { LEAST_LEVEL } from '../../src/api/codes/level'
import type { Database } from '../family'
import { startOfDay } from '../time'
import { levelOf } from './levels'
import { memberById } from '../members/members'
import { rewardsBy } from '../tasks/shop-tasks'
import { STAFF_ACT } from '../staff/staff-log'

export const DAILY_LIMIT = 10_000
export { LEAST_LEVEL }
/** What they may tip in a day all the same, and pay one person for tasks of their shop. */
export const NEW_TIPS = 50

export const isNew = (db: Database, memberId: number) => levelOf(memberById(db, memberId).growth).level < LEAST_LEVEL

export const tippedToday = (db: Database, memberId: number, now: number): number =>
  db.value<number>('SELECT COALESCE(SUM(amount), 0) FROM tip WHERE member_id = :memberId AND created_at >= :since', {
    memberId,
    since: startOfDay(now),
  })!

const givenToday = (db: Database, memberId: number, now: number): number =>
  db.value<number>(
    `SELECT COALESCE(SUM(amount), 0) FROM (
      SELECT amount FROM egg_transfer WHERE member_id = :memberId AND created_at >= :since
      UNION ALL SELECT amount FROM tip WHERE member_id = :memberId AND created_at >= :since
      UNION ALL SELECT amount FROM chat_packet WHERE giver_id = :memberId AND status <> 'expired' AND created_at >= :since
      UNION ALL SELECT a.points FROM staff_act a JOIN brand b ON b.id = a.brand_id
        WHERE b.owner_id = :memberId AND a.action_type = '${STAFF_ACT.gift}' AND a.created_at >= :since
      UNION ALL SELECT h.amount - COALESCE(r.amount, 0) FROM ledger h LEFT JOIN ledger r ON r.source = replace(h.source, ':held', ':refund')
        WHERE h.member_id = :memberId AND h.account = 'frozen' AND h.kind = 'announcement' AND h.amount > 0 AND h.created_at >= :since)`,
    { memberId, since: startOfDay(now) },
  )!

const paidToday = (db: Database, memberId: number, now: number) => rewardsBy(db, memberId, startOfDay(now))

/** Shops pay many people: of those, the one who got most counts. */
export const leftToGive = (db: Database, memberId: number, now: number): number =>
  DAILY_LIMIT - givenToday(db, memberId, now) - Math.max(0, ...paidToday(db, memberId, now).map(({ eggs }) => eggs))

/** What the owner of a shop may pay one member in a day. */
export const mostToPay = (db: Database, ownerId: number): number => (isNew(db, ownerId) ? NEW_TIPS : DAILY_LIMIT)

/** What the owner of a shop may still pay this member for tasks: new ones no more than they may tip. */
export const leftToPay = (db: Database, ownerId: number, memberId: number, now: number): number =>
  (isNew(db, ownerId) ? NEW_TIPS - tippedToday(db, ownerId, now) : DAILY_LIMIT - givenToday(db, ownerId, now)) -
  (paidToday(db, ownerId, now).find(({ member_id }) => member_id === memberId)?.eggs ?? 0)
