/** A product or benefit as the mall's cards show it, whatever names the server used. */
import type { ProductRecord } from '@/api/modules/exchange'
import { computeLevelPrice, getMemberLevelContext } from '@/composables/useLevelPrice'
import { usePersonalizationStore } from '@/stores/user/personalization'
import { countIn, figureIn, isNo, isPlainObject, numberIn, textIn, type Foreign, type FieldOf } from '@/utils/fields'
import { t, textsOf } from '@/utils/i18n'
import { productOf } from '@/subjects/products/product'
import { eggValue, fulfillmentLabel } from '@/subjects/products/products'
import { sayDistance } from '@/utils/say-distance'
import { percentOffOf } from '@/subjects/sales/percent-off'

const say = textsOf('exchangePage')

export interface NearestNode {
  name?: string
  distance_m?: number
}
/**
 * `available` is read through the open signature: a "no" there bars the member as long as there is
 * stock.
 */
export interface ProductAvailability {
  nearest_node?: NearestNode | null
  [field: string]: unknown
}

/** What the server has worked out for this member; `useLevelPrice` reads it under these names. */
const LEVEL_FIELDS = [
  'price_points_payable',
  'price_cash_payable',
  'price_retail',
  'price_deduct_ratio',
  'price_level_code',
  'point_cash_rate',
] as const
/**
 * The values are copied unread from the record, so their types stay open and each may be absent.
 */
type LevelFields = Partial<Record<(typeof LEVEL_FIELDS)[number], unknown>>

/**
 * `points` and `cash` are the listed price; what this member pays is in the level fields.
 * `discount` and `nodeMetaText` are empty strings where there is nothing to say.
 */
export interface ExchangeProductItem extends LevelFields {
  id: number
  /** "merchant" for the products of brand shops. */
  source: string
  favorited: boolean
  favoriteCount: number
  /** "claim" for benefits that cost nothing. */
  action: string
  claimed: boolean
  description: string
  detail_url: string
  merchant_product_id: number
  brand_id: number
  brand: string
  name: string
  supplyTypeText: string
  shipHours: number
  afterSaleRule: string
  validUntil: string
  image: string
  points: number
  /** In yuan, like `originalCash`. */
  cash: number
  originalCash: number
  valuePerEgg: string
  /** In yuan; nothing where no saving is known. */
  savedPerEgg?: number
  discount: string
  soldOut: boolean
  /** Some things are for members or newcomers only: this member cannot have it, as its page explains. */
  isBarred: boolean
  /** Nothing where nobody has counted. */
  soldCount?: number
  tag: string
  isNewbieExclusive: boolean
  memberOnly: boolean
  tagColor: string
  availability: ProductAvailability | null
  nearestNode: NearestNode | null
  nodeMetaText: string
  goodsNature: string
  fulfillmentLabel: string
  stock: string
  /**
   * The number behind the decisions; `stock` is only the words shown for it.
   */
  stockNum: number
  needsChoice: boolean
  lowStock: boolean
  gradient: string
  isSample: boolean
  sampleVolumeText: string
  sampleUnitPrice: number
  sampleSaveAmount: number
  sampleCostRatio: number
  sampleVolumeUnit: string
  sampleEvidenceGrade: string
  samplePriceSource: string
  kind: string
  kindText: string
  kindTag: string
}

/**
 * Itself no longer low: 9 pieces are, 10 aren't.
 */
const LOW_STOCK = 10
/**
 * Used when neither the record nor the member's theme has a colour.
 */
const FALLBACK_COLOR = '#4B3FE3'
/**
 * Each name needs two CSS variables, `--still-sand` and `--still-sand-b` for the first. A change
 * of order or length gives brands other grounds.
 */
const GROUNDS = ['sand', 'pond', 'sky', 'clay', 'plum', 'moss']

/** Some answers write yes as "1". */
const flagIn = <R extends object>(record: R, ...names: FieldOf<R>[]) =>
  names.map((name) => record[name as keyof R]).some((value) => !!value && value !== '0')

