/** The activities of all who have some, by status, and how much there is of everything else. */
import { computed, ref } from 'vue'
import { bodyOf, extractList } from '@/api/helpers'
import { activityApi, type ActivityRecord } from '@/api/modules/activity'
import { homeApi } from '@/api/modules/home'
import { usePagedList } from '@/composables/usePagedList'
import { useRefreshOnShow } from '@/composables/useRefreshOnShow'
import { numberOf } from '@/utils/fields'
import { logger } from '@/utils/log'
import { activityCard, belongs, featured, sorted, type Sort } from './activity'
import { useReminder } from './useReminder'

export const STATUS_TABS = ['ongoing', 'upcoming', 'ended', 'all'] as const
type Tab = (typeof STATUS_TABS)[number]

export function useActivityCentre() {
  const tab = ref<Tab>('ongoing')
  const sort = ref<Sort>('default')
  const brandId = ref('')
  const counts = ref<Record<Tab, number>>({ ongoing: 0, upcoming: 0, ended: 0, all: 0 })
  /** By type of activity; what the server does not count is not in it. */
  const supplies = ref(new Map<string, number>())

  const ask = (status: Tab, page: number, per_page: number) =>
    activityApi.getActivities({
      page,
      per_page,
      ...(brandId.value && { brand_id: brandId.value }),
      ...(status !== 'all' && { status }),
    })

  const loadActivityPage = (page: number) => ask(tab.value, page, 20)
  const { items, state, reload, refresh, reset, loadMore } = usePagedList<ActivityRecord>(loadActivityPage, {
    read: (answer) => extractList<ActivityRecord>(answer).filter(belongs),
    failure: '加载活动列表失败:',
  })
  const cards = computed(() => items.value.map(activityCard))

  async function countStatus(status: Tab): Promise<void> {
    const { pagination } = bodyOf(await ask(status, 1, 1))
    if (pagination) counts.value = { ...counts.value, [status]: numberOf(pagination.total) }
  }
  async function loadSupplyCounts(): Promise<void> {
    const list = extractList(await homeApi.getHotActivities({ page: 1, per_page: 30 }))
    supplies.value = new Map(
      list.filter((entry) => entry.activity_type).map((entry) => [String(entry.activity_type), numberOf(entry.item_count)]),
    )
  }
  const loadStatusCounts = () => Promise.all(STATUS_TABS.map((status) => countStatus(status).catch(() => {})))

  const refreshActivityCentre = (loadList = reload) =>
    Promise.all([loadSupplyCounts().catch((error: unknown) => logger.warn('加载活动供给数失败:', error)), loadStatusCounts(), loadList()])

  useRefreshOnShow(() => refreshActivityCentre())

  /** Where the list could not be read, what is counted around it may be missing too: another try reads all. */
  const loadOn = () => (state.value === 'error' && !items.value.length ? refreshActivityCentre(loadMore) : loadMore())

  function choose(id: string | number) {
    if (id === tab.value) return
    tab.value = id as Tab
    void reset()
  }

  const { remind } = useReminder((id, isSet) => {
    items.value = items.value.map((item) => (item.id === id ? { ...item, my_reminded: Number(isSet) } : item))
  })

  return {
    tab,
    sort,
    brandId,
    counts,
    supplies,
    cards,
    state,
    rows: computed(() => sorted(cards.value, sort.value)),
    slides: computed(() => featured(cards.value)),
    refresh: () => refreshActivityCentre(refresh),
    loadMore: loadOn,
    choose,
    remind,
  }
}
