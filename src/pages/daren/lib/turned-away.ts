/** Pages for creators tell others how to become one. Each server has a number of its own for it. */
import { reasonOf } from '@/api/codes'
import type { ApiRequestError } from '@/utils/request'
import { hushFailure } from '@/utils/request/failure-words'

/** The server is broken, too busy, or wants to know who asks: that says nothing of the member. */
const isOwnTrouble = (code: number) => code === 401 || code === 429 || (code >= 500 && code <= 599) || (code >= 80001 && code <= 80006)

/** Whether the server answered, and said no. */
export function isTurnedAway(error: unknown): boolean {
  const { bizCode, isSessionOver, isSilent401 } = (error ?? {}) as Partial<ApiRequestError>
  const code = reasonOf(error)
  // Some servers name their refusals in words.
  return (!!bizCode || code > 0) && !isOwnTrouble(code) && !isSessionOver && !isSilent401
}

/**
 * Undefined for whom the server doesn't serve; an answer without a record is an empty one. Whoever got the first page of a list
 * is served: a refused further `page` has failed.
 */
export const orTurnedAway = <T extends object>(answer: Promise<T>, page = 1): Promise<T | undefined> =>
  answer.then(
    (record) => record ?? ({} as T),
    (error: unknown) => {
      if (page > 1 || !isTurnedAway(error)) throw error
      hushFailure()
      return undefined
    },
  )
