/** One task of the server, with how far the member is. */
import { isRefused, REFUSED } from '@/api/codes'
import { bodyOf } from '@/api/helpers'
import { taskApi } from '@/api/modules/task'
import type { Id } from '@/api/types'
import type { TaskDetail } from './task-state'

/** Nothing when there is no such task: that is no failure of the line. */
export async function readTask(id: Id): Promise<TaskDetail | undefined> {
  if (!id) return undefined
  try {
    return bodyOf(await taskApi.getTaskDetail(id, true)) as TaskDetail
  } catch (error) {
    if (isRefused(error, REFUSED.taskMissing)) return undefined
    throw error
  }
}
