/** What helps on the way through a trip. */
import type { tripWayApi } from '@/api/modules/trip-way'
import { answers, defineFamily, type Call } from '../../family'
import { offlinePackage } from '../offline-package'
import { supplyOf } from '../supply'
import { ownTrip, stopsOf } from '../trips'

const tripIn = ({ db, memberId, input }: Call) => ownTrip(db, memberId, input.id())

export default defineFamily({
  spoken: { '/trip/plans/:id/offline': 'guide note' },
  routes: {
    'GET /trip/plans/:id/offline': answers<typeof tripWayApi.getOffline>((call) => offlinePackage(call.db, tripIn(call), call.now)),
    'GET /trip/plans/:id/supply': answers<typeof tripWayApi.getSupply>((call) => {
      const trip = tripIn(call)
      return supplyOf(call.db, trip, stopsOf(call.db, trip.id))
    }),
  },
})
