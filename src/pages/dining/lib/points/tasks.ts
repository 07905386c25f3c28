/** Tasks as the points page lists them. */
import type { TaskRecord } from '@/api/modules/task'
import { flagIn, numberOf, textIn, type Foreign } from '@/utils/fields'
import { pageUrl } from '@/utils/navigation'
import { isDone, isInReview, taskOf } from '@/subjects/tasks/task'
import { isAdTask } from '@/subjects/tasks/task-kinds'

const ICONS: [icon: string, words: string[]][] = [
  ['calendar', ['sign', 'check', '打卡', '签到']],
  ['chatbubble', ['interact', 'comment', 'review']],
  ['personadd', ['contact', 'wecom', 'brand_contact', 'invite']],
  ['eye', ['browse']],
  ['gift', ['game']],
  ['redo', ['share']],
]

export function pointsTask(raw: Foreign<TaskRecord>) {
  const task = taskOf(raw)
  const category = textIn(raw, 'category_code') || task.task_type
  return {
    id: task.id,
    name: task.title,
    desc: task.description,
    reward: numberOf(raw.reward_integral, raw.reward, raw.integral, task.reward_integral),
    inAdCoins: isAdTask(task),
    done: isDone(task) || flagIn(raw, 'completed'),
    reviewing: isInReview(task),
    icon: ICONS.find(([, words]) => words.some((word) => category.includes(word)))?.[0] ?? 'flag',
    target: textIn(raw, 'target_path', 'page_path'),
  }
}
export type PointsTaskRow = ReturnType<typeof pointsTask>

/** Empty for a task that leads nowhere. */
export const taskPath = ({ id, target }: PointsTaskRow, brandId: number) =>
  target || (id ? pageUrl('/pages/task/detail', { id, brand_id: brandId || undefined } as { id: number }) : '')
