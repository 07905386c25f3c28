/** A sample that waits at a machine: its code, how long it waits, and calling it off or having it. */
import { computed, ref } from 'vue'
import { deviceApi } from '@/api/modules/device'
import type { Id } from '@/api/types'
import { useAction } from '@/composables/useAction'
import { useCountdown } from '@/composables/useCountdown'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { confirmDialog, showToast } from '@/utils/dialog'
import { idOf } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { goBack } from '@/utils/navigation'
import { parseServerTime } from '@/utils/server-time'
import { awaitsMoney, isCent, readSampleOrder } from './order'

const say = textsOf('pickupPage')
const WATCH_MS = 1500
const MOST_LOOKS = 10

/** Where it stands, for the member. */
export type Stand = 'unpaid' | 'waiting' | 'picked' | 'expired' | 'cancelled'

export function useSamplePickup() {
  const orderId = ref<Id>(0)
  const { every, leave } = usePageTimers()
  const { record: order, state, open: read } = useRecord(readSampleOrder, { failure: '加载取货订单失败:' })

  const waitsUntil = computed(() => (order.value?.state === 'pending' && !awaitsMoney(order.value) ? order.value.endsAt : undefined))
  const { msLeft, parts } = useCountdown(() => waitsUntil.value)
  const stand = computed<Stand>(() => {
    if (!order.value) return 'waiting'
    if (order.value.state !== 'pending') return order.value.state
    if (awaitsMoney(order.value)) return 'unpaid'
    return waitsUntil.value && !msLeft.value ? 'expired' : 'waiting'
  })
  // The time to pay may run out while the member looks on.
  useCountdown(
    () => (stand.value === 'unpaid' ? parseServerTime(order.value?.payUntil) : undefined),
    () => load(),
  )
  const code = computed(() => (stand.value === 'waiting' ? (order.value?.code ?? '') : ''))
  const countdown = computed(() => {
    if (stand.value !== 'waiting' || !msLeft.value) return ''
    const { days, hours, minutes, seconds } = parts.value
    const time = `${hours}:${minutes}:${seconds}`
    return days ? say('countdownDays', { d: days, time }) : time
  })

  let stopWatch = () => {}
  /** The provider's word may come some seconds after the member has paid. */
  function watchPayment(): void {
    stopWatch()
    if (stand.value !== 'unpaid') return
    let looks = 0
    stopWatch = every(WATCH_MS, async () => {
      looks++
      if (looks >= MOST_LOOKS) stopWatch()
      if (looks > 1 && isCent(order.value!)) await deviceApi.confirmLocalPay(orderId.value).catch(() => {})
      const found = await readSampleOrder(orderId.value).catch(() => undefined)
      if (!found?.isPaid || stand.value !== 'unpaid') return
      stopWatch()
      order.value = found
      showToast(say('paySuccessPickup'), { done: true })
    })
  }

  async function load(): Promise<void> {
    await read(orderId.value)
    watchPayment()
  }
  function open(id: string): Promise<void> {
    orderId.value = idOf(id)
    return load()
  }

  // The machine may have handed it out meanwhile.
  const rereading = { reread: load }
  const { busy: cancelling, run: cancel } = useAction(async () => {
    const word = stand.value === 'unpaid' ? 'cancelOrder' : 'cancelPickup'
    const { paysBack, points = 0, money = 0 } = order.value ?? {}
    const isMeant = await confirmDialog({
      title: say(word),
      note: say(word === 'cancelPickup' && paysBack && (points || money) ? 'cancelPaysBack' : `${word}Confirm`),
      yes: say('cancelYes'),
      no: say('keep'),
      danger: true,
    })
    if (!isMeant) return
    // A refusal leaves the order as it is, with the server's words.
    await deviceApi.cancelDeviceOrder(orderId.value)
    stopWatch()
    showToast(say('cancelled'), { done: true })
    await leave(goBack, 1500)
  }, rereading)

  const { busy: finishing, run: finish } = useAction(async () => {
    if (stand.value !== 'waiting') return
    const isMeant = await confirmDialog({
      title: say('finishPickup'),
      note: say('confirmPickupContent'),
      yes: say('pickedYes'),
      no: say('notYet'),
    })
    if (!isMeant) return
    await deviceApi.confirmDeviceOrder(orderId.value)
    order.value = { ...order.value!, state: 'picked' }
    showToast(say('pickupSuccess'), { done: true })
  }, rereading)

  return { orderId, order, state, stand, code, countdown, cancelling, finishing, open, load, cancel, finish }
}
