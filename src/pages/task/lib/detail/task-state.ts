/** What a task is to this member now, and the one thing that can be done about it. The order of the rules decides. */
import { TASK_STATUS } from '@/api/codes/task'
import { isNo, numberOf, textOf } from '@/utils/fields'
import { t, textsOf, type TextKey, type TextKeys } from '@/utils/i18n'
import { levelName } from '@/subjects/eggs/member-level'
import { canJoin, mayJoinAgain, type TaskItem } from '@/subjects/tasks/task'
import { sayDay, sayMoment } from '@/utils/say-time'
import { clockAt, dayText, parseServerTime, serverNow } from '@/utils/server-time'
import { resolveTaskTarget } from './target'

const say = textsOf('taskDetailPage')

export type TaskDetail = TaskItem

export const statusOf = ({ user_task_status = 0 }: Pick<TaskDetail, 'user_task_status'>) => user_task_status

export const isSigninTask = (task: TaskDetail) =>
  ['signin', 'check_in', 'checkin'].includes(task.task_type) || ['check_in_auto', 'signin_auto'].includes(task.verify_mode)
export const isVideoTask = (task: TaskDetail) => task.task_type === 'ad' || task.verify_mode === 'ad_reward_auto'
export const isProofTask = (task: TaskDetail) =>
  task.verify_mode.includes('wechat') || task.task_type === 'dianping' || task.verify_mode === 'screenshot_ocr'
export const isLoginTask = (task: TaskDetail) =>
  task.target_url.startsWith('native://login-verify') || task.task_type === 'login' || task.verify_mode.startsWith('login')
/** Done on the completion page, without a target of their own. */
export const isPageTask = (task: TaskDetail) => task.verify_mode === 'share_verify' || task.task_type === 'share'

/** Done on a page of the task's brand, whether or not the task names it: the completion page knows the way. */
export const isBrandTask = ({ verify_mode }: TaskDetail) => ['join_membership', 'brand_collect'].includes(verify_mode)

/** Proof is taken from those who joined and have not handed in yet; a server that does not say where they are decides itself. */
export const isClosed = ({ user_task_status }: Pick<TaskDetail, 'user_task_status'>) =>
  user_task_status !== undefined && Number(user_task_status) !== TASK_STATUS.joined

/** What was handed in is mended once it was refused; a task that comes again begins with an empty form. */
export const isAnotherTime = (task: TaskDetail) => !isClosed(task) && task.task_period !== 'once' && !task.reject_reason

const DAY = 24 * 3600_000
/** When a task that comes again can be done the next time. */
function nextPeriod(period: string, now = serverNow()): string {
  const { year, month, weekday } = clockAt(now)
  if (period === 'monthly') return sayDay(month === 12 ? `${year + 1}-01-01` : `${year}-${month + 1}-01`, now)
  return sayDay(dayText(now + DAY * (period === 'weekly' ? (8 - weekday) % 7 || 7 : 1)), now)
}

export function factsOf(task: TaskDetail) {
  const isOnce = task.task_period === 'once'
  const isPaid = ([TASK_STATUS.done, TASK_STATUS.claimed] as number[]).includes(statusOf(task))
  const isNewPeriod = mayJoinAgain(task)
  const status = isNewPeriod ? 0 : statusOf(task)
  return {
    status,
    joined: status > 0,
    doneForGood: isPaid && isOnce,
    donePeriod: isPaid && !isOnce && !isNewPeriod,
    autoGranted: status === TASK_STATUS.done,
    hasTarget:
      isSigninTask(task) ||
      isVideoTask(task) ||
      isProofTask(task) ||
      isLoginTask(task) ||
      isPageTask(task) ||
      isBrandTask(task) ||
      !!task.platform_task_id ||
      resolveTaskTarget(task).mode !== 'missing',
  }
}

export interface TaskStatusCard {
  show: true
  showProgress: boolean
  percent: number
  current: number
  target: number
  tone: 'done' | 'claim' | 'warn' | 'doing' | 'todo'
  label: string
  detail: string
}

const WITH_PROGRESS = [1, 2, 3, 6, 4, 10, 11]

