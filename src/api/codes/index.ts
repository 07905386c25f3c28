/**
 * Why the server refused, where a page reacts to the reason. Of any other refusal the member reads the words, and its
 * number says no more than what it is about. Here stand the reasons that several subjects share; those of one alone, and
 * the states of its records, stand in a file of their own, which app and server read.
 */
export const REFUSED = {
  /** Something is missing, too long or of the wrong kind, or not meant for this. */
  badRequest: 400,
  loginMissing: 401,
  /** The app says so in its own words, whatever ours are; pages that only some may open show something else then. */
  notAllowed: 403,
  /** Not for this member, or not yet: they read our words, which say why. */
  barred: 40301,
  notThere: 404,
  /** Somebody was quicker, or nobody said which of several is meant. */
  conflict: 409,
  tooLarge: 413,
  wrongType: 415,
  /** Too many within a minute. */
  tooFast: 429,
  unavailable: 503,
  /** Of a login. Asked by somebody who typed neither, both say that the session is over: see `SESSION_OVER`. */
  wrongPassword: 10001,
  wrongCode: 10002,
  accountBlocked: 10003,
  accountInactive: 10004,
  loginExpired: 10005,
  renewalExpired: 10006,
  memberMissing: 20001,
  /** What somebody applied with, or proves who they are, is missing, being looked at, or decided. */
  applicationState: 20002,
  /** The balance that the page shows is not the member's. */
  eggsShort: 30001,
  /** It was paid out, or went back. */
  nothingDue: 30002,
  /** More eggs or money than may be given away or taken out, or to somebody who may not have them; and too many wrong tries. */
  overLimit: 30003,
  /** Or it is not the member's. */
  orderMissing: 50001,
  /** As things stand with an order, an application or an activity: too early, too late, or done already. */
  notNow: 50002,
  soldOut: 50003,
  productGone: 50004,
  addressMissing: 50005,
  paymentMissing: 50006,
  orderCancelled: 50007,
  /** A colour or size has to be chosen. */
  choiceMissing: 50009,
  /** Since the member looked at it. */
  priceChanged: 50010,
  /** A coupon, sample or benefit that this member can't have, or can't have now. */
  notClaimable: 60002,
  /** The whole server is being worked on. */
  maintenance: 80001,
  /** What was asked for isn't offered here, or is closed for now. */
  notOpen: 80002,
  tooOften: 80003,
  /** What a form was filled in with. */
  badEntry: 80004,
  /** The store is closed for a while, or takes nobody in this way. */
  storeClosed: 80005,
  /** Too many ask at once: whoever comes back later gets through. */
  busy: 80006,
} as const

/** So servers say that the session is over. */
export const SESSION_OVER: readonly number[] = [REFUSED.loginMissing, REFUSED.wrongPassword, REFUSED.wrongCode]

/** The number of a refusal; 0 for what has none. Some servers refuse by the status of their answer alone. */
export function reasonOf(error: unknown): number {
  const { bizCode, code, statusCode } = (error ?? {}) as { bizCode?: unknown; code?: unknown; statusCode?: unknown }
  return Number(bizCode ?? (Number.isNaN(Number(code ?? undefined)) ? statusCode : code)) || 0
}

export const isRefused = (error: unknown, ...reasons: number[]): boolean => reasons.includes(reasonOf(error))

/** There is no such thing, in whichever way a server says it: by its HTTP status, a code, or the reason that a subject has for it. */
export const isNotThere = (error: unknown, ...reasons: number[]): boolean =>
  Number((error as { statusCode?: unknown } | null)?.statusCode) === REFUSED.notThere ||
  isRefused(error, REFUSED.notThere, 40404, ...reasons)
