/** A coupon that people show each other in a conversation. */
import { defineFamily } from '../family'
import { yuan } from '@/utils/money'
import { timeText } from '../time'
import { TYPES, worthOf } from './coupon-record'
import type { HeldCoupon } from './coupon-use'
import { OPEN_COUPONS, type Coupon } from './coupons'

export default defineFamily({
  cards: {
    coupon: {
      name: '优惠券',
      number: 'coupon_id',
      betweenMembers: true,
      read(db, { id }, { senderId, brandId, asBrand }) {
        const ownCoupon = asBrand
          ? undefined
          : db.one<HeldCoupon>('SELECT * FROM held_coupon WHERE id = :id AND member_id = :senderId', { id, senderId })
        const coupon = db.one<Coupon>(`SELECT * FROM coupon WHERE id = :id${asBrand ? ' AND brand_id = :brandId' : ''}`, {
          id: asBrand ? id : (ownCoupon?.coupon_id ?? 0),
          brandId,
        })
        if (!coupon) return undefined
        const { value } = worthOf(coupon)
        return {
          coupon_id: id,
          name: coupon.name,
          amount: yuan(coupon.value),
          min_amount: yuan(coupon.min_purchase),
          expire_time: ownCoupon ? timeText(ownCoupon.expires_at) : '',
          desc: coupon.type === 4 ? TYPES[4] : coupon.type === 2 ? `打 ${value} 折` : `减 ${value} 元`,
          // Whoever sees it can get one too.
          url: `/pages/exchange/coupon-detail?id=${coupon.id}`,
        }
      },
      own: (db, { senderId, brandId, asBrand, now }) =>
        asBrand
          ? db.all(`SELECT id FROM ${OPEN_COUPONS} WHERE brand_id = :brandId ORDER BY id`, { brandId })
          : db.all(
              `SELECT h.id FROM held_coupon h JOIN coupon c ON c.id = h.coupon_id WHERE h.member_id = :senderId AND h.used_at IS NULL
                AND h.expires_at > :now AND :brandId IN (0, c.brand_id) ORDER BY h.expires_at`,
              { senderId, brandId, now },
            ),
    },
  },
})
