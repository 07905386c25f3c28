/** Opens one episode of a drama, or one chapter of a novel, with a video that is watched to its end. */
import { ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { adDramaApi, type AdConfig, type ConversionAnswer, type EpisodeRecord, type UnlockAnswer } from '@/api/modules/ad-drama'
import { flagIn, hasOwn, numberOf } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { reasonOr, isRefusal } from '@/utils/request'
import { hushFailure } from '@/utils/request/failure-words'
import { canShowVideos, RewardedAdError, showRewardedVideoAd } from '@/utils/rewarded-ad'
import { inTime } from '@/utils/within'

const say = textsOf('adUnlock')

export interface UnlockResult {
  /** The episode can be seen now. */
  ok: boolean
  /** It was open before, so no video was needed. */
  already?: boolean
  episode?: EpisodeRecord
  converted?: Partial<UnlockAnswer & ConversionAnswer>
  /** Why not, in the member's words. */
  message?: string
  /** The overlay counts down: there is nothing more to do for now. */
  demo?: boolean
}

interface Video {
  config: AdConfig
  episodeId: number
}

const WATCHED_SECONDS = 30

/** Both are told by the server: an answer that says neither has opened nothing. */
const hasOpened = (answer: Partial<ConversionAnswer>) =>
  flagIn(answer, 'episode_unlocked') || (hasOwn(answer, 'reward_points') && numberOf(answer.reward_points) >= 0)

const isOpenAndHere = (episode: EpisodeRecord | void): episode is EpisodeRecord =>
  flagIn(episode || undefined, 'is_unlocked', 'is_free') && !!((episode as EpisodeRecord).content || (episode as EpisodeRecord).video_url)

/** Only spares a video: without an answer the next call says what is open. */
const readEpisode = (id: number) =>
  inTime(adDramaApi.getEpisodeDetail(id)).then(
    (answer) => bodyOf(answer).episode,
    () => void hushFailure(),
  )

interface Wish {
  /** What the video opens. */
  part?: 'episode' | 'chapter'
  onUnlocked?: (result: UnlockResult) => unknown
}

export function useAdUnlock({ part = 'episode', onUnlocked }: Wish = {}) {
  const busy = ref(false)
  const demoVisible = ref(false)
  const demoSeconds = ref(WATCHED_SECONDS)
  const lastError = ref('')
  /** What a countdown in place of a video reports at its end. */
  let pendingDemo: Video | undefined
  /** Its report got lost on the way: it is sent again, and nobody watches twice. */
  let watched: Video | undefined

  function fail(message: string): UnlockResult {
    lastError.value = message
    return { ok: false, message }
  }
  function failed(error: unknown): UnlockResult {
    logger.warn('[useAdUnlock] 解锁失败', error)
    return fail(reasonOr(error, say('failed')))
  }

  async function report({ campaign_id, ad_session }: AdConfig, episode_id: number, watch_duration: number) {
    const fields = { campaign_id, episode_id, ad_session, event_type: 'video_complete', watch_duration } as const
    return bodyOf(await adDramaApi.adConversionCallback(fields))
  }

  function tell(result: UnlockResult): UnlockResult {
    try {
      onUnlocked?.(result)
    } catch (error) {
      logger.warn('[useAdUnlock] onUnlocked 回调异常', error)
    }
    return result
  }

  /** Why the video was not watched to its end; nothing when it was. */
  async function watch(config: AdConfig): Promise<string | undefined> {
    if (!canShowVideos()) return say('noVideosHere')
    const leavingText = say(`notCompleted.${part}`)
    try {
      return (await showRewardedVideoAd(config)).completed ? undefined : leavingText
    } catch (error) {
      const isLeft = error instanceof RewardedAdError && error.code === 'AD_NOT_COMPLETED'
      return isLeft ? leavingText : reasonOr(error, say('loadFailed'))
    }
  }

  async function claim(video: Video): Promise<UnlockResult> {
    watched = video
    try {
      const converted = await report(video.config, video.episodeId, WATCHED_SECONDS)
      watched = undefined
      return hasOpened(converted) ? tell({ ok: true, converted }) : { ok: false, converted }
    } catch (error) {
      // What was refused once is refused again.
      if (isRefusal(error)) watched = undefined
      throw error
    }
  }

  async function openByVideo(episodeId: number): Promise<UnlockResult> {
    if (watched?.episodeId === episodeId) return claim(watched)
    const converted = bodyOf(await adDramaApi.unlockEpisode(episodeId, { unlock_via: 'ad' }))
    if (flagIn(converted, 'is_unlocked')) return { ok: true, already: true, converted }
    const { ad_config: config, message } = converted
    if (!config?.campaign_id || !config.ad_session) return fail(message || say('noConfig'))
    const least = numberOf(config.min_watch_seconds)
    if (least) demoSeconds.value = Math.max(least + 5, WATCHED_SECONDS)

    const problem = await watch(config)
    return problem ? fail(problem) : claim({ config, episodeId })
  }

  /** Never rejects: what went wrong stands in the result. */
  async function start(episodeId: number): Promise<UnlockResult> {
    if (busy.value) return { ok: false, message: say('busy') }
    lastError.value = ''
    busy.value = true
    try {
      const episode = await readEpisode(episodeId)
      return isOpenAndHere(episode) ? { ok: true, already: true, episode } : await openByVideo(episodeId)
    } catch (error) {
      return failed(error)
    } finally {
      busy.value = false
    }
  }

  async function finishDemo(): Promise<UnlockResult> {
    demoVisible.value = false
    if (!pendingDemo) return { ok: false, message: say('demoOver') }
    busy.value = true
    try {
      const converted = await report(pendingDemo.config, pendingDemo.episodeId, demoSeconds.value)
      pendingDemo = undefined
      return tell({ ok: true, converted })
    } catch (error) {
      return failed(error)
    } finally {
      busy.value = false
    }
  }

  function cancelDemo(): void {
    pendingDemo = undefined
    demoVisible.value = false
  }

  return { busy, demoVisible, demoSeconds, lastError, start, finishDemo, cancelDemo }
}
