/** The member's number in the queue of a store. Pages say in words of their own what came of it. */
import { ref, shallowRef, type Ref } from 'vue'
import { TICKET } from '@/api/codes/store-queue'
import { bodyOf } from '@/api/helpers'
import { storeQueueApi, type QueueTicket, type QueueWish } from '@/api/modules/store-queue'
import { requestSubscribeConsent } from '@/api/modules/subscribe'
import { getAccessToken } from '@/utils/auth'
import { figureIn, numberIn, textIn, type Foreign } from '@/utils/fields'
import { isRefusal } from '@/utils/request'

/** What is told of a number. One without a status still waits. */
function toTicket(answer: unknown): QueueTicket {
  const record: Foreign<QueueTicket> = bodyOf(answer as QueueTicket)
  return {
    ...(record as QueueTicket),
    queue_id: numberIn(record, 'queue_id'),
    queue_no: textIn(record, 'queue_no'),
    status: numberIn(record, 'status'),
    ahead: figureIn(record, 'ahead'),
    estimate: figureIn(record, 'estimate'),
    // Without it what was named before holds. So it does after a 0, unless the server also says what became of the eggs.
    reward: record.checked_in ? figureIn(record, 'reward') : numberIn(record, 'reward') || undefined,
  }
}
const isTicket = ({ queue_id, queue_no }: QueueTicket) => !!queue_id || !!queue_no

type Passed = Pick<QueueTicket, 'queue_no' | 'reason'>
type Seated = Pick<QueueTicket, 'queue_no' | 'status_text' | 'table_name'>

/**
 * `onMissed` hears of a number that has passed, called or not, while the page was watching it. `usualReward` is what a number brings
 * where the server names nothing.
 */
export function useQueue(storeId: Ref<number>, onMissed?: (ticket: Passed) => void, usualReward = 0) {
  const ticket = shallowRef<QueueTicket>()
  const passed = shallowRef<Passed>()
  /** Until the party has left. */
  const seated = shallowRef<Seated>()
  const submitting = ref(false)
  /** Nobody could say whether there is a number. */
  const isUnknown = ref(false)
  /** What a number taken now would bring. */
  const nextReward = ref(usualReward)
  const checkedIn = ref<QueueTicket['checked_in']>()
  /** The store that has told last. */
  let knownStore = 0
  /** Numbers taken and given back: what was asked for before knows nothing of them. */
  let acts = 0
  /** Ends the wait for a number that is seen before its answer has come. */
  let see: (ticket: QueueTicket) => void = () => {}

  /** What was named once holds until something else is. */
  const learnReward = ({ next_reward, reward }: QueueTicket) => void (nextReward.value = next_reward ?? (reward || nextReward.value))

  function clear() {
    isUnknown.value = false
    ticket.value = undefined
    passed.value = undefined
    seated.value = undefined
  }

  async function refresh({ quiet = false } = {}): Promise<void> {
    const id = storeId.value
    if (!id || (quiet && !getAccessToken())) return
    const actsBefore = acts
    const ask = quiet || !getAccessToken() ? storeQueueApi.pollQueueStatus : storeQueueApi.getQueueStatus
    let isRefused = false
    const answer = await ask({ store_id: id, include_closed: 1 })
      .then(toTicket)
      .catch((error: unknown) => void (isRefused = isRefusal(error)))
    if (id !== storeId.value || actsBefore !== acts) return
    // A number that is held stays. To whoever has none, a refusal says just that.
    if (!answer) return void (isUnknown.value = !ticket.value && knownStore !== id && !isRefused && !!getAccessToken())
    knownStore = id
    const before = ticket.value
    clear()
    learnReward(answer)
    checkedIn.value = answer.checked_in
    if (!isTicket(answer)) return
    if (answer.status === TICKET.waiting || answer.status === TICKET.called) {
      ticket.value = answer
      see(answer)
    } else if (answer.status === TICKET.seated) {
      const { queue_no, status_text, table_name } = answer
      seated.value = { queue_no, status_text, table_name }
    } else if (answer.status === TICKET.passed) {
      passed.value = { queue_no: answer.queue_no, reason: answer.reason }
      if (before && before.queue_id === answer.queue_id) onMissed?.(passed.value)
    }
  }

  /**
   * Fails when the store refuses. Nothing comes back when it gave no number; "left" says that the member has gone on to
   * another store, which the answer is not about.
   */
  async function take(wish: Omit<QueueWish, 'store_id'>): Promise<QueueTicket | 'left' | undefined> {
    const id = storeId.value
    submitting.value = true
    try {
      await requestSubscribeConsent('dining_queue')
      const seen = new Promise<QueueTicket>((resolve) => (see = resolve))
      const call = storeQueueApi.takeQueueNumber({ store_id: id, ...wish }, () => !submitting.value).then(toTicket)
      const answer = await Promise.race([call, seen])
      if (id !== storeId.value) return 'left'
      if (!isTicket(answer)) return undefined
      acts++
      clear()
      learnReward(answer)
      checkedIn.value = answer.checked_in
      return (ticket.value = answer)
    } finally {
      submitting.value = false
    }
  }

  async function cancel(): Promise<void> {
    const heldTicket = ticket.value
    if (!heldTicket) return
    try {
      await storeQueueApi.cancelQueueNumber({ queue_id: heldTicket.queue_id })
    } catch (error) {
      // Perhaps only the answer got lost.
      await refresh({ quiet: true })
      if (isRefusal(error) || ticket.value?.queue_id === heldTicket.queue_id) throw error
      return
    }
    acts++
    if (ticket.value?.queue_id === heldTicket.queue_id) ticket.value = undefined
    void refresh({ quiet: true })
  }

  return { ticket, passed, seated, isUnknown, submitting, nextReward, checkedIn, clear, refresh, take, cancel }
}