/**
 * `Number` turns null and an empty string into 0, which would read as a shop right here. They
 * become NaN instead, and as NaN >= 0 is false, they give no text, just like a negative distance.
 */
function distanceText(distance: unknown): string {
  const metres = typeof distance === 'number' || (typeof distance === 'string' && distance) ? Number(distance) : Number.NaN
  return metres >= 0 ? sayDistance(metres) : ''
}

/** 80 of 100 is "8折". */
function discountText(points: number, originalPoints: number): string {
  // No discount is named for things without a price in eggs, nor where the former price isn't
  // higher.
  if (points <= 0 || originalPoints <= points) return ''
  // 85 of 100 gives 8.5: `n` is rounded to 9, while the percentage is worked out from the exact
  // 8.5.
  const tenths = (10 * points) / originalPoints
  return say('discount', { n: Math.round(tenths), p: percentOffOf(tenths) })
}

/** A wall and the table before it, the same for all products of a brand. */
function groundOf(brandId: number): string {
  // Brand 8 takes 8 % 6 = 2, "sky"; goods without a brand have id 0 and take "sand". Both colours
  // stop at 66%, which makes a sharp edge instead of a blend.
  const ground = GROUNDS[brandId % GROUNDS.length]
  return `linear-gradient(var(--still-${ground}) 66%, var(--still-${ground}-b) 66%)`
}

/**
 * Reads the details of a sample only if the record says it is one, so that the fallbacks "ml" and
 * "D" don't turn up on ordinary goods. The unit is what remains of the volume without digits and
 * dots: "1.5片" leaves "片", and a bare "30" leaves nothing and becomes "ml".
 */
function sampleFields(record: Foreign<ProductRecord>) {
  // Only a real `true` counts here, unlike the flags that may come as "1".
  const isSample = record.sample_info?.is_sample === true
  const sample = isSample ? record.sample_info : undefined
  const volume = textIn(sample, 'volume_text')
  return {
    isSample,
    sampleVolumeText: volume,
    sampleUnitPrice: countIn(sample, 'unit_price'),
    sampleSaveAmount: countIn(sample, 'save_amount'),
    sampleCostRatio: countIn(sample, 'cost_ratio'),
    sampleVolumeUnit: isSample ? volume.replace(/[\d.]/g, '') || 'ml' : '',
    sampleEvidenceGrade: isSample ? textIn(sample, 'evidence_grade') || 'D' : '',
    samplePriceSource: textIn(sample, 'price_source_label'),
  }
}

/**
 * A kind named by the server goes first; otherwise `is_benefit` decides, where "1" makes a benefit
 * and "0" a product, since both pass through `Number`.
 */
function kindFields(record: Foreign<ProductRecord>, goodsNature: string) {
  const kind = textIn(record, 'kind') || (Number(record.is_benefit) ? 'benefit' : 'product')
  const isBenefit = kind === 'benefit'
  // Other natures find nothing here. Where one is found, its tag goes before the server's
  // `kind_tag`, and that before the general word for the kind.
  const nearby = ({ onsite_service: 'exchangePage.nearbyService', local_stock: 'exchangePage.nearbyStock' } as const)[goodsNature]
  return {
    kind,
    kindText: say(isBenefit ? 'kindBenefit' : 'kindProduct'),
    kindTag: nearby ? t(nearby) : textIn(record, 'kind_tag') || say(isBenefit ? 'kindTagBenefit' : 'kindTagProduct'),
  }
}

/**
 * Reads the shared values first, because several fields are derived from the same ones, then
 * builds the item. The order of names in each call matters where a record has more than one of
 * them. A product that is sold out is not also barred, as `isBarred` asks for stock.
 */
