import { isNotThere, isRefused } from '@/api/codes'
import { hushFailure } from '@/utils/request/failure-words'

const wordsOf = (error: unknown) => String((error as Error | null)?.message ?? '')

/** Nobody knows this school or campus yet, whether the server says it by a number or in words alone. */
export const isUnknown = (error: unknown): boolean => isNotThere(error) || /不存在|404/.test(wordsOf(error))
/** Nobody has looked at what lies around it. */
export const isUnsurveyed = (error: unknown, reason: number): boolean => isRefused(error, reason) || /40406|尚未采集/.test(wordsOf(error))

export const orUnknown = <T,>(answer: Promise<T>): Promise<T | undefined> =>
  answer.catch((error: unknown) => {
    if (!isUnknown(error)) throw error
    hushFailure()
    return undefined
  })
