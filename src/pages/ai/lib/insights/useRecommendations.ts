/** What is recommended: each tab keeps its list, and the newest choice of tab and tag wins. */
import { computed, ref } from 'vue'
import { aiInsightsApi, type RecommendationItem } from '@/api/modules/ai-insights'
import { usePagedList } from '@/composables/usePagedList'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'

const MOST = 10
/** The server knows them by these words, whatever the member reads. */
export const TAGS = [
  { name: 'tagAll', value: '全部' },
  { name: 'tagHot', value: '热门' },
  { name: 'tagNew', value: '新品' },
  { name: 'tagHigh', value: '高匹配' },
] as const

export type RecommendationTab = 'product' | 'task' | 'content'
const ASK = {
  product: aiInsightsApi.getRecommendedProducts,
  task: aiInsightsApi.getRecommendedTasks,
  content: aiInsightsApi.getRecommendedContents,
}

export const matchOf = ({ match_score, matchScore }: RecommendationItem): number => Number(match_score ?? matchScore) || 0

export const averageMatch = (items: RecommendationItem[]): number =>
  items.length ? Math.round(items.reduce((sum, item) => sum + matchOf(item), 0) / items.length) : 0

export function useRecommendations() {
  const tab = ref<RecommendationTab>('product')
  const tag = ref(0)
  const listOf = (name: RecommendationTab) =>
    usePagedList<RecommendationItem>(() => ASK[name]({ limit: MOST, tag: TAGS[tag.value]!.value }), { failure: '推荐加载失败:' })
  const lists = { product: listOf('product'), task: listOf('task'), content: listOf('content') }

  const items = computed(() => lists[tab.value].items.value)
  const state = computed(() => lists[tab.value].state.value)
  const isLoading = computed(() => lists[tab.value].isRefreshing.value)
  const average = computed(() => averageMatch(items.value))

  const load = () => lists[tab.value].refresh()
  function chooseTab(next: RecommendationTab) {
    tab.value = next
    return load()
  }
  function chooseTag(next: number) {
    tag.value = next
    return load()
  }

  async function refresh() {
    const askedFilter = [tab.value, tag.value].join()
    await load()
    if (askedFilter === [tab.value, tag.value].join() && state.value !== 'error') showToast(t('aiRecommendPage.refreshed'), { done: true })
  }

  return { tab, tag, items, state, isLoading, average, load, chooseTab, chooseTag, refresh }
}
