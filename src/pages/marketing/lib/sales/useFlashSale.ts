/** One flash sale: the clock, catching a piece, and paying for it. */
import { computed, reactive, ref, shallowRef } from 'vue'
import { isRefused, REFUSED } from '@/api/codes'
import { ORDER } from '@/api/codes/order'
import { bodyOf, orMissing, orSaidMissing } from '@/api/helpers'
import { seckillApi, type SeckillActivity } from '@/api/modules/seckill'
import { useAction } from '@/composables/useAction'
import { useAddressPicker } from '@/composables/useAddressPicker'
import { useCountdown } from '@/composables/useCountdown'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { onMemberLeft } from '@/composables/useSessionChange'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { recordOf } from '@/utils/fields'
import { t, textsOf } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { goBack, openLogin, openPage, pageUrl } from '@/utils/navigation'
import { orderAddress } from '@/subjects/orders/order-address'
import { isAlreadyTold, isRefusal, reasonOr } from '@/utils/request'
import { requestKeys } from '@/utils/request-key'
import { parseServerTime } from '@/utils/server-time'
import { within } from '@/utils/within'
import { clockOf, figuresOf } from './flash'
import { confirmSale, paySale } from './payment'

const say = textsOf('marketingSeckillDetailPage')

/** So long a member who has paid waits to be led on. */
const PATIENCE_MS = 3000

