/** What an order costs, and how the member pays it: eggs, money or both, with a coupon or without. */
import { computed, ref, watch, type Ref } from 'vue'
import { priceCheckout, shippingFee, type PaymentMode } from '@/subjects/orders/pricing'
import { useCheckoutCoupons } from './useCheckoutCoupons'
import type { useDelivery } from './useDelivery'
import type { useGoods } from './useGoods'

export function useBill(
  { productId, info, quantity, isMerchant }: ReturnType<typeof useGoods>,
  { method, template }: ReturnType<typeof useDelivery>,
  balance: Ref<number | undefined>,
) {
  const mode = ref<PaymentMode>('standard')

  const { coupon, couponId, wishCoupon, checkCoupon, ...couponChoice } = useCheckoutCoupons(() => ({
    amount: bill.value!.goodsCash,
    product_id: productId.value,
  }))
  const priced = computed(() =>
    info.value && balance.value !== undefined
      ? {
          product: info.value.product,
          quantity: quantity.value,
          rate: info.value.rate,
          balance: balance.value,
          hasLevelPrice: info.value.hasLevelPrice,
          coupon: coupon.value,
          mode: mode.value,
          isMerchant: isMerchant.value,
          method: method.value,
          template: template.value,
        }
      : undefined,
  )
  /** Not before the member's eggs were asked for: they decide what is offered. */
  const bill = computed(() => priced.value && priceCheckout(priced.value))
  const carriers = computed(() =>
    isMerchant.value && method.value === 'express' && bill.value
      ? info.value!.templates.map((way) => ({ ...way, fee: shippingFee({ ...priced.value!, template: way }, bill.value!.cashPayable) }))
      : [],
  )

  // More pieces may need more eggs than the member has, and other coupons fit them.
  watch(
    () => bill.value?.options[0]!.mode,
    (first) => {
      if (first && mode.value !== 'cash') mode.value = first
    },
  )
  watch(quantity, checkCoupon)

  return { bill, mode, carriers, coupon, couponId, wishCoupon, ...couponChoice }
}
