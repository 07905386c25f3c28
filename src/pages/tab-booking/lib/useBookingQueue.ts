/** Taking a number on the booking page, and giving it back. */
import { TICKET } from '@/api/codes/store-queue'
import { useQueue } from '@/composables/useQueue'
import { getAccessToken } from '@/utils/auth'
import { confirmDialog, showToast } from '@/utils/dialog'
import { t, textsOf } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import { reasonOr } from '@/utils/request'
import { PARTIES, type Arrival } from './choices'
import type { StoreChoice } from './useStoreChoice'

const say = textsOf('tabBooking')

/** Once a day at each store, where the server says nothing else. */
const USUAL_REWARD = 200

export function useBookingQueue({ storeId, isOpen, paused }: StoreChoice) {
  const queue = useQueue(
    storeId,
    ({ queue_no, reason }) => showToast(reason || say('missedToast', { no: queue_no }), { duration: 3500 }),
    USUAL_REWARD,
  )
  const { ticket, submitting } = queue

  async function take(partyIndex: number, { type, at }: Arrival) {
    if (submitting.value) return
    if (!getAccessToken()) return void openLogin()
    if (ticket.value) {
      await queue.refresh()
      const now = ticket.value
      // Who has been seated meanwhile reads so on the page.
      if (now?.status === TICKET.called) return showToast(say('calledNotice'))
      if (now?.arrive_at) return showToast(say('comesAt', { time: now.arrive_at }))
      return now?.ahead !== undefined && showToast(say('aheadText', { n: now.ahead }))
    }
    if (!storeId.value) return showToast(say('noStoreTip'))
    if (!isOpen()) return showToast(t(paused.value ? 'place.paused' : 'tabBooking.businessClosedTip'))
    try {
      const taken = await queue.take({ party_size: PARTIES[partyIndex]?.[1] ?? 2, arrive_type: type, arrive_at: at })
      if (taken === 'left') return
      if (!taken) return showToast(say('queueFailed'))
      const words = !taken.reward ? 'takeOk' : taken.checked_in === 'not_yet' ? 'takeRewardLater' : 'takeReward'
      showToast(say(words, { n: taken.reward }), { done: true })
    } catch (error) {
      showToast(reasonOr(error, say('queueFailed')))
    }
  }

  async function cancel() {
    if (!ticket.value) return
    const isSure = await confirmDialog({
      title: say('cancelQueue'),
      note: say('cancelConfirm', { no: ticket.value.queue_no }),
      yes: say('yesCancel'),
      no: say('keep'),
    })
    if (!isSure) return
    try {
      await queue.cancel()
      showToast(say('cancelOk'))
    } catch {
      showToast(say('queueFailed'))
    }
  }

  return { ...queue, take, cancel }
}
