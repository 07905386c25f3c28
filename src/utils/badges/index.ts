/** How many messages the member has not read: one record for the whole app, shown on the tab bar and on the app's icon. */
import { reactive } from 'vue'
import { getAccessToken, onSessionCleared } from '@/utils/auth'
import { canUsePush } from '@/utils/build-env'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'
import { isPlainObject } from '@/utils/fields'
import { callPlatform } from '@/utils/platform'
import { requestClient } from '@/utils/request'
import { getChanges } from '@/utils/request/changes'
import { isRegisteredPage } from '@/utils/route-guard/registered-pages'
import { badgeNumberOf, setAppIconBadge, setSystemBadge } from './icon'

export { setAppIconBadge } from './icon'
export { registerMiuiBadgeReceiver, sendMiuiBadgeUpdate } from '@/utils/miui-badge'

export interface UnreadCounts {
  total: number
  counts: Record<string, number>
  loaded: boolean
  updatedAt: number
}
export const unreadCounts = reactive<UnreadCounts>({ total: 0, counts: {}, loaded: false, updatedAt: 0 })

const EXCHANGE_TAB_INDEX = 2
export const USER_TAB_INDEX = 4
/** Which count each tab shows. */
const TAB_SOURCES: Record<number, string> = { [USER_TAB_INDEX]: 'all' }
const MESSAGES = '/pages/user/message/index'
const TAB_BADGES_KEY = 'tabBarBadges'
const ICON_BADGE_KEY = 'qv_app_badge_last_v1'
const FETCH_PAUSE = 30_000
/** As the app starts, it asks for what its first page asks for too. */
const JUST_NOW = 3000
const BURST_PAUSE = 1500

type Badges = Record<string, string>

export function badgeText(count: unknown): string {
  const number = Math.trunc(Number(count))
  return number > 0 ? (number > 99 ? '99+' : String(number)) : ''
}

function mergeBadges(present: unknown, texts: Badges): Badges {
  const badges: Badges = { ...(isPlainObject(present) ? (present as Badges) : {}), ...texts }
  return Object.fromEntries(Object.entries(badges).filter(([index, text]) => text && Number(index) !== EXCHANGE_TAB_INDEX))
}

interface CustomTabBar {
  data?: { badges?: unknown }
  setData?: (data: object) => void
}

let tabTexts: Badges = {}
let isMissed = false

/** For tab pages as they show: hosts refuse badges while another page lies over the tab bar. */
export function showMissedBadges(): void {
  if (isMissed) paintTabBar()
}

function paintTabBar(): void {
  isMissed = false
  for (const [index, text] of Object.entries({ [EXCHANGE_TAB_INDEX]: '', ...tabTexts })) {
    const painted = text
      ? callPlatform('setTabBarBadge', { index: Number(index), text })
      : callPlatform('removeTabBarBadge', { index: Number(index) })
    painted.catch(() => void (isMissed = true))
  }
  try {
    const page = getCurrentPages().slice(-1)[0] as { getTabBar?: () => CustomTabBar | undefined } | undefined
    const tabBar = page?.getTabBar?.()
    tabBar?.setData?.({ badges: mergeBadges(tabBar.data?.badges, tabTexts) })
  } catch {
    /* the next change shows it */
  }
}

export function applyUnreadCounts(givenCounts?: object): UnreadCounts {
  const counts = { ...givenCounts } as Record<string, number>
  const total = Number(counts.all) || 0
  Object.assign(unreadCounts, { total, counts: { ...counts, all: total }, loaded: true, updatedAt: Date.now() })
  // A number that no page explains, and nothing takes away, would only worry people.
  const shown = isRegisteredPage(MESSAGES) ? total : 0
  tabTexts = Object.fromEntries(
    Object.entries(TAB_SOURCES).map(([index, name]) => [index, badgeText(name === 'all' ? shown : counts[name])]),
  )
  paintTabBar()
  writeStorageSafe(TAB_BADGES_KEY, mergeBadges(readStorageSafe(TAB_BADGES_KEY, {}), tabTexts))
  setAppIconBadge(shown)
  return unreadCounts
}

let fetchedAt = 0
/** What had changed when the last answer was asked for. */
let knownChanges = -1
let fetching: Promise<UnreadCounts> | undefined
let scheduled: ReturnType<typeof setTimeout> | undefined

/** Never rejects: a failure leaves the record as it is. `opens` is for a page that shows the count. */
export async function refreshUnreadCounts({ force = false, opens = false } = {}): Promise<UnreadCounts> {
  if (!getAccessToken()) {
    resetUnreadCounts()
    return unreadCounts
  }
  if (!force && !opens && Date.now() - fetchedAt < FETCH_PAUSE) return unreadCounts
  if (fetching) return fetching
  const changes = getChanges()
  if (opens && knownChanges === changes && Date.now() - fetchedAt < JUST_NOW) return unreadCounts
  fetchedAt = Date.now()
  const started: Promise<UnreadCounts> = askCounts()
    // An answer for a member who has logged out meanwhile is nobody's business any more.
    .then((answer) => {
      if (fetching !== started) return unreadCounts
      knownChanges = changes
      return applyAnswer(answer)
    })
    .catch(() => unreadCounts)
    .finally(() => {
      if (fetching === started) fetching = undefined
    })
  fetching = started
  return started
}

interface UnreadAnswer {
  unread_count?: unknown
  count?: unknown
  counts?: Record<string, number>
  data?: UnreadAnswer
}

const askCounts = () =>
  requestClient.request<UnreadAnswer | undefined>({
    url: '/notifications/unread-count',
    method: 'GET',
    silent401: true,
    silentBizError: true,
    silentFail: true,
  })

function applyAnswer(answer?: UnreadAnswer): UnreadCounts {
  const { data } = answer ?? {}
  const { unread_count, count, counts } = (data && ('unread_count' in data || 'count' in data || 'counts' in data) ? data : answer) ?? {}
  const number = Number(unread_count ?? count ?? counts?.all ?? 0)
  return applyUnreadCounts({ ...counts, all: Number.isFinite(number) && number > 0 ? number : 0 })
}

export function resetUnreadCounts(): void {
  fetchedAt = 0
  knownChanges = -1
  fetching = undefined
  clearTimeout(scheduled)
  applyUnreadCounts({ all: 0, task: 0 })
}
onSessionCleared(resetUnreadCounts)

/** For screens that mark many messages as read: shows their count now and asks the server once, after the last. */
export function scheduleUnreadRefresh(counts?: object): void {
  if (isPlainObject(counts)) applyUnreadCounts(counts)
  clearTimeout(scheduled)
  scheduled = setTimeout(() => refreshUnreadCounts({ force: true }), BURST_PAUSE)
}

/** The icon's number alone, straight from the server. */
export async function syncAppBadge(): Promise<number> {
  if (!canUsePush()) return 0
  try {
    const answer = await askCounts()
    const { unread_count, count } = (isPlainObject(answer?.data) ? answer.data : answer) ?? {}
    const number = badgeNumberOf(unread_count ?? count)
    setSystemBadge(number)
    writeStorageSafe(ICON_BADGE_KEY, number)
    return number
  } catch {
    return 0
  }
}
