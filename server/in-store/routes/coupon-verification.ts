/** Using codes up in a shop, and looking back at them. */
import type { couponApi } from '@/api/modules/coupon'
import { verificationRecord, verifyCoupon, type Verification } from '../coupon-verification'
import { answerOnce } from '../../eggs/requests'
import { answers, defineFamily, listPage } from '../../family'

export default defineFamily({
  routes: {
    'POST /coupons/verify': answers<typeof couponApi.verifyCoupon>((call) =>
      answerOnce(call, () =>
        verificationRecord(call.db, verifyCoupon(call.db, call.input.text('code'), call.memberId, call.input.place(), call.now)),
      ),
    ),
    'GET /coupons/verifications': answers<typeof couponApi.getVerifications>(({ db, memberId, input }) =>
      listPage<Verification, ReturnType<typeof verificationRecord>>(
        db,
        'SELECT * FROM verification WHERE member_id = :memberId AND (:id = 0 OR id = :id) ORDER BY created_at DESC, id DESC',
        { memberId, id: input.integer('id', 0, 0) },
        input.page(20),
        (row) => verificationRecord(db, row),
      ),
    ),
  },
})
