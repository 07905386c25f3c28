/** The latest of what the member was told lately and has not read. */
import { shallowRef } from 'vue'
import { extractList } from '@/api/helpers'
import { notificationApi, type NotificationRecord } from '@/api/modules/notification'
import { getAccessToken, getEndedSessions } from '@/utils/auth'
import { openPage, pageUrl } from '@/utils/navigation'
import { parseServerTime, serverNow } from '@/utils/server-time'

/** What is older is no news, and waits among the notices. */
const LATELY = 3 * 24 * 3600_000
const isNew = ({ is_read, created_at }: NotificationRecord) => !is_read && serverNow() - (parseServerTime(created_at) ?? 0) < LATELY

export function useOwnNews() {
  const news = shallowRef<NotificationRecord>()

  async function loadNews(): Promise<void> {
    const ended = getEndedSessions()
    const answer = getAccessToken()
      ? await notificationApi.getList({ type: 'all', page: 1, per_page: 5 }).catch(() => undefined)
      : undefined
    if (answer && ended === getEndedSessions()) news.value = extractList<NotificationRecord>(answer).find(isNew)
  }

  function openNews({ id }: NotificationRecord): void {
    openPage(pageUrl('/pages/user/notification/detail', { id }))
    // Read there.
    news.value = undefined
  }

  const resetNews = () => void (news.value = undefined)
  return { news, loadNews, openNews, resetNews }
}
