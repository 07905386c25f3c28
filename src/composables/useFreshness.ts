/** Whether what a page has loaded may still be true. It reads again when it comes back, but only if not. */
import { getAccessToken, getEndedSessions } from '@/utils/auth/session'
import { getChanges, mayHaveChanged } from '@/utils/request/changes'
import { onLostAnswer, onNewsHere, onShowOrNewDay } from './useNews'

/**
 * `forget` runs before `reload` when the member who asked has left: nothing of theirs may stay, not even while it loads.
 * A visitor who logs in has not left: the form that they were filling in stays as it is.
 */
export function useFreshness(reload: () => unknown, forget: () => void) {
  /** What was known when the newest load began; nothing before the first one, and less than anything after a failure. */
  let knownChanges: number | undefined
  let sessions = getEndedSessions()
  let wasMember = false
  let readAt = 0
  /** What a visitor reads is the same for everybody, and may wait. */
  const isOld = () => knownChanges !== getChanges() || (wasMember && mayHaveChanged(readAt))
  const forgetOthers = () => void (wasMember && sessions !== getEndedSessions() && forget())
  /** A page that reads by itself begins now: once is enough. */
  const readAgain = () => void Promise.resolve().then(() => isOld() && reload())

  onShowOrNewDay(() => {
    if (knownChanges === undefined || !isOld()) return
    forgetOthers()
    readAgain()
  })
  onNewsHere(() => {
    if (knownChanges === undefined) return
    knownChanges = -1
    readAgain()
  })
  onLostAnswer(() => knownChanges !== undefined && readAgain())

  return {
    /** Whether the newest load began after all that has changed. */
    isCurrent: () => knownChanges === getChanges(),
    loading: () => {
      // A page that reads by itself may do so before it is shown to the next member.
      forgetOthers()
      knownChanges = getChanges()
      readAt = Date.now()
      sessions = getEndedSessions()
      wasMember = !!getAccessToken()
    },
    failed: () => {
      knownChanges = -1
    },
  }
}
