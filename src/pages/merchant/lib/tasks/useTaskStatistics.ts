/** How the merchant's tasks did over the chosen days. */
import { computed, ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { merchantApiModule, type MerchantTaskStatistics } from '@/api/modules/merchant'
import { useRecord } from '@/composables/useRecord'
import { isBlank, withoutNulls } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { merchantOnly } from '@/subjects/merchants/merchant-only'

export const PERIODS = ['7d', '30d', '90d'] as const
type Period = (typeof PERIODS)[number]
interface Statistics extends Pick<MerchantTaskStatistics, 'type_distribution' | 'top_tasks'> {
  core_metrics: Partial<MerchantTaskStatistics['core_metrics']>
  user_analysis: Partial<MerchantTaskStatistics['user_analysis']>
}

/** What members can be asked for, while nobody has told how it goes. */
const KINDS = [
  { name: 'typeShare', color: '#4B3FE3' },
  { name: 'typeLike', color: '#2D9CDB' },
  { name: 'typeComment', color: '#15A877' },
  { name: 'typeBuy', color: '#9B59B6' },
  { name: 'typeSurvey', color: '#EDAA45' },
] as const
const nothing = (): MerchantTaskStatistics['type_distribution'] =>
  KINDS.map(({ name, color }) => ({ name: t(`merchantTaskStatisticsPage.${name}`), color, count: 0, applications: 0, percent: 0 }))

export function useTaskStatistics() {
  const period = ref<Period>('7d')
  const { record, state, open } = useRecord(
    async (askedPeriod: Period): Promise<Statistics> => {
      const answer = bodyOf<MerchantTaskStatistics>(await merchantOnly(merchantApiModule.getTaskStatistics({ period: askedPeriod })))
      const shown = record.value
      // Nothing at all is no news.
      if (shown && isBlank(answer)) return shown
      const { core_metrics = {}, type_distribution = nothing(), user_analysis = {} }: Partial<Statistics> = shown ?? {}
      // A part that the answer lacks stays as it is.
      return { top_tasks: [], core_metrics, type_distribution, user_analysis, ...withoutNulls(answer) }
    },
    { failure: '加载任务统计失败:' },
  )

  const load = () => open(period.value)
  function choose(next: Period) {
    period.value = next
    return load()
  }

  return {
    period,
    state,
    hasLoaded: computed(() => !!record.value),
    metrics: computed(() => record.value?.core_metrics ?? {}),
    types: computed(() => record.value?.type_distribution ?? []),
    topTasks: computed(() => record.value?.top_tasks ?? []),
    people: computed(() => record.value?.user_analysis ?? {}),
    load,
    choose,
  }
}
