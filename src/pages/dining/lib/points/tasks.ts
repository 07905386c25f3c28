/** Tasks as the points page lists them. */
import type { TaskRecord } from '@/api/modules/task'
import { numberIn, presentIn, textIn, type Foreign } from '@/utils/fields'
import { pageUrl } from '@/utils/navigation'

const ICONS: [icon: string, words: string[]][] = [
  ['calendar', ['sign', 'check', '打卡', '签到']],
  ['chatbubble', ['interact', 'comment', 'review']],
  ['personadd', ['contact', 'wecom', 'brand_contact', 'invite']],
  ['eye', ['browse']],
  ['gift', ['game']],
  ['redo', ['share']],
]
const DONE = [4, 7, 10, 11]
const REVIEWING = [2, 3, 6]

export function pointsTask(raw: Foreign<TaskRecord>) {
  const status = Number(presentIn(raw, 'user_task_status') ?? -1)
  const category = textIn(raw, 'category_code', 'task_type_code', 'task_type')
  return {
    id: numberIn(raw, 'id'),
    name: textIn(raw, 'title', 'name'),
    desc: textIn(raw, 'description', 'desc'),
    reward: Number(presentIn(raw, 'reward_integral', 'reward', 'integral')) || 0,
    done: DONE.includes(status) || !!raw.completed,
    reviewing: REVIEWING.includes(status),
    icon: ICONS.find(([, words]) => words.some((word) => category.includes(word)))?.[0] ?? 'flag',
    target: textIn(raw, 'target_path', 'page_path'),
  }
}
export type PointsTaskRow = ReturnType<typeof pointsTask>

/** Empty for a task that leads nowhere. */
export const taskPath = ({ id, target }: PointsTaskRow, brandId: number) =>
  target || (id ? pageUrl('/pages/task/detail', { id, brand_id: brandId || undefined } as { id: number }) : '')
