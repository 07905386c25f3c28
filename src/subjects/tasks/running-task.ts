/** The task that the member has left to do: one for the whole app. The page it leads to shows the time and a way back. */
import type { Id } from '@/api/types'
import { recordOf } from '@/utils/fields'
import { RUNNING_TASK } from '@/subjects/members/member-keys'
import { readStorageSafe, removeStorageSafe, writeStorageSafe } from '@/utils/storage'

const LONGEST = 3 * 3600_000
const WEB_PAGE = 'pages/user/webview/index'

export interface RunningTask {
  taskId: Id
  title: string
  reward: number
  startAt: number
  minSeconds: number
  targetPath: string
  returnUrl: string
  returnFromStatus?: number
  pendingReward?: 1
  pendingRewardAmount?: number
}

/** The route that readers compare with their own; whatever is no page of the app opens in the web page. */
function targetPathOf(address: string): string {
  const [path = ''] = address.split('?')
  if (!path) return ''
  return /^\/?(pages|subPackages)\//.test(path) ? path.replace(/^\//, '') : WEB_PAGE
}

export function saveRunningTask({ address, ...task }: Omit<RunningTask, 'targetPath'> & { address: string }): void {
  writeStorageSafe(RUNNING_TASK, { ...task, targetPath: targetPathOf(address) })
}

/** Nothing is known of a task that was not left, or left so long ago that nobody is on the way any more. */
export function readRunningTask(): Partial<RunningTask> {
  const task: Partial<RunningTask> = recordOf(readStorageSafe<unknown>(RUNNING_TASK, {}))
  return task.startAt && Date.now() - task.startAt > LONGEST ? {} : task
}

export const dropRunningTask = (): void => removeStorageSafe(RUNNING_TASK)
