/** Who has been to a store: checked in there, eaten, used something at its counter, or come at the time of a reservation. */
import { RESERVATION } from '@/api/codes/reservation'
import { MEAL } from '../dining/dining'
import type { Database } from '../family'
import { dayText } from '../time'

/** When the member was last in each store. Checking in proves nothing where nobody knows exactly where the store is. */
export const lastVisits = (db: Database, memberId: number, now: number) =>
  db.all<{ store_id: number; at: number }>(
    `SELECT store_id, MAX(at) AS at FROM (
      SELECT c.store_id, c.created_at AS at FROM check_in c JOIN store s ON s.id = c.store_id AND NOT s.is_guess WHERE c.member_id = :memberId
      UNION ALL SELECT store_id, created_at FROM meal WHERE member_id = :memberId AND paid_at IS NOT NULL AND status <> ${MEAL.cancelled}
      UNION ALL SELECT store_id, created_at FROM verification WHERE member_id = :memberId AND is_here = 1
      UNION ALL SELECT store_id, created_at FROM reservation WHERE member_id = :memberId AND status IN (${RESERVATION.confirmed}, ${RESERVATION.arrived}, ${RESERVATION.done}) AND day <= :today
    ) GROUP BY store_id`,
    { memberId, today: dayText(now) },
  )
