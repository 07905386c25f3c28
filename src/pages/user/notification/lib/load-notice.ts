import { REFUSED } from '@/api/codes'
import { bodyOf, orMissing } from '@/api/helpers'
import { notificationApi, type NotificationRecord } from '@/api/modules/notification'
import type { Id } from '@/api/types'
import { noticeOf } from '@/subjects/messages/notice'
import { markRead } from './unread'

/** One message in full, which counts as read from then on; nothing where it is gone. */
export async function loadNotice(id: Id): Promise<NotificationRecord | undefined> {
  const answer = await orMissing(notificationApi.getNotificationDetail(id), REFUSED.notThere)
  const found = bodyOf<NotificationRecord & { detail?: NotificationRecord }>(answer)
  const notice = noticeOf({ ...(found.detail ?? found), id })
  if (!notice.title && !notice.content && !notice.content_html) return undefined
  if (!notice.is_read) void markRead(notice)
  return notice
}
