/** The product of an order, from the answer of its detail and what the page before has worked out. */
import type { ProductRecord } from '@/api/modules/exchange'
import {
  countOf,
  filledIn,
  isPlainObject,
  numberIn,
  numberOf,
  presentIn,
  textIn,
  textOf,
  type PlainRecord,
  type Foreign,
} from '@/utils/fields'
import { resolveImageUrl } from '@/utils/server-address'
import { computeLevelPrice } from '../eggs/level-price'
import type { PricedProduct, ShippingTemplate } from './pricing'

export interface CheckoutProduct extends PricedProduct {
  id: number
  name: string
  image: string
  hasMemberPrice: boolean
  memberLevelName: string
  stock: number
  quantity_unit: string
  supplyTypeText: string
  shipHours: number
  afterSaleRule: string
}

/** The price that the product's own page showed for the member's level. It counts only where the server names none. */
export interface LevelPriceQuery {
  points: number
  cash: number
  retail: number
  ratio: number
  rate: number
  code: string
}

export function readLevelPrice(query: Record<string, string>): LevelPriceQuery | undefined {
  if (!query.lp_points || query.lp_cash === undefined) return undefined
  const number = (name: string) => Number(query[name]) || 0
  const price = {
    points: number('lp_points'),
    cash: number('lp_cash'),
    retail: number('lp_retail'),
    ratio: number('lp_ratio'),
    rate: number('lp_rate'),
    code: query.lp_code ?? '',
  }
  return price.points > 0 || price.cash > 0 ? price : undefined
}

const readTemplate = (record: PlainRecord): ShippingTemplate => ({
  id: numberOf(record.id),
  carrier_name: textOf(record.carrier_name),
  is_default: numberOf(record.is_default),
  free_threshold: numberOf(record.free_threshold),
  base_fee: numberOf(record.base_fee),
  base_weight_kg: numberOf(record.base_weight_kg),
  extra_unit_kg: numberOf(record.extra_unit_kg),
  extra_fee: numberOf(record.extra_fee),
})

/** What is left of the variant, or of the product that has none. */
export function stockOf(record: Foreign<ProductRecord>, { key, name }: { key: string; name: string }): number {
  const all = numberOf(presentIn(record, 'stock', 'quantity') ?? 999)
  const skus = record.has_sku_stock && Array.isArray(record.skus) ? (record.skus as PlainRecord[]) : []
  const sku = skus.find((each) => (key ? each.key === key : name && each.name === name))
  return sku ? Math.min(all, numberOf(sku.stock)) : all
}

export function readProduct(record: Foreign<ProductRecord>, givenLevel?: LevelPriceQuery) {
  const fromServer =
    record.price_points_payable !== undefined && record.price_points_payable !== null
      ? {
          points: numberOf(record.price_points_payable),
          // Some servers name the eggs alone.
          cash: numberOf(record.price_cash_payable, givenLevel?.cash, computeLevelPrice(record).cash),
          ratio: numberOf(record.price_deduct_ratio),
          code: textOf(record.price_level_code),
        }
      : undefined
  const level = fromServer ?? givenLevel
  const rate = numberOf(record.point_cash_rate) || givenLevel?.rate || 100
  const originalPoints = numberIn(record, 'points', 'integral_price', 'integral')
  const memberPoints = record.has_member_price ? numberOf(presentIn(record, 'member_price'), originalPoints) : originalPoints
  const shipping = isPlainObject(record.shipping) ? record.shipping : {}
  const images = Array.isArray(record.images) ? record.images : []
  const product: CheckoutProduct = {
    id: numberOf(record.id),
    name: textIn(record, 'name', 'title') || '金蛋商品',
    image: resolveImageUrl(filledIn(record, 'image', 'cover', 'cover_image', 'main_image') ?? images[0]),
    originalPoints,
    points: level ? level.points : memberPoints,
    hasMemberPrice: !!record.has_member_price,
    memberLevelName: textOf(record.brand_member_level),
    cash_price: level ? level.cash : numberIn(record, 'cash_price', 'price', 'cash_amount', 'cashPrice', 'cash'),
    stock: numberOf(presentIn(record, 'stock', 'quantity') ?? 999),
    weight: numberOf(record.weight),
    quantity_unit: textOf(record.quantity_unit),
    supplyTypeText: textOf(record.supply_type_text),
    shipHours: numberOf(record.ship_hours),
    shippingEnabled: numberOf(shipping.enabled),
    shippingFreeThreshold: numberOf(shipping.free_threshold),
    shippingFeeBase: numberOf(shipping.fee),
    afterSaleRule: textOf(record.after_sale_rule),
    pointsDeductCash: numberOf(record.points_deduct_cash_enabled),
    maxExchangeRatio: numberOf(record.max_exchange_ratio),
    // What it costs elsewhere is no retail price of the level. Where nobody names one it is what the level's price comes to, be it 0.
    retailPrice: countOf(record.price_retail, givenLevel?.retail, level ? level.cash + level.points / rate : record.original_price),
  }
  return {
    product,
    hasLevelPrice: !!level,
    levelCode: level?.code ?? '',
    rate,
    isBenefit: record.kind === 'benefit' || numberOf(record.product_type) > 0,
    templates: Array.isArray(record.shipping_templates) ? (record.shipping_templates as PlainRecord[]).map(readTemplate) : [],
    defaultTemplateId: numberOf(record.shipping_default_template_id),
  }
}
