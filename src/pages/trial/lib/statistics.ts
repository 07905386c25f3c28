/** What a member's applications come to. */
import { TRIAL_STATUS } from '@/api/codes'
import { extractList } from '@/api/helpers'
import { numberOf } from '@/utils/fields'
import { applicationStatus, isFinished } from './applications'

/** Eggs for a report that was accepted. */
const REWARD = 50

/** Samples out of machines have no report that brings eggs, and do not count. */
export function sumUp(answer: unknown) {
  const applications = extractList(answer).filter(({ type }) => (type ?? 'online') === 'online')
  const report_count = applications.filter(isFinished).length
  return {
    total_apply: applications.length,
    success_count: applications.filter((application) => applicationStatus(application) === TRIAL_STATUS.approved).length,
    report_count,
    // A rejected application has its eggs back.
    integral_cost: applications
      .filter((application) => applicationStatus(application) !== TRIAL_STATUS.rejected)
      .reduce((sum, { integral_price }) => sum + numberOf(integral_price), 0),
    integral_earn: REWARD * report_count,
  }
}
