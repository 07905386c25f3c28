/** Plays one episode after the other, and tells the server how far the member is. */
import { onHide } from '@dcloudio/uni-app'
import { reactive } from 'vue'
import { bodyOf } from '@/api/helpers'
import { adDramaApi } from '@/api/modules/ad-drama'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { textsOf } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { inTime } from '@/utils/within'
import { mediaOf, type Episode } from './record'

export const PLAYER = 'dramaPlayer'
/** In seconds of the film. */
const REPORT_EVERY = 8

export interface PlayerState {
  isOpen: boolean
  isLoading: boolean
  isBroken: boolean
  episode?: Episode
  source: string
  /** Each start gets a player of its own, also of the same film. */
  start: number
}

const say = textsOf('dramaDetailPage')
const film = () => uni.createVideoContext(PLAYER)

export function usePlayer(tell: { begun: (episode: Episode) => void; ended: (episode: Episode) => void }) {
  const player = reactive<PlayerState>({ isOpen: false, isLoading: false, isBroken: false, source: '', start: 0 })
  let reported = 0

  async function findMedia({ id, media }: Episode): Promise<string> {
    if (media || !id) return media
    try {
      const answer = bodyOf(await inTime(adDramaApi.getEpisodeDetail(id)))
      return mediaOf(answer.episode ?? answer)
    } catch (error) {
      logger.warn('获取剧集播放地址失败:', error)
      return ''
    }
  }

  async function play(episode: Episode): Promise<void> {
    const start = ++player.start
    reported = 0
    Object.assign(player, { isOpen: true, isLoading: true, isBroken: false, episode, source: '' })
    tell.begun(episode)
    const source = await findMedia(episode)
    // Another one was chosen meanwhile, or the player closed.
    if (start !== player.start) return
    Object.assign(player, { isLoading: false, isBroken: !source, source })
  }

  function report({ id }: Episode, position: number, completed: 0 | 1) {
    if (!id || !getAccessToken()) return
    const progress_seconds = Math.max(0, Math.floor(position))
    adDramaApi.reportPlayProgress(id, { progress_seconds, completed }).catch((error: unknown) => logger.warn('观看进度上报失败:', error))
  }

  function move(position: number) {
    if (!player.episode || position - reported < REPORT_EVERY) return
    reported = position
    report(player.episode, position, 0)
  }

  function end() {
    const { episode } = player
    if (!episode) return
    report(episode, episode.seconds || reported, 1)
    tell.ended(episode)
  }

  function fail(error: unknown) {
    // The end of a source is no failure of the film.
    if (!player.source) return
    film().pause()
    Object.assign(player, { isBroken: true, source: '' })
    showToast(say('videoLoadFailed'))
    logger.warn('短剧视频播放失败:', error)
  }

  function close() {
    player.start++
    Object.assign(player, { isOpen: false, isLoading: false, isBroken: false, episode: undefined, source: '' })
  }

  const pause = () => void (player.source && film().pause())
  /** What comes next lies on the page, which a film over the whole screen would hide. */
  const leaveFullScreen = () => void (player.source && film().exitFullScreen())
  onHide(pause)

  return { player, play, move, end, fail, close, pause, leaveFullScreen }
}
