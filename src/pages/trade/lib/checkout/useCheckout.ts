/** An order before it is placed: what has to be known for it, and placing it. */
import { onShow } from '@dcloudio/uni-app'
import { computed, reactive, ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { exchangeApi } from '@/api/modules/exchange'
import { requestSubscribeConsent, SUBSCRIBE_SCENES } from '@/api/modules/subscribe'
import { userApi } from '@/api/modules/user'
import { useAction } from '@/composables/useAction'
import { useBalance } from '@/composables/useBalance'
import { useKeptForm } from '@/composables/useKeptForm'
import { useOfferedEggs } from '@/composables/useOfferedEggs'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { goBack, openPage, pageUrl } from '@/utils/navigation'
import { isRefusal } from '@/utils/request'
import { requestKeys } from '@/utils/request-key'
import { isSent } from './methods'
import { accountOf } from '@/subjects/eggs/account'
import { sentMode } from '@/subjects/orders/pricing'
import { useBill } from './useBill'
import { useDelivery } from './useDelivery'
import { useGoods } from './useGoods'

/** Nothing where they can't be read. Whoever is logged out by then logs in first. */
async function readEggs(): Promise<number | undefined> {
  try {
    return accountOf(await userApi.getUserBalance()).balance ?? 0
  } catch (error) {
    if (!getAccessToken()) throw error
    return undefined
  }
}

/** The page waits no longer for what it can do without; it still counts when it comes. */
const PATIENCE_MS = 4000

export function useCheckout() {
  const goods = useGoods()
  const { info, isMerchant, isBenefit } = goods
  const delivery = useDelivery(() => ({
    isMerchant: isMerchant.value,
    isBenefit: isBenefit.value,
    templates: info.value?.templates ?? [],
    defaultTemplateId: info.value?.defaultTemplateId ?? 0,
  }))
  const remark = ref('')
  const keptForm = useKeptForm()
  let wishedCoupon = 0

  const { later, leave } = usePageTimers()
  const once = requestKeys()
  const balance = ref<number>()
  const {
    record: isLoaded,
    state,
    open: read,
  } = useRecord(
    async (): Promise<true | undefined> => {
      // Those of whoever was logged in before are nobody's here.
      if (!isLoaded.value) {
        balance.value = undefined
        delivery.forgetAddress()
      }
      if (!(await goods.load())) return undefined
      delivery.offer(goods.record.value!)
      const learnBalance = readEggs().then((eggs) => void (balance.value = eggs ?? balance.value))
      const rest = Promise.all([learnBalance, isBenefit.value ? undefined : delivery.loadAddress()])
      await Promise.race([rest, new Promise<void>((resolve) => later(PATIENCE_MS, resolve))])
      return true
    },
    { failure: '结算商品加载失败:' },
  )
  useBalance(() => isLoaded.value && read())
  // Meanwhile a shop may have closed for a while.
  onShow(() => isLoaded.value && read())
  const isLoading = computed(() => state.value === 'loading')
  const isGone = computed(() => state.value === 'missing')

  // Where nobody says how many eggs there are, the server judges whether they are enough.
  const wish = () => ({ ...goods.fields(), ...delivery.fields() })
  const { eggs, order } = useOfferedEggs(() => balance.value ?? Infinity, wish)
  const spendable = computed(() => (isLoaded.value ? eggs.value : undefined))
  const { bill, mode, couponId, wishCoupon, ...prices } = useBill(goods, delivery, spendable)

  async function open(query: Record<string, string>): Promise<void> {
    goods.wish(query)
    delivery.wish(query)
    wishedCoupon = Number(query.coupon_id) || 0
    if (goods.productId.value) {
      keptForm.keep(`remark_${isMerchant.value ? 'shop_' : ''}${goods.productId.value}`, reactive({ remark }), 'remark')
      return load()
    }
    state.value = 'missing'
    showToast(t('orderConfirmPage.paramMissing'))
    later(800, goBack)
  }

  async function load(): Promise<void> {
    await read()
    if (!bill.value || !wishedCoupon) return
    const coupon = wishedCoupon
    // Once: from then on the member chooses.
    wishedCoupon = 0
    await wishCoupon(coupon)
  }

  async function showNewPrice(): Promise<void> {
    await read()
    if (couponId.value) await wishCoupon()
  }

  const { busy: isSubmitting, run: submit } = useAction(async () => {
    await requestSubscribeConsent(SUBSCRIBE_SCENES.ORDER_PAY).catch(() => {})
    const missing = delivery.missing()
    if (missing) {
      showToast(t(missing))
      if (missing === 'orderConfirmPage.selectAddressFirst') later(300, () => void delivery.picker.open())
      return
    }
    const answer = await order(() =>
      (isMerchant.value ? exchangeApi.createBrandOrder : exchangeApi.exchangeProduct)({
        ...once(wish()),
        remark: remark.value.trim(),
        // An order whose answer got lost may have taken the eggs and the coupon: what is left for paying makes no other wish.
        ...goods.askedWith(),
        coupon_id: couponId.value,
        payment_method: 'wechat',
        use_points: bill.value!.eggsUsed,
        cash_amount: bill.value!.total,
        payment_mode: sentMode(mode.value),
      }),
    ).catch(async (error: unknown) => {
      // Its price or its stock may be another one by now: asked for as it stands here, it would be refused for ever.
      if (isRefusal(error)) await showNewPrice()
      throw error
    })
    const { order_id, id } = bodyOf(answer)
    if (!order_id && !id) return showToast(t('orderConfirmPage.submitFailed'))
    keptForm.forget()
    showToast(t('orderConfirmPage.orderCreated'), { done: true })
    const url = pageUrl('/pages/trade/payment/confirm', {
      order_id: order_id || id,
      order_type: isMerchant.value && 'merchant',
      kind: isBenefit.value && 'benefit',
      fulfillment: !isSent(delivery.method.value) && delivery.method.value !== 'digital' && delivery.method.value,
    })
    // The button stays busy until the page has gone: a second order would cost a second time.
    await leave(() => openPage(url, { replace: true }), 150, { must: true })
  })

  return {
    goods,
    delivery,
    isLoading,
    isSubmitting,
    isGone,
    balance: computed(() => (balance.value === undefined ? undefined : eggs.value)),
    remark,
    bill,
    mode,
    couponId,
    ...prices,
    open,
    load,
    submit,
  }
}
