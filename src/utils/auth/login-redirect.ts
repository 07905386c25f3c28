/** Sends the member to the login page, at most once for calls that fail together. */
import { LOGIN_PAGE_PATH } from '@/utils/build-env'
import { callPlatform } from '@/utils/platform'
import { buildLoginUrl, getTopRoute, isPreviewMode, isPublicRoute } from './navigation'
import { LOGIN_FREE_ROUTES } from './public-routes'

const QUIET_TIME = 2000
const STAY = [...LOGIN_FREE_ROUTES, LOGIN_PAGE_PATH.slice(1)]

let isRedirecting = false
let skipsNextHide = false

/** A visitor who has tapped something finds the page and the way back as they were. Where a session has ended, all pages make way. */
export function redirectToLoginOnce({ isVisitor = false } = {}): void {
  const route = getTopRoute()
  if (isRedirecting || !route || isPreviewMode() || STAY.includes(route)) return
  isRedirecting = true
  const url = buildLoginUrl()
  const openAlone = () => callPlatform('reLaunch', { url })
  const isAbove = isVisitor && isPublicRoute(route)
  skipsNextHide = !isAbove
  void (isAbove ? callPlatform('navigateTo', { url }).catch(openAlone) : openAlone()).catch(() => {})
  setTimeout(() => {
    isRedirecting = false
    skipsNextHide = false
  }, QUIET_TIME)
}

/** The page that asked is about to go, and shows nothing more. */
export const isOpeningLogin = () => isRedirecting

/** Opening the login page has closed the overlay already; hiding it again is an error on some hosts. */
export function takeHideSkip(): boolean {
  const skips = skipsNextHide
  skipsNextHide = false
  return skips
}
