/** The message centre: its tabs with what is unread, the messages of one of them, and where each leads. */
import { computed, ref } from 'vue'
import { extractList } from '@/api/helpers'
import { notificationApi, type NotificationRecord } from '@/api/modules/notification'
import { useAction } from '@/composables/useAction'
import { onNews } from '@/composables/useNews'
import { usePagedList } from '@/composables/usePagedList'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRowAction } from '@/composables/useRowAction'
import { noticeOf } from '@/subjects/messages/notice'
import { badgeText, refreshUnreadCounts } from '@/utils/badges'
import { showToast } from '@/utils/dialog'
import { hasOwn } from '@/utils/fields'
import { t, textsOf, type TextKey } from '@/utils/i18n'
import { openPage, pageUrl } from '@/utils/navigation'
import { countAsRead, countOf, markRead, MESSAGE_TABS, unreadWith } from '../../notification/lib/unread'

const say = textsOf('messagePage')
const TAB_NAMES: Record<(typeof MESSAGE_TABS)[number], TextKey> = {
  all: 'common.all',
  system: 'messagePage.tabSystem',
  task: 'messagePage.tabTask',
  order: 'messagePage.tabOrder',
  points: 'messagePage.tabIntegral',
  activity: 'messagePage.tabActivity',
  footprint: 'messagePage.tabFootprint',
  trip: 'messagePage.tabTrip',
  other: 'messagePage.tabOther',
}

const LOOKS: Record<string, [icon: string, ground: string]> = {
  system: ['notification', 'sky'],
  account: ['locked', 'sky'],
  checkin: ['calendar', 'sky'],
  task: ['list', 'moss'],
  content: ['compose', 'moss'],
  order: ['cart', 'clay'],
  points: ['wallet', 'sand'],
  activity: ['fire', 'plum'],
  footprint: ['location', 'sky'],
  trip: ['calendar-filled', 'sand'],
  chat: ['chat', 'pond'],
  interaction: ['heart', 'pond'],
  other: ['compose', 'pond'],
}
const lookOf = ({ category, type }: NotificationRecord) => {
  const name = [category, type].find((kind) => kind && hasOwn(LOOKS, kind)) ?? 'system'
  const [icon, ground] = LOOKS[name]!
  return { icon, ground: `pk-still-${ground}` }
}

/** Where a message leads that names no page of its own. */
function pageOf({ type, related_id: id }: NotificationRecord): string {
  if (type === 'task' && id) return pageUrl('/pages/task/detail', { id })
  if (type === 'order' && id) return pageUrl('/pages/trade/order/detail', { id })
  if (type === 'integral' || type === 'points') return '/pages/user/integral'
  return type === 'daren' ? '/pages/user/daren/index' : ''
}

export function useMessages() {
  const tab = ref<string>('all')
  const { items, state, isGuest, reload, reset, loadMore } = usePagedList<NotificationRecord>(
    (page) => notificationApi.getNotificationList({ page, limit: 20, ...(tab.value !== 'all' && { category: tab.value }) }),
    { read: (answer) => extractList<NotificationRecord>(answer).map(noticeOf), own: true, failure: '加载消息失败:' },
  )

  const tabs = computed(() => MESSAGE_TABS.map((id) => ({ id, name: t(TAB_NAMES[id]), count: badgeText(countOf(id)) })))
  const unread = computed(() => unreadWith(items.value))
  /** Only an answer can say that nothing waits. */
  const summary = computed(() => {
    if (unread.value) return say('unreadSummary', { n: unread.value })
    return isGuest.value || state.value === 'loading' || state.value === 'error' ? '' : say('allSeen')
  })
  const rows = computed(() => items.value.map((message) => ({ ...lookOf(message), message })))

  function choose(id: string | number): void {
    if (id === tab.value) return
    tab.value = String(id)
    void reset()
  }

  /** News come without a change of ours, so the list is read again each time the page shows. */
  const show = () => Promise.all([refreshUnreadCounts({ opens: true }), reload()])
  onNews(show)

  const showRead = (isRead: (message: NotificationRecord) => boolean) => {
    items.value = items.value.map((message) => (isRead(message) ? { ...message, is_read: 1 } : message))
  }

  const { isHere } = usePageTimers()
  let tapped: NotificationRecord | undefined
  const { run: open } = useRowAction(async (message: NotificationRecord) => {
    tapped = message
    if (!message.is_read && (await markRead(message))) showRead(({ id }) => id === message.id)
    // Whoever has tapped another one meanwhile, or has left, stays where they are.
    if (tapped !== message || !isHere()) return
    const ways = [message.redirect_url || pageOf(message)]
    if (/^\d+$/.test(String(message.id))) ways.push(pageUrl('/pages/user/notification/detail', { id: message.id }))
    for (const url of ways) if (url && (await openPage(url, { missing: '' }))) return
    showToast(say('noDetail'))
  })

  const { busy: isMarking, run: readAll } = useAction(async () => {
    const marked = tab.value
    try {
      await notificationApi.markAllAsRead(marked === 'all' ? undefined : marked === 'points' ? 'integral' : marked)
    } catch {
      return showToast(say('opFailed'))
    }
    if (marked === tab.value) showRead(() => true)
    countAsRead(marked)
    showToast(say('markedAllRead'), { done: true })
  })

  /** What the newest messages are about, in two words. */
  const topics = computed(() => {
    const names = items.value.map(({ category, type }) => MESSAGE_TABS.find((id) => id !== 'all' && id === (category || type)))
    return [...new Set(names)].flatMap((id) => (id ? [t(TAB_NAMES[id])] : [])).slice(0, 2)
  })

  return { tab, tabs, unread, summary, rows, state, isGuest, topics, choose, show, loadMore, open, isMarking, readAll }
}
