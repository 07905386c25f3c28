/** The one place where failures are counted, kept, limited in number and shown to the member. Nothing is sent anywhere. */
import { getActivePinia } from 'pinia'
import { fitsIcon } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { installErrorHooks } from './hooks'
import {
  AppError,
  createErrorResponse,
  ErrorContext,
  isPresent,
  type AppErrorRecord,
  type ErrorFacts,
  type ErrorResponse,
  type ErrorType,
  type Severity,
} from './types'

export * from './types'

const MINUTE = 60000
/**
 * The 101st record cuts the list down to its newest 50, so old records go in blocks and the list
 * never stays above 100.
 */
const MOST_KEPT = 100
const KEPT_AFTER_CUT = 50

/**
 * The icon is a preference: `processError` replaces it with 'none' when the title is too long to
 * stand beside one.
 */
const TOASTS: Record<Severity, { icon: 'success' | 'none' | 'error'; duration: number }> = {
  info: { icon: 'success', duration: 1500 },
  warning: { icon: 'none', duration: 2000 },
  error: { icon: 'error', duration: 2000 },
  critical: { icon: 'error', duration: 3000 },
}

/** What a script says when it breaks is for the log: no member can do anything with it. */
const FROM_SCRIPTS: ErrorType[] = ['UNKNOWN_ERROR', 'RENDER_ERROR', 'PROMISE_ERROR']

export interface RequestInfo {
  url?: string
  method?: string
  params?: unknown
  data?: unknown
  status?: number
  page?: string
}

/** A failed call in any of the shapes it comes in. */
interface Failure {
  message?: string
  status?: number
  statusCode?: unknown
  bizCode?: unknown
  response?: unknown
}

/** `notify: false` for a failure that the member has seen already. */
interface ReportOptions {
  notify?: boolean
}

const defaults = { enableLogging: true, enableReporting: true, enableUserNotification: true, maxErrorsPerMinute: 10 }

/** The store is looked up by its id: it stands on the request client, which stands on this. */
function getMember(): { userId: string | number; isLoggedIn: boolean } {
  // This runs while a failure is being handled, so it must not throw itself. Without an active
  // Pinia or a user store the reads give undefined, which ends as 'anonymous' and not logged in.
  try {
    const store = getActivePinia()?.state.value.user as { isLogin?: boolean; token?: string; userInfo?: { id?: number } } | undefined
    return { userId: store?.userInfo?.id ?? 'anonymous', isLoggedIn: !!store?.isLogin && !!store.token }
  } catch {
    return { userId: 'anonymous', isLoggedIn: false }
  }
}

/**
 * A host that cannot answer counts as an ordinary device, which keeps `keep` from logging there.
 */
function isDeveloperTool(): boolean {
  try {
    return uni.getSystemInfoSync().platform === 'devtools'
  } catch {
    return false
  }
}

/** A code above all HTTP statuses is the server's word on the business, which the caller explains to the member. */
const isBusinessFailure = ({ bizCode, statusCode }: { bizCode?: unknown; statusCode?: unknown }) =>
  isPresent(bizCode) || Number(statusCode) > 599

/**
 * The HTTP status decides first, the business code only after it: status 500 with a `bizCode` is
 * still an API_ERROR. A missing status becomes NaN, which fails each comparison, so `{ bizCode:
 * 30001 }` reaches the last line as BUSINESS_ERROR and a bare message as API_ERROR with severity
 * 'error'.
 */
function classify(failure: Failure): [ErrorType, Severity] {
  const status = Number(failure.status)
  if (status === 401 || status === 403) return ['AUTH_ERROR', 'warning']
  if (status === 404) return ['API_ERROR', 'warning']
  if (status >= 500) return ['API_ERROR', 'error']
  return isBusinessFailure(failure) ? ['BUSINESS_ERROR', 'warning'] : ['API_ERROR', 'error']
}

/**
 * The handle methods turn their kind of failure into an `AppError` and pass it to `processError`,
 * which limits, keeps, shows and answers. Creating an instance also hooks it into the host; in a
 * browser each further instance adds its own listeners, so the app shares one through
 * `initErrorHandler`.
 */
