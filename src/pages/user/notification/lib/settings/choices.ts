import type { NotificationSettingCategory, NotificationSettingItem } from '@/api/modules/notification-settings'

export const NOTIFICATION_CHANNELS = [
  { value: 'in_app', label: 'notificationSettingsPage.channelInApp', icon: 'notification' },
  { value: 'wechat', label: 'notificationSettingsPage.channelWechat', icon: 'weixin' },
  { value: 'sms', label: 'notificationSettingsPage.channelSms', icon: 'email' },
] as const

/** What the app doesn't know is shown as its first channel. */
export const channelOf = ({ channel }: Pick<NotificationSettingItem, 'channel'>) =>
  NOTIFICATION_CHANNELS.find(({ value }) => value === channel) ?? NOTIFICATION_CHANNELS[0]

export const PUSH_PREFERENCE_TYPES = [
  { type: 'all', label: 'notificationSettingsPage.pushAll', note: 'notificationSettingsPage.pushAllDesc' },
  { type: 'marketing', label: 'notificationSettingsPage.pushMarketing', note: 'notificationSettingsPage.pushMarketingDesc' },
  { type: 'system', label: 'notificationSettingsPage.pushSystem', note: 'notificationSettingsPage.pushSystemDesc' },
  { type: 'activity', label: 'notificationSettingsPage.pushActivity', note: 'notificationSettingsPage.pushActivityDesc' },
] as const

export const isAllOn = ({ items }: NotificationSettingCategory) => items.every(({ enabled }) => enabled)
