/** A product as its page shows it, whether the mall or a brand's shop sells it. */
import type { ProductRecord } from '@/api/modules/exchange'
import { filledIn, isPlainObject, numberIn, numberOf, presentIn, rowsOf, textIn, type FieldOf, type Foreign } from '@/utils/fields'
import { yuanText } from '@/utils/money'
import { readProduct } from '@/subjects/orders/checkout-product'
import { shippingFee } from '@/subjects/orders/pricing'
import { mostPieces, picturesOf } from '@/subjects/products/product'
import { mergeSpecGroups, parseSpecGroups, type SpecGroup } from '../specs/groups'
import { isSizeKey, normalizeSizeToken } from '../specs/sizes'

export interface ProductSku {
  key: string
  stock: number
  values: Record<string, string>
}
export interface PickupPoint {
  id: number
  name: string
  address: string
  hours: string
}

const listOf = <Item,>(value: unknown) => (Array.isArray(value) ? (value as Item[]) : [])

function pointsOf(place: Foreign<ProductRecord>['store_pickup'], idName: 'id' | 'device_id'): PickupPoint[] {
  return rowsOf(place?.locations).map((location) => ({
    id: Number(location[idName]),
    name: textIn(location, 'name', 'store_name', 'device_name'),
    address: textIn(location, 'address', 'store_address', 'device_addr', 'location'),
    hours: textIn(location, 'business_hours'),
  }))
}

/** How long a right lasts: shops write the days, the mall a text. */
function validityOf(record: Foreign<ProductRecord>, isMerchant: boolean): { type: string; value: string } {
  if (!isMerchant) return { type: textIn(record, 'rights_validity_type'), value: textIn(record, 'rights_validity_value') }
  const days = isPlainObject(record.virtual_config) ? numberIn(record.virtual_config, 'valid_days') : 0
  return days > 0 ? { type: 'days', value: String(days) } : { type: '', value: '' }
}

function isSent({ fulfillment_methods }: Foreign<ProductRecord>, kind: string): boolean {
  const ways = listOf<string>(fulfillment_methods)
  return kind !== 'benefit' && (!ways.length || ways.includes('express'))
}

/** What the usual parcel costs for one piece, and from which sum on it is free. */
function postageOf(record: Foreign<ProductRecord>, isMerchant: boolean): { fee: number; freeFrom: number } {
  const { product, templates, defaultTemplateId } = readProduct(record)
  const template = templates.find(({ id }) => id === defaultTemplateId) ?? templates[0]
  return {
    // The mall sends for nothing what costs eggs alone.
    fee: shippingFee({ product, quantity: 1, isMerchant, method: 'express', template }, Math.min(0.01, product.cash_price)),
    freeFrom: isMerchant ? (template?.free_threshold ?? 0) : product.shippingFreeThreshold,
  }
}

export function toDetailView(record: Foreign<ProductRecord>, isMerchant: boolean) {
  const validity = validityOf(record, isMerchant)
  const skus = listOf<ProductSku>(record.skus)
  /** Shops of brands write a field under one name, the mall also under an older one. */
  const names = (name: FieldOf<ProductRecord>, olderName: FieldOf<ProductRecord>) => (isMerchant ? [name] : [name, olderName])
  const stock = presentIn(record, ...names('stock', 'quantity'))
  const kind = textIn(record, 'kind') || (numberIn(record, 'is_benefit') ? 'benefit' : 'product')
  return {
    id: Number(record.id),
    title: isMerchant ? textIn(record, 'title', 'name') : textIn(record, 'name', 'title'),
    subtitle: textIn(record, ...names('subtitle', 'slogan')),
    points: numberIn(record, 'integral_price', 'points'),
    cashPrice: numberIn(record, 'price', 'cash_price'),
    originalPrice: record.original_price ? yuanText(record.original_price) : '',
    originalCash: numberIn(record, 'original_price'),
    rank_type: textIn(record, 'rank_type') || (isMerchant ? 'merchant_product' : ''),
    brandName: textIn(record, ...names('brand_name', 'brand')),
    merchantId: numberIn(record, ...names('merchant_id', 'merchantId')),
    brandId: numberIn(record, ...names('brand_id', 'brandId')),
    brandLogo: textIn(record, ...names('brand_logo', 'brandLogo')),
    brandSlogan: textIn(record, ...names('brand_slogan', 'brandSlogan')),
    homepageId: numberIn(record, 'homepage_id'),
    /** Where a brand sells it outside the app. */
    checkoutUrl: isMerchant ? textIn(record, 'checkout_url', 'detail_url') : '',
    hasMemberPrice: !!presentIn(record, ...names('has_member_price', 'hasMemberPrice')),
    memberPriceSave: numberIn(record, ...names('member_price_save', 'memberPriceSave')),
    memberPrice: numberIn(record, ...names('member_price', 'memberPrice'), 'integral_price'),
    memberLevelName: textIn(record, ...names('brand_member_level', 'memberLevelName')),
    isBrandMember: !!record.is_brand_member,
    memberOnly: numberIn(record, 'member_only'),
    limitEach: numberIn(record, 'limit_per_person'),
    mostPieces: mostPieces(record),
    headerCap: filledIn(record, 'header_cap_template') ?? null,
    kind,
    kindText: textIn(record, 'kind_text'),
    kindTag: textIn(record, 'kind_tag'),
    supplyTypeText: textIn(record, 'supply_type_text'),
    afterSaleRule: textIn(record, 'after_sale_rule'),
    fulfillmentType: textIn(record, 'fulfillment_type'),
    fulfillmentText: textIn(record, 'fulfillment_text'),
    fulfillmentMethods: listOf<string>(record.fulfillment_methods),
    deliveryType: textIn(record, isMerchant ? 'express_type' : 'delivery_type') || 'express',
    shipHours: numberIn(record, 'ship_hours'),
    isDining: !!record.is_dining,
    isOfflineExperience: !!record.is_offline_experience,
    sampleInfo: filledIn(record, 'sample_info') ?? null,
    serviceRightsConfig: filledIn(record, isMerchant ? 'virtual_config' : 'service_rights_config') ?? null,
    weight: numberIn(record, 'weight'),
    volume: textIn(record, 'volume'),
    validityType: validity.type,
    validityValue: validity.value,
    spec: isMerchant ? textIn(record, 'spec', 'sku_code') : textIn(record, 'spec', 'specification'),
    origin: isMerchant ? '' : textIn(record, 'origin'),
    devicePickup: pointsOf(record.device_pickup, 'device_id'),
    storePickup: pointsOf(record.store_pickup, 'id'),
    sales: numberIn(record, 'sales', 'sales_count'),
    isHot: !!record.is_hot,
    isNew: !!record.is_new,
    isRecommend: !!presentIn(record, 'is_recommend', 'is_recommended'),
    /** Undefined where the shop doesn't say it: such a product can be ordered. */
    stock: stock === undefined ? undefined : Math.max(0, numberOf(stock)),
    description: textIn(record, ...(isMerchant ? (['description_plain'] as const) : []), 'description'),
    detailHtml: textIn(record, ...names('detail_html', 'content')),
    category_id: Number(filledIn(record, 'category_id')) || 0,
    images: picturesOf(record),
    skuGroups: mergeSpecGroups(record.spec_groups, parseSpecGroups(filledIn(record, 'specs', 'specifications') ?? {})),
    skus,
    hasSkuStock: !!record.has_sku_stock && skus.length > 0,
    // A friend says where the parcel goes: what comes without one is no gift, unless the server says so.
    canGift: record.can_gift === undefined ? isSent(record, kind) : !!record.can_gift,
    postage: isSent(record, kind) ? postageOf(record, isMerchant) : undefined,
  }
}
export type ProductDetailView = ReturnType<typeof toDetailView>

