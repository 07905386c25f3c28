/** Trips: planned, laid out, changed on the way, and reached stop by stop. */
import type { tripApi } from '@/api/modules/trip'
import { answers, defineFamily } from '../../family'
import { ownTrip, tripDetail, tripRecord, TRIPS, type Trip } from '../trips'

export default defineFamily({
  routes: {
    'GET /trip/plans': answers<typeof tripApi.getPlans>(({ db, memberId, input, now }) => {
      const status = input.integer('status', -1, -1, 3)
      const { size, offset } = input.page()
      const mine = `FROM ${TRIPS} WHERE member_id = :memberId AND laid_out_at > 0 AND (:status < 0 OR status = :status)`
      return {
        items: db
          .all<Trip>(`SELECT * ${mine} ORDER BY start_date DESC, id DESC LIMIT :size OFFSET :offset`, { memberId, status, size, offset })
          .map((trip) => tripRecord(trip, now)),
        total: db.value<number>(`SELECT COUNT(*) ${mine}`, { memberId, status })!,
      }
    }),
    'GET /trip/plans/:id': answers<typeof tripApi.getPlan>(({ db, memberId, input, now }) =>
      tripDetail(db, ownTrip(db, memberId, input.id()), now),
    ),
  },
})
