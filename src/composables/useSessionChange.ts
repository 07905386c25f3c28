import { onShow } from '@dcloudio/uni-app'
import { getSessionVersion } from '@/utils/auth'

/** Runs when a page comes back after a login, a logout or a renewed session elsewhere. Call it in the page's setup. */
export function onSessionChanged(callback: () => unknown): void {
  let knownVersion = getSessionVersion()
  onShow(() => {
    const version = getSessionVersion()
    if (version === knownVersion) return
    knownVersion = version
    callback()
  })
}
