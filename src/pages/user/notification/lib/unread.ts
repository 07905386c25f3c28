/** Marks messages as read where they are counted: at the server first, then on every badge of the app. */
import { notificationApi, type NotificationRecord } from '@/api/modules/notification'
import { scheduleUnreadRefresh, unreadCounts } from '@/utils/badges'
import { numberOf } from '@/utils/fields'
import { logger } from '@/utils/log'

/** The tabs of the message centre, by the names under which the server counts. */
export const MESSAGE_TABS = ['all', 'system', 'task', 'order', 'points', 'activity', 'footprint', 'trip', 'other'] as const

/** Gold eggs go by either name. */
export const countOf = (name: string): number => {
  const { counts } = unreadCounts
  return numberOf(counts[name], name === 'points' && counts.integral)
}

/** How many wait in all. Where their number did not come, those that a page shows count. */
export const unreadWith = (rows: NotificationRecord[]): number => countOf('all') || rows.filter(({ is_read }) => !is_read).length

/** Of everything that has no tab of its own "other" takes care. */
const tabOf = (category = '') => MESSAGE_TABS.find((tab) => tab === category) ?? 'other'
/** A type may be counted by itself. One that is called as a tab isn't: the category says in which tab a message lies. */
const isTab = (type = '') => MESSAGE_TABS.some((tab) => tab === type)

/** For whoever has had all of a tab marked: the badges show it at once and ask again soon. */
export const countAsRead = (tab = 'all') =>
  scheduleUnreadRefresh(tab === 'all' ? {} : { ...unreadCounts.counts, all: countOf('all') - countOf(tab), [tab]: 0 })

/** Answers whether the server knows now; the badges show it at once and ask again soon. */
export async function markRead({ id, category, type }: NotificationRecord): Promise<boolean> {
  try {
    await notificationApi.markAsRead(id)
  } catch (error) {
    logger.warn('标记已读失败:', error)
    return false
  }
  const names = new Set(['all', tabOf(category || type), ...(type && !isTab(type) ? [type] : [])])
  const lowered = [...names].filter((name) => countOf(name)).map((name) => [name, countOf(name) - 1])
  scheduleUnreadRefresh({ ...unreadCounts.counts, ...Object.fromEntries(lowered) })
  return true
}
