/** What became of the task that was settled last: it was done, or turned down. */
import { ref } from 'vue'
import { bodyOf, extractList, orMissing } from '@/api/helpers'
import { taskApi, type TaskParticipationRecord } from '@/api/modules/task'
import { balanceBeside } from '@/composables/useBalance'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { ownTaskOf } from '@/subjects/tasks/task'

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
    void loadBalance()
    return extractList<TaskParticipationRecord>(await taskApi.getMyTasks({ status, page: 1, per_page: 1 })).map(ownTaskOf)[0]
  })

  /** What became of the task does not wait for it. */
  async function loadBalance(): Promise<void> {
    const stats = await orMissing(taskApi.getUserTaskStats()).catch(() => undefined)
    balance.value = await balanceBeside(bodyOf(stats))
  }

  function show(result?: string) {
    isFailed.value = result === 'fail'
    return open(isFailed.value ? 'rejected' : 'completed')
  }

  return { isFailed, task, balance, state, show, reload }
}
