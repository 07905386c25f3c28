/** Who has been to a store: checked in there, eaten, used something at its counter, or come for a reservation. */
import { RESERVATION } from '@/api/codes/reservation'
import { MEAL } from '../dining/dining'
import type { Database } from '../family'
import { DAY, timeText } from '../time'
import { storeById } from './brands'
import { isLeftAlone } from './left-alone'

/** So long after any review, one about a table that was only reserved has to wait: else each reservation would be worth a reward. */
export const BETWEEN_UNSEEN = 7 * DAY

/** Nobody notes there who comes: whoever had not cancelled when the hour came is taken to have been there. */
const CAME_UNSEEN = `status = ${RESERVATION.confirmed} AND day || ' ' || hour <= :moment
  AND store_id IN (SELECT s.id FROM store s JOIN brand b ON b.id = s.brand_id WHERE ${isLeftAlone('b')})`

/**
 * When the member was last in each store. Checking in proves nothing where nobody knows exactly where the store is. `isTrusted`:
 * a table that was only reserved counts too.
 */
export const lastVisits = (db: Database, memberId: number, now: number, isTrusted = true) =>
  db.all<{ store_id: number; at: number }>(
    `SELECT store_id, MAX(at) AS at FROM (
      SELECT c.store_id, c.created_at AS at FROM check_in c JOIN store s ON s.id = c.store_id AND NOT s.is_guess WHERE c.member_id = :memberId
      UNION ALL SELECT store_id, created_at FROM meal WHERE member_id = :memberId AND paid_at IS NOT NULL AND status <> ${MEAL.cancelled}
      UNION ALL SELECT store_id, created_at FROM verification WHERE member_id = :memberId AND is_here = 1
      UNION ALL SELECT store_id, created_at FROM reservation WHERE member_id = :memberId AND (status IN (${RESERVATION.arrived}, ${RESERVATION.done}) OR :isTrusted AND ${CAME_UNSEEN})
    ) GROUP BY store_id`,
    { memberId, moment: timeText(now), isTrusted },
  )

/** For gifts: there must be a trace of it, or one phone could reserve all tables of a city and be a new guest everywhere. */
export const hasVisited = (db: Database, brandId: number, memberId: number, now: number): boolean =>
  lastVisits(db, memberId, now, false).some(({ store_id }) => storeById(db, store_id).brand_id === brandId)
