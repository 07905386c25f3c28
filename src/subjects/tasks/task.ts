/**
 * A task, and the member's part in it, as every page reads them: one name for each fact, whichever of its names the server
 * uses. Whatever else the record holds stays in it as it came.
 */
import { TASK_STATUS } from '@/api/codes/task'
import type { TaskCategory, TaskParticipationRecord, TaskRecord, TaskStats } from '@/api/modules/task'
import type { Id } from '@/api/types'
import {
  countIn,
  figureIn,
  hasOwn,
  idOf,
  numberOf,
  recordOf,
  rowsOf,
  textIn,
  textOf,
  toldIn,
  wordOf,
  type Foreign,
  type PlainRecord,
} from '@/utils/fields'
import { parseServerTime, serverNow } from '@/utils/server-time'

/** Gold eggs that tasks brought today, out of the figures of the member's tasks. */
export const earnedToday = (figures: Foreign<TaskStats> | undefined) => toldIn(figures, 'today_earnings', 'today_earned', 'today_integral')

export interface TaskStep {
  title: string
  description: string
  action_text: string
}

interface Facts {
  /** The task's own, by which its page opens. */
  id: number
  /** Of the member's part in it, by which its reward is claimed; 0 without one. */
  record_id: Id
  title: string
  description: string
  /** Its kind, such as "browse". */
  task_type: string
  /** How often it can be done: "once", or again each day, week or month. */
  task_period: string
  brand_id: number
  brand_name: string
  brand_logo: string
  image: string
  /** In gold eggs, or in ad coins: see `isAdTask`. */
  reward_integral: number
  /** Empty for a task without such a time. */
  start_time: string
  end_time: string
  verify_mode: string
  target_url: string
  /** How often it is to be done, and how often it was. */
  target: number
  current: number
  /** Places in all, and those that are left; 0 in all means that there is no end of them. */
  total_count: number
  remaining_quota: number
  participants: number
  min_user_level: number
  /** One of `TASK_STATUS`, or 0 for who takes no part; nothing where the answer does not speak of the member. */
  user_task_status?: number
  steps: TaskStep[]
  /** Why what was handed in was turned down, what the shop said along with its yes, and why nobody looks at it today. */
  reject_reason: string
  approval_note: string
  waiting_note: string
}
export type TaskItem = Omit<Foreign<TaskRecord>, keyof Facts> & Facts

const { joined, submitted, reviewing, done, rejected, appealing, claimable, claimed, expired } = TASK_STATUS
/** Approved long ago, by servers that keep such records. */
const APPROVED = 7

/** What a word says about the member's part. */
const PARTS: Record<string, number> = {
  claimed: joined,
  in_progress: joined,
  accepted: joined,
  pending: joined,
  submitted,
  pending_review: reviewing,
  reviewing,
  auditing: reviewing,
  appealing,
  waiting_claim: claimable,
  completed: done,
  approved: done,
  passed: done,
  claimed_complete: claimed,
  rejected,
}

function partIn(task: Foreign<TaskRecord>): number | undefined {
  const number = countIn(task, 'user_task_status', 'status_num')
  const word = wordOf(task.participate_status)
  if (number) return number
  // Whoever may take it and hasn't yet, as the server says, has no part in it: the word may be that of an earlier time.
  const isFree = !task.user_has_task && !numberOf(task.record_id) && canJoin(task)
  if (hasOwn(PARTS, word) && !isFree) return PARTS[word]
  if (task.is_done || task.is_completed || task.done || task.completed) return done
  if (task.user_has_task || task.is_claimed || task.claimed) return joined
  const isTold = [task.user_task_status, task.status_num, task.user_has_task, task.can_participate, task.is_claimed]
  return word || isTold.some((value) => (value ?? undefined) !== undefined) ? 0 : undefined
}

const timeOf = (...values: unknown[]) => values.map((value) => textOf(value)).find((time) => time && !time.startsWith('0000-00-00')) ?? ''

/** Where a task leads and how it is checked stands under one name or the other; both may be there, and one empty. */
export const settingsOf = ({ task_config, requirements }: Foreign<TaskRecord>): PlainRecord =>
  [task_config, requirements].map((value): PlainRecord => recordOf(value)).find((settings) => Object.keys(settings).length) ?? {}

