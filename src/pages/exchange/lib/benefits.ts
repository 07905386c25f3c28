/** What the square of benefits shows of one: brands give coupons and rights away, vouchers and codes cost eggs. */
import type { TextKey } from '@/utils/i18n'
import { flagIn, textOf } from '@/utils/fields'
import { productOf } from '@/subjects/products/product'
import { benefitKindOf } from '@/subjects/sales/benefit-kind'
import type { BrandBenefit } from '@/api/modules/brand'

export interface FeaturedBenefitRecord extends Partial<BrandBenefit> {
  kind_tag?: string
  brand_name?: string
  cover_image?: string
  brand_logo?: string
  expire_at?: string
  /** Of a coupon: its worth as on all tickets. */
  amount?: string
  unit?: string
  condition?: string
  stock?: number
  remaining?: number
  cash?: number
  cash_price?: number
  // The same as `points` under other names
  integral_price?: number
  integral?: number
}

export function benefitKind(item: FeaturedBenefitRecord) {
  const kind = benefitKindOf(item)
  return kind === 'coupon' || kind === 'exchange' ? kind : 'digital'
}
export const isExchangeLike = (item: FeaturedBenefitRecord) => benefitKind(item) === 'exchange' || item.action === 'exchange'

/** A coupon whose worth is known looks as on all pages; any other is a card with its picture. */
export const isTicket = (item: FeaturedBenefitRecord) =>
  benefitKind(item) === 'coupon' && !isExchangeLike(item) && !!(item.amount || item.value)

export const BENEFIT_LOOKS = {
  coupon: { icon: 'ticket', tone: 'is-good', nameKey: 'squareBenefitsPage.kindCoupon' },
  exchange: { icon: 'gift-filled', tone: 'is-info', nameKey: 'squareBenefitsPage.kindExchange' },
  digital: { icon: 'gift', tone: 'is-info', nameKey: 'squareBenefitsPage.kindDigital' },
} as const

/** The text key of what a tap does. */
export function actionKey(item: FeaturedBenefitRecord): TextKey {
  if (isExchangeLike(item)) return 'exchangePage.exchange'
  if (benefitKind(item) === 'digital') return 'squareBenefitsPage.actionGo'
  return flagIn(item, 'claimed') ? 'squareBenefitsPage.actionClaimed' : 'squareBenefitsPage.actionClaim'
}

export const pictureOf = (item: FeaturedBenefitRecord) => productOf(item as object).image || item.brand_logo || ''
/** Undefined where nobody counts them. */
export const unitsLeft = (item: FeaturedBenefitRecord): number | undefined =>
  item.stock === undefined && item.remaining === undefined ? undefined : Number(item.stock ?? item.remaining)
export const lastDay = ({ expire_at }: FeaturedBenefitRecord) => textOf(expire_at).slice(0, 10)
