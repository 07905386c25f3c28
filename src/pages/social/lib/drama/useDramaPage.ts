/** The page of a drama: episodes play one after the other, and a closed one is opened with a video or with eggs. */
import { shallowRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { adDramaApi } from '@/api/modules/ad-drama'
import { useAction } from '@/composables/useAction'
import { useEggs } from '@/composables/useEggs'
import { usePageTimers } from '@/composables/usePageTimers'
import { openAgain } from '@/composables/useRecord'
import { onSessionChanged } from '@/composables/useSessionChange'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { t, textsOf } from '@/utils/i18n'
import { goBack, openLogin } from '@/utils/navigation'
import { whileLoading } from '@/utils/request'
import { useAdUnlock } from '../useAdUnlock'
import type { Episode } from './record'
import { useDrama } from './useDrama'
import { flagIn } from '@/utils/fields'
import { usePlayer } from './usePlayer'

/**
 * Milliseconds a toast stays readable before the page is left.
 */
const BACK_AFTER = 800
const LOGIN_AFTER = 600

const say = textsOf('dramaDetailPage')

export function useDramaPage() {
  const about = useDrama()
  // The two hooks feed each other: a film that begins is noted by the drama, and one that ends
  // comes back to goOn, which picks the next.
  const { player, play, ...film } = usePlayer({ begun: about.begin, ended: goOn })
  const video = useAdUnlock()
  const { eggs, loadEggs } = useEggs()
  const { later } = usePageTimers()
  /** The closed episode that is asked about. */
  const closed = shallowRef<Episode>()
  // Whoever was sent to the login comes back to the same question, unless they have had the episode open all along.
  onSessionChanged(async () => {
    // No drama has been asked for yet, so there is nothing to load again.
    if (!about.id.value) return
    await about.retry()
    // Looked up again by id, because loading builds new episode objects and the one in closed
    // still has its old isOpen. With no question open, nothing is found and the page stays as it
    // is.
    const askedEpisode = about.episodes.value.find(({ id }) => id === closed.value?.id)
    if (!askedEpisode || !getAccessToken()) return
    // Still closed for this member: the question stays, now with their eggs.
    if (!askedEpisode.isOpen) return loadEggs()
    closed.value = undefined
    watch(askedEpisode)
  })
  openAgain(about, about.retry)

  function open(id?: string) {
    if (id) return about.load(id)
    showToast(t('dramaPages.idMissing'))
    later(BACK_AFTER, goBack)
  }

  // Stops the film and leaves full screen first, so that the page is in view when the question
  // appears. Visitors have no eggs to load.
  function askFor(episode: Episode) {
    film.pause()
    film.leaveFullScreen()
    closed.value = episode
    if (getAccessToken()) void loadEggs()
  }

  /** The film is on top of the page, the episode was chosen further down. */
  function watch(episode: Episode) {
    uni.pageScrollTo({ scrollTop: 0, fail: () => {} })
    // Choosing the episode that is loaded already does not start it afresh; one that is still
    // without a source is tried again.
    if (player.episode?.id !== episode.id || !player.source) void play(episode)
  }

  function choose(episode: Episode) {
    if (episode.isOpen) watch(episode)
    else askFor(episode)
  }

  // Called when a film ends. The follower is found by its number, not by its place in the list:
  // after 2 comes whichever episode has no 3.
  function goOn({ no }: Episode) {
    about.markSeen(no)
    const next = about.episodes.value.find((episode) => episode.no === no + 1)
    if (!next) {
      // With no next number, the words depend on whether any episode of the drama is still closed.
      const hasClosed = about.episodes.value.some(({ isOpen }) => !isOpen)
      showToast(say(hasClosed ? 'watchMoreAfterUnlock' : 'allWatchedDone'))
    } else if (next.isOpen) void play(next)
    else {
      showToast(say('epFinished', { n: no }), { duration: 1500 })
      askFor(next)
    }
  }

  function show(episode: Episode) {
    closed.value = undefined
    showToast(say('unlockSuccess'), { done: true })
    // Marks it open on this page at once, before the server's list is back. The object passed on
    // may still say isOpen false, which is why watch is called and not choose, which would ask
    // again.
    about.markOpen(episode)
    watch(episode)
  }

  // A demo that is not ok yet ends here without a word, and the question stays: finishDemo needs
  // closed to know which episode to open.
  async function openByVideo(episode: Episode) {
    const { ok, demo, message } = await video.start(episode.id)
    if (ok) show(episode)
    else if (!demo) showToast(message || say('unlockFailed'))
  }

  async function openByEggs(episode: Episode) {
    const answer = bodyOf(await whileLoading(say('unlocking'), () => adDramaApi.unlockEpisode(episode.id, { unlock_via: 'points' })))
    // A call that succeeds has not necessarily opened anything; only is_unlocked decides.
    // Otherwise the server may want a video instead, and then the question is put away with a
    // hint.
    if (flagIn(answer, 'is_unlocked')) return show(episode)
    const { unlock_type, ad_config, message } = answer
    const needsVideo = unlock_type === 'ad' && !!ad_config
    if (needsVideo) closed.value = undefined
    // It may be open all the same.
    void about.reload()
    showToast(needsVideo ? say('adWatchHint') : message || say('unlockFailed'))
  }

  const { busy: isOpening, run: unlock } = useAction(
    async (way: 'video' | 'eggs') => {
      // Held for the whole run, since closed can change while the server or the video is being
      // waited for.
      const episode = closed.value
      if (!episode) return
      // closed is left set for visitors, so that the session handler above can take the question
      // up after the login.
      if (!getAccessToken()) {
        showToast(t('common.loginFirst'))
        later(LOGIN_AFTER, openLogin)
        return
      }
      // If it fails, the sheet stays for another try.
      await (way === 'video' ? openByVideo(episode) : openByEggs(episode))
    },
    { unsaid: 'dramaDetailPage.unlockFailed' },
  )

  async function finishDemo() {
    // Read before waiting, for the same reason as in unlock.
    const episode = closed.value
    const { ok, message } = await video.finishDemo()
    if (ok && episode) show(episode)
    else showToast(message || say('unlockFailed'))
  }

  return { ...about, ...film, player, play, video, eggs, closed, isOpening, open, choose, unlock, finishDemo }
}
