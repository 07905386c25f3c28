/** What a member was told, as all pages read it: one name for each fact, whatever the server calls it. */
import type { NotificationRecord } from '@/api/modules/notification'
import { filledIn, isYes, textIn, type Foreign } from '@/utils/fields'

/** Whatever else the record holds stays in it as it came. */
export function noticeOf<Notice extends NotificationRecord>(record: Notice): Notice {
  const rawNotice: Foreign<NotificationRecord> = record
  return {
    ...record,
    content: textIn(rawNotice, 'content', 'body', 'summary', 'description'),
    created_at: filledIn(rawNotice, 'created_at', 'create_time', 'time'),
    is_read: isYes(rawNotice.is_read ?? rawNotice.isRead),
  }
}
