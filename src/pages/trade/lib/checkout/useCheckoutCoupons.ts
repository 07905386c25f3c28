/** The member's coupons that fit an order, and the one that it takes. */
import { computed, ref, shallowRef } from 'vue'
import { extractList } from '@/api/helpers'
import { exchangeApi } from '@/api/modules/exchange'
import type { CouponRecord } from '@/api/modules/coupon'
import { couponOf } from '@/subjects/sales/coupon'
import { showToast } from '@/utils/dialog'
import { toldIn } from '@/utils/fields'
import { t } from '@/utils/i18n'

export type CheckoutCoupon = CouponRecord & { discount_preview?: number; min_amount?: number }

/** What it takes off, where the server has not worked it out: the value of a discount is what is still paid, 0.8 or 8 tenths. */
function offOf(record: CheckoutCoupon, goodsCash: number): number {
  const { kind, amount } = couponOf(record)
  if (kind === 'free') return amount || goodsCash
  return kind === 'discount' && amount <= 10 ? goodsCash * (1 - (amount > 1 ? amount / 10 : amount)) : amount
}
const readCoupon = (record: CheckoutCoupon, goodsCash: number): CheckoutCoupon => ({
  ...record,
  name: couponOf(record).name,
  discount_preview: toldIn(record, 'discount_preview') ?? offOf(record, goodsCash),
})

export function useCheckoutCoupons(order: () => { amount: number; product_id: number }) {
  const coupons = shallowRef<CheckoutCoupon[]>([])
  /** What the member chose counts whenever it fits the order, which changes with the number of pieces. */
  const wished = ref(0)
  /** The page before may know it by either of its numbers. */
  const coupon = computed(
    () => coupons.value.find((each) => couponOf(each).id === wished.value) ?? coupons.value.find(({ id }) => Number(id) === wished.value),
  )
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
    if (load === loads) coupons.value = extractList<CheckoutCoupon>(answer).map((record) => readCoupon(record, query.amount))
    return !!answer
  }

  async function wishCoupon(id = wished.value): Promise<void> {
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
    const chosen = coupons.value.find((each) => each.id === id)
    wished.value = chosen ? couponOf(chosen).id : 0
    areCouponsOpen.value = false
  }

  return { coupons, couponId, coupon, areCouponsOpen, wishCoupon, checkCoupon, openCoupons, chooseCoupon }
}
