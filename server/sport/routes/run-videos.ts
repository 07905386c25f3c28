/** Has the film of a run made, and tells how far it is. */
import type { trackVideoApi } from '@/api/modules/track-video'
import { answers, defineFamily } from '../../family'
import { orderVideo, ownVideo, videoOf, videoRecord } from '../run-videos'

/**
 * The POST answers before a new film is ready; its job_id then serves to ask GET
 * /ride/video-job/:id until the status is done or failed. That route finds a member's own jobs,
 * while the GET by track_id goes by the run and needs no login.
 */
export default defineFamily({
  spoken: { '/ride/video-job': 'error' },
  routes: {
    'GET /ride/video-job': answers<typeof trackVideoApi.getVideoOf>(({ db, visitorId, input }) =>
      videoOf(db, input.id('track_id'), visitorId),
    ),
    'POST /ride/video-job': answers<typeof trackVideoApi.createVideo>(({ db, memberId, input, folder, now }) =>
      videoRecord(orderVideo(db, memberId, input.id('track_id'), input.oneOf('music', ['morning', 'sprint', 'breeze']), folder, now)),
    ),
    'GET /ride/video-job/:id': answers<typeof trackVideoApi.getVideo>(({ db, memberId, input }) =>
      videoRecord(ownVideo(db, memberId, input.id())),
    ),
  },
})
