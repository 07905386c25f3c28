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
 * Undefined for whom the server doesn't serve; an answer without a record is an empty one. Whoever has something before them
 * was served: to them a refusal is a failure, and what they see stays.
 */
export const orTurnedAway = <T extends object>(answer: Promise<T>, wasServed = false): Promise<T | undefined> =>
  answer.then(
    (record) => record ?? ({} as T),
    (error: unknown) => {
      if (wasServed || !isTurnedAway(error)) throw error
      hushFailure()
      return undefined
    },
  )
