/** Coupons to use in a shop, and codes that were used there, whatever names the answer uses. */
import type { CouponRecord, VerificationRecord } from '@/api/modules/coupon'
import { flagIn, textIn, type Foreign } from '@/utils/fields'

export function toCoupon(coupon: CouponRecord) {
  const record: Foreign<CouponRecord> = coupon
  return {
    ...coupon,
    status: textIn(record, 'status') || 'available',
    name: textIn(record, 'name', 'title'),
    value: textIn(record, 'value', 'amount'),
    condition: textIn(record, 'condition', 'condition_desc'),
    expire_time: textIn(record, 'date', 'expire_time'),
  }
}

export function toUsedCode(answer: Partial<VerificationRecord>) {
  const record: Foreign<VerificationRecord> = answer
  return {
    ...answer,
    success: flagIn(record, 'success'),
    message: textIn(record, 'message', 'msg'),
    code: textIn(record, 'code', 'coupon_code'),
    type: textIn(record, 'type', 'coupon_type'),
    value: textIn(record, 'value', 'amount'),
    validity: textIn(record, 'validity', 'valid_time'),
    time: textIn(record, 'time', 'verify_time'),
    store: textIn(record, 'store', 'merchant_name'),
    store_address: textIn(record, 'store_address', 'storeAddress'),
    brand_id: answer.brand_id || answer.merchant_id,
  }
}
