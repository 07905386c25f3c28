/** The way to the login page and back. */
import { LOGIN_PAGE_PATH, TAB_PAGE_PATHS } from '@/utils/build-env'
// #ifdef MP
import { decodeValues } from '@/utils/page-query'
// #endif
import { withoutSession } from '@/utils/own-server'
import { callPlatform } from '@/utils/platform'
import { PUBLIC_ROUTES } from './public-routes'

const HOME = '/pages/home/index'

/** A page of the stack; hosts differ in where they keep its route and query. */
export interface PageRecord {
  route?: string
  __route__?: string
  options?: Record<string, unknown>
  $page?: { options?: Record<string, unknown> }
}

const pageRoute = (page?: PageRecord) => (page?.route || page?.__route__ || '').replace(/^\//, '')

function pageStack(): PageRecord[] {
  try {
    return getCurrentPages() as PageRecord[]
  } catch {
    return []
  }
}

/** Route of the page in front, without a leading "/"; "" when there is none. */
export const getTopRoute = () => pageRoute(pageStack().at(-1))

export function getPageUrl(page?: PageRecord): string {
  const route = pageRoute(page)
  if (!route || route === 'pages/login/index') return ''
  let options = page?.options ?? page?.$page?.options ?? {}
  // #ifdef MP
  options = decodeValues(options)
  // #endif
  const query = Object.entries(options)
    .filter(([, value]) => value !== undefined && value !== null && value !== '')
    .map(([key, value]) => `${encodeURIComponent(key)}=${encodeURIComponent(withoutSession(String(value)))}`)
    .join('&')
  return withoutSession(`/${route}${query && `?${query}`}`)
}

export const getCurrentPageUrl = () => getPageUrl(pageStack().at(-1))

const pathOf = (url: string) => url.split('?')[0]!

/** Targets arrive encoded once or twice; what is encoded in their own query stays so. The login page itself is none. */
export function normalizeRedirectTarget(target: unknown): string {
  let text = String(target ?? '')
  for (let round = 0; round < 2 && pathOf(text).includes('%'); round++) {
    try {
      text = decodeURIComponent(text)
    } catch {
      break
    }
  }
  text = text.trim()
  if (text && !text.startsWith('/')) text = `/${text}`
  return pathOf(text) === LOGIN_PAGE_PATH ? '' : text
}

export function buildLoginUrl(target = getCurrentPageUrl(), extraQuery = ''): string {
  const redirect = normalizeRedirectTarget(target)
  const query = [redirect && `redirect=${encodeURIComponent(redirect)}`, extraQuery.replace(/^\?/, '')].filter(Boolean).join('&')
  return LOGIN_PAGE_PATH + (query && `?${query}`)
}

/** The first way that works, in order; a member is never left on the login page for want of one. */
async function goFirst(...ways: (() => Promise<unknown>)[]): Promise<void> {
  for (const way of ways) {
    try {
      await way()
      return
    } catch {
      /* the next one */
    }
  }
}

export async function returnAfterLogin(target: string): Promise<void> {
  const url = normalizeRedirectTarget(target)
  const home = () => callPlatform('switchTab', { url: HOME })
  // In a browser, going back from the only page seems to work and leads nowhere.
  const back = pageStack().length > 1 ? () => callPlatform('navigateBack') : home
  if (!url) return goFirst(back, home)

  const path = pathOf(url)
  const open = TAB_PAGE_PATHS.includes(path)
    ? [() => callPlatform('switchTab', { url: path }), () => callPlatform('reLaunch', { url: HOME })]
    : [() => callPlatform('redirectTo', { url }), () => callPlatform('reLaunch', { url }), home]
  const below = getPageUrl(pageStack().at(-2))
  return goFirst(...(below && pathOf(below) === path ? [back] : []), ...open)
}

export const isPublicRoute = (route: string): boolean => PUBLIC_ROUTES.includes(route)

/** A preview in a browser shows pages without a member. */
export function isPreviewMode(): boolean {
  const place = globalThis.location
  return !!place && /[?&]preview=1(?:&|$)/.test(`${place.search ?? ''}${place.hash ?? ''}`)
}
