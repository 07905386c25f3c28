import type { Done, Flag, Id, PagedList, PageQuery } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

export interface ActivityRecord {
  id: number
  source?: string
  source_label?: string
  /** Sorts of things that are no activities are left out by it. */
  type?: string
  title?: string
  cover_image?: string
  cover?: string
  image?: string
  reward_text?: string
  reward?: { text?: string; items?: { name?: string; value?: number | string }[] }
  participants?: number
  join_count?: number
  /** 0 for no limit. */
  participation_limit?: number
  start_time?: string
  end_time?: string
  time_text?: string
  time_status?: string
  timeStatus?: string
  status?: number | string
  time_status_text?: string
  my_reminded?: Flag
  is_full?: Flag
  has_joined?: Flag
  my_registration_id?: number
}
/** What its own page shows besides. */
export interface ActivityDetail extends ActivityRecord {
  /** What friends get who come, also those of a shop's own people. */
  friend_reward_text?: string
  name?: string
  activity_type?: string
  invite_config?: { enabled?: Flag | '1'; inviter_amount?: number; invitee_amount?: number; description?: string }
  brand_name?: string
  merchant_name?: string
  merchant_id?: number
  merchant_logo?: string
  merchant_product_count?: number
  merchant_follower_count?: number
  type_name?: string
  category_name?: string
  remain_days?: number
  progress?: number
  location?: string
  participant_count?: number
  participation_limit_text?: string
  my_remind_at?: string
  description?: string
  detail?: string
  rules?: string | unknown[]
}

export interface BirthdayGiftRecord {
  id: number
  name: string
  icon: string
  points?: number
  price?: number
  category?: string
  bg_color?: string
  is_hot?: Flag
  is_new?: Flag
}
export interface BirthdayFriend {
  id: number
  nickname: string
  avatar: string
  /** "05-21", only for members who follow each other. */
  birthday?: string
  days_to_go?: number
  is_reminded?: boolean
}
export interface BirthdayReceiptRecord {
  id: number
  gift_name: string
  gift_icon: string
  from_name?: string
  wish?: string
  /** Of a gift that comes by post: its receiver says where to. */
  gift_token?: string
}

export interface ActivityReviewForm {
  activity_type: string
  activity_id: number
  rating: number
  content: string
  images: string[]
}
export interface ActivityReviewRecord {
  id: number
  activity_type: string
  rating: number
  content: string
  created_at: string
  /** "issued" once the eggs are paid. */
  reward_status: string
}

/** Activities with their reviews and reminders, and birthday gifts. */
export const activityApi = {
  getActivities: (query?: PageQuery & { status?: string; brand_id?: Id }) =>
    requestClient.get<PagedList<ActivityRecord>>('/activities', query),
  getRecommend: (query?: object) => requestClient.get('/activities', { ...query, sort: 'recommended' }),
  getActivityDetail: (activityId: Id) =>
    requestClient.get<ActivityDetail & { activity?: ActivityDetail; data?: ActivityDetail }>('/activity/detail', {
      activity_id: activityId,
    }),
  submitActivityReview: (body: ActivityReviewForm) => requestClient.post<{ id: number }>('/activity-review', body),
  /** With all games, and why one cannot be reviewed; empty where it can. */
  getMyActivityReviews: (query?: PageQuery) =>
    requestClient.get<PagedList<ActivityReviewRecord> & { games?: { type: string; block_reason: string }[] }>(
      '/activity-reviews/my',
      query,
    ),

  setActivityReminder: (activityId: Id) => requestClient.post<Done>('/activity-reminders', { activity_id: activityId }),
  cancelActivityReminder: (activityId: Id) => requestClient.delete<Done>(encodePath`/activity-reminders/${activityId}`),
  getActivityReminderStatus: (activityId: Id, silent401 = true) =>
    requestClient.get('/activity-reminders/status', { activity_id: activityId }, silent401),
  getMyActivityReminders: (query?: object, silent401 = true) => requestClient.get('/activity-reminders/mine', query, silent401),

  /** For a friend, or with all friends whose birthday is known. */
  getBirthdayGifts: (query?: { user_id?: Id }) =>
    requestClient.get<{ list: BirthdayGiftRecord[]; friend?: BirthdayFriend; friends?: BirthdayFriend[] }>('/birthday/gifts', query),
  sendBirthdayGift: (body: { to_user_id: Id; gift_id: number; wish: string }) =>
    requestClient.post<{ id: number }>('/birthday/gifts/send', body),
  getBirthdayGiftHistory: (query?: PageQuery) => requestClient.get<{ list: BirthdayReceiptRecord[] }>('/birthday/gifts/history', query),
  setBirthdayReminder: (userId: Id, isWanted: boolean) =>
    requestClient.post<{ is_reminded: boolean }>('/birthday/reminders', { user_id: userId, wanted: isWanted }),
}
