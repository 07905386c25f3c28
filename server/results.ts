/** Answers of scanned codes and venues: a result inside the envelope, so that the page itself says why something is refused. */
import type { VenueCallResult } from '@/api/types'
import type { Call, Handler } from './family'
import { Refusal } from './refusal'

const refused = (error: unknown): VenueCallResult<never> => {
  // What concerns the road, such as a session that has ended, stays the envelope's.
  if (!(error instanceof Refusal) || error.status !== 200) throw error
  return { code: error.code, message: error.message, msg: error.message }
}

type ResultOf<Operation extends (...given: never[]) => Promise<unknown>> =
  Awaited<ReturnType<Operation>> extends VenueCallResult<infer Data> ? Data : never

/** `answers` for an operation that resolves with a `VenueCallResult`: the handler returns its data, or refuses. */
export const answersResult =
  <Operation extends (...given: never[]) => Promise<unknown>>(
    handle: (call: Call) => ResultOf<Operation> | Promise<ResultOf<Operation>>,
  ): Handler =>
  async (call) => {
    try {
      return { code: 0, data: await handle(call) }
    } catch (error) {
      return refused(error)
    }
  }
