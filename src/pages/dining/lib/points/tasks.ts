/** Tasks as the points page lists them. */
import { TASK_STATUS } from '@/api/codes/task'
import type { TaskRecord } from '@/api/modules/task'
import { textIn, type Foreign } from '@/utils/fields'
import { pageUrl } from '@/utils/navigation'
import { isDone, taskOf } from '@/subjects/tasks/task'

const ICONS: [icon: string, words: string[]][] = [
  ['calendar', ['sign', 'check', '打卡', '签到']],
  ['chatbubble', ['interact', 'comment', 'review']],
  ['personadd', ['contact', 'wecom', 'brand_contact', 'invite']],
  ['eye', ['browse']],
  ['gift', ['game']],
  ['redo', ['share']],
]

/** Somebody looks at what was handed in, also when the task's own time is over. */
const IN_REVIEW: (number | undefined)[] = [TASK_STATUS.submitted, TASK_STATUS.reviewing, TASK_STATUS.appealing]

export function pointsTask(raw: Foreign<TaskRecord>) {
  const task = taskOf(raw)
  const category = textIn(raw, 'category_code') || task.task_type
  return {
    id: task.id,
    name: task.title,
    desc: task.description,
    reward: task.reward_integral,
    done: isDone(task),
    reviewing: IN_REVIEW.includes(task.user_task_status),
    icon: ICONS.find(([, words]) => words.some((word) => category.includes(word)))?.[0] ?? 'flag',
    target: textIn(raw, 'target_path', 'page_path'),
  }
}
export type PointsTaskRow = ReturnType<typeof pointsTask>

/** Empty for a task that leads nowhere. */
export const taskPath = ({ id, target }: PointsTaskRow, brandId: number) =>
  target || (id ? pageUrl('/pages/task/detail', { id, brand_id: brandId || undefined } as { id: number }) : '')
