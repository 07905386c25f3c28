/** Gives the callers of API objects one record for all failures. The client has told the member already. */
import { getTopRoute } from '@/utils/auth'
import { getErrorHandler, isPresent, reportApiError, reportError, type ErrorResponse } from '@/utils/errorHandler'
import { logger } from '@/utils/log'
import { withoutQuery } from '@/utils/request-guard/transport'
import { describeCode, isSilent401, type ApiRequestError } from './errors'
import type { RequestOptions } from './options'

const QUIET = { notify: false }

function report(error: ApiRequestError, { url, method = 'GET', data, params }: RequestOptions): ErrorResponse {
  const status = Number(error.statusCode) || 0
  const info = { url, method, params, data, status }
  if (error.isOffline) return getErrorHandler().handleNetworkError(error, info, QUIET)
  if (status === 403) return getErrorHandler().handlePermissionError(url, method, 'user', QUIET)
  if (status || error.isSessionOver) return reportApiError(error, info, QUIET)
  return reportError(
    error.message,
    'UNKNOWN_ERROR',
    { page: getTopRoute(), module: 'api', action: `${method}_${url}`, customData: info },
    'error',
    QUIET,
  )
}

/** The reason stays the server's own, also while reports are limited: pages decide by its code and show its words. */
const describe = (error: ApiRequestError, options: RequestOptions): ErrorResponse => ({
  ...report(error, options),
  message: (error.isWordless && describeCode(error.bizCode)) || error.message,
  ...(isPresent(error.bizCode) && { bizCode: error.bizCode }),
  ...(isPresent(error.statusCode) && { statusCode: error.statusCode }),
  ...(error.isWordless && { isWordless: true }),
  ...(error.isSessionOver && { isSessionOver: true }),
})

/** Callers that asked for silence get the client's own error, with the server's data. */
const isForCaller = (error: ApiRequestError, { silentBizError, silentFail }: RequestOptions) =>
  isSilent401(error) || silentBizError || silentFail || error.isApiUnavailable || error.isTimeout || error.isInDoubt

export class ErrorInterceptor {
  constructor(private readonly client: { request: <T>(options: RequestOptions) => Promise<T> }) {
    this.intercept()
  }

  intercept(): void {
    const inner = this.client.request.bind(this.client)
    this.client.request = async <T,>(options: RequestOptions) => {
      try {
        return await inner<T>(options)
      } catch (failure) {
        const error = failure as ApiRequestError
        if (options.silentFail) logger.warn('[静默请求失败]', options.method ?? 'GET', withoutQuery(options.url), error.message)
        throw isForCaller(error, options) ? error : describe(error, options)
      }
    }
  }
}
