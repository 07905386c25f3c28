/** Where errors arrive that no page caught. Each is told once: what was reported where it failed is left alone. */
import type { App } from 'vue'
import { isSorvaneEdition, SORVANE_HOME_PATH } from '@/utils/build-env'
import { captureRuntimeError, logGuardEvent } from '@/utils/diagnostics'
import { isSettledFailure, reportError } from '@/utils/errorHandler'
import { rememberRenderError } from '@/utils/fail-safe/render-error'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { callPlatform } from '@/utils/platform'
import { isRegisteredPage } from '@/utils/route-guard/registered-pages'
import { handleRuntimeError } from './runtime-errors'

/** The last one: the framework goes on drawing a share card whose pictures arrive after the member has left the page. */
const IGNORED = /__global|__subPageFrameEndTime__|__wxAppCode__|Cannot read property|ResizeObserver loop|reading 'getContext'/

/** How browsers say that the code of a page did not come. The page itself shows that and offers another try. */
const LOST_CODE = /preload CSS|dynamically imported module|importing a module script/i

interface Failure {
  message?: string
  errMsg?: string
  stack?: string
}

const asFailure = (error: unknown): Failure => (error && typeof error === 'object' ? error : { message: String(error ?? '') })

function asText(reason: unknown): string {
  if (typeof reason === 'string') return reason
  try {
    return JSON.stringify(reason) ?? String(reason)
  } catch {
    return String(reason)
  }
}

/** The edition for city walks begins on a page of its own, in builds that have it. */
export const getHomePath = () => (isSorvaneEdition() && isRegisteredPage(SORVANE_HOME_PATH) ? SORVANE_HOME_PATH : '/pages/home/index')

function onRenderError(error: unknown): void {
  // A tap whose call failed ends up here too.
  if (isSettledFailure(error)) return
  const { message = '', errMsg = '' } = asFailure(error)
  if (LOST_CODE.test(message)) return logger.warn('页面代码没有加载出来:', message)
  if (errMsg.includes('navigateTo')) logger.error(asText(error))
  logger.error('页面渲染出错:', error)
  rememberRenderError()
  logGuardEvent('render_error', (message || errMsg).slice(0, 160))
  reportError(message.trim() || errMsg || '页面渲染出错', 'RENDER_ERROR')
}

function onRejection({ reason }: { reason: unknown }): void {
  if (isSettledFailure(reason)) return
  const { message, errMsg } = asFailure(reason)
  const text = message || errMsg || asText(reason) || 'Promise错误'
  if (LOST_CODE.test(text)) return
  logger.error('未处理的Promise错误:', text)
  reportError(text, 'PROMISE_ERROR')
}

function onUncaught(message: string, stack = ''): void {
  if (IGNORED.test(message)) return
  logger.log('运行异常:', message)
  handleRuntimeError(message, stack)
  captureRuntimeError('error', message, stack)
}

function onMissingPage(event: { path: string; query?: object }): void {
  logger.error('页面未找到:', event)
  reportError(
    t('common.pageNotFound', { path: event.path }),
    'PAGE_NOT_FOUND',
    { customData: { path: event.path, query: event.query } },
    'warning',
  )
  const url = getHomePath()
  callPlatform('switchTab', { url })
    .catch(() => callPlatform('reLaunch', { url }))
    .catch(() => {})
}

/** Not every host offers every hook, and none of them may keep the app from starting. */
function listen(name: 'onUnhandledRejection' | 'onError' | 'onPageNotFound', listener: (event: never) => void): void {
  try {
    ;(uni as unknown as Record<string, ((listener: (event: never) => void) => void) | undefined>)[name]?.(listener)
  } catch (error) {
    logger.warn(`${name} 注册失败，已跳过`, error)
  }
}

export function installGlobalErrorHandlers(app: App): void {
  app.config.errorHandler = onRenderError
  listen('onUnhandledRejection', onRejection)
  listen('onPageNotFound', onMissingPage)
  // In a browser the framework's hook repeats the render errors, and knows nothing of the others.
  if (typeof window !== 'undefined' && typeof window.addEventListener === 'function')
    window.addEventListener('error', ({ message, error }) => message && onUncaught(message, asFailure(error).stack))
  else
    listen('onError', (error: unknown) =>
      onUncaught(typeof error === 'string' ? error : (asFailure(error).message ?? ''), asFailure(error).stack),
    )
}
