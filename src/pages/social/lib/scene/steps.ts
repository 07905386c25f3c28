/** How far a member has come with a campaign, and what may be collected. */
import { bodyOf } from '@/api/helpers'
import { hasOwn, numberOf, recordOf, rowsOf, textIn } from '@/utils/fields'
import type { TextKeys } from '@/utils/i18n'
import { SCENE_STEP } from '@/api/codes/scene'
import type { ParticipationDetail } from '@/api/modules/scene'

const STEPS = [
  { step: SCENE_STEP.joined, word: 'Pending', look: 'is-warn', icon: 'circle', colour: '#FF9800' },
  { step: SCENE_STEP.acted, word: 'Completed', look: 'is-info', icon: 'checkmarkempty', colour: '#2196F3' },
  { step: SCENE_STEP.verified, word: 'Verified', look: 'is-good', icon: 'checkmarkempty', colour: '#4CAF50' },
  { step: SCENE_STEP.issued, word: 'Issued', look: 'is-brand', icon: 'checkmarkempty', colour: '#9C27B0' },
] as const
export const stepOf = (status: number | undefined) =>
  STEPS.find(({ step }) => step === numberOf(status, -1)) ?? ({ ...STEPS[0], word: 'Unknown' } as const)

const SCENES: Record<string, TextKeys['myParticipationsPage'] & TextKeys['participationDetailPage']> = {
  restaurant: 'sceneRestaurant',
  checkout: 'sceneCheckout',
  store: 'sceneStore',
  exhibition: 'sceneExhibition',
}
export const sceneWord = (type = '') => (hasOwn(SCENES, type) && SCENES[type]) || 'sceneFallback'

/** A participation as its page shows it, whatever the answer leaves out. */
export function readParticipation(answer: unknown): ParticipationDetail {
  const { campaign, participation } = bodyOf(answer as ParticipationDetail)
  const part = recordOf(participation)
  return {
    campaign: { ...campaign!, benefit_package: { benefits: rowsOf(campaign?.benefit_package?.benefits) } },
    participation: { ...participation!, verify_code: textIn(part, 'verify_code') },
  }
}

/** "issued" once they came; else whether they can come now, what they wait for, or that they won't come any more. */
export function claimState({ campaign, participation }: ParticipationDetail): 'issued' | 'ready' | 'over' | 'needVerify' | 'needAction' {
  const status = numberOf(participation.action_status, -1)
  const isVerified = !campaign.staff_verify_required
  if (status >= SCENE_STEP.issued) return 'issued'
  if (status >= (isVerified ? SCENE_STEP.acted : SCENE_STEP.verified)) return 'ready'
  if (participation.closed_reason) return 'over'
  return !isVerified && status >= 0 ? 'needVerify' : 'needAction'
}
