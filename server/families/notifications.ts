/** The member's messages. */
import type { notificationApi } from '@/api/modules/notification'
import { answers, defineFamily, listPage } from '../family'
import { notificationOf, unreadCounts } from '../domain/notifications'

/**
 * Answers with the member's unread counts, and with their notifications page by page, the highest
 * id first. A category of '' or 'all' switches the filter off inside the query, so a request
 * without a category gets every kind.
 */
export default defineFamily({
  spoken: { '/notifications/list': 'title content' },
  routes: {
    'GET /notifications/unread-count': answers<typeof notificationApi.getUnreadCount>(({ db, memberId }) => unreadCounts(db, memberId)),
    'GET /notifications/list': ({ db, memberId, input }) =>
      listPage(
        db,
        "SELECT * FROM notification WHERE member_id = :memberId AND (:category IN ('', 'all') OR category = :category) ORDER BY id DESC",
        { memberId, category: input.text('category', '') },
        input.page(),
        notificationOf,
      ),
  },
})
