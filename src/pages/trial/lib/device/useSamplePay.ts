/** Paying for a sample. Only the server says that the money has come; then the code is on the next page. */
import { computed, ref } from 'vue'
import { deviceApi } from '@/api/modules/device'
import type { Id } from '@/api/types'
import { payAt } from '@/composables/payment'
import { useAction } from '@/composables/useAction'
import { useCountdown } from '@/composables/useCountdown'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { showToast } from '@/utils/dialog'
import { idOf } from '@/utils/fields'
import { untilPaid } from '@/utils/host-payment'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { openPage, pageUrl } from '@/utils/navigation'
import { reasonOr } from '@/utils/request'
import { parseServerTime } from '@/utils/server-time'
import { isCent, readSampleOrder } from './order'

export function useSamplePay() {
  const orderId = ref<Id>(0)
  const deviceId = ref('')
  const isConfirming = ref(false)
  const { isGone, leave } = usePageTimers()

  const { record: order, state, open: read } = useRecord(readSampleOrder, { failure: '加载设备订单失败:' })
  const isLoading = computed(() => !!orderId.value && state.value === 'loading')

  const toPickup = () =>
    openPage(pageUrl('/pages/trial/device/pickup', { id: orderId.value, device_id: deviceId.value }), { replace: true })

  function open(id: string, device = ''): void {
    orderId.value = idOf(id)
    deviceId.value = device
  }

  /** On each show: it may have been paid from another phone. */
  const load = () => (orderId.value && !paying.value ? look() : undefined)
  async function look(): Promise<void> {
    await read(orderId.value)
    const found = order.value
    if (found && !isGone() && (found.isPaid || found.state !== 'pending' || (found.money !== undefined && found.money <= 0)))
      await toPickup()
  }

  // The time to pay may run out while the member looks on.
  useCountdown(
    () => parseServerTime(order.value?.payUntil),
    () => void load(),
  )

  async function hasCome(): Promise<boolean> {
    const paid = await untilPaid(
      async () => {
        const found = await readSampleOrder(orderId.value)
        return found?.isPaid ? found : undefined
      },
      isGone,
      { tries: 10 },
    )
    if (paid || isGone() || !isCent(order.value!)) return !!paid
    return deviceApi.confirmLocalPay(orderId.value).then(
      () => true,
      () => false,
    )
  }

  const { busy: paying, run: pay } = useAction(async () => {
    try {
      const outcome = await payAt(orderId.value, 'device', '设备试用商品领取')
      if (!outcome) return showToast(t('devicePayPage.paramError'))
      if (!outcome.success) return showToast(t('devicePayPage.payIncompleteRetry'))
    } catch (error) {
      logger.error('支付失败:', error)
      showToast(reasonOr(error, t('devicePayPage.payFailedRetry')))
      // What is refused may have ended meanwhile, or be paid.
      return look()
    }
    isConfirming.value = true
    const isPaid = await hasCome()
    if (!isGone()) {
      showToast(t(isPaid ? 'devicePayPage.paySuccess' : 'devicePayPage.payConfirming'))
      await leave(toPickup, isPaid ? 600 : 1400)
    }
    isConfirming.value = false
  })

  return { order, state, isLoading, isConfirming, paying, open, load, pay }
}
