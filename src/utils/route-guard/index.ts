/**
 * Stands behind the app's navigate, redirect and switch-tab functions: one navigation at a time, a tap counted once,
 * and the login page first for members-only pages.
 */
import { buildLoginUrl, getAccessToken, getCurrentPageUrl, getTopRoute, isPreviewMode, isPublicRoute } from '@/utils/auth'
import { LOGIN_PAGE_PATH, TAB_PAGE_PATHS } from '@/utils/build-env'
import { loadLazyModule } from '@/utils/lazy-modules'
import { logger } from '@/utils/log'
import { callPlatform } from '@/utils/platform'

export { isRegisteredPage } from './registered-pages'

export type NavigationMode = 'navigateTo' | 'redirectTo' | 'switchTab'
export interface NavigationOptions {
  url?: string
  success?: (result: unknown) => void
  fail?: (error: unknown) => void
  [key: string]: unknown
}
export type Navigate = (options: NavigationOptions) => unknown

interface Navigation {
  url: string
  options: NavigationOptions
  open: Navigate
  redirectTo: Navigate
  settle: { resolve: () => void; reject: (error: unknown) => void }
}

const HOME = '/pages/home/index'
const REPEAT_TIME = 700
const TIMEOUT = 8000
const PAUSE = 60
const MOST_DEPTH = 10

export const routeGuardState = {
  navigating: false,
  depth: 0,
  watchdog: undefined as ReturnType<typeof setTimeout> | undefined,
  queue: [] as Navigation[],
  queueTimer: undefined as ReturnType<typeof setTimeout> | undefined,
  lastKey: '',
  lastTime: 0,
}

const platformFunction =
  (name: NavigationMode): Navigate =>
  (options) =>
    (uni as unknown as Record<string, Navigate>)[name]!(options)
const pathOf = (url: string) => url.split('?')[0]!
const routeOf = (url: string) => pathOf(url).replace(/^\//, '')

/** The three functions are those below the guard: it would wait for itself in its own. */
export function guardedNavigate(
  target: string,
  options: NavigationOptions = {},
  navigateTo: Navigate = platformFunction('navigateTo'),
  switchTab: Navigate = platformFunction('switchTab'),
  redirectTo: Navigate = platformFunction('redirectTo'),
  mode: NavigationMode = 'navigateTo',
): Promise<void> {
  const url = withWayBack(mode === 'switchTab' && /^\/?(?:\?|$)/.test(target) ? HOME + target.replace(/^\//, '') : target)

  const key = `${mode}:${url}`
  if (key === routeGuardState.lastKey && Date.now() - routeGuardState.lastTime < REPEAT_TIME) return Promise.resolve()
  Object.assign(routeGuardState, { lastKey: key, lastTime: Date.now() })

  const open = TAB_PAGE_PATHS.includes(pathOf(url)) ? switchTab : mode === 'redirectTo' ? redirectTo : navigateTo
  if (isPreviewMode())
    return url.startsWith('/pages/login/index') ? Promise.resolve() : Promise.resolve(open({ ...options, url })).then(() => {})

  return new Promise((resolve, reject) => {
    const navigation = { url, options, open, redirectTo, settle: { resolve, reject } }
    // Those that wait already come first, also during the pause between two.
    if (routeGuardState.navigating || routeGuardState.queue.length) routeGuardState.queue.push(navigation)
    else start(navigation)
  })
}

/** A bare link to the login page brings the member back to where they were. */
function withWayBack(url: string): string {
  const [path, query = ''] = url.split('?')
  const decides = /(?:^|&)(?:redirect=|(?:logout|skip_auto)=1(?:&|$))/.test(query)
  return path === LOGIN_PAGE_PATH && !decides ? buildLoginUrl(getCurrentPageUrl(), query) : url
}

function start({ url, options, open, redirectTo, settle }: Navigation): void {
  if (++routeGuardState.depth > MOST_DEPTH) {
    logger.error('路由守卫调用次数超过限制，重置计数器')
    routeGuardState.depth = 0
  }
  routeGuardState.navigating = true

  let hasEnded = false
  const end = (tell: () => void) => {
    if (hasEnded) return
    hasEnded = true
    releaseNavigationLock()
    tell()
  }
  clearTimeout(routeGuardState.watchdog)
  routeGuardState.watchdog = setTimeout(end, TIMEOUT, () => settle.reject(new Error(`navigation timeout: ${url}`)))

  if (!isPublicRoute(routeOf(url)) && !hasActiveSession()) {
    openLogin(url, open, redirectTo).then(() => end(settle.resolve))
    return
  }
  trackPageView(url)
  const fail = (error: unknown) =>
    end(() => {
      settle.reject(error)
      options.fail?.(error)
    })
  try {
    open({
      ...options,
      url,
      success: (result) =>
        end(() => {
          settle.resolve()
          options.success?.(result)
        }),
      fail,
    })
  } catch (error) {
    fail(error)
  }
}

/** Ends the current navigation and lets the next one begin. */
export function releaseNavigationLock(): void {
  const state = routeGuardState
  clearTimeout(state.watchdog)
  state.watchdog = undefined
  state.navigating = false
  state.depth = Math.max(0, state.depth - 1)
  if (state.queueTimer || !state.queue.length) return
  state.queueTimer = setTimeout(() => {
    state.queueTimer = undefined
    const next = state.queue.shift()
    if (next) start(next)
  }, PAUSE)
}

export const hasActiveSession = (): boolean => !!getAccessToken()

/** A visitor goes back to the page they came from. Where only members are, their session has ended: all that lies below goes too. */
async function openLogin(target: string, open: Navigate, redirectTo: Navigate): Promise<void> {
  const url = buildLoginUrl(target.startsWith('/') ? target : `/${target}`)
  const below = getTopRoute()
  try {
    const openBy = (way: Navigate) => new Promise((success, fail) => void way({ url, success, fail }))
    // Hosts keep ten pages and refuse the next one: it then takes the place of the public page.
    if (isPublicRoute(below) && below !== routeOf(LOGIN_PAGE_PATH)) await openBy(open).catch(() => openBy(redirectTo))
    else await callPlatform('reLaunch', { url })
  } catch (error) {
    logger.error('跳转登录页面失败:', error)
    await callPlatform('switchTab', { url: HOME }).catch((failure) => logger.error('切换到首页失败:', failure))
  }
}

function trackPageView(url: string): void {
  try {
    const analytics = loadLazyModule<{ trackPageView: (page: string, properties: object) => void }>('analytics')
    analytics?.trackPageView?.(routeOf(url).replace(/[/?#]/g, '_'), { url })
  } catch {
    /* a page opens whether or not it is counted */
  }
}
