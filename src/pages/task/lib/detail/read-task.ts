/** One task of the server, with how far the member is. */
import { TASK_REFUSED } from '@/api/codes/task'
import { bodyOf, orMissing } from '@/api/helpers'
import { taskApi } from '@/api/modules/task'
import type { Id } from '@/api/types'
import type { TaskDetail } from './task-state'

/** Nothing when there is no such task. */
export async function readTask(id: Id): Promise<TaskDetail | undefined> {
  const answer = id ? await orMissing(taskApi.getTaskDetail(id, true), TASK_REFUSED.missing) : undefined
  return answer && (bodyOf(answer) as TaskDetail)
}
