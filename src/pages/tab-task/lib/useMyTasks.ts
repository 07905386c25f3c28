/** The member's own tasks by how far they are. A tab may hold several states, which the server lists one by one. */
import { ref } from 'vue'
import { extractList, readPagination } from '@/api/helpers'
import { taskApi } from '@/api/modules/task'
import { usePagedList } from '@/composables/usePagedList'
import { getAccessToken } from '@/utils/auth'
import type { LooseTask, TaskCard } from './card'
import { recordIdOf } from './card'
import { ALL, toCard } from './useTaskList'

const PAGE_SIZE = 20
const STATUSES: Record<string, string[]> = {
  doing: ['claimed', 'submitted'],
  claim: ['waiting_claim'],
  done: ['completed'],
  rejected: ['rejected'],
}
export const TABS = [ALL, 'doing', 'claim', 'done', 'rejected'] as const

function hasMore(answer: unknown): boolean {
  const { pagination } = (answer ?? {}) as { pagination?: { current_page?: number } }
  const { current_page, last_page } = readPagination(answer)
  return pagination?.current_page ? current_page < last_page : extractList(answer).length >= PAGE_SIZE
}

/** A task that changed its state between two answers stands in both: the later one is right. */
function joined(answers: unknown[]): LooseTask[] {
  const rows = new Map<string, LooseTask>()
  for (const row of answers.flatMap((answer) => extractList<LooseTask>(answer))) {
    const id = row.record_id || row.id
    if (id) rows.set(String(id), row)
  }
  return [...rows.values()]
}

export function useMyTasks() {
  const tab = ref(ALL)

  const mine = usePagedList<TaskCard>(
    async (page) => {
      const answers = await Promise.all(
        (STATUSES[tab.value] ?? []).map((status) => taskApi.getMyTasks({ status, page, per_page: PAGE_SIZE })),
      )
      return {
        list: joined(answers).map((row) => toCard(row, true)),
        pagination: { last_page: answers.some(hasMore) ? page + 1 : page },
      }
    },
    { keyOf: (card) => recordIdOf(card) || card.id },
  )

  /** The answers for an earlier tab are dropped. */
  async function loadMyTaskTab(key = tab.value, reset = true): Promise<void> {
    const isOther = key !== tab.value
    tab.value = key
    if (!STATUSES[key] || !getAccessToken()) return
    await (isOther ? mine.reset() : reset ? mine.reload() : mine.loadMore())
  }

  return { tab, mine, loadMyTaskTab }
}
