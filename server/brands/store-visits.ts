/** Who has been to a store: checked in there, eaten, paid for a table, used something at its counter, or been led to a table. */
import { RESERVATION } from '@/api/codes/reservation'
import type { Database } from '../family'
import { STORE_SCORES } from './shop-reviews'
import { DAY, timeText } from '../time'
import { storeById } from './brands'
import { isLeftAlone, TENDED } from './left-alone'
import { MEAL, RECEIPT } from '@/api/codes/dining'
import { SESSION } from '@/api/codes/venue'

/** One review in so long may rest on a table that was only reserved: else each reservation would be worth a reward. */
const BETWEEN_UNSEEN = 7 * DAY
const mayTrust = (db: Database, memberId: number, now: number) =>
  !db.has(`SELECT 1 FROM ${STORE_SCORES} WHERE member_id = :memberId AND is_unseen AND created_at > :since`, {
    memberId,
    since: now - BETWEEN_UNSEEN,
  })

/** In SQL: not just when it was asked for, since many write about an earlier visit before that day comes. */
const RESERVED_AT = "MAX(reservation.created_at, unixepoch(day, '-8 hours') * 1000)"

/**
 * Nobody notes there who comes: whoever had not cancelled when the hour came is taken to have been there, for one review on
 * whichever page.
 */
const CAME_UNSEEN = `status = ${RESERVATION.confirmed} AND day || ' ' || hour <= :moment
  AND store_id IN (SELECT s.id FROM store s JOIN brand b ON b.id = s.brand_id WHERE ${isLeftAlone('b')})
  AND NOT EXISTS (SELECT 1 FROM ${STORE_SCORES} r
    WHERE r.member_id = :memberId AND r.store_id = reservation.store_id AND r.is_unseen AND r.created_at >= ${RESERVED_AT})`

/** A table by the hour is the brand's, and may stand in any of its stores, until the member has written about one. */
const WAS_ELSEWHERE = `EXISTS (SELECT 1 FROM ${STORE_SCORES} r JOIN store o ON o.id = r.store_id
  WHERE r.member_id = :memberId AND r.created_at >= v.closed_at AND o.brand_id = v.brand_id AND o.id <> s.id)`

/**
 * When the member was last in each store. Checking in proves nothing where nobody knew exactly where the store is. `isTrusted`: a
 * table that was only reserved counts too, and is a visit that is `is_unseen`. `is_met`: the store
 * has noted some visit, and not the guest's phone alone.
 */
export const lastVisits = (db: Database, memberId: number, now: number, isTrusted = mayTrust(db, memberId, now)) =>
  db.all<{ store_id: number; at: number; is_unseen: number; is_met: number }>(
    `SELECT store_id, MAX(at) AS at, is_unseen, SUM(is_met) > 0 AS is_met FROM (
      SELECT c.store_id, c.created_at AS at, 0 AS is_unseen, 0 AS is_met FROM check_in c JOIN store s ON s.id = c.store_id AND (c.latitude IS NOT NULL OR NOT s.is_guess) WHERE c.member_id = :memberId
      UNION ALL SELECT store_id, created_at, 0, 1 FROM meal WHERE member_id = :memberId AND paid_at IS NOT NULL AND status <> ${MEAL.cancelled}
      UNION ALL SELECT s.id, v.closed_at, 0, 1 FROM venue_session v JOIN store s USING (brand_id)
        WHERE v.member_id = :memberId AND v.status = ${SESSION.completed} AND v.amount > 0 AND NOT ${WAS_ELSEWHERE}
      UNION ALL SELECT store_id, created_at, 0, by_staff FROM verification WHERE member_id = :memberId AND is_here = 1
      UNION ALL SELECT store_id, seated_at, 0, 1 FROM queue_ticket WHERE member_id = :memberId AND seated_at > 0
      UNION ALL SELECT store_id, ${RESERVED_AT}, status = ${RESERVATION.confirmed}, status <> ${RESERVATION.confirmed} FROM reservation WHERE member_id = :memberId AND (status IN (${RESERVATION.arrived}, ${RESERVATION.done}) OR :isTrusted AND ${CAME_UNSEEN})
    ) GROUP BY store_id`,
    { memberId, moment: timeText(now), isTrusted },
  )

/** For gifts: there must be a trace of it, or one phone could reserve all tables of a city and be a new guest everywhere. */
export const hasVisited = (db: Database, brandId: number, memberId: number, now: number): boolean =>
  lastVisits(db, memberId, now, false).some(({ store_id }) => storeById(db, store_id).brand_id === brandId)

/**
 * Whether the shop has seen this guest: it has noted a visit, taken money or accepted a slip. A phone can say from home that it
 * stands there: what comes of that is shown, but counts in no average.
 */
export const hasMet = (db: Database, brandId: number, memberId: number, now: number): boolean =>
  lastVisits(db, memberId, now, false).some(({ store_id, is_met }) => !!is_met && storeById(db, store_id).brand_id === brandId) ||
  db.has(
    `SELECT 1 FROM staff_act WHERE member_id = :memberId AND brand_id = :brandId AND amount > 0 AND NOT is_returned
    UNION ALL SELECT 1 FROM receipt WHERE member_id = :memberId AND brand_id = :brandId AND status IN (${RECEIPT.accepted}, ${RECEIPT.granted})
      AND brand_id IN ${TENDED}`,
    { brandId, memberId },
  )
