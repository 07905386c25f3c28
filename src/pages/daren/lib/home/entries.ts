/** Where a creator's home page leads, and what the programme offers. */
import type { TextKey } from '@/utils/i18n'
import { canOpen } from '@/utils/navigation'
import type { Ground, Thing } from '@/utils/thing-pictures'

/**
 * The order here is the order shown. Each page path is also what decides whether its shortcut
 * appears.
 */
const SHORTCUTS: { label: TextKey; thing: Thing; ground: Ground; page: string }[] = [
  { label: 'darenIndexPage.levelBenefits', thing: 'star', ground: 'sand', page: '/pages/daren/level' },
  { label: 'darenIndexPage.commissionCenter', thing: 'money-bag', ground: 'clay', page: '/pages/daren/commission' },
  { label: 'darenIndexPage.exclusiveTasks', thing: 'clipboard', ground: 'pond', page: '/pages/daren/tasks' },
  { label: 'darenIndexPage.darenRanking', thing: 'trophy', ground: 'plum', page: '/pages/daren/ranking' },
]

/**
 * A function and not a constant, so canOpen is asked on each call rather than once at import.
 */
export const shortcuts = () => SHORTCUTS.filter(({ page }) => canOpen(page))

/**
 * The const assertion keeps keys and icons as literal types, so text keys built from them can be
 * checked.
 */
export const BENEFITS = [
  { key: 'benefitCommission', icon: 'wallet-filled' },
  { key: 'benefitFlow', icon: 'arrow-up' },
  { key: 'benefitMaterial', icon: 'cloud-download-filled' },
  { key: 'benefitPriority', icon: 'medal-filled' },
] as const
