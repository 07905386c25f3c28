/** The figures of a brand and its stores, for those who run them. */
import type { staffReportApi } from '@/api/modules/staff-reports'
import { SEATED } from '../domain/dining'
import { staffRecord } from '../domain/staff-cards'
import { deskFields, onDuty } from '../domain/staff-duty'
import { dayReport, rangeReport, todayAtCounter } from '../domain/staff-figures'
import { queueFigures } from '../domain/store-queue'
import { answers, defineFamily, refuse, type Input } from '../family'
import { DAY, dayText, isDay, momentOf } from '../time'

/** Each day is counted by itself. */
const MOST_DAYS = 92

/**
 * A day that is not given becomes today; a given text must pass isDay or the request ends with
 * 400, so callers hold a real day from here on.
 */
function dayIn(input: Input, name: string, now: number): string {
  const day = input.text(name, dayText(now))
  return isDay(day) ? day : refuse(400, '没有这一天')
}

export default defineFamily({
  spoken: { '/staff/brand/reports': 'by_store.store_name' },
  routes: {
    'GET /staff/brand/reports/daily': answers<typeof staffReportApi.getDailyReport>((call) => {
      const duty = onDuty(call, 'staff.reports.daily')
      return { ...dayReport(call.db, duty, dayIn(call.input, 'date', call.now)), ...deskFields(duty) }
    }),
    'GET /staff/brand/reports/reconcile': answers<typeof staffReportApi.getReconciliation>((call) => {
      const duty = onDuty(call, 'staff.reconcile.view')
      const [from, to] = [dayIn(call.input, 'date_from', call.now), dayIn(call.input, 'date_to', call.now)]
      // Days are texts of the form YYYY-MM-DD, so comparing them as strings puts them in calendar
      // order. The same day at both ends passes and gives a range of one day.
      if (from > to) refuse(400, '开始日期在结束日期后面，请重新选')
      // Both ends count as days, hence the >=: from 1 January to 2 April of a common year the
      // moments lie 91 days apart, which makes 92 days and passes, while 3 April is refused.
      if (momentOf(to) - momentOf(from) >= MOST_DAYS * DAY) refuse(400, `一次最多看 ${MOST_DAYS} 天`)
      return { ...rangeReport(call.db, duty, from, to), ...deskFields(duty) }
    }),
    'GET /staff/brand/dashboard': answers<typeof staffReportApi.getDashboard>((call) => {
      const duty = onDuty(call, 'staff.dashboard.brand', 'staff.dashboard.store')
      const { db, memberId, now } = call
      // A duty with a storeId narrows the answer to that store, otherwise it covers the brand.
      // Without a storeId, or with a category outside SEATED, the spread below gets a falsy value,
      // which adds no key, so queue is absent and not zero.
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
