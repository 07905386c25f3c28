/** The tasks that come back each day, and whether the member has signed in. */
import { computed, ref } from 'vue'
import { TASK_STATUS } from '@/api/codes/task'
import { bodyOf, extractList } from '@/api/helpers'
import { signinApi } from '@/api/modules/signin'
import { taskApi, type TaskRecord } from '@/api/modules/task'
import { useListPage } from '@/composables/useListPage'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRowAction } from '@/composables/useRowAction'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { textOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { openLogin } from '@/utils/navigation'
import { resolveImageUrl } from '@/utils/server-address'
import { doTask } from '@/subjects/tasks/do-task'
import { isSignedToday } from '@/subjects/tasks/signin'
import { isClaimable, isDone, isInReview, isOver, taskOf, type TaskItem } from '@/subjects/tasks/task'
import { isGoldEggFamilyTask } from '@/subjects/tasks/task-kinds'

/** The icon that the server chose for a task; without one its kind has a picture. */
export function ownIconOf({ icon }: Pick<TaskItem, 'icon'>): string {
  const name = textOf(icon)
  return /^(?:bi-|[a-z][a-z\d-]*$)/.test(name) ? name : ''
}

const ACTIONS = {
  expired: 'myTaskPage.expired',
  reward: 'newbiePage.takeReward',
  waiting: 'taskPage.reviewing',
  completed: 'taskPage.completed',
  claimed: 'newbiePage.goDo',
  available: 'dailyTaskPage.claim',
} as const
export function dailyActionOf(task: TaskItem) {
  const state = isClaimable(task)
    ? 'reward'
    : isInReview(task)
      ? 'waiting'
      : isOver(task)
        ? 'expired'
        : isDone(task)
          ? 'completed'
          : task.user_task_status
            ? 'claimed'
            : 'available'
  return { state, labelKey: ACTIONS[state] } as const
}

export function useDailyTasks() {
  const { isHere } = usePageTimers()
  /** Undefined until the server has said it. */
  const signedToday = ref<boolean>()
  const list = useListPage<TaskItem>(
    () => {
      void loadSignin()
      return taskApi.getTaskList({ page: 1, per_page: 50, task_period: 'daily' })
    },
    {
      // An empty answer takes nothing away from what is shown.
      read: (answer) => (extractList(answer).length ? extractList<TaskRecord>(answer).map(taskOf) : tasks()),
      hasMore: () => false,
      live: true,
      failure: '加载每日任务失败:',
    },
  )
  function tasks(): TaskItem[] {
    return list.items.value
  }

  async function loadSignin() {
    if (!getAccessToken()) return void (signedToday.value = false)
    try {
      const status = await signinApi.getSignInStatus()
      signedToday.value = isSignedToday(bodyOf(status))
    } catch (error) {
      logger.warn('检查签到状态失败:', error)
    }
  }

  const { isBusy: isClaiming, run: claim } = useRowAction(
    async ({ id }: TaskItem) => {
      if (!getAccessToken()) return void openLogin()
      await taskApi.claimTask(id)
      showToast(t('newbiePage.claimSuccess'), { done: true })
      list.items.value = tasks().map((task) => (task.id === id ? { ...task, user_task_status: TASK_STATUS.joined } : task))
      if (isHere()) void doTask(id)
    },
    { unsaid: 'myTaskPage.claimFailed', reread: list.reload },
  )

  const progress = computed(() => {
    const done = tasks().filter(isDone)
    const total = tasks().length
    return {
      completed: done.length,
      total,
      // Ad coins are another purse.
      earned: done.filter((task) => isGoldEggFamilyTask(task) && !isClaimable(task)).reduce((sum, task) => sum + task.reward_integral, 0),
      percent: total ? Math.round((done.length / total) * 100) : 0,
    }
  })

  const shareWords = computed(() => {
    const cover = tasks()
      .map(({ image, brand_logo }) => image || brand_logo)
      .find(Boolean)
    if (!cover) return { title: '' }
    const { completed: done, total, earned } = progress.value
    return {
      image: resolveImageUrl(cover),
      title: t('taskPage.shareTitle'),
      promo: t('dailyTaskPage.sharePromo', { n: earned }),
      note: t('taskPage.sprintProgressText', { done, earned }),
      metas: [t('dailyTaskPage.shareMetaProgress', { done, total })],
    }
  })

  return { tasks: list.items, state: list.state, signedToday, isClaiming, progress, shareWords, load: list.refresh, claim }
}
