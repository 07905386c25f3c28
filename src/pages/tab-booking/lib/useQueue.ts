/** The member's number in the store's queue. */
import { ref, shallowRef } from 'vue'
import { TICKET } from '@/api/codes'
import { storeQueueApi, type QueueTicket } from '@/api/modules/store-queue'
import { requestSubscribeConsent } from '@/api/modules/subscribe'
import { confirmDialog, showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { getAccessToken } from '@/utils/auth'
import { openLogin } from '@/utils/navigation'
import { reasonOr } from '@/utils/request'
import { PARTIES, type Arrival } from './choices'
import type { StoreChoice } from './useStoreChoice'

const ticketIn = (answer: unknown) => ((answer as { data?: unknown } | undefined)?.data ?? answer ?? {}) as Partial<QueueTicket>

export function useQueue(choice: StoreChoice) {
  const ticket = shallowRef<QueueTicket>()
  const passed = shallowRef<Pick<QueueTicket, 'queue_no' | 'status_text'>>()
  const submitting = ref(false)
  /** What a number taken now would bring. */
  const nextReward = ref(0)

  function clear() {
    ticket.value = undefined
    passed.value = undefined
  }

  async function refresh({ quiet = false } = {}) {
    const storeId = choice.storeId.value
    if (!storeId || (quiet && !getAccessToken())) return
    const ask = quiet || !getAccessToken() ? storeQueueApi.pollQueueStatus : storeQueueApi.getQueueStatus
    const answer = await ask({ store_id: storeId, include_closed: 1 })
      .then(ticketIn)
      .catch(() => undefined)
    if (!answer || storeId !== choice.storeId.value) return
    const before = ticket.value
    clear()
    nextReward.value = answer.next_reward ?? 0
    if (!answer.queue_no) return
    if (answer.status === TICKET.waiting || answer.status === TICKET.called) {
      ticket.value = answer as QueueTicket
    } else if (answer.status === TICKET.passed) {
      passed.value = { queue_no: answer.queue_no, status_text: answer.status_text }
      if (before && before.queue_id === answer.queue_id)
        uni.showToast({ title: t('tabBooking.missedToast', { no: answer.queue_no }), icon: 'none', duration: 3500, fail: () => {} })
    }
  }

  async function take(partyIndex: number, { type, at }: Arrival) {
    if (submitting.value) return
    if (!getAccessToken()) return void openLogin()
    if (ticket.value) {
      await refresh()
      return showToast(t('tabBooking.aheadText', { n: (ticket.value as QueueTicket | undefined)?.ahead ?? 0 }))
    }
    const storeId = choice.storeId.value
    if (!storeId) return showToast(t('tabBooking.noStoreTip'))
    if (!choice.isOpen()) return showToast(t('tabBooking.businessClosedTip'))
    submitting.value = true
    try {
      await requestSubscribeConsent('dining_queue')
      const answer = ticketIn(
        await storeQueueApi.takeQueueNumber({
          store_id: storeId,
          party_size: PARTIES[partyIndex]?.[1] ?? 2,
          arrive_type: type,
          arrive_at: at,
        }),
      )
      if (storeId !== choice.storeId.value) return
      if (!answer.queue_no) return showToast(t('tabBooking.queueFailed'))
      clear()
      ticket.value = answer as QueueTicket
      showToast(answer.reward ? t('tabBooking.takeReward', { n: answer.reward }) : t('tabBooking.takeOk'), { done: true })
    } catch (error) {
      showToast(reasonOr(error, t('tabBooking.queueFailed')))
    } finally {
      submitting.value = false
    }
  }

  async function cancel() {
    const held = ticket.value
    if (!held?.queue_id) return
    const isSure = await confirmDialog({
      title: t('tabBooking.cancelQueue'),
      note: t('tabBooking.cancelConfirm', { no: held.queue_no }),
      yes: t('tabBooking.yesCancel'),
      no: t('tabBooking.keep'),
    })
    if (!isSure) return
    try {
      await storeQueueApi.cancelQueueNumber({ queue_id: held.queue_id })
      ticket.value = undefined
      showToast(t('tabBooking.cancelOk'))
      await refresh({ quiet: true })
    } catch {
      showToast(t('tabBooking.queueFailed'))
    }
  }

  return { ticket, passed, submitting, nextReward, clear, refresh, take, cancel }
}
