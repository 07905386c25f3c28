/** A card of any task list of the page, made from a task or from the member's part in it. */
import type { TaskRecord } from '@/api/modules/task'
import { usePersonalizationStore } from '@/stores/user/personalization'
import { numberOf, recordOf, textOf, wordOf, type PlainRecord, type Foreign } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { resolveImageUrl } from '@/utils/server-address'
import { parseServerTime, serverNow } from '@/utils/server-time'
import { isAdTask, isAutoGrantedTask, isGoldEggFamilyTask, isLockedEggTask, TASK_TYPES, taskTypeName } from '@/subjects/tasks/task-kinds'
import { cardStatusOf } from './card-status'

export type LooseTask = Foreign<TaskRecord>

const WEEK = 7 * 24 * 3600_000
/** How databases write that there is no time. */
const NO_TIME = '0000-00-00 00:00:00'

const SELF_CHECKED = [
  'check_in',
  'browse',
  'share',
  'follow_brand',
  'brand_contact',
  'trial',
  'survey',
  'content',
  'store_visit',
  'interaction',
  'like',
  'profile',
]
const PERIODS: Record<string, string> = {
  once: 'taskPage.periodOnce',
  daily: 'taskPage.periodDaily',
  weekly: 'taskPage.periodWeekly',
  monthly: 'taskPage.periodMonthly',
}

const SIGNIN = 'taskPage.goSignin'
const ACTION_LABELS: Record<string, string> = {
  signin_auto: SIGNIN,
  check_in_auto: SIGNIN,
  check_in: SIGNIN,
  exchange_auto: 'taskPage.goExchange',
  browse_auto: 'taskPage.goDoTask',
}
const TYPE_LABELS: Record<string, string> = { signin: SIGNIN, check_in: SIGNIN, trial: 'taskPage.goTrial', exchange: 'taskPage.goExchange' }
const ROUTE_LABELS: [parts: string[], label: string][] = [
  [['signin', 'checkin'], SIGNIN],
  [['trial'], 'taskPage.goTrial'],
  [['exchange', 'mall', 'product'], 'taskPage.goExchange'],
]

/** Its settings travel under three names, as a record or as its text. */
export const configOf = ({ task_config, requirements, config }: LooseTask): PlainRecord => recordOf(task_config ?? requirements ?? config)

