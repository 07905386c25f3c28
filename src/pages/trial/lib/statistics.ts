/** What a member's applications come to, and which of them wait for the member. */
import { TRIAL_STATUS } from '@/api/codes/trial'
import { extractList } from '@/api/helpers'
import type { TrialApplicationRecord } from '@/api/modules/trial'
import { numberOf } from '@/utils/fields'
import { applicationStatus, isFinished } from './applications'
import { nextStep, WAITING } from './online/next-step'
import { imageOf, titleOf } from './online/useMyTrials'

/** Eggs for a report that was accepted. */
const REWARD = 50

/** Samples out of machines are not approved and have no report that brings eggs: they only wait. */
export function sumUp(answer: unknown) {
  const all = extractList<TrialApplicationRecord>(answer)
  // Without its money an application is none yet.
  const applications = all.filter(({ type, progress }) => type !== 'device' && progress !== 'unpaid' && progress !== 'ended')
  const count = (status: number) => applications.filter((application) => applicationStatus(application) === status).length
  const report_count = applications.filter(isFinished).length
  const steps = all.map((application) => ({ ...nextStep(application), name: titleOf(application), image: imageOf(application) }))
  return {
    total_apply: applications.length,
    // Whoever has reported was approved before.
    success_count: count(TRIAL_STATUS.approved) + report_count,
    report_count,
    /** Written, and not accepted yet. */
    handed_in: applications.filter(({ progress }) => progress === 'submitted').length,
    refused: count(TRIAL_STATUS.rejected),
    // A rejected application has its eggs back.
    integral_cost: applications
      .filter((application) => applicationStatus(application) !== TRIAL_STATUS.rejected)
      .reduce((sum, { integral, integral_price }) => sum + numberOf(integral, integral_price), 0),
    integral_earn: REWARD * report_count,
    waits: WAITING.map((kind) => {
      const things = steps.filter((step) => step.kind === kind)
      return { kind, things, urls: things.map(({ url }) => url!) }
    }).filter(({ urls }) => urls.length),
  }
}
