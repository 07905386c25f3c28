import { t, type TextKey } from '@/utils/i18n'

const TIERS = new Map<string, TextKey>([
  ['high', 'brandReviewPage.tierHigh'],
  ['mid', 'brandReviewPage.tierMid'],
  ['low', 'brandReviewPage.tierLow'],
])

/** How good a brand is, in a word; nothing for a word that the server made up since. */
export const tierLabel = (tier: string): string => (TIERS.has(tier) ? t(TIERS.get(tier)!) : '')
