import type { Id } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

/** Activities with their reviews and reminders, and birthday gifts. */
export const activityApi = {
  getActivities: (query?: object) => requestClient.get('/activities', query),
  getRecommend: (query?: object) => requestClient.get('/activities', { ...query, sort: 'recommended' }),
  getActivityDetail: (activityId: Id) => requestClient.get('/activity/detail', { activity_id: activityId }),
  submitActivityReview: (body: object) => requestClient.post('/activity-review', body),
  getMyActivityReviews: (query?: object) => requestClient.get('/activity-reviews/my', query),

  setActivityReminder: (activityId: Id) => requestClient.post('/activity-reminders', { activity_id: activityId }),
  cancelActivityReminder: (activityId: Id) => requestClient.delete(encodePath`/activity-reminders/${activityId}`),
  getActivityReminderStatus: (activityId: Id, silent401 = true) =>
    requestClient.get('/activity-reminders/status', { activity_id: activityId }, silent401),
  getMyActivityReminders: (query?: object, silent401 = true) => requestClient.get('/activity-reminders/mine', query, silent401),

  getBirthdayGifts: (query?: object) => requestClient.get('/birthday/gifts', query),
  sendBirthdayGift: (body: object) => requestClient.post('/birthday/gifts/send', body),
  getBirthdayGiftHistory: (query?: object) => requestClient.get('/birthday/gifts/history', query),
}
