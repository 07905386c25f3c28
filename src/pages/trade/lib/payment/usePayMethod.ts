/** Paying for an order of the mall in the native app: with gold eggs and money, or with money alone. */
import { computed, ref, shallowRef } from 'vue'
import { ORDER } from '@/api/codes/order'
import { bodyOf, orSaidMissing } from '@/api/helpers'
import { paymentApi } from '@/api/modules/payment'
import { standOf } from '@/components/order/stand'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { confirmDialog, showToast } from '@/utils/dialog'
import { orderStatus, type Order } from '@/subjects/orders/order'
import { countOf, numberOf, type PlainRecord } from '@/utils/fields'
import { isPayChannelEnabled, withPayTimeout, type PayOutcome } from '@/utils/host-payment'
import { t, textsOf } from '@/utils/i18n'
import { goBack, openPage, pageUrl } from '@/utils/navigation'
import { reasonOr, whileLoading } from '@/utils/request'
import { findOrder } from '../orders/find-order'
import { payWithAlipay, payWithWechat } from './app-payment'
import { PAYMENT_BODY, readBalance } from './host'
import { waitForPaid } from './order-view'

const say = textsOf('payMethodPage')

/** Yuan for one gold egg, where the order does not say. */
const EGG_WORTH = 0.05

const CHANNELS = [
  { id: 'wechat', name: 'payMethodPage.payWechat', icon: 'weixin', color: '#16A34A', tag: '' },
  { id: 'alipay', name: 'payMethodPage.payAlipay', icon: 'wallet', color: '#1677FF', tag: '' },
  { id: 'mixed', name: 'payMethodPage.payMixed', icon: 'tune', color: '#4B3FE3', tag: 'payMethodPage.tagRecommended' },
] as const

function toBill(order: Order & { price?: unknown; points?: unknown }) {
  const points = countOf(order.points, order.integral_amount)
  const cash = countOf(order.price, order.cash_amount)
  const rate = numberOf(order.point_cash_rate)
  const worth = points * (rate ? 1 / rate : EGG_WORTH)
  return {
    id: order.id,
    image: order.product_image,
    name: order.product_name,
    quantity: order.quantity,
    status: Math.max(ORDER.unpaid, orderStatus(order.status)),
    stand: standOf(order).words,
    points,
    cash,
    worth,
    total: cash + worth,
    /** Eggs of the member that wait for this order already. */
    held: numberOf(order.frozen_integral),
  }
}

const whilePaying = <Result,>(work: () => Promise<Result>) => whileLoading(say('paying'), work)

export function usePayMethod() {
  const channel = ref('mixed')
  const paying = ref(false)
  const orderId = ref('')
  const eggs = shallowRef<number>()
  const {
    record: order,
    state,
    open: load,
    reload,
  } = useRecord(async (id: string) => {
    void learnBalance()
    const found = await findOrder(id, false, orSaidMissing)
    return found && toBill(found)
  })
  /** Beside the order: where nobody says how many there are, the server judges whether they are enough. */
  const learnBalance = () =>
    readBalance().then(
      (balance) => void (eggs.value = balance ?? eggs.value),
      () => {},
    )
  const { later, isGone } = usePageTimers()

  /** Alipay is told the sum, and so waits until it is known. */
  const channels = computed(() => CHANNELS.filter(({ id }) => isPayChannelEnabled(id) && (id !== 'alipay' || !!order.value)))
  const usesEggs = computed(() => channel.value === 'mixed')
  const bill = computed(() => {
    const { points = 0, cash = 0, total = 0, held: eggsHeld = 0 } = order.value ?? {}
    const balance = eggs.value === undefined ? undefined : eggs.value + eggsHeld
    const used = usesEggs.value ? points : 0
    return {
      used,
      due: usesEggs.value ? cash : total,
      balance,
      after: (balance ?? 0) - used,
      isShort: balance !== undefined && balance < used,
    }
  })

  function open(query: Record<string, string>): void {
    orderId.value = query.orderId || query.id || ''
    if (orderId.value) return void load(orderId.value)
    showToast(t('common.openFromList'))
    later(800, goBack)
  }

  async function startPayment(): Promise<PayOutcome> {
    const [order_id, subject] = [orderId.value, PAYMENT_BODY]
    if (channel.value === 'alipay') {
      const answer = await paymentApi.createAlipayPayment({
        order_id,
        order_type: 'exchange',
        amount: bill.value.due,
        subject: order.value?.name || subject,
      })
      return payWithAlipay(bodyOf(answer as PlainRecord) as PlainRecord)
    }
    const answer = bodyOf(
      (await paymentApi.createPayment({
        order_id,
        channel: 'wechat',
        trade_type: 'APP',
        scene: 'app',
        order_type: 'exchange',
        body: subject,
        // Also where nobody knows whether the order costs eggs.
        ...(!usesEggs.value && order.value?.points !== 0 && { payment_mode: 'full_cash' }),
      })) as PlainRecord,
    ) as PlainRecord
    // The host's payment for virtual goods exists in its mini programs alone.
    return answer.channel === 'xpay' ? { success: false, errMsg: say('xpayNotSupportedInApp') } : payWithWechat(answer)
  }

  function explain({ canceled, timeout, errMsg }: PayOutcome): void {
    if (canceled || timeout) showToast(say(canceled ? 'payCanceled' : 'payTimeout'))
    else showToast(errMsg || say('payFailedRetry'), { duration: 2500 })
  }

  /** The result page asks the server too, so that it may be opened before the money has arrived there. */
  async function leave(): Promise<void> {
    const isBooked = !!(await whilePaying(() => waitForPaid(orderId.value, false, isGone)))
    if (isBooked) showToast(say('paySuccess'), { done: true })
    const url = pageUrl('/pages/trade/order/pay-result', { id: orderId.value, status: 'success' })
    later(isBooked ? 1800 : 0, async () => (await openPage(url, { replace: true, missing: '' })) || openPage('/pages/home/index'))
  }

  async function pay(): Promise<void> {
    const way = channels.value.find(({ id }) => id === channel.value)
    const { used, due, isShort } = bill.value
    if (paying.value) return
    if (!way) return showToast(say('methodNotSupported'))
    if (isShort) return showToast(say('eggNotEnoughToast'), { duration: 2500 })
    const amount = order.value ? say('pricePointsCash', { points: used, cash: due.toFixed(2) }) : t('payConfirmPage.sumLater')
    const isMeant = await confirmDialog({
      title: say('confirmPay'),
      note: say('confirmPayContent', { method: t(way.name), amount }),
      yes: say('pay'),
      no: t('common.cancel'),
    })
    if (!isMeant || paying.value) return
    paying.value = true
    const outcome = await whilePaying(() => withPayTimeout(startPayment(), 60000, say('payTimeout'))).catch(
      (error: unknown): PayOutcome => ({ success: false, errMsg: reasonOr(error, '') }),
    )
    // Locked until the page has gone: what is paid for is not paid for again.
    if (outcome.success) return leave()
    paying.value = false
    explain(outcome)
    if (outcome.timeout) void reload()
  }

  return { channel, channels, paying, order, state, bill, usesEggs, open, reload, pay }
}
