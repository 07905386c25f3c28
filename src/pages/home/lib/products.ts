/** What the exchange list shows: products of the mall, or benefits of brands. */
import type { ProductRecord } from '@/api/modules/exchange'
import type { BenefitItem } from '@/api/modules/subscribe/benefits'
import { computeLevelPrice, getMemberLevelContext, type LevelPrice } from '@/composables/useLevelPrice'
import { figureIn, hasOwn, numberOf, textOf, type Foreign } from '@/utils/fields'
import { t, type TextKey } from '@/utils/i18n'
import { pageIdOf, productOf } from '@/subjects/products/product'
import { benefitKindOf } from '@/subjects/sales/benefit-kind'
import { fulfillmentLabel } from '@/subjects/products/products'
import { firstImage } from './feed-rows'

export interface HomeProductCard {
  id: number | string
  source: string
  detail_url: string
  merchant_product_id: number
  name: string
  image: string
  points: number
  cash: number
  /** Without any price nobody knows that it is free. */
  isPriced: boolean
  /** What this member pays. */
  lp: LevelPrice
  isHot: number
  isNew: number
  isRecommend: number
  tag: string
  availability: unknown
  goodsNature: string
  fulfillmentLabel: string
}

export function normalizeHomeProduct(product: Foreign<ProductRecord>): HomeProductCard {
  const points = numberOf(product.integral_price ?? product.integral ?? product.points)
  const cash = numberOf(product.price ?? product.cash_price ?? product.cash_amount)
  return {
    id: product.id as number,
    source: textOf(product.source ?? 'integral'),
    detail_url: textOf(product.detail_url),
    merchant_product_id: numberOf(product.merchant_product_id),
    name: textOf(product.name || product.title) || t('homePage.productFallback'),
    image: firstImage(productOf(product).image),
    points,
    cash,
    isPriced: figureIn(product, 'integral_price', 'integral', 'points', 'price', 'cash_price', 'cash_amount') !== undefined,
    lp: computeLevelPrice(product, { ...getMemberLevelContext(), points, cash }),
    isHot: numberOf(product.is_hot),
    isNew: numberOf(product.is_new),
    isRecommend: numberOf(product.is_recommend ?? product.is_recommended),
    tag: textOf(product.tag),
    availability: product.availability ?? null,
    goodsNature: textOf(product.goods_nature),
    fulfillmentLabel: fulfillmentLabel(product.fulfillment_methods),
  }
}

export function productRoute(product: HomeProductCard): string {
  if (product.detail_url.startsWith('/pages/')) return product.detail_url
  return `/pages/exchange/detail?id=${pageIdOf(product)}${product.source === 'merchant' ? '&source=merchant' : ''}`
}

/** With the fields that decide what a tap on it does. */
export interface BenefitCard extends BenefitItem {
  id: number
  kind: string
  name: string
  description: string
  image: string
  points: number
  cash: number
  isPriced: boolean
  label: string
}

const BENEFIT_LABELS: Record<string, TextKey> = {
  coupon: 'homePage.benefitCoupon',
  digital: 'homePage.benefitDigital',
  device: 'homePage.benefitDevice',
}

export function normalizeBenefit(benefit: Foreign<ProductRecord>): BenefitCard {
  const kind = benefitKindOf(benefit)
  return {
    ...(benefit as BenefitItem),
    id: benefit.id as number,
    kind,
    name: textOf(benefit.name || benefit.title) || t('homePage.benefitFallback'),
    description: textOf(benefit.description),
    image: firstImage(productOf(benefit).image),
    points: numberOf(benefit.points ?? benefit.integral_price ?? benefit.integral),
    cash: numberOf(benefit.cash ?? benefit.cash_price),
    isPriced: kind === 'coupon' || figureIn(benefit, 'points', 'integral_price', 'integral', 'cash', 'cash_price') !== undefined,
    label: textOf(benefit.kind_tag) || (hasOwn(BENEFIT_LABELS, kind) ? t(BENEFIT_LABELS[kind]!) : ''),
  }
}
