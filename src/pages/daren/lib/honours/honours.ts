/** Achievements and badges as the page shows them. */
import { type TextKey, type TextKeys } from '@/utils/i18n'
import type { CreatorAchievement, CreatorBadge } from '@/api/modules/daren'
import { hasOwn, numberOf, flagIn, textOf } from '@/utils/fields'

export interface Badge extends CreatorBadge {
  unlocked: boolean
}

function badgeOf(badge: CreatorBadge): Badge {
  const { id, badge_config_id, config_id, has_badge, status, unlocked, is_equipped } = badge
  return {
    ...badge,
    id: id ?? badge_config_id ?? config_id,
    config_id: config_id ?? badge_config_id,
    is_equipped: numberOf(is_equipped),
    unlocked: numberOf(has_badge) === 1 || numberOf(status) === 1 || flagIn({ unlocked }, 'unlocked'),
  }
}

/** Worn ones first, then the others that the creator has; each group in the order of the answer. */
export function badgesOf(list: CreatorBadge[]): Badge[] {
  const placeOf = ({ is_equipped, unlocked }: Badge) => (is_equipped === 1 ? 0 : unlocked ? 1 : 2)
  return list.map(badgeOf).sort((one, other) => placeOf(one) - placeOf(other))
}

const ICON = /^[a-z][a-z\d-]*$/
export function badgeIcon({ icon, unlocked }: Badge): string {
  const name = textOf(icon)
  return !unlocked ? 'locked' : ICON.test(name) ? name : 'medal-filled'
}

const FRAMES: Record<string, string> = { silver: 'silver', gold: 'gold', diamond: 'diamond', legendary: 'legendary', king: 'legendary' }
export const frameOf = ({ grade }: CreatorBadge) => (hasOwn(FRAMES, textOf(grade)) ? FRAMES[textOf(grade)]! : 'bronze')

/** How far it is, in per cent; some servers send its figures alone. */
export const progressIn = ({ progress, current = 0, target = 0 }: CreatorAchievement): number =>
  progress ?? (target > 0 ? (100 * current) / target : 0)

export const TABS = ['all', 'unlocked', 'locked', 'badge'] as const
export type Tab = (typeof TABS)[number]

export const shownOf = (list: CreatorAchievement[], tab: Tab, category: string) =>
  list.filter(
    (achievement) =>
      (tab === 'all' || flagIn(achievement, 'unlocked') === (tab === 'unlocked')) &&
      (category === 'all' || achievement.category === category),
  )

const CATEGORIES: Record<string, TextKeys['darenAchievementPage']> = {
  task: 'catTask',
  income: 'catIncome',
  social: 'catSocial',
  special: 'catSpecial',
}
export const categoryKey = (category = ''): TextKey =>
  hasOwn(CATEGORIES, category) ? `darenAchievementPage.${CATEGORIES[category]!}` : 'common.all'
export const CATEGORY_IDS = ['all', ...Object.keys(CATEGORIES)]

/** A glyph of ours; anything else is a sign that shows itself. */
export const isGlyph = (icon = '') => ICON.test(icon)
