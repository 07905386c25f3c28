/** The film of a run: has it made, follows it until it is there, and shows one that is finished already. */
import { computed, reactive } from 'vue'
import { bodyOf } from '@/api/helpers'
import { trackVideoApi, type TrackMusic, type TrackVideo } from '@/api/modules/track-video'
import { usePageTimers } from '@/composables/usePageTimers'
import { getAccessToken } from '@/utils/auth'
import { numberIn } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import { reasonOr } from '@/utils/request'
import { resolveImageUrl } from '@/utils/server-address'
import type { Way } from './route-drawing'
import './texts'

export const sayOfVideo = textsOf('trackVideo')
const say = sayOfVideo

export const MUSIC: readonly TrackMusic[] = ['morning', 'sprint', 'breeze']
const POLL_MS = 2000
const MOST_POLLS = 30
const FIRST_PROGRESS = 8

export function useTrackVideo() {
  const video = reactive({
    trackId: 0,
    challengeId: 0,
    /** What the way back to the challenge says. */
    tip: '',
    music: 'morning' as TrackMusic,
    jobId: 0,
    status: '' as TrackVideo['status'],
    /** Of the newest finished film: it stays until another one is there. */
    url: '',
    problem: '',
    progress: 0,
    /** Of the run, as far as the server tells it. */
    way: [] as Way,
    /** Whoever came by a friend's link only watches. */
    isFriends: false,
    /** Nobody asks any more, though it may still be made. */
    isLate: false,
  })
  const isOpen = computed(() => video.status === 'queued' || video.status === 'rendering')
  const busy = computed(() => isOpen.value && !video.isLate)
  const { every } = usePageTimers()
  let stopPolls = () => {}

  function take({ status, file_url, error }: Partial<TrackVideo>): void {
    // Done, but not there yet.
    if (status) video.status = status === 'done' && !file_url ? 'rendering' : status
    if (status === 'done' && file_url) Object.assign(video, { url: resolveImageUrl(file_url), progress: 100 })
    else if (status === 'failed') video.problem = error || say('notRendered')
    else return
    stopPolls()
    video.isLate = false
    // There may be an older film, which this one would have replaced.
    if (!video.url) void look()
  }

  function pollTrackVideo() {
    stopPolls()
    Object.assign(video, { isLate: false, problem: '' })
    let polls = 0
    const { jobId } = video
    // A slow answer keeps none of the next questions waiting.
    stopPolls = every(POLL_MS, () => {
      polls++
      video.progress = Math.min(95, FIRST_PROGRESS + 6 * polls)
      void ask(jobId)
      if (polls < MOST_POLLS) return
      stopPolls()
      Object.assign(video, { isLate: true, problem: say('tooSlow') })
    })
  }
  async function ask(jobId: number) {
    const answer = await trackVideoApi.getVideo(jobId).catch(() => undefined)
    // It may have come to its end meanwhile, or another film have been asked for.
    if (!answer || jobId !== video.jobId || !isOpen.value) return
    take(bodyOf(answer))
    // It may only have been late.
    if (video.status === 'done') video.problem = ''
  }

  /** What there is already: a film, or one on its way. */
  async function look() {
    if (!video.trackId || busy.value) return
    const answer = await trackVideoApi.getVideoOf(video.trackId).catch(() => undefined)
    if (!answer || busy.value) return
    const knownVideo = bodyOf(answer)
    video.way = knownVideo.way ?? []
    // Who isn't logged in may have made the run.
    video.isFriends = !knownVideo.is_mine && (knownVideo.is_mine === false || !!knownVideo.job_id)
    if (!knownVideo.job_id || knownVideo.job_id === video.jobId) return
    if (knownVideo.music) video.music = knownVideo.music
    video.jobId = knownVideo.job_id
    take(knownVideo)
    if (isOpen.value) pollTrackVideo()
  }

  function open(query: Record<string, string | undefined>) {
    const music = MUSIC.find((name) => name === query.music)
    Object.assign(video, {
      trackId: Number(query.track_id) || 0,
      challengeId: Number(query.challenge_id) || 0,
      tip: query.challenge_tip ?? '',
      ...(music && { music }),
    })
  }

  /** After a while without an answer the page asks again for the same film. */
  function show() {
    if (video.jobId && video.isLate) pollTrackVideo()
    else void look()
  }

  /** One that is late is still made with the music that was chosen for it. */
  function choose(music: TrackMusic) {
    if (!isOpen.value) video.music = music
  }

  async function createTrackVideo() {
    if (busy.value || !video.trackId) return
    if (!getAccessToken()) return void openLogin()
    if (video.jobId && video.isLate) return pollTrackVideo()
    stopPolls()
    Object.assign(video, { problem: '', status: 'queued', progress: FIRST_PROGRESS, isLate: false })
    try {
      const job = bodyOf(await trackVideoApi.createVideo(video.trackId, video.music))
      if (!job.job_id && !job.file_url) throw new Error(say('notCreated'))
      video.jobId = numberIn(job, 'job_id')
      take({ ...job, status: job.status || 'queued' })
      if (isOpen.value) pollTrackVideo()
    } catch (error) {
      Object.assign(video, { status: 'failed', problem: reasonOr(error, say('notCreated')) })
    }
  }

  const line = computed(() => {
    if (!video.trackId) return say('noTrack')
    if (video.status === 'queued' || video.status === 'rendering' || video.status === 'failed') return say(video.status)
    return say(video.isFriends ? 'notYet' : 'ready')
  })

  return { video, isOpen, busy, line, open, show, choose, createTrackVideo }
}
