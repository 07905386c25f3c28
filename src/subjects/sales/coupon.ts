/** A coupon under one name for each fact. Servers write its kind as a number or a word, and its figures under several names. */
import { isRefused } from '@/api/codes'
import { COUPON_REFUSED } from '@/api/codes/coupon'
import type { CouponRecord } from '@/api/modules/coupon'
import { countIn, countOf, filledIn, numberIn, presentIn, textIn, wordOf, type Foreign } from '@/utils/fields'

export type CouponStatus = 'available' | 'used' | 'expired'
export type CouponKind = 'full' | 'discount' | 'fixed' | 'free' | 'other'

const KINDS = new Map<string, CouponKind>([
  ['1', 'full'],
  ['full_reduction', 'full'],
  ['2', 'discount'],
  ['discount', 'discount'],
  ['percent', 'discount'],
  ['3', 'fixed'],
  ['fixed', 'fixed'],
  ['fixed_amount', 'fixed'],
  ['cash', 'fixed'],
  ['4', 'free'],
])
export const couponKindOf = (type: unknown): CouponKind => KINDS.get(wordOf(type)) ?? 'other'

/** A word of its own goes before a number beside it. */
export function deriveCouponStatus(record: Foreign<CouponRecord>): CouponStatus {
  if (record.status === 'available' || record.status === 'used' || record.status === 'expired') return record.status
  return ({ 1: 'used', 2: 'expired' } as const)[numberIn(record, 'status_code', 'use_status')] ?? 'available'
}

/** Refused because the member holds it, which is what they wanted. Some servers say it in words only; an earlier account is another one. */
export const isAlreadyClaimed = (error: unknown): boolean => {
  const { message, msg } = (error ?? {}) as { message?: string; msg?: string }
  return isRefused(error, COUPON_REFUSED.held) || /^(?!.*账号).*(?:已经?领(?:取|过)|领取过)(?!完)/.test(message || msg || '')
}

const NEWCOMER = /新人|新用户|新客|首单|注册/
const NEWCOMERS = 3

export const couponOf = (record: Foreign<CouponRecord>) => ({
  /** The member's own where they hold it, else that of the coupon. */
  id: countIn(record, 'issue_id', 'id', 'coupon_id', 'template_id'),
  /** Two families may count their coupons apart. */
  source: textIn(record, 'source') || 'legacy',
  status: deriveCouponStatus(record),
  statusText: textIn(record, 'status_text', 'use_status_text'),
  kind: couponKindOf(presentIn(record, 'type', 'coupon_type') ?? 'fixed'),
  /** Yuan off, or for a discount the tenths that are paid. */
  amount: countOf(record.discount_value, record.value, record.amount ?? record.discount_amount),
  /** From so many yuan on. */
  least: countOf(record.min_purchase, record.min_amount ?? record.min_spend ?? record.threshold),
  name: textIn(record, 'name', 'title', 'coupon_name'),
  shop: textIn(record, 'merchant_name', 'store_name'),
  from: filledIn(record, 'start_time', 'start_date', 'valid_start', 'received_at', 'receive_time'),
  until: filledIn(record, 'end_time', 'expire_time', 'end_date', 'valid_end', 'date'),
  isForNewcomers:
    ![undefined, null, '', 0, '0', false].includes(record.is_new_user as never) ||
    countIn(record, 'target_user_type') === NEWCOMERS ||
    NEWCOMER.test(`${textIn(record, 'name')} ${textIn(record, 'description')}`),
})
