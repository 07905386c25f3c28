/** A member's part in a task, as their own list shows it. */
import { t } from '@/utils/i18n'
import { sayMoment } from '@/utils/say-time'
import { parseServerTime, serverNow } from '@/utils/server-time'

export interface OwnTask {
  id?: number | string
  record_id?: number | string
  task_id?: number | string
  title?: string
  /** A word here: claimed (under way), submitted, waiting_claim, completed or rejected. */
  status?: string
  user_task_status?: number
  reward_integral?: unknown
  points?: unknown
  reward?: unknown
  progress?: number
  target?: number
  auto_verify_type?: string
  end_time?: string
  created_at?: string
  completed_at?: string
  reject_reason?: string
  /** Why what was handed in isn't looked at today. */
  waiting_note?: string
  task_type_code?: string
  type?: string
  category?: string
}

/** By which the reward is claimed; '' without one. */
export function recordKey({ record_id, id }: OwnTask): string {
  const key = String(record_id || id || '')
  return key === '0' ? '' : key
}

export const rewardOf = ({ reward_integral, points, reward }: OwnTask): number => Number(reward_integral || points || reward) || 0
export const rewardSum = (tasks: OwnTask[]): number => tasks.reduce((sum, task) => sum + rewardOf(task), 0)
export const isWaiting = ({ status }: OwnTask): boolean => status === 'waiting_claim'
export const kindOf = ({ task_type_code, type, category }: OwnTask): string =>
  String(task_type_code || type || category || '').toLowerCase()

const HOUR = 3600_000

export function timeLeft(deadline: unknown, now = serverNow()): string {
  const end = parseServerTime(deadline)
  if (end === undefined) return ''
  if (end <= now) return t('myTaskPage.expired')
  const hours = Math.floor((end - now) / HOUR)
  if (hours >= 24) return t('myTaskPage.timeDaysHours', { days: Math.floor(hours / 24), hours: hours % 24 })
  return hours ? t('myTaskPage.timeHours', { hours }) : t('myTaskPage.lessThan1Hour')
}

const VERIFIED_BY: Record<string, string> = {
  purchase: 'myTaskPage.verifyPurchase',
  register: 'myTaskPage.verifyRegister',
  follow: 'myTaskPage.verifyFollow',
}

function progressOf({ progress = 0, target = 0, auto_verify_type }: OwnTask): string {
  if (target > 1) return t('myTaskPage.progress', { done: Math.min(progress, target), all: target })
  return auto_verify_type ? t(VERIFIED_BY[auto_verify_type] ?? 'myTaskPage.autoVerify') : ''
}

const REVIEWS: Record<number, string> = { 3: 'taskDetailPage.reviewingStatus', 6: 'taskDetailPage.appealReviewing' }

/** What the member wants to know about it now. */
export function noteOf(task: OwnTask): string {
  switch (task.status) {
    case 'submitted':
      return t(REVIEWS[Number(task.user_task_status)] ?? 'taskDetailPage.pendingAudit')
    case 'waiting_claim':
      return t('myTaskPage.rewardReady')
    case 'completed':
      return task.completed_at ? t('myTaskPage.doneAt', { time: sayMoment(task.completed_at) }) : t('taskPage.completed')
    case 'rejected':
      return task.reject_reason || t('myTaskPage.rejected')
    default:
      return [progressOf(task), timeLeft(task.end_time)].filter(Boolean).join(' · ') || t('taskPage.inProgress')
  }
}
