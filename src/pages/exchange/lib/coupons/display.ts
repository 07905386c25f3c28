/** What coupons say on the mall's pages. Pages read the same fact under several names, each in its own order. */
import type { BrandBenefit } from '@/api/modules/brand'
import type { CouponRecord } from '@/api/modules/coupon'
import { filledIn, hasOwn, numberIn, presentIn, textIn, type Foreign } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { sayDay } from '@/utils/say-time'
import { parseServerTime, serverNow } from '@/utils/server-time'

export type CouponStatus = 'available' | 'used' | 'expired'

const lower = (value: unknown) => String(value ?? '').toLowerCase()

export function deriveCouponStatus(record: Foreign<CouponRecord>): CouponStatus {
  if (record.status === 'available' || record.status === 'used' || record.status === 'expired') return record.status
  return ({ 1: 'used', 2: 'expired' } as const)[numberIn(record, 'status_code', 'use_status')] ?? 'available'
}

const NEWCOMER = /新人|新用户|新客|首单|注册/

export function normalizeCouponListItem(coupon: CouponRecord) {
  const record: Foreign<CouponRecord> = coupon
  const id = filledIn(record, 'issue_id', 'id', 'template_id') ?? 0
  return {
    ...coupon,
    id: Number(id),
    list_key: `${coupon.source || 'legacy'}-${id}`,
    type: (presentIn(record, 'type', 'coupon_type') ?? 1) as number | string,
    discount_value: numberIn(record, 'discount_value', 'value', 'amount'),
    min_purchase: numberIn(record, 'min_purchase', 'min_amount'),
    end_time: textIn(record, 'end_time', 'expire_time'),
    status: deriveCouponStatus(record),
    status_text: textIn(record, 'status_text', 'use_status_text'),
    is_new_user: !!record.is_new_user || record.target_user_type === 3 || NEWCOMER.test(`${coupon.name} ${coupon.description}`),
  }
}
export type CouponListItem = ReturnType<typeof normalizeCouponListItem>

export function normalizeMyCoupon(coupon: CouponRecord, position: number) {
  const record: Foreign<CouponRecord> = coupon
  const status = deriveCouponStatus(record)
  const isDiscount = ['2', 'discount', 'percent'].includes(lower(presentIn(record, 'type', 'coupon_type') ?? 'fixed'))
  const isFree = Number(presentIn(record, 'type', 'coupon_type')) === FREE
  const amount = numberIn(record, 'discount_value', 'value', 'amount')
  const least = numberIn(record, 'min_amount', 'min_purchase')
  const kind = textIn(record, 'type_text')
  return {
    ...coupon,
    id: Number(filledIn(record, 'issue_id', 'id') ?? position + 1),
    source: coupon.source || 'legacy',
    status,
    type: isFree ? 'free' : isDiscount ? 'discount' : 'cash',
    theme: isDiscount ? 'brand' : 'amber',
    value: isFree ? t('couponListPage.free') : isDiscount ? String(amount) : amount.toFixed(2),
    condition: least > 0 ? t('couponListPage.conditionFull', { n: least }) : t('couponListPage.noCondition'),
    typeLabel: kind || t(isDiscount ? 'couponListPage.catDiscount' : 'couponListPage.catFixedAmount'),
    storeName: textIn(record, 'merchant_name', 'name') || t('couponListPage.couponDefault'),
    category: kind || t('couponListPage.couponDefault'),
    until: couponSpan(filledIn(record, 'start_time', 'received_at', 'receive_time'), filledIn(record, 'end_time', 'expire_time')),
    tag: t({ available: 'couponPage.useNow', used: 'couponPage.used', expired: 'couponPage.expired' }[status]),
    tagType: status === 'available' ? 'green' : '',
  }
}
export type MyCoupon = ReturnType<typeof normalizeMyCoupon>

export const TREAT = 'treat'
/** What a shop gives its guests stands among the coupons: it is shown at the same counter. */
export const treatAsCoupon = ({ merchant_id, merchant_name, title, status, received_at, expire_at }: BrandBenefit): MyCoupon =>
  normalizeMyCoupon(
    {
      issue_id: merchant_id,
      source: TREAT,
      type: FREE,
      type_text: t('couponPage.treat'),
      name: title,
      merchant_name,
      status,
      start_time: received_at,
      end_time: expire_at,
    } as unknown as CouponRecord,
    0,
  )

const CATEGORY_KEYS: Record<string, string> = {
  1: 'catFullReduction',
  full_reduction: 'catFullReduction',
  2: 'catDiscount',
  discount: 'catDiscount',
  percent: 'catDiscount',
  3: 'catFixedAmount',
  fixed: 'catFixedAmount',
  fixed_amount: 'catFixedAmount',
}
export const couponCategoryLabel = (type: unknown) =>
  t(`couponListPage.${hasOwn(CATEGORY_KEYS, String(type)) ? CATEGORY_KEYS[String(type)] : 'couponDefault'}`)
/** A "2" in quotes stays an amount in yuan: older coupons are written so. */
export const isDiscountCoupon = ({ type }: { type?: unknown }) => type === 2 || ['discount', 'percent'].includes(lower(type))

/** A thing for nothing has no figure. */
const FREE = 4

/** The figure on a ticket and its unit. */
export function listWorth(item: CouponListItem): { amount: string; unit: string } {
  if (Number(item.type) === FREE) return { amount: t('couponListPage.free'), unit: '' }
  return { amount: String(item.discount_value || 0), unit: isDiscountCoupon(item) ? '折' : '元' }
}

/** Until when a coupon is good, the same on each of its pages; its first day only while that is still to come. */
export function couponSpan(start?: unknown, end?: unknown): string {
  const to = sayDay(end || '')
  if (to && (parseServerTime(start) ?? 0) > serverNow()) return `${sayDay(start)} - ${to}`
  return to ? t('couponCenter.validUntil', { date: to }) : t('couponDetailPage.longTerm')
}
