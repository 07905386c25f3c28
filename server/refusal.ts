/** The server's answer to a request it does not fulfil. Its message is meant for the member, so it is written in their words. */
export class Refusal extends Error {
  constructor(
    readonly code: number,
    message: string,
    readonly status = 200,
    readonly data: unknown = null,
  ) {
    super(message)
  }
}

/**
 * Ends a call. Business refusals travel with HTTP status 200, because the app shows the message of such answers only;
 * statuses of their own are for the road itself: 401 no session, 404 unknown address, 429 too often.
 */
export function refuse(code: number, message: string, status?: number, data?: unknown): never {
  throw new Refusal(code, message, status, data)
}

/**
 * What stands in a member's way, in the words with which the act refuses; empty where nothing does. Records tell it by the
 * same check that the act makes, so that no list offers what will be refused:
 *
 *   block_reason: obstacle(() => checkPiece(db, offer, visitorId, now))
 */
export function obstacle(check: () => unknown): string {
  try {
    check()
    return ''
  } catch (error) {
    if (error instanceof Refusal) return error.message
    throw error
  }
}
