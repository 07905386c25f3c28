/** Tasks as the app reads them, with how far the member who asks is. */
import { TASK_STATUS, type TaskStatus } from '@/api/codes/task'
import type { Database } from '../family'
import { HOUR, momentOf, timeText } from '../time'
import { countActions } from '../members/actions'
import { isFavoriteBrand } from '../memberships/brand-favorites'
import { membershipAt } from '../memberships/brand-members'
import { brandTag, type Brand } from '../brands/brands'
import { isTended } from '../brands/left-alone'
import { isForCreators } from '../creators/creator-tasks'
import { isFollowing } from '../friends/follows'
import { levelOf } from '../eggs/levels'
import { hasEggsFor } from '../eggs/unseen-work'
import { allBefore } from '../members/former-logins'
import { memberById } from '../members/members'
import { stepsOn } from '../members/steps'
import { jobsOf } from '../staff/staff'
import { isUnseen } from './task-budgets'
import type { Participation, Task } from './task'
import { decisionWords, isBehindDoors, PLACE_HOURS, placeDays, roundOf } from './tasks'

export interface Viewer {
  id: number | undefined
  level: number
  /** Tasks for once in a life that they did with an account which is closed by now. */
  doneBefore: number[]
  /** Brands whose tasks they leave to guests. */
  workplaces: number[]
  /** The name was handed in and is being looked at. */
  isNameChecked: boolean
}

export const viewerOf = (db: Database, id: number | undefined): Viewer => ({
  id,
  level: id === undefined ? 1 : levelOf(memberById(db, id).growth).level,
  doneBefore: id === undefined ? [] : allBefore(db, id, 'task'),
  workplaces: id === undefined ? [] : jobsOf(db, id).map(({ brand_id }) => brand_id),
  isNameChecked: id !== undefined && memberById(db, id).verified === 1,
})

const WORDS: Record<number, string> = {
  [TASK_STATUS.joined]: 'claimed',
  [TASK_STATUS.submitted]: 'submitted',
  [TASK_STATUS.reviewing]: 'submitted',
  [TASK_STATUS.appealing]: 'submitted',
  [TASK_STATUS.claimable]: 'waiting_claim',
  [TASK_STATUS.done]: 'completed',
  [TASK_STATUS.claimed]: 'completed',
  [TASK_STATUS.rejected]: 'rejected',
  [TASK_STATUS.expired]: 'expired',
}
/** The tabs of "my tasks", each with its statuses. */
export const TABS = ['claimed', 'submitted', 'waiting_claim', 'completed', 'rejected'] as const
export const statusWord = (status: TaskStatus) => WORDS[status]!
export const statusesOf = (word: string) =>
  Object.entries(WORDS)
    .filter(([, text]) => text === word)
    .map(([status]) => Number(status))

const STATUS_TEXT: Record<number, string> = {
  [TASK_STATUS.joined]: '进行中',
  [TASK_STATUS.submitted]: '已提交',
  [TASK_STATUS.reviewing]: '审核中',
  [TASK_STATUS.appealing]: '申诉审核中',
  [TASK_STATUS.claimable]: '待领取奖励',
  [TASK_STATUS.done]: '已完成',
  [TASK_STATUS.claimed]: '已领取',
  [TASK_STATUS.rejected]: '未通过',
  [TASK_STATUS.expired]: '已过期',
}

const JOIN_WORDS: Record<number, string> = {
  [TASK_STATUS.joined]: 'in_progress',
  [TASK_STATUS.submitted]: 'pending_review',
  [TASK_STATUS.reviewing]: 'pending_review',
  [TASK_STATUS.appealing]: 'pending_review',
  [TASK_STATUS.done]: 'completed',
  [TASK_STATUS.claimable]: 'completed',
  [TASK_STATUS.claimed]: 'claimed',
  [TASK_STATUS.expired]: 'expired',
}

const isOver = (status: TaskStatus) => status === TASK_STATUS.done || status === TASK_STATUS.claimed

/** What was done before joining counts as well, whatever it was: many things nobody can do again. */
const countsSince = ({ round }: Participation) => (round ? momentOf(round) : 0)

