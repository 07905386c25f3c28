/** Which addresses belong to our own server. Only they may ever see a token. */
import { siteRoot } from '@/utils/server-address'

export interface WebAddress {
  scheme: 'http' | 'https'
  host: string
  port: string
  origin: string
  rest: string
}

/** Mini programs have no URL reader. A name before the host ("ours@theirs") or a backslash makes an address unreadable. */
export function parseWebAddress(address: unknown): WebAddress | undefined {
  const match = /^(https?):\/\/([a-z\d.-]+|\[[\da-f:]+\])(?::(\d+))?(?=$|[/?#])([^\\]*)$/i.exec(String(address ?? '').trim())
  if (!match) return undefined
  const scheme = match[1]!.toLowerCase() as WebAddress['scheme']
  const host = match[2]!.toLowerCase()
  const port = match[3] ?? ''
  return { scheme, host, port, origin: `${scheme}://${host}${port && `:${port}`}`, rest: match[4] ?? '' }
}

const ownAddress = parseWebAddress(siteRoot)
const bare = ownAddress?.host.replace(/^www\./, '') ?? ''
const LOCAL = ['localhost', '127.0.0.1', '[::1]']

export const OWN_SERVER_HOSTS = ownAddress ? [...new Set([ownAddress.host, bare, ...(LOCAL.includes(bare) ? [] : [`www.${bare}`])])] : []
export const isOwnServerHost = (host: string) => OWN_SERVER_HOSTS.includes(host.toLowerCase())

/** Ours, and reached in a way that nobody on the road can read. */
export function isTrustedAddress(address: unknown): boolean {
  const parsed = parseWebAddress(address)
  if (!parsed || !isOwnServerHost(parsed.host)) return false
  return parsed.port === ownAddress!.port && (parsed.scheme === 'https' || LOCAL.includes(parsed.host))
}

/** What the web pages of our server learn of the session; the `token` of a gift or a trip has no dots. */
const PART = String.raw`(?:(?:mp_token|refresh_token|user_info)=[^&#]*|token=[^&#.]+\.[^&#.]+\.[^&#.]+)`
const LAST_PARTS = new RegExp(`[?&]${PART}(?:&${PART})*(?=#|$)`)
const PARTS = new RegExp(`([?&])(?:${PART}&)+`, 'g')

/** An address as it may be shared, copied or drawn as a code. */
export const withoutSession = (address: string): string => address.replace(LAST_PARTS, '').replace(PARTS, '$1')
