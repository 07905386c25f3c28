/** A product as the brand's own list shows it: what it costs, how often it was taken, and one mark. */
import { bodyOf, extractList } from '@/api/helpers'
import type { ProductRecord } from '@/api/modules/exchange'
import { normalizeExchangeProduct, type ExchangeProductItem } from '@/components/exchange/product'
import { numberOf, presentIn, textIn, type Foreign } from '@/utils/fields'
import { t } from '@/utils/i18n'

const BADGES = [
  ['is_hot', 'hot'],
  ['is_new', 'new'],
  ['is_recommend', 'recommend'],
] as const

export interface BrandProductCard extends ExchangeProductItem {
  badge: '' | (typeof BADGES)[number][1]
}

/** A brand's price stands as it is: only the server shares it out by the member's level. */
const asNamed = (record: Foreign<ProductRecord>, points: number, cash: number) =>
  presentIn(record, 'price_points_payable', 'price_cash_payable', 'price_retail') === undefined && {
    price_points_payable: points,
    price_cash_payable: cash,
  }

/** On the brand's home. The mall counts what names no stock as sold out, and not every server names it here. */
export function homeProduct(record: Foreign<ProductRecord>): ExchangeProductItem {
  const item = normalizeExchangeProduct(record)
  // The price may stand under the name of the usual one alone.
  const isUnpriced = !item.points && presentIn(record, 'price', 'cash_price', 'cash_amount') === undefined
  return {
    ...item,
    ...(isUnpriced && { cash: item.originalCash, ...asNamed(record, 0, item.originalCash) }),
    soldOut: item.soldOut && presentIn(record, 'stock', 'quantity') !== undefined,
  }
}

/** A 0 is an answer; only what is missing is looked for under another name. */
export function brandProductCard(record: Foreign<ProductRecord>): BrandProductCard {
  const points = numberOf(presentIn(record, 'points', 'integral'))
  const cash = numberOf(presentIn(record, 'cash_price', 'original_price'))
  return {
    ...normalizeExchangeProduct(record),
    ...asNamed(record, points, cash),
    name: textIn(record, 'name', 'title') || t('venueBrandPage.productFallback'),
    points,
    cash,
    soldCount: numberOf(presentIn(record, 'sales', 'sales_count')),
    badge: BADGES.find(([field]) => Number(record[field]) === 1)?.[1] ?? '',
  }
}

interface Paged {
  pagination?: { last_page?: number }
  last_page?: number
}

/** An answer that doesn't say how many pages there are has one. */
export function lastPageOf(answer: unknown): number {
  const { pagination, last_page } = bodyOf(answer as Paged)
  return Number(pagination?.last_page ?? last_page) || 1
}

export const hasFullPages = (answer: unknown, page: number): boolean => extractList(answer).length >= 20 && page < lastPageOf(answer)
