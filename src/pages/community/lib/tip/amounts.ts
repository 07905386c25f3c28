/** What the tipping pages offer, in gold eggs. */
import type { TextKey } from '@/utils/i18n'

/** How the page asks for the amount. */
export interface AmountWords {
  title: string
  /** Before what one can give. */
  have: string
  custom?: string
  customHint: string
  unit?: string
  /** What is said to whoever has too few, and the way to more. */
  short: string
  earn: string
}

export interface AmountOption {
  value: number
  /** Key of the word below the figure. */
  label?: TextKey
  icon?: string
}

export const DONATE_AMOUNT_OPTIONS: AmountOption[] = [
  { value: 10, label: 'donatePage.optLike' },
  { value: 20, label: 'donatePage.optSupport' },
  { value: 50, label: 'donatePage.optEncourage' },
  { value: 100, label: 'donatePage.optLove' },
  { value: 200, label: 'donatePage.optAdmire' },
  { value: 520, label: 'donatePage.optDevotion' },
]

export const REWARD_AMOUNT_OPTIONS: AmountOption[] = [
  { value: 10, label: 'rewardPage.optLike' },
  { value: 20, label: 'rewardPage.optEncourage' },
  { value: 50, label: 'rewardPage.optSupport' },
  { value: 100, label: 'rewardPage.optLove' },
  { value: 200, label: 'rewardPage.optAdmire' },
  { value: 500, label: 'rewardPage.optWorship' },
]

export const TIP_AMOUNT_OPTIONS: AmountOption[] = [
  { value: 10, icon: 'hand-up-filled' },
  { value: 50, icon: 'heart-filled' },
  { value: 100, icon: 'star-filled' },
  { value: 200, icon: 'gift-filled' },
  { value: 500, icon: 'medal-filled' },
  { value: 1000, icon: 'vip' },
]
