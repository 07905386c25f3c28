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
