/** The one shape in which the app keeps and reports a failure. */
import { maskSecrets } from './secrets'

export type ErrorType =
  | 'API_ERROR'
  | 'VALIDATION_ERROR'
  | 'BUSINESS_ERROR'
  | 'UNKNOWN_ERROR'
  | 'AUTH_ERROR'
  | 'NETWORK_ERROR'
  | 'PERMISSION_ERROR'
  | 'RENDER_ERROR'
  | 'PROMISE_ERROR'
  | 'PAGE_NOT_FOUND'
export type Severity = 'info' | 'warning' | 'error' | 'critical'

export interface ErrorFacts {
  page?: string
  module?: string
  action?: string
  userInfo?: object
  deviceInfo?: object
  customData?: object
}

export class ErrorContext {
  readonly timestamp = Date.now()
  readonly page: string
  readonly module: string
  readonly action: string
  readonly userInfo: object
  readonly deviceInfo: object
  readonly customData: object

  constructor({ page = '', module = '', action = '', userInfo = {}, deviceInfo = {}, customData = {} }: ErrorFacts = {}) {
    this.page = page
    this.module = module
    this.action = maskSecrets(action)
    this.userInfo = userInfo
    this.deviceInfo = deviceInfo
    this.customData = maskSecrets(customData)
  }

  toJSON() {
    return { ...this }
  }
}

interface Details {
  bizCode?: unknown
  statusCode?: unknown
  raw?: unknown
}

export class AppError extends Error {
  readonly name = 'AppError'
  readonly code: string
  bizCode?: unknown
  statusCode?: unknown
  raw?: unknown

  constructor(
    message: string,
    readonly type: ErrorType = 'UNKNOWN_ERROR',
    readonly severity: Severity = 'error',
    readonly context = new ErrorContext(),
    details: Details = {},
  ) {
    super(message)
    // Base-36 time and a random tail keep codes apart, with the first three letters of the type in
    // front: API_ERROR gives API_…, PAGE_NOT_FOUND gives PAG_…. slice(2, 7) drops the "0." and
    // takes up to five characters; a draw of 0.5 reads "0.i" and leaves just "i".
    this.code = `${type.slice(0, 3).toUpperCase()}_${Date.now().toString(36)}_${Math.random().toString(36).slice(2, 7)}`
    Object.assign(this, details)
  }

  /**
   * An Error's message and stack are not enumerable, so a plain JSON.stringify would lose them;
   * they are picked by hand here. raw, bizCode and statusCode stay out of the record, and
   * createErrorResponse puts the two codes beside it instead.
   */
  toJSON() {
    const { code, type, message, severity, context, stack } = this
    return { code, type, message, severity, context: context.toJSON(), stack }
  }
}

export type AppErrorRecord = ReturnType<AppError['toJSON']>

/** What callers of the app's operations receive for most failures. */
export interface ErrorResponse {
  success: false
  code: string
  message: string
  data: null
  error: AppErrorRecord | null
  timestamp: number
  bizCode?: unknown
  statusCode?: unknown
}

export const isPresent = (value: unknown) => value !== undefined && value !== null && value !== ''

/**
 * The code given here is independent of error.code, which travels inside the record. A spread of
 * false adds nothing, so bizCode and statusCode exist as keys only when they hold something: 0 is
 * kept, while '' and null are left out.
 */
export function createErrorResponse(message: string, code = 'UNKNOWN_ERROR', error?: AppError): ErrorResponse {
  return {
    success: false,
    code,
    message,
    data: null,
    error: error?.toJSON() ?? null,
    timestamp: Date.now(),
    ...(isPresent(error?.bizCode) && { bizCode: error!.bizCode }),
    ...(isPresent(error?.statusCode) && { statusCode: error!.statusCode }),
  }
}

/** These failures have been dealt with: a call that was to stay quiet, or one that was reported where it failed. */
export function isSettledFailure(reason: unknown): boolean {
  const failure = reason as
    { isSilent401?: boolean; silent?: boolean; success?: boolean; error?: unknown; timestamp?: unknown } | null | undefined
  // The object test must come before "in", which throws on a text or a number. "in" asks for the
  // key and not its value, so an answer of createErrorResponse counts as settled even when its
  // error is null.
  return (
    !!failure &&
    typeof failure === 'object' &&
    !!(failure.isSilent401 || failure.silent || (failure.success === false && 'error' in failure && 'timestamp' in failure))
  )
}
