/** What waits for the member besides the sign-in: the chest, the steps for today's tasks, and rewards of finished tasks. */
import { reactive, ref } from 'vue'
import { bodyOf, extractList } from '@/api/helpers'
import { taskApi } from '@/api/modules/task'
import { welfareApi, type LadderStep, type WelfareStatus } from '@/api/modules/welfare'
import { secondsToWait } from '@/components/welfare/useChest'
import { getAccessToken, getEndedSessions } from '@/utils/auth'
import type { LooseTask, TaskCard } from './card'
import { toCard } from './useTaskList'

const MOST_REWARDS = 50

export interface WelfareSummary {
  chest: WelfareStatus['chest']
  ladder: LadderStep[]
}

/** Not every server says so itself: then the wait tells it. */
export const canOpenFree = ({ next_action, can_open, ...chest }: WelfareSummary['chest']): boolean =>
  next_action === 'free' && (can_open ?? secondsToWait(chest) <= 0)

export function useWelfare() {
  const summary = reactive<WelfareSummary>({ chest: {}, ladder: [] })
  const claimableTasks = ref<TaskCard[]>([])

  /** Keeps what it had when the answer fails. */
  async function load<Answer>(question: () => Promise<Answer>, apply: (answer: Answer) => void): Promise<void> {
    const ended = getEndedSessions()
    const answer = getAccessToken() ? await question().catch(() => undefined) : undefined
    if (answer && ended === getEndedSessions()) apply(answer)
  }

  const loadSummary = () =>
    load(welfareApi.getChestStatus, (answer) => {
      const { chest, ladder } = bodyOf(answer)
      Object.assign(summary, { chest: chest ?? {}, ladder: ladder ?? [] })
    })
  const loadClaimableTasks = () =>
    load(
      () => taskApi.getMyTasks({ status: 'waiting_claim', page: 1, per_page: MOST_REWARDS }),
      (answer) => {
        claimableTasks.value = extractList<LooseTask>(answer)
          .map((row) => toCard(row, true))
          .filter(({ status }) => status === 'claimable')
      },
    )

  function resetWelfare(): void {
    Object.assign(summary, { chest: {}, ladder: [] })
    claimableTasks.value = []
  }

  return { summary, claimableTasks, loadSummary, loadClaimableTasks, resetWelfare }
}
