/** What the member earned: today, in all, and what it is worth. */
import { reactive, ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { taskApi, type TaskStats } from '@/api/modules/task'
import { balanceBeside, useBalance } from '@/composables/useBalance'
import { getAccessToken, getEndedSessions } from '@/utils/auth'
import { figureIn, numberOf, toldIn, type Foreign } from '@/utils/fields'
import { worthOf } from '@/utils/money'
import { earnedToday } from '@/subjects/tasks/task'

/** What no answer has named nobody knows. */
const UNKNOWN = undefined as number | undefined

/**
 * Makes a new object on each call, so a reset never hands out figures that were changed since.
 * Undefined means not known, which the page can tell apart from a real 0.
 */
const noEarnings = () => ({
  today_earnings: UNKNOWN,
  completed_today: 0,
  completed_tasks: UNKNOWN,
  total_tasks: 0,
  user_earned_points: UNKNOWN,
  available_points: UNKNOWN,
  estimated_value: undefined as string | undefined,
  /** Written by the sign-in panel. */
  continuous_days: 0,
})
export type EarningsStats = ReturnType<typeof noEarnings>

export function useEarnings(isOn: () => boolean) {
  const earnings = reactive<EarningsStats>(noEarnings())
  const hasEarnings = ref(false)
  const claimableCount = ref(0)
  const tellBalance = useBalance((eggs) => {
    // An unchanged balance is passed over on purpose: writing it would replace an estimated value
    // named by the server with one worked out from the eggs.
    if (eggs !== earnings.available_points) Object.assign(earnings, { available_points: eggs, estimated_value: worthOf(eggs) })
  })

  async function loadStats(): Promise<void> {
    // Taken before the first request and compared after the last. If a session ended in between,
    // the figures belong to that member and are dropped.
    const ended = getEndedSessions()
    const stats: Foreign<TaskStats> = { ...bodyOf(await taskApi.getUserTaskStats()) }
    const available = await balanceBeside(stats)
    if (ended !== getEndedSessions()) return
    // All figures are set in one go. The server's estimated value goes first; without it the value
    // is worked out from the balance, and stays undefined when the balance is unknown.
    Object.assign(earnings, {
      today_earnings: earnedToday(stats),
      user_earned_points: toldIn(stats, 'user_earned_points', 'total_earnings', 'total_earned', 'earned_points', 'earnedPoints'),
      available_points: available,
      completed_today: numberOf(stats.today_completed ?? stats.completed_today),
      completed_tasks: figureIn(stats, 'completed_tasks', 'user_completed_tasks', 'completedTasks'),
      total_tasks: numberOf(stats.total_tasks, stats.totalTasks),
      estimated_value: stats.estimated_value ? String(stats.estimated_value) : available === undefined ? undefined : worthOf(available),
    })
    hasEarnings.value = true
    // Comes after the figures are stored, so that the callback above finds the same balance and
    // leaves them alone.
    if (available !== undefined) tellBalance(available)
  }

  /** Asks for one row only: the answer counts the rest. */
  async function countClaimable(): Promise<void> {
    const ended = getEndedSessions()
    const answer = bodyOf(await taskApi.getMyTasks({ status: 'waiting_claim', page: 1, per_page: 1 }))
    // The count in the stats is preferred to the total of the list, and a negative number becomes
    // 0.
    if (ended === getEndedSessions()) claimableCount.value = Math.max(0, numberOf(answer.stats?.waiting_claim ?? answer.pagination?.total))
  }

  /** A failure leaves the figures as they were, and no count. */
  async function loadEarningsHeader(): Promise<void> {
    if (!isOn()) return
    // Without a login the old figures are cleared instead of left standing.
    if (!getAccessToken()) return resetEarnings()
    await Promise.all([
      loadStats().catch(() => {}),
      countClaimable().catch(() => {
        // Each request handles its own failure, so the figures can still load when the count does
        // not, and the other way round.
        claimableCount.value = 0
      }),
    ])
  }

  function resetEarnings(): void {
    Object.assign(earnings, noEarnings())
    hasEarnings.value = false
    claimableCount.value = 0
  }

  return { earnings, hasEarnings, claimableCount, loadEarningsHeader, resetEarnings }
}
