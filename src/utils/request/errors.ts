/** The envelope of every answer, and the one shape of every failed call. */
import { isRefused, REFUSED } from '@/api/codes'
import { sayIfKnown } from '@/utils/i18n'
import { withoutPlatformWords } from '@/utils/platform'

/** A reward that paid itself. */
export interface RewardNews {
  /** What it is for. */
  message: string
  amount: number
  coin: 'eggs' | 'ad'
}

export interface ApiEnvelope<T = unknown> {
  code?: number | string | null
  message?: string
  data: T
  success?: boolean
  /** Came since the last answer. */
  rewards?: RewardNews[]
}

/** True also for a code of 0 and for answers without one. */
export function isEnvelopeSuccess(body: unknown): body is ApiEnvelope {
  if (!body || typeof body !== 'object') return false
  const { success, code } = body as ApiEnvelope
  if (success === true || code === undefined || code === null || code === '') return true
  const number = Number(code)
  return number === 0 || (number >= 200 && number <= 299)
}

interface Details {
  /** Business code, or HTTP status. */
  statusCode?: number | string
  bizCode?: number | string | null
  data?: unknown
  code?: string
  url?: string
  isRateLimit?: boolean
  isApiUnavailable?: boolean
  isTimeout?: boolean
  isOffline?: boolean
  /** Nothing came back from the server itself. */
  isUnanswered?: boolean
  /** The same for what must not be done twice: the message says that it may be done. */
  isInDoubt?: boolean
  isSessionOver?: boolean
  /** The server gave no reason in words. */
  isWordless?: boolean
  /** Nobody shows these; pages test for them to stay quiet. */
  isSilent401?: boolean
  silent?: boolean
}
export type ApiRequestError = Error & Details

export const createRequestError = (message: string, details: Details = {}): ApiRequestError => Object.assign(new Error(message), details)

/** The app's own words for an HTTP status or business code; "" when it has none. */
export const describeCode = (code: unknown): string => sayIfKnown(`errorMessages.${code}`)

export const createSilent401Error = () => createRequestError('SILENT_401', { isSilent401: true, silent: true })

/** The client tells the member about these even when the caller wants to explain failures itself. */
export const isAlreadyTold = (error: unknown): boolean => {
  const { isTimeout, isInDoubt, isSessionOver, isSilent401 } = (error ?? {}) as Details
  return !!(isTimeout || isInDoubt || isSessionOver || isSilent401)
}

/** Below it are the codes of the web itself, which say less than a page does. */
const FIRST_OWN_CODE = 10000

/** What the code stumbled over, a session that ended unseen: their messages are not for people. */
const isForNobody = (error: unknown): boolean =>
  error instanceof TypeError || error instanceof SyntaxError || !!(error as Details | null)?.isSilent401

/** The reason that a failure names, as a member reads it; without one, what its code means, else the page's own words. */
export function reasonOr(error: unknown, words: string): string {
  if (isForNobody(error)) return words
  const { message, msg, isWordless, bizCode } = (error ?? {}) as Details & { message?: string; msg?: string }
  const reason = isWordless ? Number(bizCode) >= FIRST_OWN_CODE && describeCode(bizCode) : message || msg
  return withoutPlatformWords((reason || '').trim(), words)
}

/** The server's reason when it refused in its answer. Of anything else, as a broken line, the page knows better what did not happen. */
export const refusalOr = (error: unknown, words: string): string => ((error as Details | null)?.bizCode ? reasonOr(error, words) : words)

/** Whatever was asked for, as a code or as a status: the server is in trouble, too slow or too busy. */
const isTrouble = (code: number) => (code >= 500 && code < 600) || code === 408 || code === 429

/** The server has said no, in the answer or by its status alone: asked for the same again, it says no again. */
export function isRefusal(error: unknown): boolean {
  const { bizCode, statusCode } = (error ?? {}) as Partial<ApiRequestError>
  if ((bizCode ?? '') !== '') return !isTrouble(Number(bizCode))
  const status = Number(statusCode)
  return status >= 400 && status < 500 && status !== 401 && !isTrouble(status)
}

/** The whole server is being worked on, too busy, or failed without saying why. */
const PASSING = [REFUSED.maintenance, REFUSED.tooOften, REFUSED.busy]
/** A refusal that says nothing of what was asked for: a later try may go well. */
export const isPassing = (error: unknown): boolean => isRefused(error, ...PASSING)

export const isSilent401 = (error: ApiRequestError) => !!error.isSilent401 || error.message === 'SILENT_401'

/** Platforms reject with records and texts. */
export function toRequestError(failure: unknown, fallback: string): ApiRequestError {
  if (failure instanceof Error) return failure
  if (typeof failure === 'string') return createRequestError(failure || fallback)
  const { message, errMsg } = (failure ?? {}) as { message?: string; errMsg?: string }
  return Object.assign(new Error(message || errMsg || fallback), failure, { message: message || errMsg || fallback })
}
