import { onShow, onUnload } from '@dcloudio/uni-app'
import { getSessionVersion, onSessionCleared } from '@/utils/auth/session'

/** Runs when a page comes back after a login, a logout or a renewed session elsewhere. Call it in the page's setup. */
export function onSessionChanged(callback: () => unknown): void {
  let knownVersion = getSessionVersion()
  onShow(() => {
    if (knownVersion === (knownVersion = getSessionVersion())) return
    callback()
  })
}

/**
 * For what a member has chosen, which is nobody else's business. It runs at once, not when the page comes back: on the way there
 * whoever has logged in may have chosen something.
 */
export const onMemberLeft = (callback: () => unknown): void => onUnload(onSessionCleared(callback))
