/** A member's part in a task, as their own list shows it. */
import { TASK_STATUS } from '@/api/codes/task'
import { wordOf } from '@/utils/fields'
import { t, textsOf, type TextKey } from '@/utils/i18n'
import { sayMoment } from '@/utils/say-time'
import { parseServerTime, serverNow } from '@/utils/server-time'
import type { TaskItem } from '@/subjects/tasks/task'
import { isGoldEggFamilyTask } from '@/subjects/tasks/task-kinds'

/**
 * Binds the wording to the myTaskPage group of texts; texts from other groups go through t with
 * their full key.
 */
const say = textsOf('myTaskPage')

/** By which the reward is claimed; '' without one. */
export const recordKey = ({ record_id }: Pick<TaskItem, 'record_id'>): string => (record_id ? String(record_id) : '')

/** In gold eggs: ad coins are another purse. */
export const rewardSum = (tasks: TaskItem[]): number =>
  tasks.filter(isGoldEggFamilyTask).reduce((sum, { reward_integral }) => sum + reward_integral, 0)

const HOUR = 3600_000

/**
 * Turns a deadline into words, with hours rounded down. The default for now is read anew at each
 * call, and a caller can pass its own moment to get a repeatable answer.
 */
export function timeLeft(deadline: unknown, now = serverNow()): string {
  const end = parseServerTime(deadline)
  // A deadline that can't be read gives an empty text, which noteOf filters out, so no stray
  // separator is left beside the progress.
  if (end === undefined) return ''
  if (end <= now) return say('expired')
  // Whole hours only: 49 hours become 2 days and 1 hour, 3.5 hours become 3, and 59 minutes become
  // 0, which falls through to the wording for less than an hour.
  const hours = Math.floor((end - now) / HOUR)
  if (hours >= 24) return say('timeDaysHours', { days: Math.floor(hours / 24), hours: hours % 24 })
  return hours ? say('timeHours', { hours }) : say('lessThan1Hour')
}

/** Where places are few, one's own is given to others before the task ends. */
function deadlineOf({ end_time, place_until }: TaskItem): string {
  const placeEnd = parseServerTime(place_until)
  // A task without a readable end counts as endless, so the end of the place is told. If both
  // moments are the same, the plain time to the end of the task is told.
  return placeEnd && placeEnd < (parseServerTime(end_time) ?? Infinity)
    ? say('placeLeft', { time: timeLeft(place_until) })
    : timeLeft(end_time)
}

const VERIFIED_BY: Record<string, TextKey> = {
  purchase: 'myTaskPage.verifyPurchase',
  register: 'myTaskPage.verifyRegister',
  follow: 'myTaskPage.verifyFollow',
}

function progressOf({ current, target, auto_verify_type }: TaskItem): string {
  // A count is worth showing only for more than one step. It is capped at the target: 7 of 5 reads
  // as 5 of 5.
  if (target > 1) return say('progress', { done: Math.min(current, target), all: target })
  // A kind of check that has no wording of its own gets the general one; without such a check the
  // text is empty, and noteOf leaves it out.
  return auto_verify_type ? t(VERIFIED_BY[wordOf(auto_verify_type)] ?? 'myTaskPage.autoVerify') : ''
}

const { submitted, reviewing, appealing, claimable, done, claimed, rejected, expired } = TASK_STATUS

/** What the member wants to know about it now. */
export function noteOf(task: TaskItem): string {
  switch (task.user_task_status) {
    case submitted:
      return t('taskDetailPage.pendingAudit')
    case reviewing:
      return t('taskDetailPage.reviewingStatus')
    case appealing:
      return t('taskDetailPage.appealReviewing')
    case claimable:
      return say('rewardReady')
    case done:
    case claimed:
      return task.completed_at ? say('doneAt', { time: sayMoment(task.completed_at) }) : t('taskPage.completed')
    case rejected:
      return task.reject_reason || say('rejected')
    case expired:
      return say('expired')
    default:
      // Either part may be empty, so they are joined after filtering; if both are, the plain words
      // for a task in progress stand in.
      return [progressOf(task), deadlineOf(task)].filter(Boolean).join(' · ') || t('taskPage.inProgress')
  }
}
