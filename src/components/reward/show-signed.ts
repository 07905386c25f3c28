/** A sign-in is told the same way wherever it was done: what it has brought, and how long the streak is. */
import { bodyOf } from '@/api/helpers'
import type { SigninResult } from '@/api/modules/signin'
import { showToast } from '@/utils/dialog'
import { signinEggs } from '@/subjects/tasks/signin'
import { countOf, numberOf, type Foreign } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { useRewardPopup } from './useRewardPopup'

/** An answer without a word is a yes, too. */
export function showSigned(answer: Foreign<SigninResult> | null | undefined): void {
  const result = bodyOf<Foreign<SigninResult>>(answer)
  const { bonus_points, continuous_reward, continuous_days } = result
  const earned = signinEggs(result)
  if (!earned) return showToast(t('parts.signed'), { done: true })
  const eggs = numberOf(bonus_points, continuous_reward)
  const words = t(eggs ? 'parts.signedBonus' : 'parts.signedStreak', { n: countOf(continuous_days, 1), eggs })
  useRewardPopup().showPopup(t('parts.signed'), earned, words)
}