export function useFlashSale() {
  let id = ''
  /** The list hands over what it knows, for the moment until the server has answered. */
  const handed = shallowRef<SeckillActivity>()
  const {
    record,
    state,
    open: load,
  } = useRecord(
    async (wantedId: string): Promise<SeckillActivity | undefined> => {
      // What the list handed over stays until the server says that it is gone.
      const orNothing = handed.value ? orSaidMissing : orMissing
      const answer = await orNothing(seckillApi.getDetail(wantedId).then(bodyOf), REFUSED.notThere)
      // An empty answer doesn't say so.
      return answer?.id ? (answer as SeckillActivity) : answer && sale.value
    },
    { failure: '获取秒杀详情失败:' },
  )
  const { later, leave, isGone } = usePageTimers()

  const sale = computed(() => record.value ?? (state.value === 'missing' ? undefined : handed.value))
  const isLoading = computed(() => !sale.value && state.value === 'loading')
  const figures = computed(() => figuresOf(sale.value!))
  const { msLeft } = useCountdown(() => {
    const { activity_status, start_time, end_time } = sale.value ?? {}
    return parseServerTime(activity_status === 'ongoing' ? end_time : activity_status === 'pending' ? start_time : undefined)
  })
  const clock = computed(() => clockOf(msLeft.value))
  const isTimeUp = computed(() => !msLeft.value)

  function open(query: Record<string, string>): void {
    id = query.id ?? ''
    if (!id) {
      state.value = 'missing'
      showToast(t('common.openFromList'))
      return void later(800, goBack)
    }
    const handedSale = recordOf(query.data)
    if (handedSale.id) handed.value = handedSale as object as SeckillActivity
  }

  /** Each time the page is shown: others buy meanwhile. */
  async function reload(): Promise<void> {
    if (!id) return
    await load(id)
  }

  const order = { id: 0, no: '' }
  const receiver = reactive({ consignee: '', phone: '', address: '' })
  const isOrdering = ref(false)
  /** Until then the piece waits for the money, where the server says so. */
  const keptUntil = ref('')
  /** Nobody knows yet where it goes. */
  const isWriting = ref(false)

  let knownAddress = ''
  /** Where the order goes already. What was typed here stays, unless the order was given another address since. */
  function fillIn({ consignee = '', phone = '', address = '' }: Partial<typeof receiver>): void {
    const newAddress = { consignee, phone, address }
    if (knownAddress === (knownAddress = JSON.stringify(newAddress))) return
    Object.assign(receiver, newAddress)
  }

  let chosenId: number | undefined
  const picker = useAddressPicker(
    (record) => {
      const { id, receiver: consignee, phone, fullAddress } = orderAddress(record)
      chosenId = id
      Object.assign(receiver, { consignee, phone, address: fullAddress })
    },
    { current: () => chosenId },
  )
  onMemberLeft(() => Object.assign(receiver, { consignee: '', phone: '', address: '' }))

  const { busy: rushing, run: rush } = useAction(async () => {
    if (!sale.value || paying.value) return
    if (!getAccessToken()) return void openLogin()
    const { my_order, merchant_id } = sale.value
    if (my_order && my_order.status !== ORDER.unpaid) return void openPage(pageUrl('/pages/trade/order/detail', { id: my_order.id }))
    try {
      const {
        order_id = 0,
        order_no = '',
        expire_at = '',
        ...goesTo
      } = bodyOf(await seckillApi.rush(id, { merchant_id: merchant_id ?? '' }))
      // Without an order nothing is kept for the member.
      if (!order_id && !order_no) return showToast(say('rushFailedRetry'))
      Object.assign(order, { id: order_id, no: order_no })
      keptUntil.value = expire_at
      fillIn(goesTo)
      // What somebody typed here they can also correct.
      isWriting.value ||= !(receiver.consignee && receiver.phone && receiver.address)
      isOrdering.value = true
      // Whoever closes the sheet finds the piece kept for them, not on offer once more.
      void reload()
    } catch (error) {
      logger.error('秒杀抢购失败:', error)
      if (!isAlreadyTold(error)) showToast(reasonOr(error, say('rushFailedRetry')))
      // The last piece may be gone, or the sale over.
      if (isRefusal(error)) void reload()
    }
  })

  let once = requestKeys()
  const { busy: paying, run: pay } = useAction(async () => {
    const [consignee, phone, address] = [receiver.consignee, receiver.phone, receiver.address].map((text) => text.trim())
    if (!consignee || !phone || !address) return showToast(say('fillInfoRequired'))
    try {
      const answer = bodyOf(await seckillApi.pay(once({ order_id: order.id, consignee, phone, address })))
      // The next try needs a payment of its own: this one may end unpaid.
      once = requestKeys()
      const outcome = await paySale(answer.pay_params)
      if (outcome !== 'paid') return showToast(say(outcome === 'unpaid' ? 'payUnfinished' : 'payInitFailed'))
      const order_no = order.no || answer.pay_params?.out_trade_no || ''
      const confirmed = await confirmSale(() => seckillApi.confirmPayment({ order_no }), isGone)
      isOrdering.value = false
      if (confirmed) showToast(bodyOf(confirmed.answer).message || say('paySuccessToast'), { done: true })
      else showToast(t('salePayment.confirming'), { duration: 3000 })
      // Not every server keeps it among the orders: where it does, the sale names it now.
      const { my_order } = bodyOf(await within(PATIENCE_MS, orMissing(seckillApi.getDetail(id), REFUSED.notThere)))
      const toOrder = my_order && pageUrl('/pages/trade/payment/result', { order_id: order.id })
      // Locked until the page has gone: what is paid for is not paid for again.
      await leave(() => (toOrder ? openPage(toOrder, { replace: true }) : openPage('/pages/home/index')), confirmed ? 1200 : 3000)
    } catch (error) {
      logger.error('秒杀支付失败:', error)
      // Nobody keeps the piece any longer: the page offers what is on sale now.
      if (isRefused(error, REFUSED.orderCancelled)) {
        isOrdering.value = false
        void reload()
      }
      if (!isAlreadyTold(error)) showToast(reasonOr(error, say('payFailedRetry')))
    }
  })

  return {
    sale,
    state,
    isLoading,
    figures,
    clock,
    isTimeUp,
    receiver,
    isOrdering,
    keptUntil,
    isWriting,
    picker,
    rushing,
    paying,
    open,
    reload,
    rush,
    pay,
  }
}
