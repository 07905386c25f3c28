/** Where a member's application stands. Some answers give the state as a word. */
import { isPlainObject, wordOf } from '@/utils/fields'

export const APPLICATION = { pending: 0, approved: 1, rejected: 2, completed: 3, reviewed: 4 } as const
export type ApplicationStatus = (typeof APPLICATION)[keyof typeof APPLICATION]

/** Nothing for a state that this app does not know. */
export function applicationStatus(application: unknown): ApplicationStatus | undefined {
  const status = isPlainObject(application) ? application.status : application
  const found = Object.entries(APPLICATION).find(([word, number]) => word === wordOf(status) || String(number) === String(status))
  return found?.[1]
}
