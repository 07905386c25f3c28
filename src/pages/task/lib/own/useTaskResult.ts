/** What became of the task that was settled last: it was done, or turned down. */
import { ref } from 'vue'
import { extractList } from '@/api/helpers'
import { taskApi } from '@/api/modules/task'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import type { OwnTask } from './own-task'

export function useTaskResult() {
  const isFailed = ref(false)
  const balance = ref<number>()

  const {
    record: task,
    state,
    open,
    reload,
  } = useRecord(async (status: 'completed' | 'rejected') => {
    if (!getAccessToken()) return undefined
    const [tasks, stats] = await Promise.all([
      taskApi.getMyTasks({ status, page: 1, per_page: 1 }),
      taskApi.getUserTaskStats().catch(() => undefined),
    ])
    balance.value = stats?.available_points
    return extractList<OwnTask>(tasks)[0]
  })

  function show(result?: string) {
    isFailed.value = result === 'fail'
    return open(isFailed.value ? 'rejected' : 'completed')
  }

  return { isFailed, task, balance, state, show, reload }
}
