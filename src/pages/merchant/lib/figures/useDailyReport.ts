/** The report of a day or a week, and the message that brings it. */
import { computed, ref, shallowRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { merchantApi, type DailyReport } from '@/api/modules/merchant'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { merchantOnly } from '@/subjects/merchants/merchant-only'
import { withoutNulls } from '@/utils/fields'
import { clockAt, dayText, serverNow } from '@/utils/server-time'
import { sampleReport } from './samples'

const DAY = 24 * 3600_000
export const RANGES = ['today', 'yesterday', 'week'] as const
type Range = (typeof RANGES)[number] | 'custom'

/** The day that a range begins with: a week begins on Monday. */
export function dayOf(range: string, now = serverNow()): string {
  if (range === 'yesterday') return dayText(now - DAY)
  return range === 'week' ? dayText(now - ((clockAt(now).weekday + 6) % 7) * DAY) : dayText(now)
}

interface Wish {
  range: Range
  date: string
}
type Report = Omit<DailyReport, 'settings'>
const PARTS = ['metrics', 'todos', 'product_ranking', 'sales_trend_data'] as const satisfies (keyof Report)[]
/** Where nobody tells when the report comes as a message. */
const USUAL_PUSH = { auto_push: true, push_time: '09:00' }
/** What no answer has brought yet is still of the sample, and named in `missing`. */
type KnownReport = DailyReport & { missing: string[] }
function sample(): KnownReport {
  const report = sampleReport()
  return { ...report, settings: USUAL_PUSH, missing: [...PARTS, ...Object.keys(report.metrics)] }
}

export function useDailyReport() {
  const askedDay = shallowRef<Wish>({ range: 'today', date: dayOf('today') })
  /** Until the first answer a sample stands here; who has read their own figures is not shown it again. */
  const isSample = ref(true)

  const { record, state, open } = useRecord(
    async (wish: Wish): Promise<KnownReport> => {
      const answer = bodyOf<DailyReport>(await merchantOnly(merchantApi.getDailyReport({ ...wish })))
      isSample.value = false
      const knownReport = record.value ?? sample()
      const toldNames = [...PARTS.filter((part) => answer[part]), ...Object.keys(answer.metrics ?? {})]
      return {
        metrics: { ...knownReport.metrics, ...answer.metrics },
        todos: answer.todos ?? knownReport.todos,
        product_ranking: answer.product_ranking ?? knownReport.product_ranking,
        sales_trend_data: answer.sales_trend_data ?? knownReport.sales_trend_data,
        takes_off_refunds: answer.takes_off_refunds,
        settings: { ...knownReport.settings, ...withoutNulls({ ...answer.settings }) },
        missing: knownReport.missing.filter((name) => !toldNames.includes(name)),
      }
    },
    { failure: '加载经营日报失败:' },
  )
  const load = () => open(askedDay.value)
  function choose(range: Range, date = dayOf(range)) {
    askedDay.value = { range, date }
    return load()
  }

  /** What was set here stands above what a report tells, which may have been asked for before. */
  const saved = ref<Partial<DailyReport['settings']>>({})
  const { busy: isSaving, run: change } = useAction(
    async (wish: Partial<DailyReport['settings']>) => {
      const answer = bodyOf<DailyReport['settings']>(await merchantApi.updateMerchantSettings(wish))
      saved.value = { ...saved.value, ...wish, ...answer }
    },
    { failure: '保存日报设置失败:' },
  )

  return {
    askedDay,
    settings: computed(() => ({ ...USUAL_PUSH, ...record.value?.settings, ...saved.value })),
    isSaving,
    load,
    choose,
    change,
    isLoading: computed(() => state.value === 'loading'),
    isLoaded: computed(() => !!record.value),
    isSample,
    isPartly: computed(() => !!record.value?.missing.length),
    report: computed<Report>(() => record.value ?? sampleReport()),
  }
}
