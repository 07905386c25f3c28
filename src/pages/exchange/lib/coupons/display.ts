/** What coupons say on the mall's pages. Pages read the same fact under several names, each in its own order. */
import type { BrandBenefit } from '@/api/modules/brand'
import type { CouponRecord } from '@/api/modules/coupon'
import { couponKindOf, couponOf } from '@/subjects/sales/coupon'
import { countIn, figureIn, filledIn, presentIn, textIn, textOf, type Foreign, wordOf } from '@/utils/fields'
import { t, textsOf } from '@/utils/i18n'
import { sayDay, sayEnds } from '@/utils/say-time'
import { parseServerTime, serverNow } from '@/utils/server-time'

const say = textsOf('couponListPage')

/** From which price on a coupon counts: empty for any, nothing where the server doesn't say. */
export function couponCondition(record: Foreign<CouponRecord>): string | undefined {
  const { least } = couponOf(record)
  if (least > 0) return say('conditionFull', { n: least })
  const isTold = figureIn(record, 'min_purchase', 'min_amount', 'min_spend', 'threshold') !== undefined
  return isTold ? '' : textIn(record, 'use_condition', 'condition', 'condition_desc') || undefined
}

export function normalizeCouponListItem(coupon: CouponRecord) {
  const record: Foreign<CouponRecord> = coupon
  const { id, source, amount, least, until, status, statusText, isForNewcomers } = couponOf(record)
  return {
    ...coupon,
    id,
    list_key: `${source}-${filledIn(record, 'issue_id', 'id', 'template_id') ?? 0}`,
    type: (presentIn(record, 'type', 'coupon_type') ?? 1) as number | string,
    discount_value: amount,
    min_purchase: least,
    conditionText: couponCondition(record),
    end_time: until as string | number | undefined,
    status,
    status_text: statusText,
    is_new_user: isForNewcomers,
  }
}
export type CouponListItem = ReturnType<typeof normalizeCouponListItem>

const TAGS = { available: 'useNow', used: 'used', expired: 'expired' } as const

export function normalizeMyCoupon(coupon: CouponRecord, position: number) {
  const record: Foreign<CouponRecord> = coupon
  const { status, kind, amount, name, from, until } = couponOf(record)
  const isDiscount = kind === 'discount'
  const isFree = kind === 'free'
  const words = textIn(record, 'type_text')
  return {
    ...coupon,
    id: Number(filledIn(record, 'issue_id', 'id') ?? position + 1),
    source: coupon.source || 'legacy',
    name,
    status,
    type: isFree ? 'free' : isDiscount ? 'discount' : 'cash',
    theme: isDiscount ? 'brand' : 'amber',
    value: isFree ? say('free') : isDiscount ? String(amount) : amount.toFixed(2),
    condition: couponCondition(record) || say('noCondition'),
    typeLabel: words || say(isFree ? 'couponDefault' : isDiscount ? 'catDiscount' : 'catFixedAmount'),
    storeName: textIn(record, 'merchant_name') || name || say('couponDefault'),
    category: words || say('couponDefault'),
    until: until ? couponSpan(from, until) : couponTerm(record),
    tag: t(`couponPage.${TAGS[status]}`),
    tagType: status === 'available' ? 'green' : '',
  }
}
export type MyCoupon = ReturnType<typeof normalizeMyCoupon>

export const TREAT = 'treat'
/** What a shop gives its guests stands among the coupons: it is shown at the same counter. */
export const treatAsCoupon = ({ merchant_id, merchant_name, title, name, status, received_at, expire_at }: BrandBenefit): MyCoupon =>
  normalizeMyCoupon(
    {
      issue_id: merchant_id,
      source: TREAT,
      type: 4,
      type_text: t('couponPage.treat'),
      name: title || name,
      merchant_name,
      status,
      start_time: received_at,
      end_time: expire_at,
    } as unknown as CouponRecord,
    0,
  )

const CATEGORY_KEYS = {
  full: 'catFullReduction',
  discount: 'catDiscount',
  fixed: 'catFixedAmount',
  free: 'couponDefault',
  other: 'couponDefault',
} as const
export const couponCategoryLabel = (type: unknown) => say(CATEGORY_KEYS[couponKindOf(type)])
/** A "2" in quotes stays an amount in yuan: older coupons are written so. */
export const isDiscountCoupon = ({ type }: { type?: unknown }) => type === 2 || ['discount', 'percent'].includes(wordOf(type))

/** The figure on a ticket and its unit. */
export function listWorth(item: CouponListItem): { amount: string; unit: string } {
  if (couponKindOf(item.type) === 'free') return { amount: say('free'), unit: '' }
  const amount = textOf(item.discount_value, item.value)
  return amount ? { amount, unit: isDiscountCoupon(item) ? '折' : '元' } : { amount: '–', unit: '' }
}

/** How long it is good once claimed, where the server says so. */
export function couponTerm(record: Foreign<CouponRecord>): string {
  const days = countIn(record, 'valid_days')
  return textIn(record, 'validity_text') || (days > 0 ? t('couponDetailPage.validDays', { n: days }) : '')
}

/** Until when a coupon is good, the same on each of its pages; its first day only while that is still to come. */
export function couponSpan(start?: unknown, end?: unknown): string {
  const to = sayDay(end || '')
  if (to && (parseServerTime(start) ?? 0) > serverNow()) return sayEnds(start, end).join(' - ')
  return to ? t('couponCenter.validUntil', { date: to }) : t('couponDetailPage.longTerm')
}
