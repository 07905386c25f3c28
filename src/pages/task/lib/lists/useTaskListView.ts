/** All published tasks by kind, each with the one thing that can be done about it. */
import { computed, ref } from 'vue'
import { reasonOf } from '@/api/codes'
import { TASK_REFUSED, TASK_STATUS } from '@/api/codes/task'
import { bodyOf, extractList, orMissing } from '@/api/helpers'
import { taskApi, type TaskRecord } from '@/api/modules/task'
import { useListPage } from '@/composables/useListPage'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { wordOf } from '@/utils/fields'
import { t, type TextKey } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { openLogin, openPage, pageUrl } from '@/utils/navigation'
import { sayUnsaid } from '@/utils/request/failure-words'
import { parseServerTime, serverNow } from '@/utils/server-time'
import { earnedToday, standingOf, taskOf, type TaskItem } from '@/subjects/tasks/task'
import { isAutoGrantedTask, kindQuery } from '@/subjects/tasks/task-kinds'

const PAGE_SIZE = 20
const KEYS = 'taskListViewPage'

export const TYPES: Record<string, TextKey> = {
  newbie: `${KEYS}.typeNewbie`,
  daily: `${KEYS}.typeDaily`,
  weekly: `${KEYS}.typeWeekly`,
  signin: `${KEYS}.typeSignin`,
  browse: `${KEYS}.typeBrowse`,
  interaction: `${KEYS}.typeInteraction`,
  share: `${KEYS}.typeShare`,
  invite: `${KEYS}.typeInvite`,
  trial: `${KEYS}.typeTrial`,
  survey: `${KEYS}.typeSurvey`,
  comment: `${KEYS}.typeComment`,
  dianping: `${KEYS}.typeDianping`,
  game: `${KEYS}.typeGame`,
  activity: `${KEYS}.typeActivity`,
  store_visit: `${KEYS}.typeStoreVisit`,
  brand: `${KEYS}.typeBrand`,
  hot: `${KEYS}.typeHot`,
  other: `${KEYS}.typeOther`,
}

const BEGUN = ['in_progress', 'pending_review', 'completed', 'claimed']
const STATUSES = ['available', 'can_participate', 'expired', ...BEGUN]

export function resolvedStatus(
  { participate_status, status, user_has_task, user_task_status, end_time }: TaskItem,
  now = serverNow(),
): string {
  const ownWord = STATUSES.includes(String(status)) ? String(status) : user_has_task ? 'completed' : 'available'
  const word = wordOf(participate_status) || (ownWord === 'available' ? 'can_participate' : ownWord)
  const end = parseServerTime(end_time)
  // Nobody can join any more, whatever the record says; what a member has begun or done stays so.
  const isLate = !user_has_task && !user_task_status && end !== undefined && end < now
  return isLate && !BEGUN.includes(word) ? 'expired' : word
}

const AGAIN: Record<string, TextKey> = {
  daily: `${KEYS}.actionTomorrow`,
  weekly: `${KEYS}.actionNextWeek`,
  monthly: `${KEYS}.actionNextMonth`,
}

export interface TaskOffer {
  tag: TextKey
  button: TextKey
  act?: 'join' | 'open'
}

export function offerOf(task: TaskItem): TaskOffer {
  const again = AGAIN[task.task_period]
  switch (resolvedStatus(task)) {
    case 'can_participate':
      // Its page says whom it is for.
      if (standingOf(task) === 'locked') return { tag: 'taskListPage.viewDetail', button: 'taskListPage.viewDetail', act: 'open' }
      return { tag: `${KEYS}.statusAvailable`, button: `${KEYS}.actionJoin`, act: 'join' }
    case 'in_progress':
      return { tag: `${KEYS}.statusInProgress`, button: `${KEYS}.actionGoTask`, act: 'open' }
    case 'pending_review':
      return { tag: `${KEYS}.statusPendingReview`, button: `${KEYS}.statusPendingReview` }
    case 'claimed':
      return { tag: `${KEYS}.statusClaimed`, button: `${KEYS}.statusClaimed` }
    case 'completed':
      return again
        ? { tag: `${KEYS}.statusPeriodCompleted`, button: again }
        : { tag: `${KEYS}.statusCompleted`, button: `${KEYS}.statusCompleted` }
    case 'full':
      return { tag: 'taskPage.noPlaces', button: 'taskPage.noPlaces' }
    case 'expired':
      return { tag: `${KEYS}.statusExpired`, button: `${KEYS}.statusExpired` }
    default:
      return { tag: `${KEYS}.statusAvailable`, button: `${KEYS}.actionJoin` }
  }
}

const FAILURES: Record<number, TextKey> = {
  [TASK_REFUSED.missing]: `${KEYS}.errParam`,
  [TASK_REFUSED.joined]: `${KEYS}.errDuplicate`,
}

export function useTaskListView() {
  const tab = ref('all')
  const todayEarned = ref(0)
  const joining = ref<number[]>([])

  function loadTaskListView(page: number) {
    if (page === 1) void loadEarnings()
    return taskApi.getTaskList({
      page,
      per_page: PAGE_SIZE,
      ...(tab.value !== 'all' && kindQuery(tab.value)),
    })
  }
  const { items, state, refresh, reload, reset, loadMore } = useListPage<TaskItem>(loadTaskListView, {
    read: (answer) => extractList<TaskRecord>(answer).map(taskOf),
    failure: '加载任务列表失败:',
  })

  const done = computed(() => items.value.filter((task) => ['completed', 'claimed'].includes(resolvedStatus(task))).length)

  async function loadEarnings(): Promise<void> {
    // The figure is an extra: without it the card says nothing about eggs.
    const stats = getAccessToken() ? await orMissing(taskApi.getUserTaskStats()).catch(() => undefined) : undefined
    todayEarned.value = earnedToday(bodyOf(stats)) ?? 0
  }

  function choose(next: string) {
    tab.value = next
    return reset()
  }

  const openTask = ({ id }: TaskItem) => void openPage(pageUrl('/pages/task/detail', { id }))

  async function joinTask(task: TaskItem): Promise<void> {
    if (isAutoGrantedTask(task)) {
      showToast(t(`${KEYS}.statusCompleted`))
      return refresh()
    }
    if (!getAccessToken()) return void openLogin()
    joining.value = [...joining.value, task.id]
    try {
      await taskApi.claimTask(task.id)
      showToast(t(`${KEYS}.claimSuccess`), { done: true })
      items.value = items.value.map((item) =>
        item.id === task.id
          ? { ...item, participate_status: 'in_progress', status: 'in_progress', user_has_task: true, user_task_status: TASK_STATUS.joined }
          : item,
      )
    } catch (error) {
      logger.warn('参与任务失败:', error)
      const words = FAILURES[reasonOf(error)]
      if (words) showToast(t(words))
      else sayUnsaid(error, t(`${KEYS}.claimFailed`))
      // The last place may be taken.
      void reload()
    } finally {
      joining.value = joining.value.filter((id) => id !== task.id)
    }
  }

  function onTaskAction(task: TaskItem): void {
    const { act } = offerOf(task)
    if (act === 'open') openTask(task)
    else if (act === 'join' && !joining.value.includes(task.id)) void joinTask(task)
  }

  return { tab, todayEarned, joining, items, state, done, loadMore, refresh, choose, openTask, onTaskAction }
}
