/** A card of any task list of the page, made from a task or from the member's part in it. */
import type { TaskParticipationRecord, TaskRecord } from '@/api/modules/task'
import { usePersonalizationStore } from '@/stores/user/personalization'
import { numberOf, recordOf, textOf, wordOf, type PlainRecord, type Foreign } from '@/utils/fields'
import { t, type TextKey } from '@/utils/i18n'
import { resolveImageUrl } from '@/utils/server-address'
import { parseServerTime, serverNow } from '@/utils/server-time'
import { ownTaskOf, settingsOf, taskOf } from '@/subjects/tasks/task'
import { isAdTask, isAutoGrantedTask, isGoldEggFamilyTask, isLockedEggTask, taskTypeName, TASK_PERIODS } from '@/subjects/tasks/task-kinds'
import { cardStatusOf } from './card-status'

export type LooseTask = Foreign<TaskRecord>

const WEEK = 7 * 24 * 3600_000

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

const SIGNIN = 'taskPage.goSignin'
const ACTION_LABELS: Record<string, TextKey> = {
  signin_auto: SIGNIN,
  check_in_auto: SIGNIN,
  check_in: SIGNIN,
  exchange_auto: 'taskPage.goExchange',
  browse_auto: 'taskPage.goDoTask',
}
const TYPE_LABELS: Record<string, TextKey> = {
  signin: SIGNIN,
  check_in: SIGNIN,
  trial: 'taskPage.goTrial',
  exchange: 'taskPage.goExchange',
}
const ROUTE_LABELS: [parts: string[], label: TextKey][] = [
  [['signin', 'checkin'], SIGNIN],
  [['trial'], 'taskPage.goTrial'],
  [['exchange', 'mall', 'product'], 'taskPage.goExchange'],
]

/** Its settings travel under three names, as a record or as its text. */
export function configOf(task: LooseTask): PlainRecord {
  const settings = settingsOf(task)
  return Object.keys(settings).length ? settings : recordOf(task.config)
}

function logoOf(address: string): string {
  return /^(?:wxfile|data|blob):/i.test(address) ? address : resolveImageUrl(address.replace(/^(?:\.\.\/)+/, '/').replace(/^\.\//, ''))
}

function badgesOf(task: LooseTask, primary: string) {
  const isSet = (flag: unknown) => numberOf(flag) !== 0
  const made = task.created_at ? (parseServerTime(task.created_at) ?? 0) : 0
  const ownBadges = Array.isArray(task.marketing_badge) ? task.marketing_badge.map(recordOf).filter(({ text }) => text) : []
  return [
    ...(isSet(task.is_hot) ? [{ type: 'hot', text: t('venueBrandPage.badgeHot') }] : []),
    ...(isSet(task.is_new) && serverNow() - made < WEEK ? [{ type: 'new', text: t('venueBrandPage.badgeNew') }] : []),
    ...(isSet(task.is_recommended ?? task.is_recommend) ? [{ type: 'recommend', text: t('venueBrandPage.badgeRecommend') }] : []),
    ...ownBadges.map(({ text, color }) => ({ type: 'custom', text: String(text), color: textOf(color) || primary })),
  ] as { type: string; text: string; color?: string }[]
}

export function normalizeTaskCard(record: LooseTask, { userRecord = false } = {}) {
  const task = userRecord ? ownTaskOf(record as Foreign<TaskParticipationRecord>) : taskOf(record)
  const primary = usePersonalizationStore().themeColor
  const config = configOf(task)
  const rule = recordOf(task.complete_rule ?? config.complete_rule)
  const { brand_id: brandId, reward_integral: reward, target: progressTarget, current: progressCurrent } = task
  const isBrand = brandId > 0
  const brandLogo = logoOf(task.brand_logo)
  const end = parseServerTime(task.end_time) ?? 0
  const taskType = task.task_type
  const targetRoute = wordOf(textOf(config.target_route, config.target_url, task.target_route, task.target_url))
  const actionType = wordOf(textOf(config.action_type, task.action_type, task.verify_mode, task.auto_verify_type, rule.action_type))

  return {
    id: Number(record.id),
    /** The task itself: a part in it has an id of its own. */
    taskId: task.id,
    brand_id: brandId,
    brandName: task.brand_name || (isBrand ? t('taskPage.typeBrand') : t('taskPage.platformTask')),
    brandInitial: (Array.from(textOf(task.brand_initial, task.brand_name))[0] ?? (isBrand ? '品' : '平')).toUpperCase(),
    brandColor: isBrand ? primary : '#404040',
    brandLogo,
    cardImage: isBrand ? brandLogo : resolveImageUrl('/static/images/pembrik/renwuya.png'),
    cardImageKind: !isBrand ? 'platform-ip' : brandLogo ? 'brand-logo' : 'fallback',
    cardImageFailed: false,
    cardImageLoaded: false,
    typeLabel: taskTypeName(taskType),
    typeBg: isBrand ? `${primary}14` : '#F5F5F5',
    typeColor: isBrand ? primary : '#737373',
    title: task.title,
    image: task.image,
    desc: task.description,
    reward,
    isAd: isAdTask(task),
    isLockedEgg: isLockedEggTask(task),
    autoGranted: isAutoGrantedTask(task),
    isGoldEggFamily: isGoldEggFamilyTask(task),
    staySeconds: numberOf(config.min_stay_seconds),
    claimedCount: task.participants,
    progressTarget,
    progressCurrent,
    progressPercent: progressTarget > 0 ? Math.min(100, Math.round((progressCurrent / progressTarget) * 100)) : 0,
    endTimeStamp: end,
    taskType,
    targetRoute,
    actionType,
    actionLabelKey:
      ACTION_LABELS[actionType] ??
      TYPE_LABELS[taskType] ??
      ROUTE_LABELS.find(([parts]) => parts.some((part) => targetRoute.includes(part)))?.[1] ??
      (actionType.includes('claim') ? 'taskPage.goClaim' : 'taskPage.goDoTask'),
    level: reward >= 200 ? 'L3' : reward >= 100 ? 'L2' : 'L0',
    badge: reward >= 200 ? '爆' : reward >= 100 ? '赚' : '',
    status: cardStatusOf(record, userRecord, end > 0 && end < serverNow()),
    user_task_status: task.user_task_status ?? 0,
    record_id: task.record_id,
    lock_reason: textOf(task.lock_reason),
    // One's own shop leaves its tasks to guests, whatever their level.
    lock_level: (task.lock_reason !== 'own' && task.min_user_level) || ('' as const),
    marketingBadges: badgesOf(task, primary),
    autoVerifyEnabled:
      numberOf(task.auto_verify_enabled) === 1 || !!task.auto_verify_type || SELF_CHECKED.includes(textOf(recordOf(task.config).type)),
    periodLabel: TASK_PERIODS[task.task_period]!,
    can_review: !!task.can_review,
    has_reviewed: !!task.has_reviewed,
  }
}

export type TaskCard = ReturnType<typeof normalizeTaskCard>

/** The member's part in the task, by which its reward is claimed; 0 when there is none. */
export const recordIdOf = (card: TaskCard) => card.record_id
