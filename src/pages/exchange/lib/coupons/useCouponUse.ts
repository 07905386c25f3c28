/** One of the member's coupons, what it can be used on, and the way to the checkout, where it counts. */
import { computed, ref, shallowRef } from 'vue'
import { COUPON_REFUSED } from '@/api/codes/coupon'
import { bodyOf, orMissing } from '@/api/helpers'
import { couponApi, type CouponRecord } from '@/api/modules/coupon'
import { exchangeApi, type ProductRecord } from '@/api/modules/exchange'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { availabilityParams } from '@/stores/city/availability'
import { showToast } from '@/utils/dialog'
import type { Foreign } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { openPage, pageUrl } from '@/utils/navigation'
import { choiceOf, firstSelection, toDetailView, type ProductDetailView, type Selection } from '../detail/view'
import { couponSaving, toCouponProduct, toCouponView } from './use'

export function useCouponUse() {
  const { isHere } = usePageTimers()
  const {
    record,
    state,
    open: read,
    reload,
  } = useRecord(
    async (id: number, source: string) => {
      const answer: Foreign<CouponRecord> = bodyOf(await orMissing(couponApi.getCouponDetail({ id, source }), COUPON_REFUSED.missing))
      if (!Object.keys(answer).length) return
      return {
        coupon: toCouponView(answer, id),
        products: (Array.isArray(answer.products) ? (answer.products as Foreign<ProductRecord>[]) : []).map(toCouponProduct),
      }
    },
    { failure: '优惠券加载失败:' },
  )

  async function open(id: number, source: string): Promise<void> {
    if (id > 0) return read(id, source)
    state.value = 'missing'
    showToast(t('couponUsePage.loadFailToast'))
  }

  const chosenKey = ref<string>()
  const chosen = computed(() => record.value?.products.find(({ key }) => key === chosenKey.value))
  const saving = computed(() => (record.value ? couponSaving(record.value.coupon, chosen.value) : '0.00'))
  const isTooCheap = computed(() => !!chosen.value && Number(chosen.value.price) < record.value!.coupon.minAmount)
  const toggle = (key: string) => {
    // What is on its way to the checkout stays chosen.
    if (busy.value) return
    chosenKey.value = chosenKey.value === key ? undefined : key
  }

  /** Of the chosen product, once it turned out that it comes in several variants. */
  const variants = shallowRef<ProductDetailView>()
  const selection = ref<Selection>({})
  const choice = computed(() => variants.value && choiceOf(variants.value, selection.value))
  const isChoosing = ref(false)
  const choose = (key: string, value: string) => {
    selection.value = { ...selection.value, [key]: value }
  }

  function checkOut(): Promise<boolean> {
    const { id, source } = chosen.value!
    isChoosing.value = false
    return openPage(
      pageUrl('/pages/trade/order/confirm', {
        productId: id,
        qty: 1,
        source: source === 'merchant' && source,
        kind: variants.value?.kind === 'benefit' && 'benefit',
        sku_name: choice.value?.name,
        sku_key: choice.value?.sku?.key,
        coupon_id: record.value!.coupon.id,
      }),
    )
  }

  const { busy, run: confirm } = useAction(async () => {
    const { coupon } = record.value!
    if (!chosen.value) return showToast(t('couponUsePage.selectProductTip'))
    const { id, source, canOrder } = chosen.value
    if (!canOrder) return showToast(t('couponUsePage.notFromHere'))
    if (isTooCheap.value) return showToast(t('couponUsePage.notMeetConditionTip', { n: coupon.minAmount }))
    const isMerchant = source === 'merchant'
    const params = await availabilityParams('detail')
    const answer = await (isMerchant
      ? exchangeApi.getBrandProductDetail(id, params)
      : exchangeApi.getProductDetail(id, { ...params, source }))
    if (!isHere()) return
    const view = toDetailView(bodyOf(answer), isMerchant)
    selection.value = firstSelection(view, isMerchant)
    variants.value = view
    if (!view.skuGroups.length) return checkOut()
    isChoosing.value = true
  })

  return {
    record,
    state,
    open,
    reload,
    chosenKey,
    chosen,
    saving,
    isTooCheap,
    toggle,
    variants,
    selection,
    choice,
    isChoosing,
    choose,
    busy,
    confirm,
    checkOut,
  }
}