export type Selection = Record<string, string>

/** Shops name what a variant is like in one way and its groups in another: "尺码" and "sizes", "XXL" and "2XL", 36 and "36". */
function ownValue(groups: SpecGroup[], key: string, value: unknown): [key: string, value: string][] {
  const isOf = (name: string) => name.trim().toLowerCase() === key.trim().toLowerCase()
  const group =
    groups.find((each) => isOf(each.key) || isOf(each.name)) ?? (isSizeKey(key) ? groups.find((each) => isSizeKey(each.key)) : undefined)
  // What all its variants have in common is no choice.
  if (!group) return []
  const text = String(value)
  const alike = (other: unknown) => String(other) === text || (isSizeKey(key) && normalizeSizeToken(other) === normalizeSizeToken(text))
  return [[group.key, String(group.values.find(alike) ?? text)]]
}
/** What is to be chosen for a variant. */
const choicesFor = ({ values }: ProductSku, groups: SpecGroup[]): Selection =>
  Object.fromEntries(Object.entries(values ?? {}).flatMap(([key, value]) => ownValue(groups, key, value)))

/** A brand's shop begins with a variant that is there, the mall with the first value of each group. */
export function firstSelection({ skus, skuGroups, hasSkuStock }: ProductDetailView, isMerchant: boolean): Selection {
  if (isMerchant && skus.length) return choicesFor((hasSkuStock && skus.find(({ stock }) => stock > 0)) || skus[0]!, skuGroups)
  return Object.fromEntries(skuGroups.filter(({ values }) => values.length).map(({ key, values }) => [key, String(values[0])]))
}

/** Some shops count only their variants. */
export const isSoldOut = ({ skus, hasSkuStock, stock }: ProductDetailView) =>
  hasSkuStock ? !skus.some((sku) => sku.stock > 0) : stock === 0

const fits = (sku: ProductSku, groups: SpecGroup[], selection: Selection) =>
  Object.entries(choicesFor(sku, groups)).every(([key, value]) => String(selection[key]) === value)

/** What the values together mean: one of each group, and the variant that has them all. */
export function choiceOf({ skus, skuGroups, hasSkuStock, stock }: ProductDetailView, selection: Selection) {
  const fitting = skus.filter((each) => fits(each, skuGroups, selection))
  const sku = (hasSkuStock && fitting.find((each) => each.stock > 0)) || fitting[0]
  return {
    isComplete: skuGroups.every(({ key }) => selection[key]),
    sku,
    name: skuGroups
      .map(({ key }) => selection[key])
      .filter(Boolean)
      .join(' / '),
    // A combination that nobody makes is not there, however much the shop has.
    stock: skus.length && !sku ? 0 : hasSkuStock ? Math.max(0, Number(sku?.stock) || 0) : stock,
  }
}

/** Whether a value can be had beside what else is chosen. */
export function isOpenValue(
  { skus, skuGroups, hasSkuStock }: ProductDetailView,
  selection: Selection,
  { key }: SpecGroup,
  value: string,
): boolean {
  return !hasSkuStock || skus.some((sku) => sku.stock > 0 && fits(sku, skuGroups, { ...selection, [key]: value }))
}