function logoOf(task: LooseTask): string {
  const address = textOf(task.brand_logo, task.brand_logo_url, task.logo_url, task.logo)
  return /^(?:wxfile|data|blob):/i.test(address) ? address : resolveImageUrl(address.replace(/^(?:\.\.\/)+/, '/').replace(/^\.\//, ''))
}

function badgesOf(task: LooseTask, primary: string) {
  const isSet = (flag: unknown) => numberOf(flag) !== 0
  const made = task.created_at ? (parseServerTime(task.created_at) ?? 0) : 0
  const own = Array.isArray(task.marketing_badge) ? task.marketing_badge.map(recordOf).filter(({ text }) => text) : []
  return [
    ...(isSet(task.is_hot) ? [{ type: 'hot', text: t('venueBrandPage.badgeHot') }] : []),
    ...(isSet(task.is_new) && serverNow() - made < WEEK ? [{ type: 'new', text: t('venueBrandPage.badgeNew') }] : []),
    ...(isSet(task.is_recommended ?? task.is_recommend) ? [{ type: 'recommend', text: t('venueBrandPage.badgeRecommend') }] : []),
    ...own.map(({ text, color }) => ({ type: 'custom', text: String(text), color: textOf(color) || primary })),
  ] as { type: string; text: string; color?: string }[]
}

export function normalizeTaskCard(task: LooseTask, { userRecord = false } = {}) {
  const primary = usePersonalizationStore().themeColor
  const config = configOf(task)
  const rule = recordOf(task.complete_rule ?? config.complete_rule)
  const brandId = numberOf(task.brand_id, task.merchant_id)
  const isBrand = brandId > 0
  const brandLogo = logoOf(task)
  const end = textOf(task.end_time) === NO_TIME ? 0 : (parseServerTime(task.end_time) ?? 0)

  const reward = numberOf(task.reward_integral, task.reward_points)
  const progressTarget = numberOf(task.target) || numberOf(rule.target)
  const progressCurrent = numberOf(task.current_progress)

  const taskTypeCode = wordOf(task.task_type_code ?? task.taskTypeCode)
  const taskType = wordOf(task.task_type ?? task.type ?? task.category)
  const targetRoute = wordOf(textOf(config.target_route, config.target_url, task.target_route, task.target_url))
  const actionType = wordOf(textOf(config.action_type, task.action_type, task.verify_mode, task.auto_verify_type, rule.action_type))

  return {
    id: Number(task.id),
    /** The task itself: a part in it has an id of its own. */
    taskId: numberOf(task.task_id, task.id),
    brand_id: brandId,
    brandName: textOf(task.brand_name) || (isBrand ? t('taskPage.typeBrand') : t('taskPage.platformTask')),
    brandInitial: (Array.from(textOf(task.brand_initial, task.brand_name))[0] ?? (isBrand ? '品' : '平')).toUpperCase(),
    brandColor: isBrand ? primary : '#404040',
    brandLogo,
    cardImage: isBrand ? brandLogo : resolveImageUrl('/static/images/pembrik/renwuya.png'),
    cardImageKind: !isBrand ? 'platform-ip' : brandLogo ? 'brand-logo' : 'fallback',
    cardImageFailed: false,
    cardImageLoaded: false,
    typeLabel: taskTypeName(TASK_TYPES.includes(taskTypeCode) ? taskTypeCode : taskType),
    typeBg: isBrand ? `${primary}14` : '#F5F5F5',
    typeColor: isBrand ? primary : '#737373',
    title: textOf(task.title),
    desc: textOf(task.description),
    reward,
    isAd: isAdTask(task),
    isLockedEgg: isLockedEggTask(task),
    autoGranted: isAutoGrantedTask(task),
    isGoldEggFamily: isGoldEggFamilyTask(task),
    staySeconds: numberOf(config.min_stay_seconds),
    claimedCount: numberOf(task.taken_count, task.claimed_count, task.participant_count, task.joined_count),
    progressTarget,
    progressCurrent,
    progressPercent: progressTarget > 0 ? Math.min(100, Math.round((progressCurrent / progressTarget) * 100)) : 0,
    endTimeStamp: end,
    taskTypeCode,
    taskType,
    targetRoute,
    actionType,
    actionLabelKey:
      ACTION_LABELS[actionType] ??
      TYPE_LABELS[taskTypeCode] ??
      TYPE_LABELS[taskType] ??
      ROUTE_LABELS.find(([parts]) => parts.some((part) => targetRoute.includes(part)))?.[1] ??
      (actionType.includes('claim') ? 'taskPage.goClaim' : 'taskPage.goDoTask'),
    level: reward >= 200 ? 'L3' : reward >= 100 ? 'L2' : 'L0',
    badge: reward >= 200 ? '爆' : reward >= 100 ? '赚' : '',
    status: cardStatusOf(task, userRecord, end > 0 && end < serverNow()),
    user_task_status: numberOf(task.user_task_status, task.status_num),
    user_task_record_id: numberOf(task.user_task_record_id, task.record_id),
    record_id: numberOf(task.record_id, task.user_task_record_id),
    lock_reason: textOf(task.lock_reason),
    // One's own shop leaves its tasks to guests, whatever their level.
    lock_level: (task.lock_reason !== 'own' && numberOf(task.min_user_level)) || ('' as const),
    marketingBadges: badgesOf(task, primary),
    autoVerifyEnabled:
      numberOf(task.auto_verify_enabled) === 1 || !!task.auto_verify_type || SELF_CHECKED.includes(textOf(recordOf(task.config).type)),
    periodLabel: PERIODS[textOf(task.task_period) || 'once'] ?? 'taskPage.periodOnce',
    can_review: !!task.can_review,
    has_reviewed: !!task.has_reviewed,
  }
}

export type TaskCard = ReturnType<typeof normalizeTaskCard>

/** The member's part in the task, by which its reward is claimed; 0 when there is none. */
export const recordIdOf = (card: TaskCard) => card.user_task_record_id || card.record_id
