/** What can be unlocked with experience, as the page shows it. */
import type { ExpUnlockItem } from '@/api/modules/user'
import { numberOf } from '@/utils/fields'

const ICONS = new Map([
  ['icon-task-slot', 'list'],
  ['icon-avatar-frame', 'person'],
  ['icon-nickname-color', 'font'],
])
export const unlockIcon = ({ icon = '', is_unlocked }: ExpUnlockItem): string =>
  ICONS.get(icon) ?? (is_unlocked ? 'checkmarkempty' : 'gift')

/** They come as a list, as the text of one, or with commas between them. */
export function benefitTags({ benefits }: Pick<ExpUnlockItem, 'benefits'>): string[] {
  if (!benefits) return []
  if (Array.isArray(benefits)) return benefits
  try {
    const read: unknown = JSON.parse(benefits)
    return Array.isArray(read) ? read.map(String) : [benefits]
  } catch {
    return benefits
      .split(',')
      .map((tag) => tag.trim())
      .filter(Boolean)
  }
}

export const canAfford = ({ user_exp, exp_cost }: ExpUnlockItem): boolean => numberOf(user_exp) >= exp_cost
