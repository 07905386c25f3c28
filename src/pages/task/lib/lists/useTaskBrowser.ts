/** All published tasks, page by page, narrowed by what the member chooses. */
import { computed, reactive, ref } from 'vue'
import { extractList } from '@/api/helpers'
import { taskApi, type TaskRecord } from '@/api/modules/task'
import { useListPage } from '@/composables/useListPage'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRowAction } from '@/composables/useRowAction'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import type { PlainRecord } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { openLogin, openPage, pageUrl } from '@/utils/navigation'
import { parseServerTime, serverNow } from '@/utils/server-time'
import { doTask } from '@/subjects/tasks/do-task'
import { isAutoGrantedTask, kindQuery } from '@/subjects/tasks/task-kinds'
import { listedTask, type TaskListItem } from './listed-task'

const PAGE_SIZE = 10
const SOURCES: Record<string, number> = { platform: 1, brand: 2 }

export const CHOICES = {
  sort: {
    latest: 'taskListPage.sortLatest',
    reward: 'taskListPage.sortReward',
    popularity: 'taskListPage.sortPopularity',
    deadline: 'taskListPage.sortDeadline',
  },
  status: {
    all: 'taskListPage.statusAll',
    available: 'myTaskPage.claimable',
    claimed: 'myTaskPage.claimed',
    submitted: 'myTaskPage.submitted',
    completed: 'taskPage.completed',
  },
  source: { all: 'taskListPage.sourceAll', platform: 'taskListPage.sourcePlatform', brand: 'taskListPage.sourceBrand' },
} as const
export type Chooser = keyof typeof CHOICES

const endOf = ({ end_time }: TaskListItem) => parseServerTime(end_time) ?? Number.MAX_SAFE_INTEGER
/** The least comes first. */
const ORDERS: Partial<Record<string, (task: TaskListItem) => number>> = {
  reward: ({ reward_integral }) => -reward_integral,
  popularity: ({ participants }) => -participants,
  deadline: endOf,
}
/** Not every server knows these orders; one that does has nothing changed. What is over stands last. */
export function inOrder(tasks: TaskListItem[], sort: string, now = serverNow()): TaskListItem[] {
  const placeOf = ORDERS[sort]
  if (!placeOf) return tasks
  const isOver = (task: TaskListItem) => Number(endOf(task) < now)
  return [...tasks].sort((one, other) => isOver(one) - isOver(other) || placeOf(one) - placeOf(other))
}

/** The page's route names a category by its number, by how often it comes, or by the kind of task. */
export function categoryQuery(category: string): PlainRecord {
  if (!category) return {}
  return /^\d+$/.test(category) ? { category } : kindQuery(category)
}

export function useTaskBrowser() {
  const { isHere } = usePageTimers()
  const place = ref({ category: '', brandId: '' })
  const keyword = ref('')
  /** Further pages belong to the words that brought the first one, whatever is being typed. */
  let sought = ''
  const chosen = reactive<Record<Chooser, string>>({ sort: 'latest', status: 'all', source: 'all' })
  /** Without those that are over; undefined where the server doesn't say. */
  const open = ref<number>()

  const {
    items,
    state,
    total,
    reset: reload,
    reload: readAgain,
    loadMore,
  } = useListPage<TaskListItem>(
    (page) => {
      if (page === 1) sought = keyword.value.trim()
      return taskApi.getTaskList({
        page,
        per_page: PAGE_SIZE,
        sort: chosen.sort,
        ...(sought && { keyword: sought }),
        ...categoryQuery(place.value.category),
        ...(place.value.brandId && { brand_id: place.value.brandId }),
        ...(chosen.status !== 'all' && { status: chosen.status }),
        ...(chosen.source !== 'all' && { task_category: SOURCES[chosen.source] }),
      })
    },
    {
      open: ({ category = '', brandId = '' }) => {
        place.value = { category, brandId: /^\d+$/.test(brandId) ? brandId : '' }
      },
      read: (answer) => {
        open.value = (answer as { open_total?: number } | null)?.open_total
        return extractList<TaskRecord>(answer).map(listedTask)
      },
      failure: '加载任务列表失败:',
    },
  )

  const shown = computed(() => inOrder(items.value, chosen.sort))
  /** Where nobody counts them, what is loaded is all there is only at the end. */
  const count = computed(() => open.value ?? (state.value === 'end' || total.value > items.value.length ? total.value : 0))
  const isNarrowed = computed(() => !!keyword.value || chosen.status !== 'all' || chosen.source !== 'all')

  function choose(chooser: Chooser, id: string) {
    chosen[chooser] = id
    return reload()
  }

  function reset() {
    Object.assign(chosen, { sort: 'latest', status: 'all', source: 'all' })
    keyword.value = ''
    return reload()
  }

  const openTask = ({ id }: Pick<TaskListItem, 'id'>) => void openPage(pageUrl('/pages/task/detail', { id }))

  const { isBusy: isJoining, run: join } = useRowAction(
    async (task: TaskListItem) => {
      if (isAutoGrantedTask(task)) {
        showToast(t('taskListPage.completed'))
        return reload()
      }
      if (!getAccessToken()) return void openLogin()
      await taskApi.claimTask(task.id)
      showToast(t('taskListPage.claimSuccess'), { done: true })
      items.value = items.value.map((item) => (item.id === task.id ? { ...item, status: 'claimed' } : item))
      if (isHere()) void doTask(task.id)
    },
    { reread: readAgain },
  )

  const act = (task: TaskListItem) =>
    task.status === 'available' ? join(task) : task.status === 'claimed' ? doTask(task.id) : openTask(task)

  return { place, keyword, chosen, isJoining, items: shown, state, count, isNarrowed, reload, loadMore, choose, reset, openTask, act }
}
