/** Whoever opens a friend's link may join much later: its code is kept at the first sight, at the start and when the app comes back through a link. */
import { onAppShow } from '@/utils/app-hooks'
import { captureInviteCode } from '@/utils/invite'

onAppShow((options) => captureInviteCode(options as Parameters<typeof captureInviteCode>[0]))
