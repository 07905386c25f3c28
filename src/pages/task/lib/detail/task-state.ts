/** What a task is to this member now, and the one thing that can be done about it. The order of the rules decides. */
import { TASK_STATUS } from '@/api/codes/task'
import type { TaskRecord } from '@/api/modules/task'
import { t } from '@/utils/i18n'
import { levelName } from '@/subjects/eggs/member-level'
import { sayMoment } from '@/utils/say-time'
import { parseServerTime, serverNow } from '@/utils/server-time'
import { resolveTaskTarget } from './target'

/** The answer of the server says more than every task record does. */
export interface TaskDetail extends TaskRecord {
  task_id?: number
  reward_unit?: string
  auto_granted?: boolean
  /** Its eggs buy things, and are never paid out. */
  is_spend_only?: boolean
  done_for_good?: boolean
  period_done?: boolean
  next_period_start?: string
  remaining_quota?: number
  total_count?: number
  image?: string
  steps?: { title: string; description?: string }[]
  reject_reason?: string
  /** What the shop said along with its yes. */
  approval_note?: string
  /** Why what was handed in isn't looked at today. */
  waiting_note?: string
}

export const typeOf = (task: TaskDetail) => String(task.task_type_code || task.task_type || '')
export const verifyModeOf = (task: TaskDetail) =>
  String(task.verify_mode || (task.task_config as { verify_mode?: string } | undefined)?.verify_mode || '')
export const rewardOf = (task: TaskDetail) => Number(task.reward_integral ?? task.reward_amount ?? 0)
export const statusOf = (task: TaskDetail) => Number(task.user_task_status ?? 0)
export const isAdReward = (task: TaskDetail) => task.reward_unit === 'ad_coin' || typeOf(task) === 'ad'

export const isSigninTask = (task: TaskDetail) =>
  ['signin', 'check_in', 'checkin'].includes(typeOf(task)) || ['check_in_auto', 'signin_auto'].includes(verifyModeOf(task))
export const isVideoTask = (task: TaskDetail) => typeOf(task) === 'ad' || verifyModeOf(task) === 'ad_reward_auto'
export const isProofTask = (task: TaskDetail) =>
  verifyModeOf(task).includes('wechat') || typeOf(task) === 'dianping' || verifyModeOf(task) === 'screenshot_ocr'
export const isLoginTask = (task: TaskDetail) =>
  !!task.target_url?.startsWith('native://login-verify') || typeOf(task) === 'login' || verifyModeOf(task).startsWith('login')
/** Done on the completion page, without a target of their own. */
export const isPageTask = (task: TaskDetail) => verifyModeOf(task) === 'share_verify' || typeOf(task) === 'share'

/** Proof is taken from those who joined and have not handed in yet; a server that does not say where they are decides itself. */
export const isClosed = ({ user_task_status }: Pick<TaskDetail, 'user_task_status'>) =>
  user_task_status !== undefined && Number(user_task_status) !== TASK_STATUS.joined

