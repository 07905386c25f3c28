/*
 * Opens the activity page for member 7 through a link in which member 5 had invited them, and
 * checks the path that the page would share in turn.
 */
import { expect, it } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { sharePage } from '@/subjects/share/payload'
import { saveSession } from '@/utils/auth'
import ActivityPage from './activity.vue'

it('invites friends to the activity itself, for whoever shares it', async () => {
  saveSession('a.b.c', { id: 7 })
  platform.api({ 'GET /h5/scan/activity': { code: 0, data: { activity: { id: 3 }, status: 1 } } })
  await uni.navigateTo({ url: '/pages-h5/scan/activity?scene=activity_3_type_checkin&inviter=5&atype=marketing&aid=3&channel=friend' })
  await openPage(ActivityPage, { scene: 'activity_3_type_checkin' })
  // The scene is taken apart into activity_id=3 and type=checkin, the sharer's 7 replaces inviter
  // 5, and atype, aid and channel pass through unchanged.
  expect(sharePage().path).toBe('/pages-h5/scan/activity?activity_id=3&type=checkin&inviter=7&atype=marketing&aid=3&channel=friend')
})
