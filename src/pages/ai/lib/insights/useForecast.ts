/** A forecast of one kind over some days; for guests of a brand also how many have stopped coming. */
import { computed, ref, shallowRef } from 'vue'
import { extractList } from '@/api/helpers'
import { aiInsightsApi, type ChurnWarning, type Forecast, type ForecastBar, type ForecastKind } from '@/api/modules/ai-insights'
import { useRecord } from '@/composables/useRecord'
import { showToast } from '@/utils/dialog'
import { withoutNulls } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'

export type Period = 'week' | 'month' | 'quarter'
export const daysOf = (period: string): number => (period === 'week' ? 7 : period === 'month' ? 30 : 90)

const KINDS: readonly unknown[] = ['points', 'sales', 'user'] satisfies ForecastKind[]
const isKind = (kind: unknown): kind is ForecastKind => KINDS.includes(kind)

export function useForecast() {
  const kind = ref<ForecastKind>('points')
  const period = ref<Period>('week')
  /** Unknown without an answer: nobody can say then that all is well. */
  const warnings = shallowRef<ChurnWarning[]>()

  const loadWarnings = async () => {
    const toldWarnings = await aiInsightsApi.getChurnWarnings({ level: 'all' })
    if (!toldWarnings) return
    const answer = extractList<ChurnWarning>(toldWarnings)
    const knownWarnings = answer.filter(({ level, count, days }) => ['high', 'medium'].includes(level) && count && days)
    // A server may warn in ways of its own.
    warnings.value = knownWarnings.length || !answer.length ? knownWarnings : undefined
  }

  const { record, state, open } = useRecord(
    async () => {
      const wish = { kind: kind.value, period: period.value }
      try {
        const forecast = await aiInsightsApi.getForecast({ type: wish.kind, days: daysOf(wish.period) })
        if (!forecast && isShown()) throw new Error('An answer without a forecast')
        // The forecast stands without them.
        if (wish.kind === 'user') await loadWarnings().catch((error) => logger.warn('流失预警加载失败:', error))
        const knownForecast: Partial<Forecast> = withoutNulls(forecast ?? {})
        const usual = { type: wish.kind, days: daysOf(wish.period), bars: [] as ForecastBar[], based_on: 0, fewest: 0 }
        // A server may have kinds of its own, of which the page knows nothing.
        const type = isKind(knownForecast.type) ? knownForecast.type : wish.kind
        return {
          ...usual,
          ...knownForecast,
          type,
          kinds: Array.isArray(knownForecast.kinds) ? knownForecast.kinds.filter(isKind) : undefined,
          asked: wish,
        }
      } catch (error) {
        if (wish.kind === kind.value && wish.period === period.value) keepShown()
        throw error
      }
    },
    { failure: '预测加载失败:' },
  )

  function isShown(): boolean {
    return !!record.value
  }
  /** The figures are still those of the choice before. An empty page says by itself that nothing came. */
  function keepShown() {
    const shown = record.value?.asked
    if (!shown) return
    kind.value = shown.kind
    period.value = shown.period
    showToast(t('common.loadFailed'))
  }
  const load = () => open()
  function choose(next: { kind?: ForecastKind; period?: Period }) {
    kind.value = next.kind ?? kind.value
    period.value = next.period ?? period.value
    return load()
  }

  const isLoading = computed(() => state.value === 'loading')
  return { kind, period, record, warnings, isLoading, load, choose }
}
