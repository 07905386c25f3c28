/** Following a brand for gold eggs: a student begins, follows, has it checked and takes the reward. */
import { computed, ref, shallowRef, watch } from 'vue'
import { bodyOf } from '@/api/helpers'
import { campusTaskApi, type CampusPartnerTask } from '@/api/modules/campus-tasks'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { getAccessToken } from '@/utils/auth'
import { campusTaskOf } from '@/subjects/campus/records'
import { numberOf } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { openLogin, openPage } from '@/utils/navigation'
import { isPassing, isRefusal, reasonOr } from '@/utils/request/errors'
import { requestKeys } from '@/utils/request-key'
import { inTime } from '@/utils/within'
import { isForStudents, VERIFY } from '../channel/useSampleClaim'
import { useChannelRecord } from '../channel/useChannelRecord'

const say = textsOf('campusTask')
const POLL_MS = 3000
/** Long enough to see that it went well. */
const SEEN_MS = 350
const CHECKED = 2

interface Told {
  words: string
  good?: boolean
}

export function useBrandTask() {
  const {
    channel,
    id,
    record: task,
    state,
    enter,
    reload,
  } = useChannelRecord<CampusPartnerTask>(campusTaskApi.getCampusTask, { as: campusTaskOf<CampusPartnerTask> })
  const { every, later } = usePageTimers()
  // The time in the key sets a new claim apart from an older one of the same task. A claim that
  // got no answer is repeated with the key it had.
  const once = requestKeys<{ task_id: number }>(({ task_id }) => `campus_${task_id}_${Date.now()}`)

  const code = ref('')
  const status = ref(0)
  const isClaimed = ref(false)
  const claimId = ref(0)
  const [checkTold, claimTold] = [shallowRef<Told>(), shallowRef<Told>()]
  /** The server knows it better than the channel did. */
  const isNoStudent = ref(false)
  const user = computed(() => channel.context.value?.user)
  // What the channel says wins, even when it is false. The token counts while the channel says
  // nothing about it.
  const isLoggedIn = computed(() => !!(user.value?.logged_in ?? getAccessToken()))
  /** Unknown while the channel is: then the server decides. */
  const needsProof = computed(() => isNoStudent.value || !isLoggedIn.value || (!!user.value && !user.value.student_verified))
  // In these modes polling starts as soon as the task is begun. In others it waits until check()
  // has sent a code that is not yet approved.
  const sendsItself = computed(() => [1, 2].includes(numberOf(task.value?.verify_mode)))

  // The task whose start is settled, or 0. It outlasts a reload, so reading the same task again
  // sends no second start.
  let startedId = 0
  let stopPoll: (() => void) | undefined
  const poll = () => {
    // begin() and check() may both ask for polling; ??= keeps it to one timer.
    stopPoll ??= every(POLL_MS, refresh)
  }
  function endPoll(): void {
    stopPoll?.()
    stopPoll = undefined
  }

  watch(task, (found) => {
    // Every new record passes here, a reload too. The old timer ends first, and begin() starts
    // another if one is still needed.
    endPoll()
    // Another member begins it anew.
    if (!found) {
      startedId = 0
      return
    }
    // What the channel leaves out the task may know.
    const { partner, school } = channel.context.value ?? {}
    const { partner_id, school_id } = found.campus_context ?? {}
    // Must come before begin(), because start() sends the channel's parameters. With || an id of 0
    // counts as missing and the task's own is taken.
    channel.belongTo({ partner_id: partner?.id || partner_id, school_id: school?.school_id || school_id })
    isNoStudent.value = false
    status.value = numberOf(found.my_status)
    isClaimed.value = !!found.my_claimed
    claimId.value = numberOf(found.claim?.claim_id)
    void begin()
  })

  /** Whoever is no student is shown how to become one. */
  function turnedAway(error: unknown): boolean {
    // The result tells callers whether the error has been dealt with: false leaves the words to
    // them. It is also handed to catch(), where false means that the error is dropped and the work
    // goes on.
    if (!isForStudents(error)) return false
    isNoStudent.value = true
    checkTold.value = undefined
    return true
  }

  async function start(): Promise<void> {
    // Held before the request, so the answer is credited to the task it was asked for, even if
    // another has been entered since.
    const wantedId = id.value
    if (startedId === wantedId) return
    try {
      await campusTaskApi.start({ task_id: wantedId, ...channel.params() })
    } catch (error) {
      // Asked once more, the server would only say no again.
      if (isRefusal(error) && !isPassing(error) && !isForStudents(error)) startedId = wantedId
      // startedId stays as it was after a lost or passing failure, so the next look() starts the
      // task again.
      throw error
    }
    startedId = wantedId
  }

  async function begin(): Promise<void> {
    if (needsProof.value || isClaimed.value) return
    // Sending it in, or looking whether it has been checked, begins it too.
    await start().catch(turnedAway)
    // Asked again after the wait, since start() may have shown that proof is missing. Another
    // failed start doesn't prevent the polling.
    if (!needsProof.value && !isClaimed.value && status.value !== CHECKED && sendsItself.value) poll()
  }

  async function refresh(): Promise<void> {
    const wantedId = id.value
    if (!wantedId || !task.value || isClaimed.value) return
    const found = bodyOf(await campusTaskApi.getStatus(wantedId))
    // An answer that comes after another task was entered, or after the record went, is dropped.
    if (id.value !== wantedId || !task.value) return
    status.value = numberOf(found.status, status.value)
    isClaimed.value = !!numberOf(found.claimed)
    // The status may come without a claim id; the one already known is then kept.
    claimId.value = numberOf(found.claim_id) || claimId.value
    // Neither checked nor claimed: the timer runs on and the words shown stay as they are.
    if (status.value !== CHECKED && !isClaimed.value) return
    endPoll()
    // Claimed without being checked means that it changed elsewhere, so that is said instead of a
    // success.
    checkTold.value = status.value === CHECKED ? { words: say('passed'), good: true } : { words: say('changed') }
  }

  const { busy: looking, run: look } = useAction(async () => {
    try {
      // Refused, it may have begun long ago: how it stands is another question.
      if (await start().catch(turnedAway)) return
      await inTime(refresh())
      // refresh() has already told of a passed check. For the rest, status 0 says it was not seen,
      // and another one, such as 1, that it is still waiting.
      if (status.value !== CHECKED) checkTold.value = { words: say(status.value ? 'stillWaiting' : 'notSeen') }
    } catch (error) {
      if (!turnedAway(error)) checkTold.value = { words: reasonOr(error, say('checkFailed')) }
    }
  })

  const prove = () => (isLoggedIn.value ? openPage(VERIFY) : openLogin())

  const { busy: checking, run: check } = useAction(async () => {
    checkTold.value = undefined
    if (needsProof.value) return void prove()
    const text = code.value.trim()
    if (!text) {
      checkTold.value = { words: say('needCode') }
      return
    }
    // Needs a task that has been read. A missing mode or 0 is sent as 3.
    const mode = numberOf(task.value!.verify_mode) || 3
    try {
      const answer = await campusTaskApi.verify({ task_id: id.value, code: text, mode, ...channel.params() })
      // An answer that names no status counts as checked. With status 1 the student reads that it
      // was sent, and polling waits for the outcome.
      status.value = numberOf(answer?.status, CHECKED)
      checkTold.value = status.value === CHECKED ? { words: say('passed'), good: true } : { words: say('sent') }
      if (status.value !== CHECKED) poll()
    } catch (error) {
      if (!turnedAway(error)) checkTold.value = { words: reasonOr(error, say('checkFailed')) }
    }
  })

  const { busy: claiming, run: claim } = useAction(async () => {
    // Once it is claimed, a further tap neither sends a request nor clears the words of success.
    if (isClaimed.value) return
    claimTold.value = undefined
    try {
      const { message, claim_id } = bodyOf(await campusTaskApi.claim(once({ task_id: id.value })))
      isClaimed.value = true
      claimId.value = numberOf(claim_id)
      claimTold.value = { words: message || say('claimed'), good: true }
      endPoll()
      // The gift page is found by the claim's id, so without one the student stays here with the
      // success message.
      if (claimId.value > 0) later(SEEN_MS, openClaim)
    } catch (error) {
      if (turnedAway(error)) return
      claimTold.value = { words: reasonOr(error, say('claimFailed')) }
      // It may have been taken all the same.
      await inTime(refresh())
      // If the answer was lost but the status says claimed, refresh() has set isClaimed, and the
      // failure told above would be untrue.
      if (isClaimed.value) claimTold.value = undefined
    }
  })
  // The id is read when the page opens, so a claim found later by refresh() can be opened with the
  // same function.
  const openClaim = () => openPage(channel.link('/pages/campus/gift-code', { claim_id: claimId.value }))

  return {
    channel,
    id,
    task,
    state,
    enter,
    reload,
    code,
    status,
    isClaimed,
    claimId,
    checkTold,
    claimTold,
    isLoggedIn,
    isNoStudent,
    needsProof,
    looking,
    look,
    checking,
    check,
    claiming,
    claim,
    prove,
    openClaim,
  }
}
