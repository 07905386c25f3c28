/** Paying for an order at a machine, and the code that opens it. The server alone says what is paid. */
import { computed, ref } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, orMissing } from '@/api/helpers'
import { deviceOrderApi, type DevicePickup } from '@/api/modules/popup-store'
import { payAt } from '@/composables/payment'
import { useAction } from '@/composables/useAction'
import { useCountdown } from '@/composables/useCountdown'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { copyText } from '@/utils/clipboard'
import { showToast } from '@/utils/dialog'
import { t, textsOf } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { reasonOr } from '@/utils/request'
import { within } from '@/utils/within'
import { codesText, countdownText, PAID, toPickupView, type PickupView } from './device-order'

const say = textsOf('popupPickupPage')
const POLLS = 10
const PATIENCE_MS = 6000
/** From then on the clock warns. */
const LAST_SECONDS = 30

export function usePickup() {
  const orderId = ref(0)
  const {
    record: pickup,
    state,
    open: read,
  } = useRecord(
    async (id: number): Promise<PickupView | undefined> => {
      const answer = await orMissing(deviceOrderApi.getDevicePickupCode(id), REFUSED.orderMissing)
      return answer && Object.keys(bodyOf(answer)).length ? toPickupView(answer) : pickup.value
    },
    { failure: '加载订单详情失败:' },
  )
  const { isGone } = usePageTimers()

  const isWaiting = computed(() => pickup.value?.order.status === 'pending_pickup')
  const { msLeft } = useCountdown(() => (isWaiting.value ? pickup.value?.expiresAt : undefined))
  const countdown = computed(() => (isWaiting.value && pickup.value?.expiresAt ? countdownText(msLeft.value) : ''))
  const isExpired = computed(() => !!countdown.value && !msLeft.value)
  const isUrgent = computed(() => !!msLeft.value && Math.floor(msLeft.value / 1000) <= LAST_SECONDS)

  function open(query: Record<string, string>): void {
    orderId.value = parseInt(query.orderId || query.order_id || '') || 0
    if (!orderId.value) state.value = 'missing'
  }
  const load = () => (orderId.value ? read(orderId.value) : Promise.resolve())

  /** The money reaches the server some seconds after the host took it. */
  async function hasCome(): Promise<boolean> {
    for (let poll = 0; poll < POLLS && !isGone(); poll++) {
      await new Promise((resolve) => setTimeout(resolve, 1000))
      const answer: Partial<DevicePickup> = bodyOf(await deviceOrderApi.getDevicePickupCode(orderId.value).catch(() => undefined))
      if (Number(answer.pay_status) === PAID || answer.status === 'pending_pickup' || answer.pickup_code) return true
    }
    return false
  }

  async function payMoney(): Promise<void> {
    const outcome = await payAt(orderId.value, 'device_popup', '设备商品现场取货')
    if (!outcome) return showToast(say('paramError'))
    if (!outcome.success) return showToast(say('payFailedRetry'))
    const isPaid = await hasCome()
    if (!isGone()) showToast(say(isPaid ? 'paySuccess' : 'payConfirming'))
  }

  async function claim(order_no: string): Promise<void> {
    await deviceOrderApi.confirmFreeOrder({ order_no, transaction_id: `ZERO_${Date.now()}` })
    showToast(say('claimed'), { done: true })
  }

  const { busy: paying, run: pay } = useAction(async () => {
    const { order_no, cash_amount } = pickup.value!.order
    if (!order_no) return showToast(t('common.loadFailed'))
    const isFree = !(Number(cash_amount) > 0)
    try {
      await (isFree ? claim(order_no) : payMoney())
    } catch (error) {
      logger.error('支付失败:', error)
      showToast(reasonOr(error, t(isFree ? 'common.loadFailed' : 'popupPickupPage.payFailedRetry')))
    }
    await within(PATIENCE_MS, load())
  })

  const copy = () => copyText(codesText(pickup.value!), say('copySuccess'))

  return { orderId, pickup, state, countdown, isExpired, isUrgent, isWaiting, paying, open, load, pay, copy }
}