export function taskOf(record: Foreign<TaskRecord>): TaskItem {
  const config = settingsOf(record)
  const rule: PlainRecord = recordOf(record.complete_rule || config.complete_rule)
  const [id, taskId] = [numberOf(record.id), numberOf(record.task_id)]
  const total = countIn(record, 'total_count', 'total_quota')
  const period = wordOf(record.task_period)
  return {
    ...record,
    // A row of the member's part has the number of that part, and names the task beside it.
    id: (id && id === numberOf(record.record_id) && taskId) || id || taskId || numberOf(record.record_id),
    record_id: idOf(record.user_task_record_id, record.record_id),
    title: textIn(record, 'title', 'name', 'task_title'),
    // Some servers keep the task's settings under the last name, others words.
    description: textIn(record, 'description', 'desc') || textOf(record.requirements).replace(/^\s*[[{].*/s, ''),
    task_type: wordOf(record.task_type_code, record.task_type, record.taskTypeCode, record.type, record.category),
    task_period: ['daily', 'weekly', 'monthly'].includes(period) ? period : 'once',
    brand_id: countIn(record, 'brand_id') || numberOf(config.brand_id) || countIn(record, 'merchant_id'),
    brand_name: textIn(record, 'brand_name', 'brandName', 'merchant_name', 'brand'),
    brand_logo: textIn(record, 'brand_logo', 'brand_logo_url', 'logo_url', 'logo'),
    image: textIn(record, 'image', 'cover_image', 'cover', 'banner'),
    reward_integral: countIn(
      record,
      'reward_integral',
      'reward',
      'reward_amount',
      'points',
      'reward_points',
      'points_reward',
      'integral_reward',
      'integral',
    ),
    start_time: timeOf(record.start_time),
    end_time: timeOf(record.end_time, record.deadline, record.expire_time),
    verify_mode: textOf(record.verify_mode, config.verify_mode),
    target_url: textOf(record.target_url, record.target_route, config.target_url),
    target: countIn(record, 'target') || numberOf(rule.target) || countIn(record, 'target_progress'),
    current: countIn(record, 'current', 'current_progress', 'progress'),
    total_count: total,
    remaining_quota: numberOf(record.remaining_quota, Math.max(0, total - countIn(record, 'taken_count', 'claimed_count'))),
    participants: countIn(record, 'participant_count', 'participants', 'join_count', 'joined_count', 'taken_count', 'claimed_count'),
    min_user_level: numberOf(record.min_user_level),
    user_task_status: partIn(record),
    steps: rowsOf<unknown>(record.steps).map((step) => ({
      title: textOf(step.title, step.name),
      description: textOf(step.description, step.desc),
      action_text: textOf(step.action_text),
    })),
    reject_reason: textIn(record, 'reject_reason'),
    approval_note: textIn(record, 'approval_note'),
    waiting_note: textIn(record, 'waiting_note'),
  }
}

/** A row of the member's own tasks: its `id` is that of their part, and its `status` a word about it. */
export const ownTaskOf = (row: Foreign<TaskParticipationRecord>): TaskItem =>
  taskOf({
    ...row,
    id: row.task_id || row.id,
    record_id: row.record_id || row.id,
    task_id: undefined,
    participate_status: row.status_key ?? row.status,
    // The reward waits, also where the number says only that the task is done.
    user_task_status: wordOf(row.status_key, row.status) === 'waiting_claim' ? claimable : row.user_task_status,
  })

/** Its time is over, whatever the member has done. */
export function isOver(task: TaskItem, now = serverNow()): boolean {
  const end = parseServerTime(task.end_time)
  return (end !== undefined && end < now) || !!task.is_expired || wordOf(task.participate_status) === 'expired'
}

/** The member has done it; its reward may still wait. */
export const isDone = ({ user_task_status: part = 0 }: Pick<TaskItem, 'user_task_status'>): boolean =>
  ([done, APPROVED, claimable, claimed] as number[]).includes(part)
/** Handed in: somebody looks at it, and nothing is left to do, also when the task's own time is over. */
export const isInReview = ({ user_task_status: part = 0 }: Pick<TaskItem, 'user_task_status'>): boolean =>
  ([submitted, reviewing, appealing] as number[]).includes(part)
export const isClaimable = ({ user_task_status }: Pick<TaskItem, 'user_task_status'>): boolean => user_task_status === claimable
/** Tasks of the member's own shop are for its guests. */
const isForGuests = ({ lock_reason, user_task_status }: TaskItem): boolean => lock_reason === 'own' && !user_task_status
/** For lists that only tell what a task brings, not how far the member is: whether there is still something to do for that. */
export const isToDo = (task: TaskItem): boolean =>
  isClaimable(task) || (!isOver(task) && !isForGuests(task) && !isInReview(task) && (!isDone(task) || mayJoinAgain(task)))

/** A newcomer's first step: servers say in several ways that it is done. */
export const isStepDone = (step: Foreign<TaskRecord>): boolean =>
  !!(step.is_done || step.is_completed || step.done) || wordOf(step.status) === 'completed'

export const canJoin = (task: Pick<Foreign<TaskRecord>, 'can_participate' | 'participate_status'>): boolean =>
  !!numberOf(task.can_participate) || wordOf(task.participate_status) === 'can_participate'

/** It comes again: what was done, or never finished, belongs to a period that is over. */
export const mayJoinAgain = (task: TaskItem): boolean =>
  ([done, claimed, expired] as number[]).includes(task.user_task_status ?? 0) && task.task_period !== 'once' && canJoin(task)

export type Standing = 'ended' | 'locked' | 'full' | 'open' | 'joined' | 'reviewing' | 'rejected' | 'claimable' | 'done'

const STANDINGS: Record<number, Standing> = {
  [submitted]: 'reviewing',
  [reviewing]: 'reviewing',
  [appealing]: 'reviewing',
  [rejected]: 'rejected',
  [claimable]: 'claimable',
  [done]: 'done',
  [APPROVED]: 'done',
  [claimed]: 'done',
  [expired]: 'ended',
}

/** Where the member stands with a task; nothing where the answer does not say. */
export function standingOf(task: TaskItem, now = serverNow()): Standing | undefined {
  const { user_task_status: part, total_count, remaining_quota } = task
  if (isOver(task, now)) return 'ended'
  if (part && !(part === expired && mayJoinAgain(task))) return STANDINGS[part] ?? 'joined'
  if (task.task_locked) return 'locked'
  if (wordOf(task.participate_status) === 'full' || (total_count && !remaining_quota && !canJoin(task))) return 'full'
  return canJoin(task) ? 'open' : undefined
}

/** Kinds of tasks to choose from, whatever they are wrapped in. */
export const categoriesIn = (rows: unknown): TaskCategory[] =>
  rowsOf<unknown>(rows)
    .map((row) => ({
      id: numberOf(row.id),
      code: textOf(row.code, row.value),
      name: textOf(row.name, row.label),
      description: textOf(row.description),
      // Not every server counts them.
      task_count: figureIn(row, 'task_count'),
      avg_reward: numberOf(row.avg_reward),
    }))
    .filter(({ code }) => code)
