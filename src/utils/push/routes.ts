/** Where a push message leads. */
import { TAB_PAGE_PATHS } from '@/utils/build-env'
import { recordOf, textIn } from '@/utils/fields'

const ORDERS = '/pages/trade/order/list'
const GOLD_EGGS = '/pages/user/integral'
const MESSAGES = '/pages/user/message/index'

const ROUTES: Record<string, string> = {
  task: '/pages/task/my-tasks',
  order: ORDERS,
  integral: GOLD_EGGS,
  points: GOLD_EGGS,
  checkin: '/pages/ai/signin/index',
  activity: '/pages/activity/index',
  content: '/pages/tab-community/index',
  interaction: MESSAGES,
  daren: '/pages/user/daren/index',
  system: MESSAGES,
}
const PREFIXES = [
  { prefixes: ['order_', 'refund_', 'logistics_', 'delivery_'], route: ORDERS },
  { prefixes: ['task_'], route: '/pages/task/my-tasks' },
  { prefixes: ['integral_', 'points_', 'reward_'], route: GOLD_EGGS },
  { prefixes: ['signin_', 'checkin_'], route: '/pages/ai/signin/index' },
  { prefixes: ['coupon_'], route: '/pages/exchange/coupon/my-coupons' },
  { prefixes: ['activity_'], route: '/pages/activity/index' },
  { prefixes: ['community_', 'comment_', 'like_'], route: '/pages/tab-community/index' },
]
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
  const route = address.startsWith('/')
    ? address
    : (new Map(Object.entries(ROUTES)).get(kind) ??
      PREFIXES.find(({ prefixes }) => prefixes.some((prefix) => kind.startsWith(prefix)))?.route)
  return route
    ? { route, isTab: TAB_PAGE_PATHS.includes(route.split('?')[0]!), matched: true }
    : { route: DEFAULT_ROUTE, isTab: true, matched: false }
}
