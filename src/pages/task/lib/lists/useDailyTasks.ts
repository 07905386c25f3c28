/** The tasks that come back each day, and whether the member has signed in. */
import { computed, ref } from 'vue'
import { TASK_STATUS } from '@/api/codes/task'
import { extractList } from '@/api/helpers'
import { signinApi } from '@/api/modules/signin'
import { taskApi, type TaskRecord } from '@/api/modules/task'
import type { Flag } from '@/api/types'
import { useAction } from '@/composables/useAction'
import { useListPage } from '@/composables/useListPage'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { resolveImageUrl } from '@/utils/server-address'
import { doTask } from '@/subjects/tasks/do-task'
import { isGoldEggFamilyTask } from '@/subjects/tasks/task-kinds'

export interface DailyTask extends TaskRecord {
  reward?: number
  time_limit?: string
  icon?: string
  type?: string
  image?: string
  cover_image?: string
  is_completed?: Flag
  is_claimed?: Flag
  is_expired?: Flag
}

export const dailyRewardOf = (task: DailyTask) => Number(task.reward_integral || task.reward) || 0

/** The icon that the server chose for a task; without one its kind has a picture. */
export const ownIconOf = ({ icon = '' }: DailyTask) => (/^(?:bi-|[a-z][a-z\d-]*$)/.test(icon) ? icon : '')

const ACTIONS = {
  expired: 'myTaskPage.expired',
  reward: 'newbiePage.takeReward',
  completed: 'taskPage.completed',
  claimed: 'newbiePage.goDo',
  available: 'dailyTaskPage.claim',
}
/** Done, but its eggs still wait to be taken. */
const hasReward = ({ user_task_status }: DailyTask) => Number(user_task_status) === TASK_STATUS.claimable
export function dailyActionOf(task: DailyTask) {
  const state = hasReward(task)
    ? 'reward'
    : task.is_expired
      ? 'expired'
      : task.is_completed
        ? 'completed'
        : task.is_claimed
          ? 'claimed'
          : 'available'
  return { state, labelKey: ACTIONS[state] } as const
}

export function useDailyTasks() {
  /** Undefined until the server has said it. */
  const signedToday = ref<boolean>()
  const claiming = ref<number>()
  const list = useListPage<DailyTask>(
    () => {
      void loadSignin()
      return taskApi.getTaskList({ page: 1, per_page: 50, task_period: 'daily' })
    },
    {
      // An empty answer takes nothing away from what is shown.
      read: (answer) => (extractList<DailyTask>(answer).length ? extractList(answer) : tasks()),
      hasMore: () => false,
    },
  )
  function tasks(): DailyTask[] {
    return list.items.value
  }

  async function loadSignin() {
    if (!getAccessToken()) return void (signedToday.value = false)
    try {
      const status = await signinApi.getSignInStatus()
      signedToday.value = !!status?.is_signed_today
    } catch (error) {
      logger.warn('检查签到状态失败:', error)
    }
  }

  const { run: claim } = useAction(async (task: DailyTask) => {
    claiming.value = task.id
    try {
      await taskApi.claimTask(task.id)
      showToast(t('newbiePage.claimSuccess'), { done: true })
      list.items.value = tasks().map((other) => (other.id === task.id ? { ...other, is_claimed: true } : other))
      void doTask(task.id)
    } finally {
      claiming.value = undefined
    }
  })

  const progress = computed(() => {
    const done = tasks().filter(({ is_completed }) => is_completed)
    const total = tasks().length
    return {
      completed: done.length,
      total,
      // Ad coins are another purse.
      earned: done.filter((task) => isGoldEggFamilyTask(task) && !hasReward(task)).reduce((sum, task) => sum + dailyRewardOf(task), 0),
      percent: total ? Math.round((done.length / total) * 100) : 0,
    }
  })

  const shareWords = computed(() => {
    const cover = tasks()
      .map((task) => task.image || task.cover_image || task.brand_logo)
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

  return { tasks: list.items, state: list.state, signedToday, claiming, progress, shareWords, load: list.refresh, claim }
}
