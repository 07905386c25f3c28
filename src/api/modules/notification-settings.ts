/*
 * Reads and changes a member's notification settings, grouped by category, and the subscription
 * status kept beside them. Reads are GETs and changes are PUTs or POSTs, all sent through `ask`.
 * Changes are typed to answer `Done` rather than the new settings, so a page that needs those
 * reads them again.
 */
import type { Done, Flag } from '@/api/types'
import { requestClient } from '@/utils/request'

export type Channel = 'in_app' | 'wechat' | 'sms'

export interface NotificationSettingItem {
  notification_type: string
  type_name: string
  description: string
  /**
   * May be a boolean, while the updates below take 0 or 1: convert it before sending it back.
   */
  enabled: Flag
  /**
   * A plain string, so the compiler does not hold it to `Channel`.
   */
  channel: string
}

export interface NotificationSettingCategory {
  category: string
  category_name: string
  items: NotificationSettingItem[]
}

/** By kind of push; 1 or true for what the member gets. */
export type SubscriptionStatus = Record<string, Flag>

/** The page tells of failures itself: a switch that springs back needs a reason beside it. */
const ask = <T,>(method: 'GET' | 'PUT' | 'POST', url: string, data?: object) =>
  requestClient.request<T>({ url, method, data, showLoading: false, silentBizError: true, silentFail: true })

export const notificationSettingsApi = {
  getNotificationSettings: () => ask<NotificationSettingCategory[]>('GET', '/notification-settings'),
  // `enabled` and `channel` are each optional, so one can be sent without the other.
  updateNotificationSettings: (body: { notification_type: string; enabled?: 0 | 1; channel?: string }) =>
    ask<Done>('PUT', '/notification-settings', body),
  toggleCategory: (body: { category: string; enabled: 0 | 1 }) => ask<Done>('PUT', '/notification-settings/toggle-category', body),
  resetNotificationSettings: () => ask<Done>('POST', '/notification-settings/reset'),
  getSubscriptionStatus: () => ask<SubscriptionStatus>('GET', '/subscription-status'),
  unsubscribe: (body: { notification_type: string; reason: string }) => ask<Done>('POST', '/unsubscribe', body),
  resubscribe: (body: { notification_type: string }) => ask<Done>('POST', '/resubscribe', body),
}
