/** Who is logged in on this device, and the way to the login page. */
export {
  buildLoginUrl,
  getCurrentPageUrl,
  getPageUrl,
  getTopRoute,
  isPreviewMode,
  isPublicRoute,
  normalizeRedirectTarget,
  returnAfterLogin,
} from './navigation'
export { LOGIN_FREE_ROUTES, MEMBER_ROUTES, PUBLIC_ROUTES } from './public-routes'
export * from './session'
export { getDeviceId, scrambleToken, unscrambleToken } from './tokens'
