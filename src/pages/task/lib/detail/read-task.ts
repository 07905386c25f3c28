/** One task of the server, with how far the member is. */
import { TASK_REFUSED } from '@/api/codes/task'
import { bodyOf, orMissing } from '@/api/helpers'
import { taskApi } from '@/api/modules/task'
import type { Id } from '@/api/types'
import { taskOf } from '@/subjects/tasks/task'
import type { TaskDetail } from './task-state'

/** Nothing when there is no such task. */
export async function readTask(id: Id): Promise<TaskDetail | undefined> {
  const record = id ? bodyOf(await orMissing(taskApi.getTaskDetail(id, true), TASK_REFUSED.missing)) : {}
  return Object.keys(record).length ? taskOf({ ...record, id: record.id || Number(id) }) : undefined
}
