/** Coupons to use in a shop, and codes that were used there, whatever names the answer uses. */
import type { CouponRecord, VerificationRecord } from '@/api/modules/coupon'
import { couponOf } from '@/subjects/sales/coupon'
import { flagIn, numberOf, textIn, textOf, type Foreign } from '@/utils/fields'
import { t } from '@/utils/i18n'

export function toCoupon(coupon: CouponRecord) {
  const record: Foreign<CouponRecord> = coupon
  const { kind, amount, least, name, until } = couponOf(record)
  const value = kind === 'free' ? t('common.free') : textOf(record.value, record.amount, amount)
  return {
    ...coupon,
    status: textIn(record, 'status') || 'available',
    name,
    value,
    unit: textIn(record, 'unit') || (kind === 'discount' && numberOf(value) ? '折' : ''),
    condition: textIn(record, 'condition', 'condition_desc') || (least > 0 ? t('orderConfirmPage.minAmount', { n: least }) : ''),
    expire_time: textOf(record.date, record.expire_time, until),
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
