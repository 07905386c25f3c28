/** The member's coupons that fit an order, and the one that it takes. */
import { computed, ref, shallowRef } from 'vue'
import { extractList } from '@/api/helpers'
import { exchangeApi } from '@/api/modules/exchange'
import type { CouponRecord } from '@/api/modules/coupon'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'

export type CheckoutCoupon = CouponRecord & { discount_preview?: number; min_amount?: number }

export function useCheckoutCoupons(order: () => { amount: number; product_id: number }) {
  const coupons = shallowRef<CheckoutCoupon[]>([])
  /** What the member chose counts whenever it fits the order, which changes with the number of pieces. */
  const wished = ref(0)
  const coupon = computed(() => coupons.value.find(({ id }) => id === wished.value))
  const couponId = computed(() => coupon.value?.id ?? 0)
  const areCouponsOpen = ref(false)
  let loads = 0

  /** Whether the server has answered. */
  async function loadCoupons(): Promise<boolean> {
    const load = ++loads
    const query = order()
    const answer =
      query.amount > 0
        ? await exchangeApi.getAvailableCoupons(query).then(
            (fitting) => fitting ?? [],
            () => undefined,
          )
        : []
    if (load === loads) coupons.value = extractList<CheckoutCoupon>(answer)
    return !!answer
  }

  async function wishCoupon(id: number): Promise<void> {
    wished.value = id
    if ((await loadCoupons()) && !coupon.value) showToast(t('orderConfirmPage.couponOff'))
  }

  async function checkCoupon(): Promise<void> {
    const had = couponId.value
    if (wished.value && (await loadCoupons()) && had && !coupon.value) showToast(t('orderConfirmPage.couponOff'))
  }

  async function openCoupons() {
    if (await loadCoupons()) areCouponsOpen.value = true
  }

  function chooseCoupon(id: number) {
    wished.value = id
    areCouponsOpen.value = false
  }

  return { coupons, couponId, coupon, areCouponsOpen, wishCoupon, checkCoupon, openCoupons, chooseCoupon }
}
