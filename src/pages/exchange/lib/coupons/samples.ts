import type { CouponCardRecord } from '@/api/modules/coupon-center'
import { t } from '@/utils/i18n'
import { SAMPLE_COUPON_CARDS } from '@/utils/sample-coupons'

const DAY = 24 * 3600_000

export const sampleCards = (): CouponCardRecord[] => SAMPLE_COUPON_CARDS.map(({ least, days, ...card }) => ({
  ...card,
  unit: '元',
  condition: t('couponListPage.conditionFull', { n: least }),
  expireAt: new Date(Date.now() + days * DAY).toISOString().slice(0, 10).replaceAll('-', '.'),
  count: t('couponCenter.oneEach'),
  status: 'available',
  btnText: t('couponCenter.receiveNow'),
}))
