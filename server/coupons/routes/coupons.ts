/** Coupons to claim, and those a member holds. */
import type { couponApi } from '@/api/modules/coupon'
import type { couponCenterApi } from '@/api/modules/coupon-center'
import { COUPON_REFUSED } from '@/api/codes/coupon'
import { CATEGORIES, couponCard, couponCardDetail, couponRecord, heldDetail, heldRecord, heldStatus, validityOf } from '../coupon-record'
import type { HeldCoupon } from '../coupon-use'
import { claimCoupon, couponById, holdsCoupon, type Coupon, OPEN_COUPONS } from '../coupons'
import { answers, defineFamily, pageFrom, refuse, type Call } from '../../family'

const allCoupons = ({ db }: Pick<Call, 'db'>) => db.all<Coupon>(`SELECT * FROM ${OPEN_COUPONS} ORDER BY id`)
const heldBy = ({ db, memberId }: Pick<Call, 'db' | 'memberId'>) =>
  db.all<HeldCoupon>('SELECT * FROM held_coupon WHERE member_id = :memberId ORDER BY used_at IS NOT NULL, expires_at, id', { memberId })

/** Those that can still be used come first; the counts are of all, whatever is asked for. */
function mine(call: Call) {
  const { db, input, now } = call
  const ownCoupons = heldBy(call)
    .map((each) => ({ each, coupon: couponById(db, each.coupon_id) }))
    .sort((a, b) => Number(heldStatus(a.each, now) !== 'available') - Number(heldStatus(b.each, now) !== 'available'))
  const fits = input.pick('category', CATEGORIES) ?? CATEGORIES.all!
  const askedStatus = input.text('status', '')
  const status = askedStatus === 'unused' ? 'available' : askedStatus
  const found = ownCoupons.filter(({ each, coupon }) => fits(coupon) && (!status || heldStatus(each, now) === status))
  const wish = input.page(100)
  return {
    ...pageFrom(found, wish, ({ each }) => heldRecord(db, each, now)),
    category_counts: Object.fromEntries(
      Object.entries(CATEGORIES).map(([name, isOfKind]) => [name, ownCoupons.filter(({ coupon }) => isOfKind(coupon)).length]),
    ),
  }
}

/** With its family it is a coupon that the member holds, without one to claim. */
function detail(call: Call) {
  const { db, input, visitorId, now } = call
  if (!input.has('source')) {
    const coupon = couponById(db, input.id())
    const { received_at, expires_at } = validityOf(db, coupon, visitorId, now)
    return {
      ...couponRecord(db, coupon, visitorId),
      start_time: Math.floor(received_at / 1000),
      end_time: Math.floor(expires_at / 1000),
    }
  }
  const ownCoupon = heldBy(call).find(({ id }) => id === input.id()) ?? refuse(COUPON_REFUSED.missing, '优惠券不存在')
  return heldDetail(db, ownCoupon, now)
}

export default defineFamily({
  spoken: { '/coupons': 'name description amount count value type' },
  routes: {
    'GET /coupons': answers<typeof couponCenterApi.getCoupons>(({ db, input, visitorId, now }) => ({
      list: allCoupons({ db })
        .filter(({ id }) => input.text('type', 'available') !== 'my' || holdsCoupon(db, id, visitorId))
        .map((coupon) => couponCard(db, coupon, visitorId, now)),
    })),
    'GET /coupons/mine': answers<typeof couponApi.getMyCouponList>(mine),
    'GET /coupons/detail': answers<typeof couponApi.getCouponDetail>(detail),
    'GET /coupons/list': answers<typeof couponApi.getCouponList>(({ db, visitorId }) => ({
      list: allCoupons({ db }).map((coupon) => couponRecord(db, coupon, visitorId)),
    })),
    'GET /coupons/available': answers<typeof couponApi.getAvailableList>(({ db, visitorId }) => ({
      list: allCoupons({ db })
        .map((coupon) => couponRecord(db, coupon, visitorId))
        .filter(({ can_receive }) => can_receive),
    })),
    'GET /coupons/:id': answers<typeof couponCenterApi.getCoupon>(({ db, input, visitorId, now }) =>
      couponCardDetail(db, couponById(db, input.id()), visitorId, now),
    ),
    'POST /coupons/:id/receive': answers<typeof couponCenterApi.receiveCoupon>(({ db, input, memberId, now }) => {
      claimCoupon(db, input.id(), memberId, now)
      return { message: '领取成功' }
    }),
  },
})
