/** Tasks of brands as their list shows them, and the ways to narrow and order that list. */
import type { TaskRecord } from '@/api/modules/task'
import { isAdTask, TASK_PERIODS } from '@/subjects/tasks/task-kinds'
import { hasOwn, numberOf, type FieldOf, type Foreign, textIn } from '@/utils/fields'
import { t, type TextKey } from '@/utils/i18n'
import { resolveImageUrl } from '@/utils/server-address'
import { serverNow } from '@/utils/server-time'
import { isClaimable, isOver, standingOf, taskOf, type Standing, type TaskItem } from '@/subjects/tasks/task'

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
  inAdCoins: boolean
  badge: string
  quotaUnlimited: boolean
  quotaLeft: number
  participantCount: number
  /** A key of the texts. */
  periodLabel: TextKey
  autoVerifyEnabled: boolean
  marketingBadges: MarketingBadge[]
  canClaim: boolean
  /** Begun: nothing to take any more, but a way to go on. */
  canGoOn?: boolean
  statusLabel: string
  isEnded: boolean
  createdAt: string
}

export const HIGH_REWARD = 200
const GOOD_REWARD = 100

const STATUS_WORDS: Record<string, TextKey> = {
  available: 'brandTaskPage.stAvailable',
  in_progress: 'brandTaskPage.stProgress',
  completed: 'brandTaskPage.stCompleted',
  expired: 'brandTaskPage.stExpired',
  pending_review: 'brandTaskPage.stReview',
}
const STATUS_NUMBERS = ['stAvailable', 'stAvailable', 'stProgress', 'stPaused', 'stEnded', 'stCancelled'] as const

/** What the member's part says goes before what the task says of itself. */
const STANDINGS: Partial<Record<Standing, TextKey>> = {
  ended: 'brandTaskPage.stEnded',
  full: 'taskPage.noPlaces',
  locked: 'brandTaskPage.stLocked',
  reviewing: 'brandTaskPage.stReview',
  done: 'brandTaskPage.stCompleted',
}

function statusOf(task: TaskItem, now: number) {
  const isEnded = isOver(task, now)
  if (isClaimable(task)) return { isEnded, canClaim: true, statusLabel: t('taskPage.claimNow') }
  // The end of the task has its own rules below.
  const standing = standingOf(task, 0)
  // Whoever is under way keeps their place.
  const isFullForOthers = standing === 'full' && numberOf(task.status) === 2
  if (standing && hasOwn(STANDINGS, standing) && !isFullForOthers) return { isEnded, canClaim: false, statusLabel: t(STANDINGS[standing]!) }
  // Of a task that is listed without a word, nobody says that it is closed.
  const { status = standing === 'joined' ? 2 : 1 } = task
  if (typeof status === 'string' && Number.isNaN(Number(status))) {
    const word = hasOwn(STATUS_WORDS, status) ? status : 'available'
    return { isEnded, canClaim: word === 'available', canGoOn: word === 'in_progress', statusLabel: t(STATUS_WORDS[word]!) }
  }
  const number = numberOf(status)
  return {
    isEnded,
    canClaim: !isEnded && (number === 1 || number === 2),
    statusLabel: t(`brandTaskPage.${isEnded ? 'stEnded' : (STATUS_NUMBERS[number] ?? 'stAvailable')}`),
  }
}

const FLAGS: [field: FieldOf<TaskRecord>, textKey: TextKey, color: string][] = [
  ['is_recommended', 'brandTaskPage.badgePick', '#F2A90C'],
  ['is_new', 'brandTaskPage.badgeNew', '#16A34A'],
  ['is_hot', 'brandTaskPage.badgeHot', '#EF4444'],
]
function badgesOf(task: TaskItem, brandColor: string): MarketingBadge[] {
  const ownBadges = Array.isArray(task.marketing_badge) ? (task.marketing_badge as Partial<MarketingBadge>[]) : []
  return [
    ...FLAGS.filter(([field]) => Number(task[field])).map(([, key, color]) => ({ text: t(key), color })),
    ...ownBadges.filter((badge) => badge?.text).map(({ text, color }) => ({ text: text!, color: color || brandColor })),
  ]
}

export function brandTaskCardOf(record: Foreign<TaskRecord>, brandColor: string, now = serverNow()): BrandTaskCard {
  const task = taskOf(record)
  const { id, title, total_count: total, reward_integral: reward } = task
  const brandName = task.brand_name || t('taskPage.brandTask')
  return {
    id,
    type: task.task_type,
    brandId: task.brand_id,
    brandName,
    cover: resolveImageUrl(task.image || task.brand_logo),
    brandInitial: (textIn(task, 'brand_initial') || Array.from(brandName)[0]!).toUpperCase(),
    brandColor,
    title,
    desc: task.description,
    reward,
    inAdCoins: isAdTask(task),
    badge: reward >= HIGH_REWARD ? t('brandTaskPage.badgeTop') : reward >= GOOD_REWARD ? t('brandTaskPage.badgeGood') : '',
    quotaUnlimited: total <= 0,
    quotaLeft: total <= 0 ? 0 : task.remaining_quota,
    participantCount: numberOf(task.completed_count, task.participants),
    periodLabel: TASK_PERIODS[task.task_period]!,
    autoVerifyEnabled: numberOf(task.auto_verify_enabled) === 1 || !!task.auto_verify_type,
    marketingBadges: badgesOf(task, brandColor),
    createdAt: textIn(task, 'created_at'),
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
