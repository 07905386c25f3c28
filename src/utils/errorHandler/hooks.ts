/** Where the host itself tells of errors that nobody caught. */
import { logger } from '@/utils/log'
import { AppError, ErrorContext, isSettledFailure } from './types'

const QUIET_TIME = 5000

/** Noise of the hosts, and of browsers that postpone a layout report. */
const IGNORED =
  /__global|__subPageFrameEndTime__|__wxAppCode__|Cannot read property|requestAnimationFrame is not a function|__scopeId|ResizeObserver loop/

/** Who is told of them. */
interface Listener {
  processError: (error: AppError) => unknown
  handleGlobalError: (error: { message?: string }, options?: { notify?: boolean }) => unknown
  handlePromiseRejection: (reason: unknown, promise?: unknown) => unknown
}

interface HostApp {
  _errorHandlerInited?: boolean
  onError?: (error: unknown) => void
}

function hookIntoBrowser(handler: Listener): void {
  window.addEventListener('unhandledrejection', ({ reason, promise }) => {
    if (!isSettledFailure(reason)) handler.handlePromiseRejection(reason, promise)
  })
  // Only kept here: the root component tells the member, once.
  window.addEventListener('error', (event) => {
    if (!IGNORED.test(event.message)) handler.handleGlobalError(event.error ?? event, { notify: false })
  })
}

function hookIntoHost(handler: Listener): void {
  const app = typeof getApp === 'function' ? (getApp() as HostApp | undefined) : undefined
  if (!app || app._errorHandlerInited) return
  app._errorHandlerInited = true
  let last = 0
  app.onError = (error) => {
    if (Date.now() - last < QUIET_TIME) return
    last = Date.now()
    if (typeof error === 'string' && IGNORED.test(error)) return
    try {
      const context = new ErrorContext({ action: 'miniprogram_app_error', customData: { errMsg: error } })
      handler.processError(new AppError(String(error || '小程序错误'), 'UNKNOWN_ERROR', 'error', context))
    } catch {
      /* an error about an error helps nobody */
    }
  }
}

export function installErrorHooks(handler: Listener): void {
  try {
    if (typeof window !== 'undefined' && typeof window.addEventListener === 'function') hookIntoBrowser(handler)
    else hookIntoHost(handler)
  } catch (error) {
    logger.warn('初始化小程序错误处理器失败:', error)
  }
}
