/** Where a member's application stands. Some answers say it in a word. */
import { TRIAL_STATUS } from '@/api/codes/trial'
import type { TrialApplicationRecord } from '@/api/modules/trial'
import { isPlainObject, wordOf, type Foreign } from '@/utils/fields'

export type TrialStatus = (typeof TRIAL_STATUS)[keyof typeof TRIAL_STATUS]

type Application = Foreign<Pick<TrialApplicationRecord, 'status'>>

/** Reviewing it adds to a finished trial. */
export const isFinished = (application: Application): boolean =>
  [TRIAL_STATUS.completed, TRIAL_STATUS.reviewed].some((status) => status === applicationStatus(application))

/** Nothing for a state that this app does not know. */
export function applicationStatus(application: Application | string | number): TrialStatus | undefined {
  const status = isPlainObject(application) ? application.status : application
  return Object.entries(TRIAL_STATUS).find(([word, number]) => word === wordOf(status) || String(number) === String(status))?.[1]
}
