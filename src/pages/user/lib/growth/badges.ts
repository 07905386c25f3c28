/** Badges as the page shows them: how far each has come, and what it brought. */
import type { AchievementRecord } from '@/api/modules/user'
import { numberOf, textOf } from '@/utils/fields'
import { t, textsOf, type TextKey } from '@/utils/i18n'

const say = textsOf('badgesPage')

/** In the order of their tabs. */
export const GROUPS = {
  persistence: 'badgesPage.tabPersistence',
  tasks: 'badgesPage.tabTask',
  points: 'badgesPage.tabPoints',
  growth: 'badgesPage.tabGrowth',
} as const
type Group = keyof typeof GROUPS

export interface AchievementBadge {
  id: number
  type: string
  group: Group
  earned: boolean
  icon: string
  name: string
  desc: string
  levelName: string
  currentValue: number
  targetValue: number
  percent: number
  rewardIntegral: number
  rewardText: string
  nextText: string
  date: string
}

interface Kind {
  group: Group
  icon: string
  name: TextKey
}
const KINDS = new Map<string, Kind>([
  ['consecutive_verify', { group: 'persistence', icon: 'checkmarkempty', name: 'badgesPage.typeConsecutiveVerify' }],
  ['streak_days', { group: 'persistence', icon: 'star', name: 'badgesPage.typeStreakDays' }],
  ['continuous_complete', { group: 'tasks', icon: 'fire', name: 'badgesPage.typeContinuousComplete' }],
  ['total_tasks', { group: 'tasks', icon: 'list', name: 'badgesPage.typeTotalTasks' }],
  ['high_success_rate', { group: 'growth', icon: 'flag', name: 'badgesPage.typeHighSuccessRate' }],
  ['integral_milestone', { group: 'points', icon: 'wallet', name: 'badgesPage.typeIntegralMilestone' }],
])
const OTHER: Kind = { group: 'growth', icon: 'medal', name: 'badgesPage.unknownName' }

const percentOf = (value: number) => (Number.isFinite(value) ? Math.min(100, Math.max(0, Math.round(value))) : 0)

function rewardText(amount: number, isPaid: boolean): string {
  if (amount <= 0) return ''
  return `${say('reward')} +${amount}${isPaid ? ` · ${say('rewarded')}` : ''}`
}

export function badgeOf(record: Partial<AchievementRecord>): AchievementBadge {
  const type = textOf(record.achievement_type)
  const kind = KINDS.get(type) ?? OTHER
  const next = record.next_level_info
  const earned = Number(record.is_completed) === 1 || numberOf(record.achievement_level) > 0
  const currentValue = numberOf(record.current_value)
  const targetValue = numberOf(next?.target, record.target_value)
  const progress = record.progress_percent ?? (targetValue && (currentValue / targetValue) * 100)
  const rewardIntegral = numberOf(record.reward_integral)
  return {
    id: numberOf(record.id),
    type,
    group: kind.group,
    earned,
    icon: earned ? kind.icon : 'locked',
    name: textOf(record.achievement_name, t(kind.name)),
    desc: textOf(record.description),
    levelName: textOf(record.current_level_info?.name),
    currentValue,
    targetValue,
    percent: earned && !next ? 100 : percentOf(Number(progress)),
    rewardIntegral,
    rewardText: rewardText(rewardIntegral, numberOf(record.reward_granted) === 1),
    nextText: next?.name ? `${say('nextLevel')} · ${next.name}` : earned ? say('maxLevel') : '',
    date: textOf(record.completed_at).split(' ')[0]!,
  }
}

const FILLED = ['star', 'fire', 'flag', 'wallet', 'medal', 'locked']
/** On a medal the shapes are filled, where there is such a shape. */
export const medalIcon = ({ icon }: AchievementBadge) => (FILLED.includes(icon) ? `${icon}-filled` : icon)

/** Only groups that hold a badge have a tab. */
export const tabsOf = (badges: AchievementBadge[]) => [
  { id: 'all', name: say('tabAll') },
  ...Object.entries(GROUPS)
    .filter(([id]) => badges.some(({ group }) => group === id))
    .map(([id, name]) => ({ id, name: t(name) })),
]

export function summaryOf(badges: AchievementBadge[]) {
  const earned = badges.filter((badge) => badge.earned).length
  return { earned, total: badges.length, percent: badges.length && Math.round((earned / badges.length) * 100) }
}
