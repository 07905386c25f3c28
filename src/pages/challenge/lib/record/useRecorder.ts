/** The recorder: which sport, for which challenge, and how a run begins, ends, or is given up. */
import { computed, ref } from 'vue'
import type { SportType } from '@/api/modules/sport-run'
import { useAction } from '@/composables/useAction'
import { letBackGo } from '@/composables/useHeldBack'
import { usePageTimers } from '@/composables/usePageTimers'
import { getAccessToken, getOwnId } from '@/utils/auth'
import { choiceDialog, confirmDialog, showToast } from '@/utils/dialog'
import { textsOf } from '@/utils/i18n'
import { getHomePath } from '@/utils/launch/global-errors'
import { goBackOr, openLogin, openPage } from '@/utils/navigation'
import { reasonOr } from '@/utils/request'
import type { ApiRequestError } from '@/utils/request/errors'
import { isLoginOver } from './claims'
import { dropRun, endRun, keepRun, keptRun, reopenRun } from './kept-run'
import { sendRun } from './send-run'
import { sportNamed } from './sports'
import './texts'
import { suggestSport } from './totals'
import { useBackQuestion } from './useBackQuestion'
import { useTrack } from './useTrack'
// #ifndef H5
import { offerExactPlace } from '@/utils/location/place'
import { PlaceRefused } from '@/utils/location/watch'
// #endif

const say = textsOf('sportRecord')
/**
 * Measured against track.count, which grows only with places that judgePoint accepts, so jitter
 * while standing still doesn't help to reach it.
 */
const LEAST_POINTS = 5

export function useRecorder() {
  /** Whose run it is, also when their session ends on the way. */
  let member = getOwnId()
  // The callback reads sport, challenge and clientId only when a copy is kept, so they may be
  // declared further down.
  const recorder = useTrack((track) => keepRun(member, { track, sport: sport.value, challenge: challenge.value, clientId }))
  const { track, points } = recorder
  const suggested = suggestSport()
  const sport = ref<SportType>(suggested)
  const challenge = ref({ id: 0, name: '' })
  const problem = ref('')
  /** One for a run, however often it is sent. */
  let clientId = ''
  // While a run is being sent the state is 'finished', which isn't open: going back then asks
  // nothing.
  const isOpen = computed(() => track.state === 'recording' || track.state === 'paused')
  const { isGone } = usePageTimers()

  /** Nobody has ended it, so it comes before another one. */
  function takeUpOpen(): boolean {
    const openRun = keptRun(member)
    if (!openRun) return false
    sport.value = openRun.sport
    challenge.value = openRun.challenge
    // Sport, challenge and clientId must be set before takeUp. It ends in a pause, which keeps a
    // new copy at once, and that copy would otherwise carry the values from before.
    clientId = openRun.clientId
    recorder.takeUp(openRun.track)
    showToast(say('stillOpen'), { duration: 3500 })
    return true
  }
  // A kept run wins over the link: takeUpOpen sets sport and challenge once more. A challenge_id
  // that is no number becomes 0.
  function open(query: Record<string, string | undefined>) {
    sport.value = sportNamed(query.sport_type) ?? suggested
    challenge.value = { id: Number(query.challenge_id) || 0, name: query.challenge_name ?? '' }
    takeUpOpen()
  }
  function choose(wantedSport: SportType) {
    if (track.state === 'idle') sport.value = wantedSport
  }

  // False even after a successful login: the action that asked stops there, and the member taps
  // again.
  async function isLoggedIn(): Promise<boolean> {
    if (getAccessToken()) return true
    const wants = await confirmDialog({ title: say('loginTitle'), note: say('loginNote'), yes: say('logIn'), no: say('notNow') })
    if (wants) await openLogin()
    return false
  }
  /** Both ways begin with the phone's position. */
  const listening = (begin: () => Promise<void>) =>
    begin().catch(async (error: unknown) => {
      // Start and resume wait for the phone's watch before they change anything, so after a
      // failure the state is still 'idle' or 'paused' and another try is possible.
      problem.value = say('noPlace')
      // #ifndef H5
      if (error instanceof PlaceRefused && (await offerExactPlace())) problem.value = ''
      // #endif
    })

  const { busy: isStarting, run: start } = useAction(async () => {
    problem.value = ''
    if (!(await isLoggedIn())) return
    member = getOwnId()
    // Of whoever logs in only here, nobody knew one before.
    if (takeUpOpen()) return
    // A new id for a new run only; one taken up again returns above and keeps its own.
    clientId = `gps-${Date.now()}`
    await listening(recorder.start)
  })
  const { busy: isTurning, run: pauseOrResume } = useAction(async () => {
    if (track.state === 'recording') return recorder.pause()
    if (track.state !== 'paused') return
    problem.value = ''
    // After a plain pause the watch is still running and resume goes on at once. After a run was
    // taken up, or a sending failed, it must be opened again, and that can fail.
    await listening(recorder.resume)
  })

  const leave = () => goBackOr(getHomePath())
  async function discard() {
    problem.value = ''
    // Emptying the recorder comes before dropRun: the page saves when it hides or unloads, and
    // with points left that would write the dropped run back.
    recorder.discard()
    dropRun(member, clientId)
    await letBackGo()
    leave()
  }
  const { run: close } = useAction(async () => {
    if (!isOpen.value) return leave()
    const question = { title: say('leaveTitle'), note: say('leaveNote'), yes: say('leave'), no: say('stay'), danger: true }
    if (await confirmDialog(question)) await discard()
  })

  useBackQuestion(() => isOpen.value, close)

  async function offerMore() {
    const n = track.count
    problem.value = say('tooShort', { n })
    const question = { title: say('tooShortTitle'), note: say('tooShortNote', { n }), yes: say('goOn'), no: say('giveUp') }
    // Only false itself discards. Another empty answer, such as undefined, leaves the run as it
    // is.
    if ((await choiceDialog(question)) === false) await discard()
  }

  const { busy: isSending, run: finish } = useAction(async () => {
    if (!isOpen.value) return
    if (track.count < LEAST_POINTS) return offerMore()
    if (!(await isLoggedIn())) return
    problem.value = ''
    // Finishing keeps one last copy while the state is still 'paused'. Once it is 'finished', save
    // writes nothing, so hiding the page during the sending doesn't touch the kept run.
    recorder.finish()
    endRun(clientId)
    const { metres, seconds, altitude, ascent } = track
    const { id: challengeId, name: challengeName } = challenge.value
    try {
      await sendRun({ clientId, sport: sport.value, points: points(), metres, seconds, altitude, ascent, challengeId, challengeName })
      // Dropped before isGone is asked, because a run that has arrived must not stay kept just
      // because its page was left meanwhile.
      dropRun(member, clientId)
      if (isGone()) return
      await letBackGo()
      if (await openPage('/pages/challenge/complete', { replace: true })) return
    } catch (error) {
      problem.value = isLoginOver(error as ApiRequestError) ? say('loggedOut') : reasonOr(error, say('sendFailed'))
    }
    // The way is still there for another try.
    reopenRun(clientId)
    // The pause set by finish still holds, so resuming counts the time spent on sending as rest: a
    // minute of waiting adds nothing to track.seconds. Being open again, the run is also guarded
    // by the back question.
    track.state = 'paused'
  })

  return {
    track,
    way: recorder.way,
    suggested,
    sport,
    challenge,
    problem,
    open,
    choose,
    isStarting,
    start,
    isTurning,
    pauseOrResume,
    isSending,
    finish,
    close,
  }
}
