/** What a coupon saves on a product. */
import type { CouponRecord } from '@/api/modules/coupon'
import type { ProductRecord } from '@/api/modules/exchange'
import { countIn, filledIn, numberOf, textIn, type Foreign } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { resolveImageUrl } from '@/utils/server-address'
import { couponKindOf, couponOf, deriveCouponStatus } from '@/subjects/sales/coupon'

const money = (value: unknown) => numberOf(value).toFixed(2)

/** `id` is that of the address, for an answer that leaves it out. */
export function toCouponView(record: Foreign<CouponRecord>, id: number) {
  const minAmount = countIn(record, 'min_amount', 'min_purchase')
  const type = textIn(record, 'type', 'coupon_type') || 'cash'
  return {
    id: couponOf(record).id || id,
    code: textIn(record, 'code'),
    name: textIn(record, 'name', 'title'),
    type,
    typeLabel:
      textIn(record, 'type_label', 'typeName', 'type_text') ||
      t(couponKindOf(type) === 'discount' ? 'couponDetailPage.typePercent' : 'couponDetailPage.typeFull'),
    value: textIn(record, 'value', 'discount_value', 'amount') || '0',
    condition:
      textIn(record, 'condition', 'use_condition') ||
      (minAmount > 0 ? t('couponListPage.conditionFull', { n: minAmount }) : t('couponListPage.noCondition')),
    storeName: textIn(record, 'store_name', 'merchant_name') || t('couponCenter.anyBrand'),
    category: textIn(record, 'category') || t('couponCenter.anyProduct'),
    minAmount,
    // A coupon without dates shows none.
    startDate: textIn(record, 'start_date', 'valid_start', 'start_time'),
    endDate: textIn(record, 'end_date', 'valid_end', 'end_time', 'expire_time'),
    status: deriveCouponStatus(record),
  }
}
export type CouponView = ReturnType<typeof toCouponView>

export const toCouponProduct = (record: Foreign<ProductRecord>, position: number) => ({
  /** The mall and the shops number their products apart, and one without a number is told from the others by its place. */
  key: Number(record.id) ? `${textIn(record, 'source') || 'integral'}-${Number(record.id)}` : `at-${position}`,
  id: Number(record.id) || position + 1,
  canOrder: !!Number(record.id),
  source: textIn(record, 'source') || 'integral',
  name: textIn(record, 'name', 'title') || '商品',
  desc: textIn(record, 'desc', 'description'),
  image: resolveImageUrl(record.image),
  price: money(filledIn(record, 'price', 'cash_price')),
  originalPrice: money(filledIn(record, 'original_price', 'market_price')),
  points: countIn(record, 'points', 'integral_price', 'integral'),
})
export type CouponProduct = ReturnType<typeof toCouponProduct>

const isFree = ({ type }: Pick<CouponView, 'type'>) => couponKindOf(type) === 'free'
const isDiscount = ({ type }: Pick<CouponView, 'type'>) => couponKindOf(type) === 'discount'

export function couponSaving(coupon: Pick<CouponView, 'type' | 'value' | 'minAmount'>, product?: Pick<CouponProduct, 'price'>): string {
  const [price, value] = [Number(product?.price), numberOf(coupon.value)]
  if (!product || price < coupon.minAmount) return '0.00'
  // The server lists only what a free coupon pays for.
  if (isFree(coupon)) return price.toFixed(2)
  if (!isDiscount(coupon)) return Math.min(price, value).toFixed(2)
  const rate = value > 1 && value <= 10 ? value / 10 : value
  return Math.max(0, Math.min(price, price * (1 - rate))).toFixed(2)
}

/** The figure on the ticket and its unit. */
export function couponFigure(coupon: Pick<CouponView, 'type' | 'value'>): { amount: string; unit: string } {
  if (isFree(coupon)) return { amount: t('couponListPage.free'), unit: '' }
  if (!isDiscount(coupon)) return { amount: coupon.value, unit: '元' }
  // "0.8" and "8.00" are both 8折.
  const value = numberOf(coupon.value)
  return { amount: String(value > 0 && value < 1 ? Number((value * 10).toFixed(2)) : value), unit: '折' }
}

/** Below the title of the ticket, which is the shop where the coupon has no name of its own. */
export const couponAbout = ({ name, storeName, typeLabel, category }: CouponView) => [
  ...(name && name !== storeName && !category.includes(storeName) ? [storeName] : []),
  typeLabel,
  category,
]