export function statusCardOf(task: TaskDetail): TaskStatusCard {
  const { status, joined, doneForGood, donePeriod } = factsOf(task)
  const { target, current } = task
  const isOfSteps = task.verify_mode === 'step_auto'
  const progress = target > 1 ? say(isOfSteps ? 'stepsLeft' : 'progressLeft', { n: Math.max(0, target - current) }) : ''
  const card = (tone: TaskStatusCard['tone'], key: TextKey, detail = ''): TaskStatusCard => ({
    show: true,
    showProgress: target > 1 && WITH_PROGRESS.includes(status),
    percent: target > 0 ? Math.min(100, Math.round((current / target) * 100)) : 0,
    current,
    target,
    tone,
    label: t(key),
    detail,
  })
  if (doneForGood) return card('done', 'taskDetailPage.statusDone', say('onceDoneShort'))
  if (donePeriod) return card('done', 'taskDetailPage.statusDone', say('periodDoneShort', { next: nextPeriod(task.task_period) }))
  if (status === TASK_STATUS.claimable)
    return card('claim', 'taskDetailPage.statusClaim', say('claimAmountHint', { n: task.reward_integral }))
  if (status === TASK_STATUS.rejected) return card('warn', 'taskDetailPage.rejected')
  if (status === TASK_STATUS.expired) return card('warn', 'taskDetailPage.statusEnded')
  if (status === TASK_STATUS.submitted) return card('doing', 'taskDetailPage.pendingAudit', progress)
  if (status === TASK_STATUS.reviewing) return card('doing', 'taskDetailPage.reviewingStatus', progress)
  if (joined) return card('doing', 'taskDetailPage.statusDoing', progress)
  if (task.is_own) return card('todo', 'taskDetailPage.ownTask', say('ownNote'))
  const { disabled, labelKey, labelVars } = actionButtonOf(task, false)
  // Nobody can join it now.
  if (disabled) return { ...card('todo', labelKey), label: t(labelKey, labelVars) }
  return card(
    'todo',
    'taskDetailPage.statusTodo',
    target > 1 ? say(isOfSteps ? 'stepsHint' : 'targetHint', { n: target }) : say('todoHint'),
  )
}

export interface TaskActionButton {
  labelKey: TextKey
  labelVars?: Record<string, string | number>
  type: 'claim' | 'reward' | 'complete' | 'decide' | 'none'
  disabled: boolean
  icon?: string
}

export function actionButtonOf(task: TaskDetail, busy: boolean, now = serverNow()): TaskActionButton {
  const { status, joined, doneForGood, donePeriod, autoGranted, hasTarget } = factsOf(task)
  const info = (key: TextKeys['taskDetailPage'], labelVars?: TaskActionButton['labelVars'], icon?: string): TaskActionButton => ({
    labelKey: `taskDetailPage.${key}`,
    labelVars,
    type: 'none',
    disabled: true,
    icon,
  })
  const act = (key: TextKeys['taskDetailPage'], type: TaskActionButton['type'], disabled = busy): TaskActionButton => ({
    labelKey: `taskDetailPage.${key}`,
    type,
    disabled,
  })

  if (task.is_own && !joined) {
    if (task.waiting_work === undefined) return info('ownTask')
    const n = numberOf(task.waiting_work)
    return { ...act(n ? 'ownWaiting' : 'ownNoneWaits', 'decide', false), labelVars: { n } }
  }
  const [start, end] = [parseServerTime(task.start_time), parseServerTime(task.end_time)]
  if (start && start > now && !joined) return info('notStarted', { time: sayMoment(task.start_time) })
  if (end && end < now && !joined) return info('ended')
  if (task.task_locked && !joined) {
    const reason = textOf(task.lock_reason)
    if (reason === 'member') return info('memberOnly')
    // Some servers say in words what is missing.
    return /^\w*$/.test(reason) ? info('levelLocked', { level: levelName(task.min_user_level || 1) }) : info('lockedFor', { reason })
  }
  // Work that was refused keeps its place for some days only.
  const isAway = joined ? status === TASK_STATUS.rejected && isNo(task.can_participate) : !canJoin(task)
  if (task.total_count && !task.remaining_quota && isAway) return { ...info('ended'), labelKey: 'taskPage.noPlaces' }
  if (doneForGood) return status === TASK_STATUS.claimable ? act('claimPoints', 'reward') : info('permanentDone')
  if (joined && status === TASK_STATUS.claimable) return act('claimPoints', 'reward')
  if (autoGranted) return info('autoGranted', undefined, 'checkmarkempty')
  if (donePeriod) return info('completed')
  if (!joined) return act('joinNow', 'claim')
  switch (status) {
    case 1:
      return hasTarget ? act('goCompleteTask', 'complete', false) : info('inProgressClaimed')
    case 2:
      return info('pendingAudit')
    case 3:
      return info('reviewingStatus')
    case 4:
      return info('taskDone')
    case 5:
      return end && end < now ? info('ended') : act('rejoin', 'claim')
    case 6:
      return info('appealReviewing')
    case 11:
      return info('claimedWithPoints', { n: task.reward_integral })
    case 12:
      return info('expired')
    default:
      return act('joinNow', 'claim')
  }
}
