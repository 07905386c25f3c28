/** The figures of a day, or of several days, for one store or for all. */
import { computed, ref, shallowRef } from 'vue'
import { staffReportApi, type StaffReport } from '@/api/modules/staff-reports'
import { useRecord } from '@/composables/useRecord'
import { numberOf } from '@/utils/fields'
import { dayText, serverNow } from '@/utils/server-time'
import { orBarred } from './or-barred'
import { storesIn } from './useDesk'

const WEEK = 6 * 24 * 3600_000
export type ReportMode = 'daily' | 'reconcile'

/** Never lower than this: a day without sales is a day too. In percent. */
const LOWEST = 6
export function barsOf(trend: NonNullable<StaffReport['trend']>) {
  const most = Math.max(1, ...trend.map(({ sales_amount }) => numberOf(sales_amount)))
  return trend.map(({ date, label, sales_amount }) => ({
    date,
    label,
    figure: numberOf(sales_amount).toFixed(0),
    height: Math.max(LOWEST, Math.round((numberOf(sales_amount) / most) * 100)),
  }))
}

export function useStaffReport() {
  const place = ref({ brand_id: 0, store_id: 0 })
  const stores = shallowRef<{ id: number; name: string }[]>([])
  const mode = ref<ReportMode>('daily')
  const date = ref(dayText())
  const from = ref(dayText(serverNow() - WEEK))
  const to = ref(dayText())
  /** The newest choice has no figures: those of another day must not stand under it. */
  const isFailed = ref(false)
  let askCount = 0

  const { record, state, open } = useRecord(
    async (wished: ReportMode) => {
      const current = ++askCount
      isFailed.value = false
      try {
        const asking =
          wished === 'daily'
            ? staffReportApi.getDailyReport({ ...place.value, date: date.value })
            : staffReportApi.getReconciliation({ ...place.value, date_from: from.value, date_to: to.value })
        const report = await orBarred<StaffReport>(asking)
        if (current === askCount && Array.isArray(report?.stores)) stores.value = storesIn(report.stores)
        return report
      } catch (error) {
        if (current === askCount) isFailed.value = true
        throw error
      }
    },
    { failure: '加载经营数据失败:' },
  )

  /** Another kind of report begins anew; after another day or store the figures change in one go. */
  const load = () => open(mode.value)
  const choose = (change: () => void) => {
    change()
    return load()
  }

  return {
    place,
    stores,
    mode,
    date,
    from,
    to,
    load,
    setMode: (wished: ReportMode) => choose(() => (mode.value = wished)),
    setDate: (day: string) => choose(() => ((mode.value === 'daily' ? date : from).value = day)),
    setEnd: (day: string) => choose(() => (to.value = day)),
    setStore: (id: number) => choose(() => (place.value = { ...place.value, store_id: id })),
    isLoading: computed(() => state.value === 'loading'),
    isBarred: computed(() => state.value === 'missing'),
    report: computed(() => (isFailed.value ? undefined : record.value)),
  }
}