export class ErrorHandler {
  private readonly options: typeof defaults
  private errors: { error: AppErrorRecord; timestamp: number }[] = []
  /** When each counted error came. */
  private times: number[] = []

  constructor(options: Partial<typeof defaults> = {}) {
    this.options = { ...defaults, ...options }
    installErrorHooks(this)
  }

  processError(error: AppError, { notify = true }: ReportOptions = {}): ErrorResponse {
    const now = Date.now()
    // Refused errors add no time here, so a steady stream of them cannot prolong the pause: it
    // ends as the counted ones grow older than a minute.
    this.times = this.times.filter((time) => now - time <= MINUTE)
    if (this.times.length >= this.options.maxErrorsPerMinute) {
      logger.warn('错误频率过高，暂停处理')
      // Returns before keeping and showing, so a refused error leaves no record and the caller
      // gets this code in place of the error's own.
      return createErrorResponse('错误频率过高', 'RATE_LIMIT')
    }
    if (this.options.enableLogging) {
      this.times.push(now)
      this.keep(error, now)
    }
    if (notify && this.options.enableUserNotification && error.type !== 'VALIDATION_ERROR') {
      // The general sentence replaces the message in the toast alone; the record and the response
      // still carry the real one.
      const title = error.severity === 'critical' || FROM_SCRIPTS.includes(error.type) ? t('runtimeError.later') : error.message
      const toast = TOASTS[error.severity] ?? TOASTS.warning
      // The order matters: the last spread overrides the icon from `toast`, while its duration
      // stays.
      uni.showToast({ title, ...toast, ...(!fitsIcon(title) && { icon: 'none' }) })
    }
    return createErrorResponse(error.message, error.code, error)
  }

  private keep(error: AppError, timestamp: number): void {
    // Stores what `toJSON` gives at this moment, not the error object.
    this.errors.push({ error: error.toJSON(), timestamp })
    if (this.errors.length > MOST_KEPT) this.errors = this.errors.slice(-KEPT_AFTER_CUT)
    if (isDeveloperTool())
      logger.warn(
        error.type === 'BUSINESS_ERROR' ? `[BizError] ${error.message}` : `[Error] ${error.type}: ${error.message}`,
        error.toJSON(),
      )
  }

  private report(message: string, type: ErrorType, severity: Severity, facts: ErrorFacts, options?: ReportOptions): ErrorResponse {
    // `userInfo` comes after the facts and so wins over one given there. Undefined `options` fall
    // back to showing a toast.
    return this.processError(new AppError(message, type, severity, new ErrorContext({ ...facts, userInfo: getMember() })), options)
  }

  handleAPIError(failure: Failure, info: RequestInfo = {}, { notify = true }: ReportOptions = {}): ErrorResponse {
    const { url, method, params, data } = info
    const context = new ErrorContext({
      page: info.page,
      module: 'api',
      action: `${method}_${url}`,
      customData: { url, method, params, data, status: failure.status, response: failure.response },
      userInfo: getMember(),
    })
    const { bizCode, statusCode } = failure
    const error = new AppError(failure.message || 'API请求失败', ...classify(failure), context, {
      ...(isPresent(bizCode) && { bizCode }),
      ...(isPresent(statusCode) && { statusCode }),
      raw: failure,
    })
    // A business failure shows no toast even when the caller asks for one, whatever type
    // `classify` chose: status 404 with a `bizCode` is an API_ERROR and still silent.
    return this.processError(error, { notify: notify && !isBusinessFailure(failure) })
  }

  handleNetworkError(_error: unknown, requestInfo: RequestInfo = {}, options?: ReportOptions): ErrorResponse {
    // A host without `navigator` is recorded as online.
    const isOnline = globalThis.navigator?.onLine ?? true
    return this.report(
      '网络连接失败，请检查网络设置',
      'NETWORK_ERROR',
      'critical',
      { action: 'network_error', customData: { isOnline, requestInfo } },
      options,
    )
  }

