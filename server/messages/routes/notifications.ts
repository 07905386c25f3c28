/** The member's messages. */
import type { notificationApi } from '@/api/modules/notification'
import { answers, defineFamily } from '../../family'
import { noticeOf, noticesOf, readNotice, readNotices, unreadCounts } from '../notifications'

/**
 * Each route hands the caller's memberId on to the helpers and takes none from the input, so the
 * helpers can keep to that member's messages. category picks a tab and type narrows by kind; both
 * fall back to "all". For read-all this means that a request without a category marks the messages
 * of every tab.
 */
export default defineFamily({
  spoken: { '/notifications': 'title content description action_text' },
  routes: {
    'GET /notifications/unread-count': answers<typeof notificationApi.getUnreadCount>(({ db, memberId }) => unreadCounts(db, memberId)),
    'GET /notifications/list': answers<typeof notificationApi.getList>(({ db, memberId, input, now }) =>
      noticesOf(db, memberId, { tab: input.text('category', 'all'), type: input.text('type', 'all') }, input.page(20), now),
    ),
    'GET /notifications/:id': answers<typeof notificationApi.getNotificationDetail>(({ db, memberId, input }) =>
      noticeOf(db, memberId, input.id()),
    ),
    'POST /notifications/:id/read': answers<typeof notificationApi.markAsRead>(({ db, memberId, input, now }) =>
      readNotice(db, memberId, input.id(), now),
    ),
    'POST /notifications/read-all': answers<typeof notificationApi.markAllAsRead>(({ db, memberId, input, now }) =>
      readNotices(db, memberId, input.text('category', 'all'), now),
    ),
  },
})