export function factsOf(task: TaskDetail) {
  const status = statusOf(task)
  const isOver = status === TASK_STATUS.done || status === TASK_STATUS.claimed
  return {
    status,
    joined: status > 0 || !!task.user_has_task,
    doneForGood: task.done_for_good ?? (task.task_period === 'once' && isOver),
    donePeriod: task.period_done ?? (task.task_period !== 'once' && isOver),
    mayJoinAgain: isOver && !!task.can_participate,
    autoGranted: status === TASK_STATUS.done && !!task.auto_granted,
    hasTarget:
      isSigninTask(task) ||
      isVideoTask(task) ||
      isProofTask(task) ||
      isLoginTask(task) ||
      isPageTask(task) ||
      !!task.platform_task_id ||
      resolveTaskTarget(task as never).mode !== 'missing',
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
  const target = Number(task.target) || 0
  const current = Number(task.current) || 0
  const isOfSteps = verifyModeOf(task) === 'step_auto'
  const progress = target > 1 ? t(`taskDetailPage.${isOfSteps ? 'stepsLeft' : 'progressLeft'}`, { n: Math.max(0, target - current) }) : ''
  const card = (tone: TaskStatusCard['tone'], key: string, detail = ''): TaskStatusCard => ({
    show: true,
    showProgress: target > 1 && WITH_PROGRESS.includes(status),
    percent: target > 0 ? Math.min(100, Math.round((current / target) * 100)) : 0,
    current,
    target,
    tone,
    label: t(key),
    detail,
  })
  if (doneForGood) return card('done', 'taskDetailPage.statusDone', t('taskDetailPage.onceDoneShort'))
  if (donePeriod)
    return card('done', 'taskDetailPage.statusDone', t('taskDetailPage.periodDoneShort', { next: task.next_period_start ?? '' }))
  if (status === TASK_STATUS.claimable)
    return card('claim', 'taskDetailPage.statusClaim', t('taskDetailPage.claimAmountHint', { n: rewardOf(task) }))
  if (status === TASK_STATUS.rejected) return card('warn', 'taskDetailPage.rejected')
  if (status === TASK_STATUS.expired) return card('warn', 'taskDetailPage.statusEnded')
  if (status === TASK_STATUS.submitted) return card('doing', 'taskDetailPage.pendingAudit', progress)
  if (status === TASK_STATUS.reviewing) return card('doing', 'taskDetailPage.reviewingStatus', progress)
  if (joined) return card('doing', 'taskDetailPage.statusDoing', progress)
  if (task.is_own) return card('todo', 'taskDetailPage.ownTask', t('taskDetailPage.ownNote'))
  const { disabled, labelKey, labelVars } = actionButtonOf(task, false)
  // Nobody can join it now.
  if (disabled) return { ...card('todo', labelKey), label: t(labelKey, labelVars) }
  return card(
    'todo',
    'taskDetailPage.statusTodo',
    target > 1 ? t(`taskDetailPage.${isOfSteps ? 'stepsHint' : 'targetHint'}`, { n: target }) : t('taskDetailPage.todoHint'),
  )
}

export interface TaskActionButton {
  labelKey: string
  labelVars?: Record<string, string | number>
  type: 'claim' | 'reward' | 'complete' | 'decide' | 'none'
  disabled: boolean
  icon?: string
}

const NO_TIME = '0000-00-00 00:00:00'
/** When a task begins or ends; nothing for one without such a time. */
export const momentOf = (text?: string) => (text && text !== NO_TIME ? parseServerTime(text) : undefined)

export function actionButtonOf(task: TaskDetail, busy: boolean, now = serverNow()): TaskActionButton {
  const { status, joined, doneForGood, donePeriod, mayJoinAgain, autoGranted, hasTarget } = factsOf(task)
  const info = (key: string, labelVars?: TaskActionButton['labelVars'], icon?: string): TaskActionButton => ({
    labelKey: `taskDetailPage.${key}`,
    labelVars,
    type: 'none',
    disabled: true,
    icon,
  })
  const act = (key: string, type: TaskActionButton['type'], disabled = busy): TaskActionButton => ({
    labelKey: `taskDetailPage.${key}`,
    type,
    disabled,
  })

  if (task.is_own && !joined) {
    const n = task.waiting_work
    if (n === undefined) return info('ownTask')
    return { ...act(n ? 'ownWaiting' : 'ownNoneWaits', 'decide', false), labelVars: { n } }
  }
  const [start, end] = [momentOf(task.start_time), momentOf(task.end_time)]
  if (start && start > now && !joined) return info('notStarted', { time: sayMoment(task.start_time) })
  if (end && end < now && !joined) return info('ended')
  if (task.task_locked && !joined)
    return task.lock_reason === 'member' ? info('memberOnly') : info('levelLocked', { level: levelName(Number(task.min_user_level) || 1) })
  if (task.total_count && task.remaining_quota === 0 && !joined) return { ...info(''), labelKey: 'taskPage.noPlaces' }
  if (doneForGood) return status === TASK_STATUS.claimable ? act('claimPoints', 'reward') : info('permanentDone')
  if (joined && status === TASK_STATUS.claimable) return act('claimPoints', 'reward')
  if (autoGranted) return info('autoGranted', undefined, 'checkmarkempty')
  if (donePeriod) return info('completed')
  if (mayJoinAgain && task.task_period !== 'once') return act('joinNow', 'claim')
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
      return info('claimedWithPoints', { n: rewardOf(task) })
    case 12:
      return info('expired')
    default:
      return act('joinNow', 'claim')
  }
}
