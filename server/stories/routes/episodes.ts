/** Opening the parts of dramas and novels. */
import type { adDramaApi } from '@/api/modules/ad-drama'
import { answers, defineFamily } from '../../family'
import { beginVideo, endVideo, isOpenTo, openForEggs, readPart } from '../episodes'

/**
 * Reading a part goes by visitorId, while unlocking and the callback go by memberId. Opening by
 * video takes two requests: the unlock route answers with ad_config from beginVideo and leaves the
 * part closed, then the callback hands the same part, with its campaign and session, to endVideo.
 */
export default defineFamily({
  spoken: { '/ad/episodes/': 'episode_name title' },
  routes: {
    'GET /ad/episodes/:id': answers<typeof adDramaApi.getEpisodeDetail>(({ db, visitorId, input }) => ({
      episode: readPart(db, visitorId, input.id()),
    })),
    'POST /ad/episodes/:id/unlock': answers<typeof adDramaApi.unlockEpisode>(({ db, memberId, input, now }) => {
      const id = input.id()
      const way = input.oneOf('unlock_via', ['ad', 'points'], 'ad')
      // What is open already costs nothing: so it can be asked for again when the answer got lost.
      if (isOpenTo(db, memberId, id)) return { is_unlocked: true }
      if (way === 'ad') return { is_unlocked: false, unlock_type: 'ad', ad_config: beginVideo(db, memberId, id, now) }
      // Reached only for 'points' and a part still closed. Success is reported without asking
      // isOpenTo again, so openForEggs must not return normally unless the part is open.
      openForEggs(db, memberId, id, now)
      return { is_unlocked: true }
    }),
    'POST /ad/callback/conversion': answers<typeof adDramaApi.adConversionCallback>(({ db, memberId, input, now }) => {
      // The value is not kept: the call stands here for its check, ahead of endVideo.
      input.oneOf('event_type', ['video_complete'])
      const [episodeId, campaign, session] = [input.id('episode_id'), input.integer('campaign_id'), input.text('ad_session')]
      return endVideo(db, { memberId, episodeId, campaign, session }, now)
    }),
  },
})