export function progressOf(db: Database, task: Task, record: Participation | undefined): number {
  if (!record) return 0
  if (isOver(record.status) || record.status === TASK_STATUS.claimable) return task.target
  if (task.verify === 'step_auto') return Math.min(task.target, stepsOn(db, record.member_id, record.round) ?? 0)
  if (task.verify === 'brand_collect')
    return Number(isFollowing(db, record.member_id, 'brand', task.brand_id) || isFavoriteBrand(db, record.member_id, task.brand_id))
  if (task.verify === 'join_membership') return Number(!!membershipAt(db, task.brand_id, record.member_id))
  return Math.min(task.target, task.action ? countActions(db, record.member_id, task.action, countsSince(record)) : record.progress)
}

export const unitOf = ({ coin }: Pick<Task, 'coin'>) => (coin === 'ad' ? 'ad_coin' : 'gold_egg')

/** In SQL: how many people have taken up a task `t`. Who does it again each day is one. */
export const PEOPLE = `MAX(IIF(t.period = 'once', t.taken, 0), (SELECT COUNT(DISTINCT member_id) FROM participation WHERE task_id = t.id))`

/** What every task answer says, whoever asks. */
function publicFields(db: Database, task: Task, brand: Brand | undefined, now: number) {
  const tags = JSON.parse(task.tags) as string[]
  const config = {
    type: task.type,
    verify_mode: task.verify,
    target_url: task.url,
    target_route: task.url,
    min_stay_seconds: task.stay,
    complete_rule: { target: task.target, action_type: task.type },
    // Where the shop decides, a review written in the app has to be shown to it.
    ...(task.type === 'dianping' && { counts_store_review: !!task.action }),
    ...(task.type === 'game' && { game_code: task.action.split(':')[1] ?? '' }),
    // The native app reads the second one alone.
    ...(task.coin === 'ad' && {
      ad_unit_id: 'task-video',
      app_ad_unit_id: 'task-video',
      ad_type: 'rewarded_video',
      min_watch_seconds: 15,
    }),
  }
  return {
    title: task.title,
    description: task.description,
    task_type: task.type,
    task_period: task.period,
    ...brandTag(brand),
    image: task.cover,
    reward_integral: task.reward,
    reward_unit: unitOf(task),
    start_time: timeText(task.starts_at),
    end_time: task.ends_at ? timeText(task.ends_at) : '',
    created_at: timeText(task.created_at),
    is_expired: task.ends_at > 0 && task.ends_at < now,
    verify_mode: task.verify,
    auto_verify_enabled: task.verify.endsWith('_auto') ? 1 : 0,
    target_url: task.url,
    target: task.target,
    complete_rule: config.complete_rule,
    task_config: config,
    min_user_level: task.level,
    total_count: task.quota,
    taken_count: task.taken,
    participant_count: db.value<number>(`SELECT ${PEOPLE} FROM task t WHERE t.id = :id`, { id: task.id })!,
    remaining_quota: task.quota && task.quota - task.taken,
    place_hours: task.quota ? PLACE_HOURS : 0,
    is_hot: Number(tags.includes('hot')),
    is_new: Number(tags.includes('new')),
    is_recommended: Number(tags.includes('recommend')),
    steps: (JSON.parse(task.steps) as [string, string][]).map(([title, description]) => ({ title, description })),
  }
}

const DONE_BEFORE = {
  user_task_status: TASK_STATUS.done,
  participate_status: 'completed',
  can_participate: false,
  is_completed: true,
}

/** Nothing is left to do but to wait. */
const BEING_CHECKED = {
  user_task_status: TASK_STATUS.reviewing,
  participate_status: 'pending_review',
  can_participate: false,
}

export const WAITS_FOR_TOMORROW = '今天的金蛋发完了，过了 0 点接着审核，不用再交'
/** Whether work that the clock will accept has to wait for the eggs of the next day. */
export const waitsForTomorrow = (db: Database, task: Task, { status, member_id }: Participation, now: number): boolean =>
  (status === TASK_STATUS.submitted || status === TASK_STATUS.appealing) &&
  !isTended(db, task.brand_id) &&
  !hasEggsFor(db, task, member_id, now)

