/** The kinds of tasks that there are, and which of them a choice shows. */
import { computed, ref } from 'vue'
import { extractList } from '@/api/helpers'
import { taskApi } from '@/api/modules/task'
import { useRecord } from '@/composables/useRecord'
import { categoriesIn } from '@/subjects/tasks/task'

export const FILTERS = {
  all: 'common.all',
  recommended: 'taskCategoriesPage.filterRecommended',
  hot: 'taskCategoriesPage.filterHot',
} as const
export type Filter = keyof typeof FILTERS

export function useTaskCategories() {
  const filter = ref<Filter>('all')
  const { record, state, open } = useRecord(async () => categoriesIn(extractList(await taskApi.getTaskCategories())), {
    failure: '加载分类失败:',
  })
  const categories = computed(() => record.value ?? [])

  const shown = computed(() => {
    switch (filter.value) {
      case 'recommended':
        return categories.value.slice(0, 4)
      case 'hot':
        return categories.value.slice(2, 6)
      default:
        return categories.value
    }
  })
  const popular = computed(() => categories.value.slice(0, 6))
  const forNewcomers = computed(() => categories.value.filter(({ code }) => code === 'newbie' || code === 'daily').slice(0, 3))

  const taskCount = computed(() => categories.value.reduce((sum, { task_count }) => sum + (Number(task_count) || 0), 0))
  const avgReward = computed(() => {
    const rewards = categories.value.map(({ avg_reward }) => Number(avg_reward) || 0).filter((reward) => reward > 0)
    return rewards.length ? Math.round(rewards.reduce((sum, reward) => sum + reward, 0) / rewards.length) : 0
  })

  return { filter, state, shown, popular, forNewcomers, taskCount, avgReward, open }
}
