/** A new member's first tasks, one after the other: each opens when the one before it is done. */
import { computed, ref } from 'vue'
import { isRefused } from '@/api/codes'
import { TASK_REFUSED } from '@/api/codes/task'
import { bodyOf, extractList } from '@/api/helpers'
import { homeApi } from '@/api/modules/home'
import { taskApi, type TaskRecord } from '@/api/modules/task'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { isPlainObject, type Foreign } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { openLogin, openPage, pageUrl } from '@/utils/navigation'
import { sayUnsaid } from '@/utils/request/failure-words'
import { isClaimable, isDone, isInReview, isStepDone, taskOf } from '@/subjects/tasks/task'
import { isAdTask } from '@/subjects/tasks/task-kinds'

export interface NewbieTaskItem {
  id: number
  title: string
  description: string
  reward_integral: number
  inAdCoins: boolean
  is_completed: boolean
  is_claimed: boolean
  /** Done, and its eggs wait to be taken. */
  hasReward: boolean
  /** Handed in, and looked at by somebody. */
  isWaiting: boolean
}

function itemOf(record: Foreign<TaskRecord>): NewbieTaskItem {
  const task = taskOf(record)
  return {
    id: task.id,
    title: task.title || t('taskListPage.title'),
    description: task.description,
    reward_integral: task.reward_integral,
    inAdCoins: isAdTask(task),
    is_completed: isDone(task) || isStepDone(record),
    is_claimed: !!task.user_task_status,
    hasReward: isClaimable(task),
    isWaiting: isInReview(task),
  }
}

/** Servers say it by a code or in words. */
const isTaken = (failure: unknown) =>
  isRefused(failure, TASK_REFUSED.joined) || /已领取|重复领取|领取过/.test((failure as { message?: string }).message ?? '')

export const openTask = (id: number) => openPage(pageUrl('/pages/task/detail', { id }))

export function useNewbieTasks() {
  const {
    record,
    state,
    open: load,
  } = useRecord(
    async () => {
      const answer = await homeApi.getNewbieTasks()
      const isNew = isPlainObject(answer) && (bodyOf(answer).is_newbie ?? true)
      return isNew ? extractList<TaskRecord>(answer).map(itemOf) : []
    },
    { failure: '加载新手任务失败:' },
  )
  const items = computed(() => record.value ?? [])
  const claiming = ref<number>()
  const { later } = usePageTimers()

  const isUnlocked = (at: number) => at === 0 || !!items.value[at - 1]?.is_completed
  const steps = computed(() =>
    items.value.map((item, at) => ({
      item,
      // What was done elsewhere, out of turn, is done.
      isLocked: !isUnlocked(at) && !item.is_completed,
      isCurrent: isUnlocked(at) && !item.is_completed,
      action: item.hasReward
        ? 'reward'
        : item.isWaiting
          ? 'waiting'
          : item.is_completed
            ? 'completed'
            : item.is_claimed
              ? 'claimed'
              : 'available',
    })),
  )

  const progress = computed(() => {
    const done = items.value.filter(({ is_completed }) => is_completed)
    const total = items.value.length
    return {
      completed: done.length,
      total,
      earned: done
        .filter(({ hasReward, inAdCoins }) => !hasReward && !inAdCoins)
        .reduce((sum, { reward_integral }) => sum + reward_integral, 0),
      percent: total ? Math.round((done.length / total) * 100) : 0,
      allDone: total > 0 && done.length === total,
    }
  })

  function markTaken({ id }: NewbieTaskItem) {
    record.value = items.value.map((item) => (item.id === id ? { ...item, is_claimed: true } : item))
    void load()
  }

  async function claim(item: NewbieTaskItem) {
    if (claiming.value) return
    if (!getAccessToken()) return void openLogin()
    claiming.value = item.id
    try {
      await taskApi.applyTask({ task_id: item.id })
      showToast(t('newbiePage.claimSuccess'), { done: true })
      markTaken(item)
    } catch (failure) {
      if (!isTaken(failure)) return sayUnsaid(failure, t('myTaskPage.claimFailed'))
      markTaken(item)
      showToast(t('newbiePage.claimedGoDo'))
      later(600, () => openTask(item.id))
    } finally {
      claiming.value = undefined
    }
  }

  return { items, state, claiming, steps, progress, load, claim }
}
