/** Whether a coupon can be claimed, and why not. */
import type { CouponRecord } from '@/api/modules/coupon'
import { countIn, type Foreign } from '@/utils/fields'
import type { TextKey } from '@/utils/i18n'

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
  const record: Foreign<ClaimableCoupon> = coupon
  const total = countIn(record, 'total_quantity', 'total_count')
  const claimed = countIn(record, 'used_quantity', 'receive_count')
  const hasOwnShare = countIn(record, 'user_received_count') >= (countIn(record, 'limit_per_person', 'per_limit') || NO_LIMIT)
  const isGone = total > 0 && claimed >= total
  const isOff = String(coupon.status) === '0'
  return {
    total,
    claimed,
    remaining: Math.max(0, total - claimed),
    progress: total > 0 ? Math.min(100, Math.round((claimed / total) * 100)) : 0,
    canClaim: (coupon.can_receive ?? undefined) === undefined ? !(isGone || isOff || hasOwnShare) : !!Number(coupon.can_receive),
    refusalKey: `couponDetailPage.${hasOwnShare ? 'received' : isGone ? 'allClaimed' : isOff ? 'offShelf' : 'cannotClaim'}` as const,
  }
}

const TYPE_KEYS = ['typeDefault', 'typeFull', 'typePercent', 'typeFixed', 'typeFree'] as const
export const typeKey = (type: unknown): TextKey => `couponDetailPage.${TYPE_KEYS[Number(type)] ?? TYPE_KEYS[0]}`
const SCOPE_KEYS = [undefined, 'applicableAll', 'applicableCategory', 'applicableProduct'] as const
export const scopeKey = ({ applicable_type }: ClaimableCoupon): TextKey | undefined => {
  const scope = SCOPE_KEYS[Number(applicable_type)]
  return scope && `couponDetailPage.${scope}`
}
