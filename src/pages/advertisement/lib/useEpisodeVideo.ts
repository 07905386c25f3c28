/** One video for one episode that nothing else opens: watched to its end it brings ad coins, and the way back. */
import { reactive, toRef } from 'vue'
import { isRefused } from '@/api/codes'
import { NO_VIDEO, OPENS_BY, opensBy } from '@/api/codes/episode'
import { bodyOf } from '@/api/helpers'
import { adDramaApi, type AdConfig, type EpisodeRecord } from '@/api/modules/ad-drama'
import { endLoading } from '@/composables/useLoadTimeout'
import { usePageTimers } from '@/composables/usePageTimers'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { flagIn, hasOwn, isNo, numberIn, presentIn, textIn } from '@/utils/fields'
import { textsOf, type TextKeys } from '@/utils/i18n'
import { goBack } from '@/utils/navigation'
import { isAlreadyTold, isRefusal, refusalOr } from '@/utils/request/errors'
import { preloadRewardedVideoAd, resolveAdUnitId, RewardedAdError, showRewardedVideoAd } from '@/utils/rewarded-ad'

const TOAST_MS = 2200
const SOON = 900
const LATER = 1200
const WATCHED_SECONDS = 30

const say = textsOf('advertisementUnlockPage')
const toast = (key: TextKeys['advertisementUnlockPage'], values?: object) =>
  showToast(say(key, values as Record<string, unknown>), { duration: TOAST_MS })

const isOpen = (episode: EpisodeRecord) => flagIn(episode, 'is_unlocked', 'is_free') || opensBy(episode.unlock_type) === OPENS_BY.itself
const needsVideo = ({ unlock_type }: EpisodeRecord) => opensBy(unlock_type) === OPENS_BY.video

export function useEpisodeVideo() {
  const page = reactive({
    status: 'loading' as 'loading' | 'guest' | 'error' | 'not_configured' | 'ready' | 'busy',
    title: '',
    /** In ad coins. */
    reward: 0,
    /** Why the server refuses to open it. */
    refusal: '',
  })
  endLoading(toRef(page, 'status'), 'error')
  const { leave: leaveLater } = usePageTimers()
  let loads = 0
  let id = 0
  let config: AdConfig | undefined
  /** The report of a video may get lost: then it is sent again, and nobody watches twice. */
  let isWatched = false

  const leave = (key: TextKeys['advertisementUnlockPage'], delay: number, values?: object) => {
    toast(key, values)
    return leaveLater(goBack, delay)
  }

  async function readConfig(current: number): Promise<unknown> {
    const { episode } = bodyOf(await adDramaApi.getEpisodeDetail(id))
    // Whoever waited has asked once more.
    if (current !== loads) return undefined
    if (!episode) return void (page.status = 'error')
    page.title = textIn(episode, 'episode_name', 'title')
    if (isOpen(episode)) return leave('alreadyUnlocked', SOON)
    if (!needsVideo(episode)) return leave('notAdLocked', LATER)

    if (!getAccessToken()) return void (page.status = 'guest')
    const answer = bodyOf(
      await adDramaApi.unlockEpisode(id).catch((error: unknown) => {
        page.refusal = refusalOr(error, '')
        throw error
      }),
    )
    if (current !== loads) return undefined
    if (flagIn(answer, 'is_unlocked')) return leave('alreadyUnlocked', SOON)
    const { ad_config } = answer
    const unit = resolveAdUnitId(ad_config)
    if (!ad_config?.campaign_id || !unit) return void (page.status = 'not_configured')
    config = { ...ad_config, ad_unit_id: unit, app_ad_unit_id: unit }
    page.reward = numberIn(config, 'reward_points')
    page.status = 'ready'
    preloadRewardedVideoAd(unit).catch(() => {})
  }

  async function load(): Promise<void> {
    if (!id) return leave('paramMissing', SOON)
    const current = ++loads
    Object.assign(page, { status: 'loading', title: '', reward: 0, refusal: '' })
    config = undefined
    isWatched = false
    try {
      await readConfig(current)
    } catch (error) {
      if (current === loads) page.status = isRefused(error, ...NO_VIDEO) ? 'not_configured' : 'error'
    }
  }

  function start({ episode_id, id: other }: { episode_id?: string; id?: string }): Promise<void> {
    id = Number(episode_id || other) || 0
    return load()
  }

  /** Whether the video was seen to its end; else the member has been told why not. */
  async function show(): Promise<boolean> {
    try {
      const { completed } = await showRewardedVideoAd(config)
      if (!completed) toast('watchFullFirst')
      return completed
    } catch (error) {
      if (error instanceof RewardedAdError && error.code === 'AD_NOT_CONFIGURED') page.status = 'not_configured'
      else toast('adLoadFailed')
      return false
    }
  }

  async function claim({ campaign_id, ad_session }: AdConfig): Promise<void> {
    if (!ad_session) return toast('claimFailed')
    try {
      const fields = { campaign_id, episode_id: id, ad_session, event_type: 'video_complete', watch_duration: WATCHED_SECONDS } as const
      const answer = bodyOf(await adDramaApi.adConversionCallback(fields))
      // It says itself that nothing has opened, and names nothing else that came.
      if (isNo(answer.episode_unlocked) && !hasOwn(answer, 'reward_points')) {
        isWatched = false
        return toast('claimFailed')
      }
      const points = Number(presentIn(answer, 'reward_points') ?? page.reward) || 0
      await (points > 0 ? leave('claimSuccessPoints', LATER, { points }) : leave('claimSuccess', LATER))
    } catch (error) {
      // What was refused once is refused again: the next try begins with a new video.
      if (isRefusal(error)) isWatched = false
      if (!isAlreadyTold(error)) showToast(refusalOr(error, say('claimFailed')), { duration: TOAST_MS })
    }
  }

  async function watch(): Promise<void> {
    if (page.status !== 'ready' || !config) return
    page.status = 'busy'
    isWatched ||= await show()
    if (isWatched) await claim(config)
    if (page.status === 'busy') page.status = 'ready'
  }

  return { page, start, load, watch }
}
