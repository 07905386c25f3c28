/** Everything that tells the member of news follows whoever is logged in. */
import { getAccessToken, getStoredUserInfo, onSessionSaved } from '@/utils/auth'
import { onAppLaunch, onAppShow } from '@/utils/app-hooks'
import { refreshUnreadCounts } from '@/utils/badges'
import { initMessageNotifications, syncMessageNotifications } from '@/utils/message-notifications'
import { initAppPush, reportPushToken } from '@/utils/push'
import { connectWebSocket } from '@/utils/websocket'

async function followMember(): Promise<void> {
  const token = getAccessToken()
  if (!token)
    return
  void refreshUnreadCounts()
  await connectWebSocket(getStoredUserInfo()?.id, token)
}

onAppLaunch(async () => {
  initAppPush()
  initMessageNotifications()
  await reportPushToken()
})
// The system may have cut the line while the app was away; this also runs at the start.
onAppShow(() => followMember().catch(() => { /* it tries again by itself */ }))
onSessionSaved(followMember)
onSessionSaved(() => syncMessageNotifications({ force: true }))
onSessionSaved(() => {
  initAppPush()
  return reportPushToken(true)
})
