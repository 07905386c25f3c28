/** The published tasks. One kind of task is in force at a time, whoever chose it: a chip, the panel or a quick entry. */
import { computed, reactive, ref, shallowRef } from 'vue'
import { extractList, isFullPage } from '@/api/helpers'
import { homeApi } from '@/api/modules/home'
import { taskApi, type TaskQuery } from '@/api/modules/task'
import { usePagedList } from '@/composables/usePagedList'
import { kindQuery } from '@/subjects/tasks/task-kinds'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { isOneOf } from '@/utils/tables'
import type { TaskBrand } from './brand-channel'
import { keepCached, readCached, TASK_LIST_CACHE_MS, TASK_LIST_CACHE_PREFIX } from './cache'
import { normalizeTaskCard, type LooseTask, type TaskCard } from './card'

const PAGE_SIZE = 10
const hasMore = isFullPage(PAGE_SIZE)
export const ALL = 'all'
export const FILTERS = [ALL, 'platform', 'brand', 'high_reward'] as const
const SOURCES: Record<string, TaskQuery> = { [ALL]: {}, platform: { task_category: 1 }, brand: { task_category: 2 } }

export interface TaskFilters {
  type: string
}
interface CachedPage {
  list: LooseTask[]
  hasMore: boolean
}

export const toCard = (task: LooseTask, userRecord = false): TaskCard => reactive(normalizeTaskCard(task, { userRecord }))

export function useTaskList(isOn: () => boolean) {
  const type = ref<string>(ALL)
  /** Only the tasks of this one, until another kind is chosen. */
  const brand = shallowRef<TaskBrand>()

  async function loadPage(page: number) {
    const [askedType, askedBrand] = [type.value, brand.value]
    try {
      const answer = await (askedType === 'high_reward'
        ? homeApi.getHomeHighRewardTasks({ page, limit: PAGE_SIZE })
        : taskApi.getTaskList({
            page,
            per_page: PAGE_SIZE,
            ...(SOURCES[askedType] ?? kindQuery(askedType)),
            ...(askedBrand && { brand_id: askedBrand.id }),
          }))
      // It takes nothing away that is shown; behind the last page it is the end.
      if (!answer && page === 1 && tasks.items.value.length) throw new Error('No answer')
      const rows = extractList<LooseTask>(answer)
      if (page === 1 && !askedBrand)
        keepCached(TASK_LIST_CACHE_PREFIX + askedType, { list: rows, hasMore: hasMore(rows) } satisfies CachedPage)
      return rows.map((task) => toCard(task))
    } catch (error) {
      if (askedType === type.value) showToast(t('taskPage.loadFailed'))
      throw error
    }
  }
  const tasks = usePagedList<TaskCard>(loadPage, { hasMore })

  /** `useCache` paints a page that is at most a minute old before the server has answered. */
  async function loadTaskList(useCache = false): Promise<void> {
    if (!isOn()) return
    const cached = useCache && !brand.value ? readCached<CachedPage>(TASK_LIST_CACHE_PREFIX + type.value, TASK_LIST_CACHE_MS) : undefined
    if (cached?.list?.length) {
      tasks.items.value = cached.list.map((task) => toCard(task))
      tasks.state.value = cached.hasMore ? 'more' : 'end'
    }
    await tasks.reload()
  }

  async function choose(wantedType: string): Promise<void> {
    if (wantedType === type.value && !brand.value) return
    type.value = wantedType
    brand.value = undefined
    if (isOn()) await tasks.reset()
  }

  async function showBrand(wantedBrand: TaskBrand): Promise<void> {
    type.value = ALL
    brand.value = wantedBrand
    if (isOn()) await tasks.reset()
  }

  const selectTaskFilter = (index: number) => choose(FILTERS[index] ?? ALL)
  const applyTaskFilters = (filters: TaskFilters) => choose(filters.type || ALL)
  /** What the panel shows as chosen: the chips are no types of tasks. */
  const filters = computed<TaskFilters>(() => ({ type: isOneOf(FILTERS, type.value) ? '' : type.value }))

  return { tasks, type, brand, filters, loadTaskList, selectTaskFilter, applyTaskFilters, chooseType: choose, showBrand }
}
