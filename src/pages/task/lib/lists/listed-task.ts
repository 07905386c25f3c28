/** A task as the lists show it: where the member stands, in one word, and what its kind and its brand are called. */
import type { TaskCategory, TaskRecord } from '@/api/modules/task'
import { standingOf, taskOf, type Standing, type TaskItem } from '@/subjects/tasks/task'
import { hasOwn, wordOf, type Foreign } from '@/utils/fields'
import { CHINESE, getLocale, t, type TextKey } from '@/utils/i18n'
import { TASK_TYPES, taskTypeName } from '@/subjects/tasks/task-kinds'

export interface TaskListItem extends TaskItem {
  status: string
}

const STATUSES: Partial<Record<Standing, string>> = {
  open: 'available',
  joined: 'claimed',
  reviewing: 'submitted',
  done: 'completed',
}

/** Where the answer does not speak of the member, the task's own word stands. */
export function listStatusOf(task: TaskItem, now?: number): string {
  const standing = standingOf(task, now)
  return standing ? (STATUSES[standing] ?? standing) : wordOf(task.status, task.task_status, 'available')
}

export function listedTask(record: Foreign<TaskRecord>): TaskListItem {
  const task = taskOf(record)
  return { ...task, status: listStatusOf(task) }
}

const CATEGORIES: Record<string, TextKey> = {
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
/** The server writes Chinese. */
export const categoryLabel = ({ code, name }: TaskCategory): string => (getLocale() === CHINESE && name) || categoryWord(code, name)
export const categoryName = ({ category, task_type }: TaskItem): string => categoryWord(wordOf(category, task_type, 'share'))

export const brandLabel = ({ brand_name, brand_id }: TaskItem): string =>
  brand_name || t(brand_id ? 'taskPage.brandTask' : 'taskListPage.sourcePlatform')

/** How a list marks the member's part in a task, and what its button says. */
export interface Offer {
  tag?: TextKey
  button: TextKey
}

const OFFERS: Record<string, Offer> = {
  available: { tag: 'myTaskPage.claimable', button: 'taskListPage.join' },
  ended: { tag: 'taskListViewPage.statusExpired', button: 'taskListPage.viewDetail' },
  full: { tag: 'taskPage.noPlaces', button: 'taskListPage.viewDetail' },
  claimed: { tag: 'myTaskPage.claimed', button: 'newbiePage.goDo' },
  submitted: { tag: 'myTaskPage.submitted', button: 'taskListPage.viewProgress' },
  completed: { tag: 'taskPage.completed', button: 'taskPage.completed' },
  /** Done, with a reward to fetch on its page. */
  claimable: { tag: 'taskPage.completed', button: 'taskPage.claimNow' },
  rejected: { tag: 'myTaskPage.rejected', button: 'taskListPage.viewDetail' },
}
export const listOfferOf = (status: string): Offer => (hasOwn(OFFERS, status) ? OFFERS[status]! : { button: 'taskListPage.viewDetail' })
