import type { CouponCardRecord } from '@/api/modules/coupon-center'
import { SAMPLE_COUPON_CARDS } from '@/utils/sample-coupons'

const DAY = 24 * 3600_000

export const sampleCards = (): CouponCardRecord[] => SAMPLE_COUPON_CARDS.map(({ least, days, ...card }) => ({
  ...card,
  unit: '元',
  condition: `满 ${least} 元可用`,
  expireAt: new Date(Date.now() + days * DAY).toISOString().slice(0, 10).replaceAll('-', '.'),
  count: '每人限领 1 张',
  status: 'available',
  btnText: '立即领取',
}))
