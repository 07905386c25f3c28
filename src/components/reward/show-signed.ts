/** A sign-in is told the same way wherever it was done: what it has brought, and how long the streak is. */
import type { SigninResult } from '@/api/modules/signin'
import { t } from '@/utils/i18n'
import { useRewardPopup } from './useRewardPopup'

type Signed = Pick<SigninResult, 'points_earned' | 'continuous_days'> & Partial<Pick<SigninResult, 'bonus_points'>>

export function showSigned({ points_earned, bonus_points: eggs, continuous_days: n = 1 }: Signed): void {
  useRewardPopup().showPopup(t('parts.signed'), points_earned, t(eggs ? 'parts.signedBonus' : 'parts.signedStreak', { n, eggs }))
}
