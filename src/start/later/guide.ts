/** Whoever came by a friend's link and joined knows the app by now: the first steps through it are for those who have not begun. */
import { onSessionSaved } from '@/utils/auth'
import { hasLaunchedBefore, markGuideSeen } from '@/utils/first-run'

onSessionSaved(() => hasLaunchedBefore() || markGuideSeen())
