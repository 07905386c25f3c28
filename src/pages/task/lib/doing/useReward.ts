/** The moment a task's reward arrives: what for, and how much was booked. It ends by itself. */
import { bodyOf, orMissing } from '@/api/helpers'
import { taskApi, type TaskVerification } from '@/api/modules/task'
import { useRewardPopup } from '@/components/reward/useRewardPopup'
import { balanceBeside, useBalance } from '@/composables/useBalance'
import { numberOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { callPlatform } from '@/utils/platform'
import { within } from '@/utils/within'
import { isClaimable } from '@/subjects/tasks/task'
import { isAdTask } from '@/subjects/tasks/task-kinds'
import { readTask } from '../detail/read-task'
import type { TaskDetail } from '../detail/task-state'

const SHOWN_MS = 3150
/** Nobody waits longer to hear of a reward. */
const NEWS_MS = 6000

/** Gives what the server booked. */
export async function fetchReward(task: TaskDetail): Promise<number> {
  const { reward_integral } = bodyOf(await taskApi.claimReward(task.record_id))
  return numberOf(reward_integral, task.reward_integral)
}

/**
 * What a passed check has brought. Some tasks are paid by it; what others keep waiting is fetched at once, so that there is
 * one moment for one reward. No amount when that failed, or when nobody knows whether it came: the task's page tells.
 */
export async function rewardOfCheck(task: TaskDetail, { reward_integral, reward_amount }: Partial<TaskVerification>) {
  const now = await within(NEWS_MS, readTask(task.id))
  if (!now) return { isWaiting: false, amount: undefined }
  const isWaiting = isClaimable(now)
  return {
    isWaiting,
    amount: isWaiting ? await fetchReward(now).catch(() => undefined) : numberOf(reward_integral, reward_amount, task.reward_integral),
  }
}

export function useReward() {
  const { showPopup } = useRewardPopup()

  /** The other pages show the same balance. */
  const tellBalance = useBalance(() => {})
  async function loadBalance() {
    const stats = await orMissing(taskApi.getUserTaskStats()).catch(() => undefined)
    const eggs = await balanceBeside(bodyOf(stats))
    if (eggs !== undefined) tellBalance(eggs)
  }

  function playRewardAnimation(task: TaskDetail, amount: number, { title = '', note = '', taken = () => {} } = {}) {
    const inAdCoins = isAdTask(task)
    const close = showPopup(
      title || t(inAdCoins ? 'taskDetailPage.adPointsClaimed' : 'taskDetailPage.pointsClaimed'),
      amount,
      note,
      inAdCoins,
      taken,
    )
    callPlatform('vibrateShort', { type: 'light' }).catch(() => {})
    // It may stand over the next page by then.
    setTimeout(close, SHOWN_MS)
    void loadBalance()
  }

  return { playRewardAnimation }
}
