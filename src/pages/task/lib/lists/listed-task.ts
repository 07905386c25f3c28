/** A task as the lists show it. Servers name one thing in several ways: the first name that holds something counts. */
import type { TaskRecord } from '@/api/modules/task'
import { filledIn, hasOwn, wordOf, type FieldOf, type Foreign, type PlainRecord } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { parseServerTime, serverNow } from '@/utils/server-time'
import { TASK_TYPES, taskTypeName } from '@/subjects/tasks/task-kinds'

const NO_BRAND = { id: 0, name: '', avatar: '', rating: 0 }

const FIELDS = {
  id: [['id', 'task_id', 'record_id'], '' as string | number],
  title: [['title', 'name', 'task_title'], ''],
  name: [['name', 'title'], ''],
  description: [['description', 'desc', 'requirements'], ''],
  desc: [['desc', 'description'], ''],
  reward: [['reward', 'reward_integral', 'points', 'integral'], 0],
  reward_integral: [['reward_integral', 'reward'], 0],
  type: [['type', 'category', 'task_type'], 'share'],
  category: [['category', 'type'], ''],
  difficulty: [['difficulty'], 'medium'],
  participants: [['participants', 'participant_count'], 0],
  participant_count: [['participant_count', 'participants'], 0],
  completed_count: [['completed_count', 'finished_count'], 0],
  deadline: [['deadline', 'end_time', 'expire_time'], ''],
  end_time: [['end_time', 'deadline'], ''],
  review_time: [['review_time', 'audit_cycle'], 3],
  audit_cycle: [['audit_cycle', 'review_time'], 3],
  cover_image: [['cover_image', 'image', 'banner'], ''],
  image: [['image', 'cover_image'], ''],
  brand_id: [['brand_id', 'merchant_id'], 0],
  brand_name: [['brand_name', 'merchant_name'], ''],
  merchant: [['merchant', 'brand'], NO_BRAND as object],
  current_progress: [['current_progress', 'progress'], 0],
  target_progress: [['target_progress', 'total'], 0],
  notes: [['notes', 'rules'], [] as unknown],
  tags: [['tags', 'label_list'], [] as unknown],
} satisfies Record<string, [aliases: FieldOf<TaskRecord>[], fallback: unknown]>

type Fields = { [Name in keyof typeof FIELDS]: (typeof FIELDS)[Name][1] }
export type TaskListItem = PlainRecord & Fields & { status: string }

/** Where the member stands with the task, in one word; the order of the rules decides. */
export function normalizeTaskListStatus(
  task: Foreign<TaskRecord>,
  fallback = String(task.status || task.task_status || 'available'),
  now = serverNow(),
): string {
  const end = parseServerTime(task.end_time || task.deadline)
  const part = wordOf(task.participate_status)
  const number = Number(task.user_task_status) || 0
  const hasTask = task.user_has_task === true || number > 0
  const canJoin = task.can_participate === true || task.can_participate === 1 || part === 'can_participate'
  const rules: [status: string, applies: unknown][] = [
    // The member's own time may be over before the task's.
    ['ended', (end !== undefined && end < now) || part === 'expired'],
    ['locked', task.task_locked && !hasTask],
    ['full', part === 'full'],
    ['available', canJoin && !hasTask],
    ['completed', ['completed', 'approved', 'passed'].includes(part) || [4, 7, 10, 11].includes(number)],
    ['submitted', [2, 3, 6].includes(number) || ['pending_review', 'submitted', 'reviewing'].includes(part)],
    ['rejected', number === 5 || part === 'rejected'],
    ['claimed', hasTask || ['in_progress', 'claimed', 'accepted', 'pending'].includes(part)],
    [wordOf(task.status), ['available', 'claimed', 'submitted', 'completed', 'rejected'].includes(wordOf(task.status))],
  ]
  return rules.find(([, applies]) => applies)?.[0] ?? fallback
}

export function listedTask(task: Foreign<TaskRecord>): TaskListItem {
  const fields = Object.entries(FIELDS).map(([name, [aliases, fallback]]) => [name, filledIn(task, ...aliases) ?? fallback])
  return { ...task, ...Object.fromEntries(fields), status: normalizeTaskListStatus(task) } as TaskListItem
}

const CATEGORIES: Record<string, string> = {
  newbie: 'taskDetailPage.newbieTask',
  daily: 'taskDetailPage.dailyTask',
  hot: 'taskDetailPage.hotTask',
  my: 'taskPage.myTasks',
  share: 'taskDetailPage.shareTask',
  trial: 'taskDetailPage.trialTask',
  review: 'taskDetailPage.reviewModalTitle',
  game: 'taskDetailPage.gameTask',
  brand: 'taskDetailPage.brandTask',
}

/** Kinds that this app knows follow its language; others keep the server's word. */
export function categoryWord(code: string, fallback = code): string {
  if (hasOwn(CATEGORIES, code)) return t(CATEGORIES[code]!)
  return TASK_TYPES.includes(code) ? taskTypeName(code) : fallback
}
export const categoryName = ({ category, type }: TaskListItem): string =>
  categoryWord(String(category || type).trim()) || t('taskListPage.title')

export const brandLabel = (task: TaskListItem): string =>
  task.brand_name || String(task.brandName ?? '') || t(Number(task.brand_id) > 0 ? 'taskPage.brandTask' : 'taskListPage.sourcePlatform')

/** How a list marks the member's part in a task, and what its button says. */
export interface Standing {
  tag?: string
  button: string
}

const STANDINGS: Record<string, Standing> = {
  available: { tag: 'myTaskPage.claimable', button: 'taskListPage.join' },
  ended: { tag: 'taskListViewPage.statusExpired', button: 'taskListPage.viewDetail' },
  full: { tag: 'taskPage.noPlaces', button: 'taskListPage.viewDetail' },
  claimed: { tag: 'myTaskPage.claimed', button: 'newbiePage.goDo' },
  submitted: { tag: 'myTaskPage.submitted', button: 'taskListPage.viewProgress' },
  completed: { tag: 'taskPage.completed', button: 'taskPage.completed' },
  rejected: { tag: 'myTaskPage.rejected', button: 'taskListPage.viewDetail' },
}
export const standingOf = (status: string): Standing =>
  hasOwn(STANDINGS, wordOf(status)) ? STANDINGS[wordOf(status)]! : { button: 'taskListPage.viewDetail' }
