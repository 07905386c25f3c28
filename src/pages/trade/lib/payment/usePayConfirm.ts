/** Paying for an order that exists: the host takes the money, the server says that it has come. */
import { computed, ref, watch } from 'vue'
import { isRefused, REFUSED } from '@/api/codes'
import { ORDER } from '@/api/codes/order'
import { orderApi } from '@/api/modules/order'
import { loadSubscribeTemplates, requestSubscribeConsent, SUBSCRIBE_SCENES } from '@/api/modules/subscribe'
import type { Id } from '@/api/types'
import { useAddressPicker } from '@/composables/useAddressPicker'
import { useCountdown } from '@/composables/useCountdown'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { showToast } from '@/utils/dialog'
import { isPresent } from '@/utils/errorHandler'
import { idOf, type PlainRecord } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { goBack, openPage, pageUrl } from '@/utils/navigation'
import { reasonOr } from '@/utils/request'
import { parseServerTime, serverNow } from '@/utils/server-time'
import { payOrder } from './host'
import { freeOrderPage, readOrder, waitForPaid } from './order-view'
import { PAY_WITHIN } from '@/utils/money'

const say = textsOf('payConfirmPage')
const isAnswered = (error: unknown) => ['bizCode', 'statusCode'].some((name) => isPresent((error as PlainRecord)[name]))

export function usePayConfirm() {
  const paying = ref(false)
  const orderId = ref<Id>(0)
  const isMerchant = ref(false)
  const isBenefit = ref(false)
  const giftToken = ref('')
  const { record: order, state, open: read, reload } = useRecord(readOrder, { failure: '加载订单失败:', keeps: true })
  const endsAt = ref<number>()

  const { later, isGone } = usePageTimers()
  const loading = computed(() => state.value === 'loading')
  const { msLeft, parts } = useCountdown(
    () => endsAt.value,
    () => {
      // Whether a payment that runs came in time, the next page learns from the server.
      if (paying.value) return
      showToast(say('toastPayTimeout'))
      later(1500, goBack)
    },
  )
  const countdown = computed(() => (msLeft.value ? `${parts.value.minutes}:${parts.value.seconds}` : '00:00'))

  function open(query: Record<string, string>): void {
    orderId.value = idOf(query.order_id)
    isMerchant.value = query.order_type === 'merchant'
    isBenefit.value = query.kind === 'benefit'
    giftToken.value = query.gift_token ?? ''
    if (orderId.value) return void load()
    state.value = 'missing'
    showToast(say('toastParamError'))
    later(1500, goBack)
  }

  const load = () => read(orderId.value, isMerchant.value)
  // Also as the page comes back: meanwhile it may have been paid for elsewhere.
  watch(
    order,
    (now) => {
      if (!now || paying.value) return
      // Shipped or cancelled meanwhile: the next page says what became of it.
      if (now.status !== ORDER.unpaid) return leave('paid')
      // Machines know only the orders of the mall.
      const free = !isMerchant.value && freeOrderPage(orderId.value, now)
      if (free) return void openPage(free, { replace: true })
      endsAt.value = parseServerTime(now.expireAt) ?? endsAt.value ?? serverNow() + PAY_WITHIN - 1000
    },
    { flush: 'sync' },
  )

  /** A gift is shown to whom it goes next, everything else as a result. */
  function leave(outcome: 'paid' | 'fail'): void {
    // Whoever went back meanwhile is reading another page, which must not be replaced.
    if (isGone()) return
    endsAt.value = undefined
    // An order that is paid for later, from the list, does not come with the token of its gift.
    const gift = giftToken.value || order.value?.giftToken
    const url =
      gift && order.value?.status === ORDER.paid
        ? pageUrl('/pages/exchange/gift/sent', { gift_token: gift })
        : pageUrl('/pages/trade/order/pay-result', {
            order_id: orderId.value,
            status: outcome,
            order_type: isMerchant.value && 'merchant',
            kind: isBenefit.value && 'benefit',
          })
    openPage(url, { replace: true })
  }

  const address = useAddressPicker(
    async ({ id }) => {
      if (!id) return
      await orderApi.changeAddress(orderId.value, { address_id: id }).catch(() => {})
      await reload()
    },
    { current: () => order.value?.addressId },
  )

  async function pay(): Promise<void> {
    if (paying.value) return
    paying.value = true
    try {
      await requestSubscribeConsent(SUBSCRIBE_SCENES.ORDER_PAY)
      const outcome = await payOrder(orderId.value, isMerchant.value)
      if (!outcome) return showToast(say('toastCreatePayFailed'))
      if (!outcome.success) {
        showToast(say('toastPayIncomplete'))
        return leave('fail')
      }
      order.value = (await waitForPaid(orderId.value, isMerchant.value, isGone)) ?? order.value
      leave('paid')
    } catch (error) {
      logger.error('支付失败:', error)
      showToast(reasonOr(error, say('toastPayFailedRetry')))
      // Nothing was paid yet: with an address the member pays right here.
      if (isRefused(error, REFUSED.addressMissing)) return void address.open()
      // Without a network nothing was begun, and the next page could not come: the member stays and pays later.
      if (isAnswered(error)) leave('fail')
    } finally {
      paying.value = false
    }
  }

  /** Each time the page is shown. */
  function prepare(): void {
    address.cancelPending()
    void loadSubscribeTemplates()
  }

  return {
    loading,
    paying,
    order,
    state,
    countdown,
    isBenefit,
    open,
    load,
    pay,
    prepare,
    chooseAddress: () => paying.value || address.open(),
    release: address.release,
  }
}
