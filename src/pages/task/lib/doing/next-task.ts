/** What a member who has just done a task can go on with. */
import { extractList } from '@/api/helpers'
import { taskApi, type TaskRecord } from '@/api/modules/task'
import type { Id } from '@/api/types'
import { openPage, pageUrl } from '@/utils/navigation'
import { taskOf } from '@/subjects/tasks/task'
import { resolveTaskTarget } from '../detail/target'
import { actionButtonOf, factsOf, type TaskDetail } from '../detail/task-state'

const canBegin = (task: TaskDetail) =>
  actionButtonOf(task, false).type === 'claim' && factsOf(task).hasTarget && resolveTaskTarget(task).mode !== 'unsupported'

/** Nothing when all is done, or when the server says nothing: then the list of tasks is the way on. */
export async function findNextTask(done: Id): Promise<TaskDetail | undefined> {
  const answer = await taskApi.getTaskList({ status: 'available', page: 1, limit: 10 }).catch(() => undefined)
  return extractList<TaskRecord>(answer)
    .map(taskOf)
    .find((task) => String(task.id) !== String(done) && canBegin(task))
}

export const openNextTask = (next?: TaskDetail) =>
  next ? openPage(pageUrl('/pages/task/detail', { id: next.id }), { replace: true }) : openPage('/pages/tab-task/index')
