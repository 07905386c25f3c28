/** Where a server-hosted page is opened, and what of the session goes with it. */
import type { UserInfo } from '@/api/modules/session'
import { isTrustedAddress, parseWebAddress } from '@/utils/own-server'
import { parseQuery } from '@/utils/query'
import { siteRoot } from '@/utils/server-address'

const SQUARE = '/square/'
const APP_PAGE = /^\/?(?:[?#]|$)|^\/pages(?:-h5)?\//

/** Within our site only: a second slash or a backslash would lead elsewhere. */
const isSitePath = (path: string) => /^\/(?![/\\])/.test(path)

export const isSiteLoginUrl = (address: string) => /\/login(?:\.html)?(?:[?#]|$)|\/square\/login/i.test(address)

function redirectIn(address: string): string {
  const query = address.split('#')[0]!.split('?').slice(1).join('?')
  return parseQuery(query).redirect ?? ''
}

/** The page that a login page of ours would have led to. Whoever opens another site's login wants to log in there. */
export function resolveLoginTarget(address: string): string {
  if (address && !isTrustedAddress(address)) return address
  const redirect = redirectIn(address)
  const origin = parseWebAddress(address)?.origin ?? siteRoot
  if (isSitePath(redirect)) return origin + redirect
  return isSiteLoginUrl(address) ? origin + SQUARE : address || siteRoot + SQUARE
}

export interface SessionParts {
  token?: string
  refreshToken?: string
  userInfo?: Partial<UserInfo> | null
}

/** Other sites are opened as they are, and so are the app's own pages, which read nothing of it. */
export function appendSessionParams(address: string, { token, refreshToken, userInfo }: SessionParts): string {
  if (!isTrustedAddress(address) || APP_PAGE.test(parseWebAddress(address)!.rest)) return address
  const pairs = [
    ['mp_token', /\/h5web\/(?!.*mp_token=)/.test(address) && token],
    ['token', token],
    ['refresh_token', refreshToken],
    ['user_info', userInfo && JSON.stringify(userInfo)],
  ]
    .filter(([, value]) => value)
    .map(([name, value]) => `${name}=${encodeURIComponent(value as string)}`)
  if (!pairs.length) return address
  const [base = '', ...fragment] = address.split('#')
  return [base + (base.includes('?') ? '&' : '?') + pairs.join('&'), ...fragment].join('#')
}

/** The site's own login page, which leads back to where the member wanted to go. */
export function siteLoginAddress(address: string): string {
  const wantedPath = isSiteLoginUrl(address) ? redirectIn(address) : (parseWebAddress(address)?.rest.split('#')[0] ?? '')
  return `${siteRoot}/square/login?redirect=${encodeURIComponent(isSitePath(wantedPath) ? wantedPath : SQUARE)}`
}
