/** The member's figures, the tasks finished last, and some to do next. Each part stands or fails by itself. */
import { ref, shallowRef } from 'vue'
import { extractList } from '@/api/helpers'
import { taskApi, type TaskRecord } from '@/api/modules/task'
import { getAccessToken } from '@/utils/auth'
import { inTime } from '@/utils/within'
import { figuresOf } from '../own/useTaskStatistics'
import { listedTask, type TaskListItem } from './listed-task'

const SHOWN = 5

export interface RecentTask {
  id: number
  title: string
  completed_at: string
  reward: number
  reward_unit?: string
}

export function useTaskCentre() {
  const isLoggedIn = ref(!!getAccessToken())
  /** Nothing came at all. */
  const hasFailed = ref(false)
  /** Something is missing beside what is there. */
  const hasGaps = ref(false)
  const loading = ref(true)
  const stats = shallowRef<Partial<ReturnType<typeof figuresOf>>>({})
  /** Undefined while nobody could say which they are. */
  const recent = shallowRef<RecentTask[]>()
  const recommended = shallowRef<TaskListItem[]>([])

  async function loadTaskCentre(): Promise<void> {
    isLoggedIn.value = !!getAccessToken()
    const ifLoggedIn = <T,>(call: () => Promise<T>) => (isLoggedIn.value ? inTime(call()) : Promise.resolve(undefined))
    loading.value = true
    const [figures, finished, tasks] = await Promise.allSettled([
      ifLoggedIn(taskApi.getUserTaskStats),
      ifLoggedIn(taskApi.getRecentCompletedTasks),
      inTime(taskApi.getTaskList({ per_page: SHOWN, status: 'available' })),
    ])
    if (!isLoggedIn.value) stats.value = {}
    else if (figures.status === 'fulfilled' && figures.value) stats.value = figuresOf(figures.value)
    const rows = <T,>(answer: PromiseSettledResult<unknown>) =>
      answer.status === 'fulfilled' ? extractList<T>(answer.value).slice(0, SHOWN) : []
    recent.value = finished.status === 'fulfilled' ? rows(finished) : recent.value
    if (tasks.status === 'fulfilled') recommended.value = rows<TaskRecord>(tasks).map(listedTask)
    hasFailed.value =
      tasks.status === 'rejected' && !recommended.value.length && (!isLoggedIn.value || (figures.status === 'rejected' && !recent.value))
    loading.value = false
    // What did not come is asked for again as soon as the page comes back.
    const failure = [figures, finished, tasks].find(({ status }) => status === 'rejected') as PromiseRejectedResult | undefined
    hasGaps.value = !!failure && !hasFailed.value
    if (failure) throw failure.reason
  }

  return { isLoggedIn, hasFailed, hasGaps, loading, stats, recent, recommended, loadTaskCentre }
}
