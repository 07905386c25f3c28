/** What helps on the way through a trip. */
import type { tripWayApi } from '@/api/modules/trip-way'
import { answers, defineFamily } from '../../family'
import { offlinePackage } from '../offline-package'
import { supplyOf } from '../supply'
import { rainPlan } from '../rain-plan'
import { keepStops, stopsOf, tripIn } from '../trips'

/**
 * Gives a trip's offline package, the supplies along it, and a plan for rain. The rain route does
 * two jobs: without "apply" it only returns the report, with it the swaps are carried out.
 */
export default defineFamily({
  spoken: { '/trip/plans/:id/offline': 'guide note', '/trip/plans/:id/rain': 'rules' },
  routes: {
    'GET /trip/plans/:id/offline': answers<typeof tripWayApi.getOffline>((call) => offlinePackage(call.db, tripIn(call), call.now)),
    'GET /trip/plans/:id/supply': answers<typeof tripWayApi.getSupply>((call) => {
      const trip = tripIn(call)
      return supplyOf(call.db, trip, stopsOf(call.db, trip.id))
    }),
    'POST /trip/plans/:id/rain': answers<typeof tripWayApi.getRain | typeof tripWayApi.applyRain>((call) => {
      if (!call.input.has('apply')) return rainPlan(call.db, tripIn(call), call.now).report
      return call.db.transaction(() => {
        const trip = tripIn(call)
        // Worked out anew inside the transaction, so it fits the trip as it is now, not as an
        // earlier report saw it.
        const { report, days, dry } = rainPlan(call.db, trip, call.now)
        // The first reason found becomes the message. "force" overrules only the last,
        // reject_reason.
        const refused =
          report.message || (!report.swaps.length && '没有可以换的户外站') || (!call.input.flag('force') && report.reject_reason)
        if (!refused) {
          // Stops and the dry field change in one transaction, so neither is stored without the
          // other.
          keepStops(call.db, trip, days)
          call.db.update('trip_plan', trip.id, { dry })
        }
        return { applied: !refused, message: refused || '' }
      })
    }),
  },
})
