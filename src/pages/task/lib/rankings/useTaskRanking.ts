/** One ranking of tasks or of those who do them. */
import { taskApi, type TaskRankingEntry } from '@/api/modules/task'
import { useListPage } from '@/composables/useListPage'

const COLOURS = ['#4B3FE3', '#15A877', '#EA580C', '#7C3AED', '#0EA5E9', '#DB2777', '#F2A90C', '#0F766E']
/** Who has no picture keeps this colour on every board. */
export const avatarColourOf = (id: unknown) => COLOURS[Math.abs(Math.trunc(Number(id)) || 0) % COLOURS.length]!

/** `readQuery` gives the choices in force. After a change call `change`: the old rows go at once. */
export function useTaskRanking(readQuery: () => { type: string; period?: string; task_type?: string }) {
  const { items, state, refresh, reset } = useListPage<TaskRankingEntry>(() => taskApi.getTaskRankings(readQuery()), {
    hasMore: () => false,
  })
  return { entries: items, state, retry: refresh, change: reset }
}
