import { beforeEach, expect, it } from 'vitest'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { useTaskCentre } from './useTaskCentre'

beforeEach(() => saveSession('a.b.c', { id: 1 }))

it.each([[{ stats: { total_tasks: 3 } }], [{ data: { total_tasks: 3 } }], [{ totalTasks: 3 }]])(
  'finds the figures in %j, and keeps them when the next load fails',
  async (answer) => {
    platform.api({
      'GET /user/tasks/stats': answer,
      'GET /user/tasks/recent-completed': Array.from({ length: 6 }, (_, id) => ({ id })),
      'GET /tasks': fail(500, '', 500),
    })
    const { stats, recent, recommended, hasFailed, loadTaskCentre } = useTaskCentre()
    await loadTaskCentre().catch(() => {})
    platform.api({ 'GET /user/tasks/stats': fail(500, '', 500) })
    expect([stats.value.totalTasks, recent.value?.length, recommended.value, hasFailed.value]).toEqual([3, 5, [], false])
    await loadTaskCentre().catch(() => {})
    expect([stats.value.totalTasks, recent.value?.length, hasFailed.value]).toEqual([3, 5, false])
  },
)
