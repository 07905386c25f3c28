/** What a member's applications come to. */
import { TRIAL_STATUS } from '@/api/codes'
import { extractList } from '@/api/helpers'
import { numberOf } from '@/utils/fields'
import { applicationStatus } from './applications'

/** Eggs for a report that was accepted. */
const REWARD = 50

/** Samples out of machines have no report that brings eggs, and do not count. */
export function sumUp(answer: unknown) {
  const applications = extractList(answer).filter(({ type }) => (type ?? 'online') === 'online')
  const count = (wanted: number) => applications.filter((application) => applicationStatus(application) === wanted).length
  const reports = count(TRIAL_STATUS.completed)
  return {
    applied: applications.length,
    approved: count(TRIAL_STATUS.approved),
    reports,
    spent: applications.reduce((sum, { integral_price }) => sum + numberOf(integral_price), 0),
    earned: REWARD * reports,
  }
}
