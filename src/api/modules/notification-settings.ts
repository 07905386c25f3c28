import type { Done } from '@/api/types'
import { requestClient } from '@/utils/request'

export const notificationSettingsApi = {
  updateNotificationSettings: (body: { notification_type: string; enabled?: 0 | 1; channel?: string }) =>
    requestClient.put<Done>('/notification-settings', body),
}
