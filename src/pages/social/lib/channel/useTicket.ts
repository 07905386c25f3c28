/** One drama of the channel: a video, a ticket for the next episode, and the way to where it plays. */
import { computed, ref, shallowRef } from 'vue'
import { isRefused } from '@/api/codes'
import { NO_SUCH_EPISODE } from '@/api/codes/episode'
import { bodyOf } from '@/api/helpers'
import { dramaChannelApi } from '@/api/modules/drama-channel'
import { useAction } from '@/composables/useAction'
import { getAccessToken } from '@/utils/auth'
import { REWARDED_AD_UNIT } from '@/utils/build-env'
import { copyText } from '@/utils/clipboard'
import { confirmDialog, noticeDialog, showToast } from '@/utils/dialog'
import { textOf } from '@/utils/fields'
import { t, textsOf, type TextKeys } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { openLogin } from '@/utils/navigation'
import { callPlatform } from '@/utils/platform'
import { isRefusal, reasonOr } from '@/utils/request'
import { resolveAdUnitId, RewardedAdError, showRewardedVideoAd } from '@/utils/rewarded-ad'
import { episodeToOpen, type Drama } from './record'

const TOAST_MS = 2600
const CHANNEL = 'miniprogram_channel'

const say = textsOf('dramaChannelPage')
const tell = (words: string) => showToast(words || say('failed'), { duration: TOAST_MS })

const AD_PROBLEMS: Record<string, TextKeys['dramaChannelPage']> = {
  AD_NOT_COMPLETED: 'notCompleted',
  AD_NOT_CONFIGURED: 'adNotSetUp',
  AD_ENV_UNSUPPORTED: 'adUnsupported',
  AD_VERSION_UNSUPPORTED: 'adUnsupported',
  AD_BUSY: 'adBusy',
  AD_TIMEOUT: 'adTimeout',
}
/** Why a video was not seen to its end; nothing when it was. */
async function watch(unit: string): Promise<TextKeys['dramaChannelPage'] | undefined> {
  try {
    return (await showRewardedVideoAd(unit)).completed ? undefined : 'notCompleted'
  } catch (error) {
    return AD_PROBLEMS[error instanceof RewardedAdError ? error.code : ''] ?? 'adFailed'
  }
}

async function askForTicket(drama: Drama) {
  const ask = async (episode_no: number) =>
    bodyOf(await dramaChannelApi.requestDramaTicket({ drama_id: drama.id, wx_drama_id: drama.hostId, episode_no, source_channel: CHANNEL }))
  const no = episodeToOpen(drama)
  const isUnknown = (error: unknown) => isRefused(error, NO_SUCH_EPISODE) || textOf((error as Error | null)?.message).includes('剧集不存在')
  return ask(no).catch((error: unknown) => (no && isUnknown(error) ? ask(0) : Promise.reject(error)))
}

async function offerCopy(
  title: TextKeys['dramaChannelPage'],
  note: TextKeys['dramaChannelPage'],
  yes: TextKeys['dramaChannelPage'],
  no: string,
  text: string,
) {
  if (await confirmDialog({ title: say(title), note: say(note), yes: say(yes), no })) void copyText(text, t('common.copied'))
}
const tellMissing = (note: TextKeys['dramaChannelPage']) => noticeDialog({ title: say('notYet'), note: say(note), ok: t('common.gotIt') })

export function useTicket() {
  const drama = shallowRef<Drama>()
  const isOpen = ref(false)
  /** 1: a video opens the episode; 2: there is a ticket. */
  const step = ref<1 | 2>(1)
  const adUnit = computed(() => resolveAdUnitId(drama.value?.adUnit) || resolveAdUnitId(REWARDED_AD_UNIT))
  let ticket = ''
  /** A ticket that got lost on its way costs no second video. */
  let hasWatched = false

  function choose(chosen: Drama) {
    drama.value = chosen
    step.value = 1
    ticket = ''
    hasWatched = false
    isOpen.value = true
  }

  async function openEpisode(chosen: Drama) {
    const problem = hasWatched ? undefined : await watch(adUnit.value)
    if (problem) return tell(say(problem))
    hasWatched = true
    try {
      const answer = await askForTicket(chosen)
      ticket = answer.ticket ?? ''
      drama.value = {
        ...chosen,
        adUnit: answer.ad_unit_id || chosen.adUnit,
        appId: answer.target_appid || chosen.appId,
        sourceLevel: answer.source_level || chosen.sourceLevel,
      }
      step.value = 2
      showToast(say('opened'), { done: true, duration: 1500 })
    } catch (error) {
      // What was refused once is refused again: the next try begins with a new video.
      if (isRefusal(error)) hasWatched = false
      tell(reasonOr(error, say('ticketFailed')))
    }
  }

  /** The host only leaves upon a tap: nothing is waited for before. */
  async function leave({ id, hostId, appId, path, isWebPage, sourceLevel }: Drama) {
    void dramaChannelApi
      .logJump({
        drama_id: id,
        wx_drama_id: hostId,
        ticket,
        source_channel: CHANNEL,
        target_appid: appId,
        target_path: path,
        source_level: sourceLevel,
      })
      .catch((error: unknown) => logger.warn('[drama-channel] 跳转归因上报失败（不阻断跳转）:', error))

    // Nobody waits for the answers to these questions.
    if (isWebPage)
      return void (path ? offerCopy('inBrowser', 'inBrowserNote', 'copyLink', t('common.cancel'), path) : tellMissing('noAddress'))
    if (!appId) return void tellMissing('noTarget')
    try {
      await callPlatform('navigateToMiniProgram', { appId, path })
      isOpen.value = false
    } catch (error) {
      logger.warn('[drama-channel] 跳转小程序失败:', error)
      void offerCopy('notLeft', 'notLeftNote', 'copyTarget', t('common.gotIt'), appId + path)
    }
  }

  const { busy, run: goOn } = useAction(async () => {
    const chosen = drama.value
    if (!chosen?.id) return tell(say('noDrama'))
    // Before the video, which would be seen for nothing.
    if (!getAccessToken()) return void openLogin()
    await (step.value === 1 ? openEpisode(chosen) : leave(chosen))
  })

  return { drama, isOpen, step, adUnit, busy, choose, goOn }
}
