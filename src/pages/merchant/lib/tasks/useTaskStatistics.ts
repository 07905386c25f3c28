/** How the merchant's tasks did over the chosen days. */
import { computed, ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { merchantApiModule, type MerchantTaskStatistics } from '@/api/modules/merchant'
import { useRecord } from '@/composables/useRecord'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { merchantOnly } from '@/subjects/merchants/merchant-only'

export const PERIODS = ['7d', '30d', '90d'] as const
type Period = (typeof PERIODS)[number]

export function useTaskStatistics() {
  const period = ref<Period>('7d')
  const { record, state, open } = useRecord(
    async () => {
      const asked = period.value
      return { asked, ...bodyOf<MerchantTaskStatistics>(await merchantOnly(merchantApiModule.getTaskStatistics({ period: asked }))) }
    },
    { failure: '加载任务统计失败:' },
  )

  async function choose(next: Period) {
    period.value = next
    await open()
    // It did not load: the figures are still those of the period before.
    if (period.value !== next || !record.value || record.value.asked === next) return
    period.value = record.value.asked
    showToast(t('common.loadFailed'))
  }

  return {
    period,
    state,
    hasLoaded: computed(() => !!record.value),
    metrics: computed<Partial<MerchantTaskStatistics['core_metrics']>>(() => record.value?.core_metrics ?? {}),
    types: computed(() => record.value?.type_distribution ?? []),
    topTasks: computed(() => record.value?.top_tasks ?? []),
    people: computed<Partial<MerchantTaskStatistics['user_analysis']>>(() => record.value?.user_analysis ?? {}),
    load: () => open(),
    choose,
  }
}
