/** The figures of a brand and its stores, for those who run them. */
import type { staffReportApi } from '@/api/modules/staff-reports'
import { SEATED } from '../../dining/dining'
import { staffRecord } from '../staff-cards'
import { dayIn, daysIn, deskFields, onDuty } from '../staff-duty'
import { dayReport, rangeReport, todayAtCounter } from '../../merchants/staff-figures'
import { queueFigures } from '../../in-store/store-queue'
import { answers, defineFamily } from '../../family'

export default defineFamily({
  spoken: { '/staff/brand/reports': 'by_store.store_name' },
  routes: {
    'GET /staff/brand/reports/daily': answers<typeof staffReportApi.getDailyReport>((call) => {
      const duty = onDuty(call, 'staff.reports.daily')
      return { ...dayReport(call.db, duty, dayIn(call.input, 'date', call.now)), ...deskFields(duty), takes_off_refunds: true }
    }),
    'GET /staff/brand/reports/reconcile': answers<typeof staffReportApi.getReconciliation>((call) => {
      const duty = onDuty(call, 'staff.reconcile.view')
      const { from, to } = daysIn(call)
      return { ...rangeReport(call.db, duty, from, to), ...deskFields(duty), takes_off_refunds: true }
    }),
    'GET /staff/brand/dashboard': answers<typeof staffReportApi.getDashboard>((call) => {
      const duty = onDuty(call, 'staff.dashboard.brand', 'staff.dashboard.store')
      const { db, memberId, now } = call
      const { storeId, brand, job } = duty
      return {
        staff: staffRecord(db, memberId, job),
        scope: storeId ? 'store' : 'brand',
        stats: {
          ...todayAtCounter(db, duty, now),
          // Nobody queues where nobody sits down.
          ...(storeId && SEATED.includes(brand.category) && { queue: queueFigures(db, storeId, now) }),
        },
      }
    }),
  },
})
