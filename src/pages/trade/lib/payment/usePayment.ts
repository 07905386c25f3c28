/** The plain way to pay for an order of the mall: what it costs, how it is paid, and one button. */
import { computed, ref, shallowRef } from 'vue'
import { ORDER } from '@/api/codes/order'
import type { Id } from '@/api/types'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { canUseNativePayment } from '@/utils/build-env'
import { confirmDialog, showToast } from '@/utils/dialog'
import { formatCount } from '@/utils/gold-eggs'
import { isPayChannelEnabled } from '@/utils/host-payment'
import { idOf } from '@/utils/fields'
import { t, textsOf } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { yuanText } from '@/utils/money'
import { goBack, openPage, pageUrl } from '@/utils/navigation'
import { isRefusal, reasonOr } from '@/utils/request'
import { payOrder, readBalance } from './host'
import { freeOrderPage, readOrder } from './order-view'

const say = textsOf('paymentPage')
const METHODS = [
  { id: 'wechat', icon: 'weixin', color: '#16A34A', name: 'payWechat', note: 'wechatDesc', isOff: false },
  { id: 'integral', icon: 'wallet-filled', color: '#B45309', name: 'payPoints', note: 'pointsDesc', isOff: true },
  { id: 'alipay', icon: 'wallet', color: '#1677FF', name: 'payAlipay', note: 'alipayDesc', isOff: true },
] as const

export function usePayment() {
  const orderId = ref<Id>(0)
  const paying = ref(false)
  const method = ref('wechat')
  const methods = METHODS.filter(({ id }) => isPayChannelEnabled(id))
  const balance = shallowRef<number>()
  const { record: order, state, open: read } = useRecord(load, { failure: '加载支付信息失败:', keeps: true })
  const { later, isGone } = usePageTimers()
  const loading = computed(() => state.value === 'loading')

  /** Eggs that are set aside for this order already are no longer in the balance. */
  const missing = computed(() => {
    const { points = 0, held: eggsHeld = 0 } = order.value ?? {}
    return balance.value === undefined ? 0 : Math.max(0, points - eggsHeld - balance.value)
  })

  function open(query: Record<string, string>): void {
    orderId.value = idOf(query.order_id, query.id)
    if (orderId.value) return void reload()
    state.value = 'missing'
    showToast(t('common.openFromList'))
    later(800, goBack)
  }

  async function reload(): Promise<void> {
    await read(orderId.value)
  }

  async function load(id: Id) {
    void readBalance().then(
      (eggs) => void (balance.value = eggs ?? balance.value),
      () => {},
    )
    const found = await readOrder(id, false)
    // Paid or called off: the next page says what became of it.
    if (found && found.status !== ORDER.unpaid) void leave()
    else if (found && freeOrderPage(id, found)) void leave(freeOrderPage(id, found))
    return found
  }

  /** Whoever went back meanwhile is reading another page, which must not be replaced. */
  async function leave(url = pageUrl('/pages/trade/order/pay-result', { order_id: orderId.value, status: 'paid' })): Promise<void> {
    if (!isGone()) await openPage(url, { replace: true })
  }

  function choose(id: string): void {
    if (methods.find((each) => each.id === id)?.isOff) showToast(say('methodNotSupported'))
    else method.value = id
  }

  async function pay(): Promise<void> {
    if (paying.value) return
    // A native app has ways to pay of its own.
    if (canUseNativePayment()) return void openPage(pageUrl('/pages/trade/order/pay-method', { orderId: orderId.value }))
    const { points, cashAmount = 0 } = order.value ?? {}
    const isMeant = await confirmDialog({
      title: say('confirmPay'),
      note: !order.value
        ? t('payConfirmPage.sumLater')
        : say('confirmPayContent', {
            n: !points
              ? yuanText(cashAmount)
              : cashAmount
                ? say('amountBoth', { n: formatCount(points), cash: cashAmount.toFixed(2) })
                : say('pointsValue', { n: formatCount(points) }),
          }),
      yes: say('confirmPay'),
      no: t('common.cancel'),
    })
    if (!isMeant || paying.value) return
    paying.value = true
    try {
      const outcome = await payOrder(orderId.value)
      if (outcome?.success) await leave()
      else showToast(say(outcome ? 'payIncompleteRetry' : 'payFailedRetry'))
    } catch (error) {
      logger.error('支付失败:', error)
      showToast(reasonOr(error, say('payFailedRetry')))
      // It may have been called off, or be paid: the page that follows says so.
      if (isRefusal(error)) void reload()
    } finally {
      paying.value = false
    }
  }

  return { order, state, loading, balance, missing, methods, method, paying, open, reload, choose, pay }
}
