/** Where a push message leads. */
import { pushWays } from '@/generated/entries'
import { TAB_PAGE_PATHS } from '@/utils/build-env'
import { hasOwn, recordOf, textIn } from '@/utils/fields'

const DEFAULT_ROUTE = '/pages/tab-user/index'

export interface PushRoute {
  route: string
  isTab: boolean
  /** False when nothing in the message named a page. */
  matched: boolean
}

export function resolvePushRoute(payload: unknown): PushRoute {
  const message = recordOf(payload)
  const address = textIn(message, 'route', 'redirect_url', 'url', 'page', '_redirect_url')
  const kind = textIn(message, 'type', 'category', '_type')
  const begun = Object.keys(pushWays).find((start) => start.endsWith('_') && kind.startsWith(start))
  const knownKind = hasOwn(pushWays, kind) ? kind : begun
  const route = address.startsWith('/') ? address : knownKind && pushWays[knownKind]
  return route
    ? { route, isTab: TAB_PAGE_PATHS.includes(route.split('?')[0]!), matched: true }
    : { route: DEFAULT_ROUTE, isTab: true, matched: false }
}