  handlePermissionError(resource: string, action: string, userRole: string, options?: ReportOptions): ErrorResponse {
    return this.report(
      `无权限执行操作: ${action} on ${resource}`,
      'PERMISSION_ERROR',
      'warning',
      { action: 'permission_error', customData: { resource, action, userRole } },
      options,
    )
  }

  handleValidationError(field: string, message = '', extra: object = {}): ErrorResponse {
    // An empty message falls back to the default text. `extra` is spread last, so a `field` inside
    // it would replace the one given.
    return this.report(message || `字段验证失败: ${field}`, 'VALIDATION_ERROR', 'info', {
      action: 'validation_error',
      customData: { field, ...extra },
    })
  }

  handleBusinessError(code: string | number, message = '', extra: object = {}): ErrorResponse {
    return this.report(message || `业务错误: ${code}`, 'BUSINESS_ERROR', 'warning', {
      action: 'business_error',
      customData: { code, ...extra },
    })
  }

  handleRenderError(error: { message?: string }, component: { name?: string; file?: string } = {}, info = ''): ErrorResponse {
    // With this type the member reads the general sentence, while the script's own message stays
    // in the record.
    return this.report(error?.message || '页面渲染出错', 'UNKNOWN_ERROR', 'error', {
      page: component.name,
      module: component.file,
      action: info || 'render_error',
    })
  }

  handlePromiseRejection(reason: unknown, promise?: unknown): ErrorResponse {
    // A promise may reject with anything, even undefined, hence the optional read; a reason
    // without a `message` gets the default text.
    return this.report((reason as Failure | undefined)?.message || 'Promise拒绝', 'UNKNOWN_ERROR', 'error', {
      action: 'promise_rejection',
      customData: { promise: String(promise) },
    })
  }

  /**
   * `options` are passed on because the browser hook calls this with `notify: false`.
   */
  handleGlobalError(error: { message?: string }, options?: ReportOptions): ErrorResponse {
    return this.report(error?.message || '全局错误', 'UNKNOWN_ERROR', 'error', { action: 'global_error' }, options)
  }

  /**
   * The figures cover the records still kept, not all errors since the start: when the 101st
   * arrives, `totalErrors` drops from 100 to 50.
   */
  getErrorStats() {
    const count = (read: (error: AppErrorRecord) => string) =>
      this.errors.reduce<Record<string, number>>((counts, { error }) => {
        counts[read(error)] = (counts[read(error)] ?? 0) + 1
        return counts
      }, {})
    return {
      totalErrors: this.errors.length,
      errorsByType: count((error) => error.type),
      errorsBySeverity: count((error) => error.severity),
      recentErrors: this.errors.slice(-10),
    }
  }

  clearErrors(): void {
    this.errors = []
    // Emptying the times also lifts a running limit at once.
    this.times = []
  }
}

let handler: ErrorHandler | undefined

/**
 * Only the first call creates the handler; options of a later call are ignored.
 */
export const initErrorHandler = (options: Partial<typeof defaults> = {}) => (handler ??= new ErrorHandler(options))

/**
 * An early error may arrive before the app has called `initErrorHandler`. The handler is then
 * built with the defaults and stays, so it must be initialised before the first report for its own
 * options to count.
 */
export function getErrorHandler(): ErrorHandler {
  if (!handler) logger.warn('[ErrorHandler] 全局错误处理器未初始化，使用默认配置初始化')
  return initErrorHandler()
}

export const reportApiError = (error: Failure, info: RequestInfo = {}, options: ReportOptions = {}) =>
  getErrorHandler().handleAPIError(error, info, options)

export function reportError(
  message: string,
  type: ErrorType = 'UNKNOWN_ERROR',
  context: ErrorFacts = {},
  severity: Severity = 'error',
  options: ReportOptions = {},
): ErrorResponse {
  // Unlike the handler's own methods, this adds no member to the context: the record holds the
  // facts that the caller passes.
  return getErrorHandler().processError(new AppError(message, type, severity, new ErrorContext(context)), options)
}
