/** Tasks of brands as their list shows them, and the ways to narrow and order that list. */
import { TASK_STATUS } from '@/api/codes/task'
import type { TaskRecord } from '@/api/modules/task'
import { hasOwn, numberOf, textOf, type FieldOf, type Foreign } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { resolveImageUrl } from '@/utils/server-address'
import { serverNow } from '@/utils/server-time'
import { momentOf } from '../detail/task-state'

export interface MarketingBadge {
  text: string
  color: string
}

export interface BrandTaskCard {
  id: number
  type: string
  brandId: number
  brandName: string
  cover: string
  brandInitial: string
  brandColor: string
  title: string
  desc: string
  reward: number
  level: 'L0' | 'L2' | 'L3'
  badge: string
  quotaUnlimited: boolean
  quotaLeft: number
  participantCount: number
  /** A key of the texts. */
  periodLabel: string
  autoVerifyEnabled: boolean
  marketingBadges: MarketingBadge[]
  canClaim: boolean
  statusLabel: string
  isEnded: boolean
  createdAt: string
}

export const HIGH_REWARD = 200

const PERIODS: Record<string, string> = {
  once: 'taskPage.periodOnce',
  daily: 'taskPage.periodDaily',
  weekly: 'taskPage.periodWeekly',
  monthly: 'taskPage.periodMonthly',
}
const STATUS_WORDS: Record<string, string> = {
  available: 'brandTaskPage.stAvailable',
  in_progress: 'brandTaskPage.stProgress',
  completed: 'brandTaskPage.stCompleted',
  expired: 'brandTaskPage.stExpired',
  pending_review: 'brandTaskPage.stReview',
}
const STATUS_NUMBERS = ['stAvailable', 'stAvailable', 'stProgress', 'stPaused', 'stEnded', 'stCancelled'].map(
  (name) => `brandTaskPage.${name}`,
)

/** Why nothing can be done about a task, whatever state the task itself is in. */
const OVER: Record<string, string> = {
  full: 'taskPage.noPlaces',
  expired: 'brandTaskPage.stEnded',
  pending_review: 'brandTaskPage.stReview',
  completed: 'brandTaskPage.stCompleted',
  claimed: 'brandTaskPage.stCompleted',
}

function statusOf(task: Foreign<TaskRecord>, now: number) {
  const end = momentOf(task.end_time as string)
  const part = textOf(task.participate_status)
  const isEnded = (!!end && end < now) || part === 'expired'
  if (Number(task.user_task_status) === TASK_STATUS.claimable) return { isEnded, canClaim: true, statusLabel: t('taskPage.claimNow') }
  if (hasOwn(OVER, part)) return { isEnded, canClaim: false, statusLabel: t(OVER[part]!) }
  if (task.task_locked && !task.user_has_task) return { isEnded, canClaim: false, statusLabel: t('brandTaskPage.stLocked') }
  const { status } = task
  if (typeof status === 'string' && Number.isNaN(Number(status))) {
    const word = hasOwn(STATUS_WORDS, status) ? status : 'available'
    return { isEnded, canClaim: word === 'available', statusLabel: t(STATUS_WORDS[word]!) }
  }
  const number = Number(status) || 0
  return {
    isEnded,
    canClaim: !isEnded && (number === 1 || number === 2),
    statusLabel: t(isEnded ? 'brandTaskPage.stEnded' : (STATUS_NUMBERS[number] ?? 'brandTaskPage.stAvailable')),
  }
}

const FLAGS: [field: FieldOf<TaskRecord>, textKey: string, color: string][] = [
  ['is_recommended', 'brandTaskPage.badgePick', '#F2A90C'],
  ['is_new', 'brandTaskPage.badgeNew', '#16A34A'],
  ['is_hot', 'brandTaskPage.badgeHot', '#EF4444'],
]
function badgesOf(task: Foreign<TaskRecord>, brandColor: string): MarketingBadge[] {
  const own = Array.isArray(task.marketing_badge) ? (task.marketing_badge as Partial<MarketingBadge>[]) : []
  return [
    ...FLAGS.filter(([field]) => Number(task[field])).map(([, key, color]) => ({ text: t(key), color })),
    ...own.filter((badge) => badge?.text).map(({ text, color }) => ({ text: text!, color: color || brandColor })),
  ]
}

export function brandTaskCardOf(task: Foreign<TaskRecord>, brandColor: string, now = serverNow()): BrandTaskCard {
  const brandName = textOf(task.brand_name, t('taskPage.brandTask'))
  const reward = numberOf(task.reward_integral, task.reward)
  const quota = numberOf(task.total_count, task.total_quota)
  return {
    id: Number(task.id),
    type: textOf(task.task_type_code, task.task_type, task.type),
    brandId: numberOf(task.brand_id, task.merchant_id),
    brandName,
    cover: resolveImageUrl(textOf(task.image, task.cover_image, task.brand_logo)),
    brandInitial: textOf(task.brand_initial, Array.from(brandName)[0]).toUpperCase(),
    brandColor,
    title: textOf(task.title),
    desc: textOf(task.description),
    reward,
    level: reward >= HIGH_REWARD ? 'L3' : reward >= 100 ? 'L2' : 'L0',
    badge: reward >= HIGH_REWARD ? t('brandTaskPage.badgeTop') : reward >= 100 ? t('brandTaskPage.badgeGood') : '',
    quotaUnlimited: quota <= 0,
    quotaLeft: Math.max(0, quota - numberOf(task.taken_count)),
    participantCount: numberOf(task.completed_count, task.taken_count),
    periodLabel: PERIODS[textOf(task.task_period, 'once')] ?? PERIODS.once!,
    autoVerifyEnabled: task.auto_verify_enabled === 1 || !!task.auto_verify_type,
    marketingBadges: badgesOf(task, brandColor),
    createdAt: textOf(task.created_at),
    ...statusOf(task, now),
  }
}

export const SORTS = ['default', 'reward', 'crowd', 'new'] as const
export interface BrandTaskListSettings {
  sort: (typeof SORTS)[number]
  onlyClaimable: boolean
  hideEnded: boolean
  highRewardOnly: boolean
}
export const DEFAULT_SETTINGS: BrandTaskListSettings = { sort: 'default', onlyClaimable: false, hideEnded: false, highRewardOnly: false }

const ORDERS: Record<BrandTaskListSettings['sort'], ((a: BrandTaskCard, b: BrandTaskCard) => number) | undefined> = {
  default: undefined,
  reward: (a, b) => b.reward - a.reward,
  // Where few have been, one is welcome: the fewest come first.
  crowd: (a, b) => a.participantCount - b.participantCount,
  new: (a, b) => (a.createdAt === b.createdAt ? b.id - a.id : a.createdAt < b.createdAt ? 1 : -1),
}

export function arrange(
  cards: BrandTaskCard[],
  { sort, onlyClaimable, hideEnded, highRewardOnly }: BrandTaskListSettings,
): BrandTaskCard[] {
  const shown = cards.filter(
    (card) => (!onlyClaimable || card.canClaim) && (!hideEnded || !card.isEnded) && (!highRewardOnly || card.reward >= HIGH_REWARD),
  )
  return ORDERS[sort] ? shown.sort(ORDERS[sort]) : shown
}
