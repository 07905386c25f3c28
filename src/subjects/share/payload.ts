/** What a share of the page in front says: the page's own words where it has any, else the app's. */
import { getCurrentPageUrl, getTopRoute, isPublicRoute } from '@/utils/auth'
import { appendInviteCode } from '@/subjects/members/invite'
import { appendQuery } from '@/utils/query'
import { getDefaultShareTitle } from './brand'
import { shareViaSystem } from './messages'

export interface SharePayload {
  title: string
  path: string
  imageUrl: string
  link?: string
  /** What moments open this very page with, where friends get another one. */
  moments?: string
}

const HOME = '/pages/home/index'

let front: { route: string; read: () => SharePayload } | undefined

/** A page names its share when it is shown, for the share buttons that know nothing of the page. */
export function setPageShare(read: () => SharePayload): void {
  front = { route: getTopRoute(), read }
}

export const withInvite = (path: string) => (/[?&]invite_code=/.test(path) ? path : appendInviteCode(path))

/** To the app, to an activity, and to a salesperson's customers. */
const INVITED_BY = /^(invite_code|inviter|sales_key)=/

/** Whoever came by an invitation and passes the page on invites to it themselves. */
function withoutInvite(url: string): string {
  const [path = '', query = ''] = url.split('?')
  const fields = query.split('&').filter((field) => field && !INVITED_BY.test(field))
  return fields.length ? `${path}?${fields.join('&')}` : path
}
export const asOwnInvite = (url: string) => withInvite(withoutInvite(url))

/** Where friends find what the pages whose address begins so speak of, though many of these are for their member alone. */
const DOORS = {
  'pages/daren/': '/pages/user/daren/index',
  'pages/exchange/coupon': '/pages/exchange/coupon/index',
  'pages/integral/integral-recycle/': '/pages/integral/integral-recycle/index',
  'pages/integral/integral-rental/': '/pages/integral/integral-rental/index',
  'pages/trial/': '/pages/trial/index',
}
const getDoor = () => Object.entries(DOORS).find(([beginning]) => getTopRoute().startsWith(beginning))?.[1] ?? HOME

/** A page that only its member may see would lead a friend to the login page: one that is open to all is shared instead. */
export const getSharedPage = () => (isPublicRoute(getTopRoute()) && withoutInvite(getCurrentPageUrl())) || getDoor()

export function getDefaultSharePayload({ title = '', imageUrl = '' } = {}): SharePayload {
  const ownPayload = front?.route === getTopRoute() ? front.read() : undefined
  return {
    title: title || ownPayload?.title || getDefaultShareTitle(),
    path: ownPayload?.path || withInvite(getSharedPage()),
    imageUrl: imageUrl || ownPayload?.imageUrl || '',
  }
}

/** What the hooks of a page answer that has none of its own: the build adds them. */
export const sharePage = (): SharePayload => getDefaultSharePayload()

/** Moments open the page in front with this query: one for another page, which friends would get, means nothing there. */
export function shareTimeline() {
  const { title, path, imageUrl } = getDefaultSharePayload()
  const here = `/${getTopRoute()}`
  const moments = front?.route === getTopRoute() ? front.read().moments : undefined
  const shared = moments ? withInvite(`${here}?${moments}`) : path
  const isHere = shared.split('?')[0] === here
  // Whoever invites friends by a code of its own does so here too.
  const code = path.match(/\b(?:invite_code|sales_key)=[^&]+/g)?.join('&')
  const [, query = ''] = (isHere ? shared : code ? appendQuery(getSharedPage(), code) : withInvite(getSharedPage())).split('?')
  return { title, query, imageUrl }
}

/** For the tap on a share button. The mini program's host opens its own sheet, so there is nothing left to do. */
export function openAppShare(payload: Partial<SharePayload> = {}): void {
  // #ifndef MP
  const { title, path } = { ...getDefaultSharePayload(payload), ...(payload.path && { path: payload.path }) }
  void shareViaSystem({ title, path })
  // #endif
}