export function normalizeExchangeProduct(record: Foreign<ProductRecord>): ExchangeProductItem {
  const points = countIn(record, 'integral_price', 'integral', 'points')
  const originalCash = countIn(record, 'original_price', 'market_price')
  const cash = countIn(record, 'price', 'cash_price', 'cash_amount')
  // The listed price is put after the member's context, so it replaces fields of the same name
  // there. The result serves only the value per egg; the item keeps the listed price.
  const price = computeLevelPrice(record, { ...getMemberLevelContext(), points, cash })
  const stockNum = numberIn(record, 'stock', 'quantity')
  // Besides naming the brand it picks the ground, and 0 stands for the platform's own goods.
  const brandId = countIn(record, 'brand_id', 'merchant_id')
  // Used twice: `supplyTypeText` falls back on the server's words when it is empty,
  // `fulfillmentLabel` stays empty.
  const label = fulfillmentLabel(record.fulfillment_methods)
  const goodsNature = textIn(record, 'goods_nature')
  // Anything but an object is treated as no availability, so the product is neither barred nor
  // given a nearby shop.
  const availability = isPlainObject(record.availability) ? (record.availability as ProductAvailability) : undefined
  const node = availability?.nearest_node ?? null
  // The level fields are passed on under their own names, also when undefined, so that the price
  // can be worked out again from the item.
  return {
    ...Object.fromEntries(LEVEL_FIELDS.map((name) => [name, record[name]])),
    id: record.id as number,
    source: textIn(record, 'source') || 'integral',
    favorited: flagIn(record, 'favorited', 'is_favorited'),
    favoriteCount: countIn(record, 'favorites_count', 'favorite_count'),
    action: textIn(record, 'action') || 'exchange',
    claimed: flagIn(record, 'claimed'),
    description: textIn(record, 'description'),
    detail_url: textIn(record, 'detail_url'),
    merchant_product_id: countIn(record, 'merchant_product_id'),
    brand_id: brandId,
    brand: textIn(record, 'brand_name') || say(brandId > 0 ? 'brand' : 'platform'),
    name: textIn(record, 'name', 'title') || say('productFallback'),
    supplyTypeText: label || textIn(record, 'supply_type_text'),
    shipHours: countIn(record, 'ship_hours'),
    afterSaleRule: textIn(record, 'after_sale_rule'),
    validUntil: textIn(record, 'valid_until', 'expire_time', 'expire_at'),
    image: productOf(record).image,
    points,
    cash,
    originalCash,
    // What is still paid in money is not saved by eggs.
    ...eggValue(price.points, originalCash - price.cash),
    discount: discountText(points, countIn(record, 'original_integral', 'market_integral')),
    soldOut: stockNum <= 0,
    isBarred: stockNum > 0 && isNo(availability?.available),
    needsChoice: flagIn(record, 'has_sku_stock'),
    soldCount: figureIn(record, 'sales_count', 'sold_count', 'sales', 'sold'),
    tag: textIn(record, 'tag'),
    isNewbieExclusive: flagIn(record, 'is_newbie_exclusive', 'newbie_only'),
    memberOnly: flagIn(record, 'member_only', 'is_member_exclusive'),
    tagColor: textIn(record, 'tagColor') || usePersonalizationStore().themeColor || FALLBACK_COLOR,
    availability: availability ?? null,
    nearestNode: node,
    nodeMetaText: node ? [node.name, distanceText(node.distance_m)].filter(Boolean).join(' ') : '',
    goodsNature,
    fulfillmentLabel: label,
    stock: stockNum > 0 ? say('stockPlenty') : textIn(record, 'stock_text') || say('stockNone'),
    stockNum,
    lowStock: stockNum > 0 && stockNum < LOW_STOCK,
    gradient: textIn(record, 'gradient') || groundOf(brandId),
    ...sampleFields(record),
    ...kindFields(record, goodsNature),
  }
}

/**
 * What is fetched or used in a shop is ordered on its own page, where one chooses the shop. So is a variant of the mall's
 * own goods: only the pages of the brands' goods lead into the cart.
 */
export const fitsCart = ({ action, soldOut, isBarred, goodsNature, source, needsChoice }: ExchangeProductItem): boolean =>
  action !== 'claim' &&
  !soldOut &&
  !isBarred &&
  !['local_stock', 'onsite_service'].includes(goodsNature) &&
  (!needsChoice || source === 'merchant')
