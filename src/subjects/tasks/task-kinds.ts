/** What a task brings, and whether it brings it by itself. The server says both in the task's record. */
import { TASK_STATUS } from '@/api/codes/task'
import { sayIfKnown, t, type TextKey } from '@/utils/i18n'

interface TaskKind {
  task_type?: unknown
  task_type_code?: unknown
  reward_unit?: unknown
  user_task_status?: unknown
  can_participate?: unknown
}
type Task = TaskKind | object

const kindOf = (task: Task) => task as TaskKind

/** Pays in ad coins. */
export const isAdTask = (task: Task): boolean =>
  kindOf(task).reward_unit === 'ad_coin' || (kindOf(task).task_type_code || kindOf(task).task_type) === 'ad'

/** Pays in gold eggs that open only later. */
export const isLockedEggTask = (task: Task): boolean => kindOf(task).reward_unit === 'locked_egg'

export const isGoldEggFamilyTask = (task: Task): boolean => !isAdTask(task)

/** Done, with the reward already booked: nothing to claim, and nothing to join until it begins anew. */
export const isAutoGrantedTask = (task: Task): boolean =>
  Number(kindOf(task).user_task_status) === TASK_STATUS.done && !kindOf(task).can_participate

/** Its text is a key of `taskType`. */
export const TASK_TYPES = [
  'browse',
  'store_visit',
  'store_checkin',
  'content',
  'dianping',
  'follow',
  'game',
  'share',
  'survey',
  'signin',
  'profile',
  'realname',
  'login',
  'ad',
  'exchange',
  'steps',
  'member',
]
/** How often one can be done. */
export const TASK_PERIODS: Record<string, TextKey> = {
  once: 'taskPage.periodOnce',
  daily: 'taskPage.periodDaily',
  weekly: 'taskPage.periodWeekly',
  monthly: 'taskPage.periodMonthly',
}

const COMING_AGAIN = ['daily', 'weekly', 'monthly']
/** How a list of tasks is asked for those of one kind: how often they come is a field of its own. */
export const kindQuery = (kind: string) => ({ [COMING_AGAIN.includes(kind) ? 'task_period' : 'task_type']: kind })

export const taskTypeName = (type: unknown): string => sayIfKnown(`taskType.${type}`, t('taskType.other'))
