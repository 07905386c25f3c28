/**
 * Why the server refused, where a page reacts to the reason. Of any other refusal the member reads the words, and its
 * number says no more than what it is about. Here stand the reasons that several subjects share; those of one alone, and
 * the states of its records, stand in a file of their own, which app and server read.
 */
export const REFUSED = {
  /** The app says so in its own words, whatever ours are; pages that only some may open show something else then. */
  notAllowed: 403,
  /** Not for this member, or not yet: they read our words, which say why. */
  barred: 40301,
  notThere: 404,
  loginExpired: 10005,
  memberMissing: 20001,
  /** The balance that the page shows is not the member's. */
  eggsShort: 30001,
  /** Or it is not the member's. */
  orderMissing: 50001,
  productGone: 50004,
  addressMissing: 50005,
  orderCancelled: 50007,
  /** A colour or size has to be chosen. */
  choiceMissing: 50009,
  /** Since the member looked at it. */
  priceChanged: 50010,
} as const

/** Some servers refuse by the status of their answer alone. */
function reasonOf(error: unknown): unknown {
  const { bizCode, code, statusCode } = (error ?? {}) as { bizCode?: unknown; code?: unknown; statusCode?: unknown }
  return bizCode ?? (Number.isNaN(Number(code ?? undefined)) ? statusCode : code)
}

export const isRefused = (error: unknown, ...reasons: number[]): boolean => reasons.includes(Number(reasonOf(error)))

/** There is no such thing, in whichever way a server says it: by its HTTP status, a code, or the reason that a subject has for it. */
export const isNotThere = (error: unknown, ...reasons: number[]): boolean =>
  Number((error as { statusCode?: unknown } | null)?.statusCode) === REFUSED.notThere ||
  isRefused(error, REFUSED.notThere, 40404, ...reasons)
