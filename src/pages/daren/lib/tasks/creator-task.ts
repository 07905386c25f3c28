/** Tasks for creators: how the pages sort and name them. */
import type { CooperationOpportunity, ExclusiveTaskRecord } from '@/api/modules/daren'
import { bodyOf } from '@/api/helpers'
import { numberOf } from '@/utils/fields'
import { openPage, pageUrl } from '@/utils/navigation'
import { clockAt, serverNow } from '@/utils/server-time'

const DAY = 86_400_000

export interface TaskFilters {
  type: string
  reward: string
  priority: string
}

const REWARDS: Record<string, (eggs: number) => boolean> = {
  '0-100': (eggs) => eggs < 100,
  '100-500': (eggs) => eggs >= 100 && eggs <= 500,
  '500+': (eggs) => eggs > 500,
}
export const REWARD_RANGES = Object.keys(REWARDS)

/** What is loaded may be older than the last choice. */
export const passes = (task: ExclusiveTaskRecord, tab: string, { type, reward, priority }: TaskFilters) =>
  (tab === 'all' || task.status === tab) &&
  (!type || task.task_type === type) &&
  (!priority || task.priority === priority) &&
  (REWARDS[reward]?.(task.reward_amount ?? 0) ?? true)

/** What a creator took on; what is only on offer stands elsewhere. */
export const isOwn = ({ status }: CooperationOpportunity) => (status || 'available') !== 'available'

/** Told of the task, its form stands also where the server shows these tasks in their list alone. */
export const handIn = ({ id, title }: { id: number; title: string }, reward?: number) =>
  openPage(pageUrl('/pages/task/submit', { task_id: id, taskName: title, reward }))

/** Whether an answer says that the member is a creator; undefined where it doesn't speak of it. */
export function isCreatorIn(answer: unknown): boolean | undefined {
  const { is_daren } = bodyOf(answer as { is_daren?: unknown })
  return (is_daren ?? undefined) === undefined ? undefined : numberOf(is_daren) === 1
}

/** "6.3 - 6.9", from Monday to Sunday. */
export function weekRange(now = serverNow()): string {
  const monday = now - ((clockAt(now).weekday + 6) % 7) * DAY
  return [monday, monday + 6 * DAY]
    .map((time) => clockAt(time))
    .map(({ month, day }) => `${month}.${day}`)
    .join(' - ')
}
