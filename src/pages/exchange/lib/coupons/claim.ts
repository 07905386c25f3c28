/** Whether a coupon can be claimed, and why not. */
import { isRefused } from '@/api/codes'
import { COUPON_REFUSED } from '@/api/codes/coupon'
import type { CouponRecord } from '@/api/modules/coupon'

export interface ClaimableCoupon extends CouponRecord {
  total_count?: number
  receive_count?: number
  per_limit?: number
  amount?: number | string
  min_amount?: number
  applicable_type?: number
  applicable_type_text?: string
}

const NO_LIMIT = 999

export function claimState(coupon: ClaimableCoupon) {
  const total = coupon.total_quantity || coupon.total_count || 0
  const claimed = coupon.used_quantity || coupon.receive_count || 0
  const hasOwnShare = (coupon.user_received_count ?? 0) >= (coupon.limit_per_person || coupon.per_limit || NO_LIMIT)
  const isGone = total > 0 && claimed >= total
  const isOff = coupon.status === 0
  return {
    total,
    claimed,
    remaining: Math.max(0, total - claimed),
    progress: total > 0 ? Math.min(100, Math.round((claimed / total) * 100)) : 0,
    canClaim: 'can_receive' in coupon ? !!coupon.can_receive : !(isGone || isOff || hasOwnShare),
    refusalKey: `couponDetailPage.${hasOwnShare ? 'received' : isGone ? 'allClaimed' : isOff ? 'offShelf' : 'cannotClaim'}`,
  }
}

/** Some servers say it in words only. */
export const isAlreadyClaimed = (error: unknown): boolean => {
  const { message, msg } = (error ?? {}) as { message?: string; msg?: string }
  return isRefused(error, COUPON_REFUSED.held) || (message || msg || '').includes('已领取')
}

const TYPE_KEYS = ['typeDefault', 'typeFull', 'typePercent', 'typeFixed', 'typeFree']
export const typeKey = (type: unknown) => `couponDetailPage.${TYPE_KEYS[Number(type)] ?? TYPE_KEYS[0]}`
const SCOPE_KEYS = ['', 'applicableAll', 'applicableCategory', 'applicableProduct']
export const scopeKey = ({ applicable_type }: ClaimableCoupon) =>
  SCOPE_KEYS[Number(applicable_type)] && `couponDetailPage.${SCOPE_KEYS[Number(applicable_type)]}`
