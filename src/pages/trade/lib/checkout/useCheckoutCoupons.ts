/** The member's coupons that fit an order, and the one that it takes. */
import { computed, ref, shallowRef } from 'vue'
import { extractList } from '@/api/helpers'
import { exchangeApi } from '@/api/modules/exchange'
import type { CouponRecord } from '@/api/types'

export type CheckoutCoupon = CouponRecord & { discount_preview?: number, min_amount?: number }

export function useCheckoutCoupons(order: () => { amount: number, product_id: number }) {
  const coupons = shallowRef<CheckoutCoupon[]>([])
  const couponId = ref(0)
  const areCouponsOpen = ref(false)
  const coupon = computed(() => coupons.value.find(({ id }) => id === couponId.value))
  let loads = 0

  /** Keeps the chosen coupon, or the wished one, where it fits. */
  async function loadCoupons(wish = couponId.value): Promise<void> {
    const load = ++loads
    const query = order()
    const answer = query.amount > 0 ? await exchangeApi.getAvailableCoupons(query).catch(() => undefined) : undefined
    if (load !== loads)
      return
    coupons.value = answer ? extractList<CheckoutCoupon>(answer) : []
    couponId.value = coupons.value.some(({ id }) => id === wish) ? wish : 0
  }

  async function openCoupons() {
    await loadCoupons()
    areCouponsOpen.value = true
  }

  function chooseCoupon(id: number) {
    couponId.value = id
    areCouponsOpen.value = false
  }

  return { coupons, couponId, coupon, areCouponsOpen, loadCoupons, openCoupons, chooseCoupon }
}
