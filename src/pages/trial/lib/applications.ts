/** Where a member's application stands. Some answers say it in a word. */
import { TRIAL_STATUS } from '@/api/codes'
import { isPlainObject, wordOf } from '@/utils/fields'

export type TrialStatus = (typeof TRIAL_STATUS)[keyof typeof TRIAL_STATUS]

const WORDS: [word: string, status: TrialStatus][] = [
  ['pending', TRIAL_STATUS.waiting],
  ['approved', TRIAL_STATUS.approved],
  ['rejected', TRIAL_STATUS.rejected],
  ['completed', TRIAL_STATUS.done],
]

/** Nothing for a state that this app does not know. */
export function applicationStatus(application: unknown): TrialStatus | undefined {
  const status = isPlainObject(application) ? application.status : application
  return (
    WORDS.find(([word]) => word === wordOf(status))?.[1] ?? Object.values(TRIAL_STATUS).find((known) => String(known) === String(status))
  )
}
