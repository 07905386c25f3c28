/** How many gold eggs a member may give to others in a day, whatever for, with what their shops pay to one person. */
import { LEAST_LEVEL } from '@/api/codes/level'
import { allFamilies, type Database } from '../family'
import { startOfDay } from '../time'
import { levelOf, LEVELS } from './levels'
import { memberById } from '../members/members'

export const DAILY_LIMIT = 10_000
export { LEAST_LEVEL }
/** Members know their levels by name. */
export const LEAST_LEVEL_NAME = LEVELS.find(({ level }) => level === LEAST_LEVEL)!.name
/** What members below that level may tip in a day all the same, and pay one person for tasks of their shop. */
export const NEW_TIPS = 50

export const isBelowLeastLevel = (db: Database, memberId: number) => levelOf(memberById(db, memberId).growth).level < LEAST_LEVEL

export const tippedToday = (db: Database, memberId: number, now: number): number =>
  db.value<number>('SELECT COALESCE(SUM(amount), 0) FROM tip WHERE member_id = :memberId AND created_at >= :since', {
    memberId,
    since: startOfDay(now),
  })!

const togetherIn = (part: 'gives' | 'pays'): string =>
  allFamilies()
    .flatMap((family) => family[part] ?? [])
    .join(' UNION ALL ')

const givenToday = (db: Database, memberId: number, now: number): number =>
  db.value<number>(`SELECT COALESCE(SUM(amount), 0) FROM (${togetherIn('gives')})`, { memberId, since: startOfDay(now) })!

/** What each member got from this owner's shops: promised for work that was accepted, or paid for a receipt. */
const paidToday = (db: Database, memberId: number, now: number) =>
  db.all<{ member_id: number; eggs: number }>(`SELECT member_id, SUM(eggs) AS eggs FROM (${togetherIn('pays')}) GROUP BY member_id`, {
    memberId,
    since: startOfDay(now),
  })

/** Shops pay many people: of those, the one who got most counts. */
export const leftToGive = (db: Database, memberId: number, now: number): number =>
  DAILY_LIMIT - givenToday(db, memberId, now) - Math.max(0, ...paidToday(db, memberId, now).map(({ eggs }) => eggs))

/** What the owner of a shop may pay one member in a day. */
export const mostToPay = (db: Database, ownerId: number): number => (isBelowLeastLevel(db, ownerId) ? NEW_TIPS : DAILY_LIMIT)

/** Whoever it is for. */
export const leftToTip = (db: Database, memberId: number, now: number): number =>
  Math.min(leftToGive(db, memberId, now), isBelowLeastLevel(db, memberId) ? NEW_TIPS - tippedToday(db, memberId, now) : DAILY_LIMIT)

/** What the owner of a shop may still pay this member for tasks: new ones no more than they may tip. */
export const leftToPay = (db: Database, ownerId: number, memberId: number, now: number): number =>
  (isBelowLeastLevel(db, ownerId) ? NEW_TIPS - tippedToday(db, ownerId, now) : DAILY_LIMIT - givenToday(db, ownerId, now)) -
  (paidToday(db, ownerId, now).find(({ member_id }) => member_id === memberId)?.eggs ?? 0)