/** Where the member stands. */
export function taskRecord(
  db: Database,
  task: Task,
  record: Participation | undefined,
  brand: Brand | undefined,
  viewer: Viewer,
  now: number,
) {
  const open = task.starts_at <= now && (!task.ends_at || task.ends_at > now) && (!!record || !task.hidden)
  const isOwn = viewer.workplaces.includes(task.brand_id)
  const locked = isOwn || viewer.level < task.level
  const over = !!record && isOver(record.status)
  const full = task.quota > 0 && task.taken >= task.quota
  const keepsPlace = record?.status === TASK_STATUS.joined && record.has_place > 0 && task.quota > 0 && !isForCreators(db, task.id)
  return {
    id: task.id,
    ...publicFields(db, task, brand, now),
    is_spend_only: isUnseen(db, task),
    current: progressOf(db, task, record),
    user_task_status: record?.status ?? 0,
    participate_status: record ? (JOIN_WORDS[record.status] ?? 'can_participate') : !open ? 'expired' : full ? 'full' : 'can_participate',
    user_has_task: !!record,
    record_id: record?.id ?? 0,
    can_participate: open && !locked && (!record || record.status === TASK_STATUS.rejected) && (!!record?.has_place || !full),
    task_locked: locked,
    lock_reason: isOwn ? 'own' : locked ? 'level' : '',
    is_completed: over || record?.status === TASK_STATUS.claimable,
    ...decisionWords(record),
    // While its shop has paused, nobody loses it.
    place_until: keepsPlace && !isBehindDoors(db, task.id) ? timeText(record.changed_at + placeDays(record) * PLACE_HOURS * HOUR) : '',
    waiting_note: record && waitsForTomorrow(db, task, record, now) ? WAITS_FOR_TOMORROW : '',
    audit_time: record && record.status !== TASK_STATUS.joined ? timeText(record.changed_at) : '',
    ...(!record && viewer.doneBefore.includes(task.id) && DONE_BEFORE),
    ...(viewer.isNameChecked && task.verify === 'realname_auto' && !over && BEING_CHECKED),
  }
}

/** Tasks with the brand and the member's record of this round beside each. `where` and `order` name t, p and b. */
export const TASKS_FOR_MEMBER = `
  FROM task t LEFT JOIN brand b ON b.id = t.brand_id
  LEFT JOIN participation p ON p.task_id = t.id AND p.member_id = :viewer AND p.round = CASE t.period WHEN 'daily' THEN :day WHEN 'weekly' THEN :week ELSE '' END`

export const roundsNow = (viewer: Viewer, now: number) => ({
  viewer: viewer.id ?? 0,
  day: roundOf('daily', now),
  week: roundOf('weekly', now),
})

export function taskRecords(db: Database, tasks: Task[], viewer: Viewer, now: number) {
  const brands = db.all<Brand>('SELECT * FROM brand WHERE id IN (SELECT value FROM json_each(:ids))', {
    ids: tasks.map(({ brand_id }) => brand_id),
  })
  const records = db.all<Participation>(
    `SELECT p.* ${TASKS_FOR_MEMBER} WHERE p.id IS NOT NULL AND t.id IN (SELECT value FROM json_each(:ids))`,
    { ...roundsNow(viewer, now), ids: tasks.map(({ id }) => id) },
  )
  return tasks.map((task) => {
    const record = records.find(({ task_id }) => task_id === task.id)
    const brand = brands.find(({ id }) => id === task.brand_id)
    return taskRecord(db, task, record, brand, viewer, now)
  })
}

/** A member's participation, as "my tasks" lists it: its own id first, the task's beside it. */
export function participationRecord(
  db: Database,
  record: Participation,
  task: Task,
  brand: Brand | undefined,
  viewer: Viewer,
  now: number,
) {
  return {
    ...taskRecord(db, task, record, brand, viewer, now),
    id: record.id,
    record_id: record.id,
    task_id: task.id,
    status: statusWord(record.status),
    status_text: STATUS_TEXT[record.status],
    created_at: timeText(record.joined_at),
    completed_at: record.status === TASK_STATUS.joined ? '' : timeText(record.changed_at),
  }
}
