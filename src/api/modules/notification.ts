import type { Done, Flag, Id, PagedList, PageQuery } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

/** Something the member was told. */
export interface NotificationRecord {
  id: Id
  type?: string
  category?: string
  title?: string
  content?: string
  /** What some messages have in place of `content`. */
  body?: string
  summary?: string
  description?: string
  /** Wins over `content`. */
  content_html?: string
  created_at?: string | number
  /** What some messages have in place of `created_at`. */
  create_time?: string | number
  time?: string | number
  is_read?: Flag
  // The same under another name
  isRead?: boolean
  /** The task or order that it is about. */
  related_id?: Id
  /** The page that it is about, which wins over what its type opens. */
  redirect_url?: string
  action_text?: string
  action_url?: string
  /** A picture of what it is about. */
  cover?: string
}

/** A row ready for display. */
export interface NotificationListItem extends NotificationRecord {
  timeText: string
  /** A name of the icon font, or a sign such as an emoji. */
  icon: string
  iconBgClass: string
  dotClass: string
}

/** A tap on a message leads on at once, whatever becomes of its mark. */
const mark = (url: string, data?: object) =>
  requestClient.request<Done>({ url, method: 'POST', data, showLoading: false, silent401: true, silentBizError: true })

export const notificationApi = {
  /** `category` is a tab of the message centre. */
  getNotificationList: (query: PageQuery & { category?: string }) =>
    requestClient.get<PagedList<NotificationRecord>>('/notifications/list', query),
  /** Rows of one type, or of "all". */
  getList: (query: PageQuery & { type: string }) => requestClient.get<PagedList<NotificationListItem>>('/notifications/list', query),
  getUnreadCount: () =>
    requestClient.request<{ unread_count: number; counts: Record<string, number> }>({
      url: '/notifications/unread-count',
      silent401: true,
      silentFail: true,
    }),
  getNotificationDetail: (id: Id) => requestClient.get<NotificationRecord>(encodePath`/notifications/${id}`),
  markAsRead: (id: Id) => mark(encodePath`/notifications/${id}/read`),
  markAllAsRead: (category?: string) => mark('/notifications/read-all', category ? { category } : {}),
}
