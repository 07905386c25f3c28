/** The member's own tasks by how far they are, and all rewards that wait to be claimed. */
import { computed, reactive, ref, shallowRef } from 'vue'
import { bodyOf, extractList } from '@/api/helpers'
import { taskApi, type TaskParticipationRecord } from '@/api/modules/task'
import { useListPage } from '@/composables/useListPage'
import { getAccessToken } from '@/utils/auth'
import { countIn, hasOwn, numberOf, type PlainRecord } from '@/utils/fields'
import { isClaimable, ownTaskOf, type TaskItem } from '@/subjects/tasks/task'
import { recordKey } from './own-task'

export const TABS = {
  claimed: 'taskPage.inProgress',
  submitted: 'myTaskPage.pendingAudit',
  waiting_claim: 'myTaskPage.waitingClaim',
  completed: 'taskPage.completed',
  rejected: 'myTaskPage.rejected',
} as const
export type Tab = keyof typeof TABS

const PAGE_SIZE = 20
const WAITING_SIZE = 50

const tasksIn = (answer: unknown) =>
  extractList<TaskParticipationRecord>(answer).map((row) =>
    ownTaskOf({ ...row, reward_integral: countIn(row, 'reward_integral', 'points', 'reward') }),
  )

export function useOwnTasks() {
  const tab = ref<Tab>('claimed')
  const isLoggedIn = ref(!!getAccessToken())
  const counts = reactive<Record<Tab, number>>({ claimed: 0, submitted: 0, waiting_claim: 0, completed: 0, rejected: 0 })
  /** Until the server has counted there are no figures, not even zeros. */
  const isCounted = ref(false)
  const waiting = shallowRef<TaskItem[]>([])

  const totals = computed(() => ({
    totalTasks: Object.values(counts).reduce((sum, count) => sum + count, 0),
    completedTasks: counts.completed,
    pendingTasks: counts.submitted + counts.waiting_claim,
  }))

  /** Empty figures of the waiting rewards say that there is nothing yet; those of a list say nothing. */
  function readStats(answer: unknown, isOfWaiting = false) {
    const { stats } = bodyOf(answer as { stats?: PlainRecord } | null)
    if (!stats || !(isOfWaiting || Object.keys(stats).length)) return
    Object.keys(counts).forEach((name) => {
      counts[name as Tab] = numberOf(stats[name])
    })
    isCounted.value = true
  }

  const { items, state, refresh, reset, loadMore } = useListPage<TaskItem>(
    async (page) => {
      if (page === 1) followMember()
      if (!isLoggedIn.value) return []
      if (page === 1) void loadWaitingClaims()
      const answer = await taskApi.getMyTasks({ status: tab.value, page, per_page: PAGE_SIZE })
      readStats(answer)
      return answer
    },
    {
      open: ({ status = '' }) => open(status),
      read: tasksIn,
      keyOf: (task) => recordKey(task) || undefined,
      live: true,
      failure: '加载我的任务失败:',
    },
  )

  async function loadWaitingClaims(): Promise<void> {
    // The list itself tells about a failure; these stay as they were.
    const answer = await taskApi.getMyTasks({ status: 'waiting_claim', page: 1, per_page: WAITING_SIZE }).catch(() => undefined)
    // The member may have left meanwhile.
    if (!answer || !isLoggedIn.value) return
    waiting.value = tasksIn(answer).filter(isClaimable)
    readStats(answer, true)
  }

  function followMember(): void {
    isLoggedIn.value = !!getAccessToken()
    if (isLoggedIn.value) return
    waiting.value = []
    Object.keys(counts).forEach((name) => {
      counts[name as Tab] = 0
    })
  }

  /** Their rewards have come, and wait no longer: also if the lists don't load again. */
  function settle(tasks: TaskItem[]): void {
    const keys = tasks.map(recordKey)
    const isOpen = (task: TaskItem) => !keys.includes(recordKey(task))
    items.value = items.value.filter(isOpen)
    waiting.value = waiting.value.filter(isOpen)
    counts.waiting_claim = Math.max(0, counts.waiting_claim - tasks.length)
    counts.completed += tasks.length
  }

  /** Says whether there is such a tab. */
  function open(next: string): boolean {
    const isTab = hasOwn(TABS, next)
    if (isTab) tab.value = next as Tab
    return isTab
  }
  const choose = (next: string) => (open(next) ? reset() : undefined)

  return { tab, isLoggedIn, isCounted, counts, waiting, totals, items, state, loadMore, loadMyTasks: refresh, settle, open, choose }
}
