import { onShow } from '@dcloudio/uni-app'
import { getEndedSessions, getSessionVersion } from '@/utils/auth/session'

const onRise =
  (read: () => number) =>
  (callback: () => unknown): void => {
    let knownVersion = read()
    onShow(() => {
      if (knownVersion === (knownVersion = read())) return
      callback()
    })
  }

/** Runs when a page comes back after a login, a logout or a renewed session elsewhere. Call it in the page's setup. */
export const onSessionChanged = onRise(getSessionVersion)

/** The same, but not after a renewed session: for what a member has chosen, which is nobody else's business. */
export const onMemberLeft = onRise(getEndedSessions)
