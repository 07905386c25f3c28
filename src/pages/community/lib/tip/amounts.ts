/** What the tipping pages offer, in gold eggs. */
import { t } from '@/utils/i18n'

/** How the page asks for the amount. */
export interface AmountWords {
  title: string
  /** Before what one has. */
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
  label?: string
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

/** 9999 → "9999", 15000 → "1.5万", in English "15.0k". */
export const formatFansCount = (count: number): string =>
  count < 10000 ? String(count) : (count / Number(t('communityPage.largeUnitSize'))).toFixed(1) + t('donatePage.largeUnit')
