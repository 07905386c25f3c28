/** The report of a day or a week, and the message that brings it. */
import { computed, ref } from 'vue'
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

export function useDailyReport() {
  const askedDay = ref<Wish>({ range: 'today', date: dayOf('today') })
  const settings = ref<DailyReport['settings']>({ ...USUAL_PUSH })
  /** What no answer has brought yet is still of the sample. */
  const missing = new Set<string>([...PARTS, ...Object.keys(sampleReport().metrics)])
  const isPartly = ref(false)

  const { record, state, open } = useRecord<Report & { wish: Wish }>(
    async () => {
      const wish = askedDay.value
      const answer = bodyOf<DailyReport>(await merchantOnly(merchantApi.getDailyReport({ ...wish })))
      const toldNames = [...PARTS.filter((part) => answer[part]), ...Object.keys(answer.metrics ?? {})]
      toldNames.forEach((name) => missing.delete(name))
      isPartly.value = missing.size > 0
      settings.value = { ...settings.value, ...withoutNulls({ ...answer.settings }) }
      const knownReport: Report = record.value ?? sampleReport()
      return {
        wish,
        metrics: { ...knownReport.metrics, ...answer.metrics },
        todos: answer.todos ?? knownReport.todos,
        product_ranking: answer.product_ranking ?? knownReport.product_ranking,
        sales_trend_data: answer.sales_trend_data ?? knownReport.sales_trend_data,
        takes_off_refunds: answer.takes_off_refunds,
      }
    },
    { failure: '加载经营日报失败:' },
  )

  async function choose(range: Range, date = dayOf(range)) {
    const wish = { range, date }
    askedDay.value = wish
    await open()
    // It did not load: the figures are still those of the choice before.
    if (askedDay.value === wish && record.value) askedDay.value = record.value.wish
  }

  /** What the server has not taken is not shown as chosen. */
  const { busy: isSaving, run: change } = useAction(
    async (wish: Partial<DailyReport['settings']>) => {
      const saved = bodyOf<DailyReport['settings']>(await merchantApi.updateMerchantSettings(wish))
      settings.value = { ...settings.value, ...wish, ...saved }
    },
    { failure: '保存日报设置失败:' },
  )

  return {
    askedDay,
    settings,
    isSaving,
    load: open,
    choose,
    change,
    isLoading: computed(() => state.value === 'loading'),
    isSample: computed(() => !record.value),
    isPartly,
    report: computed(() => record.value ?? sampleReport()),
  }
}
