import { requestClient } from '@/utils/request'

export const notificationApi = {
  getUnreadCount: () =>
    requestClient.request<{ unread_count: number; counts: Record<string, number> }>({
      url: '/notifications/unread-count',
      silent401: true,
      silentFail: true,
    }),
}
