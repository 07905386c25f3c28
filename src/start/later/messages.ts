/** Everything that tells the member of news follows whoever is logged in. */
// #ifdef MP-WEIXIN
import { loadSubscribeTemplates } from '@/api/modules/subscribe'
// #endif
import { getAccessToken, getStoredUserInfo, onSessionSaved } from '@/utils/auth'
import { onAppLaunch, onAppShow } from '@/utils/app-hooks'
import { refreshUnreadCounts, scheduleUnreadRefresh } from '@/utils/badges'
import { initMessageNotifications, syncMessageNotifications } from '@/utils/message-notifications'
import { initAppPush, reportPushToken } from '@/utils/push'
import { connectWebSocket } from '@/utils/websocket'

async function followMember(): Promise<void> {
  const token = getAccessToken()
  if (!token) return
  void refreshUnreadCounts()
  // #ifdef MP-WEIXIN
  // The host asks only within a tap: what it asks about must be known by then.
  void loadSubscribeTemplates()
  // #endif
  await connectWebSocket(getStoredUserInfo()?.id, token)
}

onAppLaunch(async () => {
  initAppPush()
  initMessageNotifications()
  // Pages say so when they know of news before it is pushed.
  uni.$on('notifications:changed', () => refreshUnreadCounts({ force: true }))
  // Also where the phone shows no notifications of its own.
  for (const news of ['ws:notification', 'ws:user_message']) uni.$on(news, () => scheduleUnreadRefresh())
  await reportPushToken()
})
// The system may have cut the line while the app was away; this also runs at the start.
onAppShow(() =>
  followMember().catch(() => {
    /* it tries again by itself */
  }),
)
onSessionSaved(followMember)
onSessionSaved(() => syncMessageNotifications({ force: true }))
onSessionSaved(() => {
  initAppPush()
  return reportPushToken(true)
})
