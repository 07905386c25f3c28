/** Products as the app reads them. The same fact travels under the names that the pages grew up with. */
import type { Database, Input } from '../family'
import { yuan } from '@/utils/money'
import { PROP_LOOKS, PROP_TYPES } from '../samples/products'
import { timeText } from '../time'
import { brandTag, hoursOf, phoneOf, type Brand, type Store } from '../brands/brands'
import { devicesWith } from './devices'
import { levelOf, LEVELS, type Level } from '../eggs/levels'
import { memberById } from '../members/members'
import { averageOf, reviewable, reviewPage } from './product-reviews'
import { detailFields } from './product-details'
import { leftEach, limitOf, mostEach } from './product-limits'
import { hasTag, isGiftable, priceFields, priceFor, skuName, skusOf, type Product } from './products'
import { templateRecord, templatesOf } from './shipping'
import { addressWithCity, middleOf } from '../places/city-at'
import { distance } from '../places/distance'

const WAYS: Record<Product['way'], { goods_nature: string; supply_type_text: string; after_sale_rule: string }> = {
  express: { goods_nature: 'express', supply_type_text: '快递到家', after_sale_rule: '7 天内可退，破损包赔' },
  store_pickup: { goods_nature: 'local_stock', supply_type_text: '到店自取', after_sale_rule: '取货前可以取消' },
  store_consume: { goods_nature: 'onsite_service', supply_type_text: '到店使用', after_sale_rule: '使用前可以取消' },
  device_pickup: { goods_nature: 'local_stock', supply_type_text: '设备自取', after_sale_rule: '取货前可以取消' },
  digital: { goods_nature: 'digital', supply_type_text: '线上发放', after_sale_rule: '发放后不退' },
}
/** Within so many hours it leaves. Whoever runs a shop sends things when they can, and promises none. */
export const shipHours = ({ way, source }: Pick<Product, 'way' | 'source'>, brand: Brand | undefined) =>
  way === 'express' && !(source === 'merchant' && brand?.owner_id) ? 24 : 0
export const supplyText = ({ way }: Pick<Product, 'way'>) => WAYS[way].supply_type_text

/** Vouchers and online goods are called benefits. */
export const isBenefit = ({ way }: Pick<Product, 'way'>) => way === 'store_consume' || way === 'digital'

export interface Buyer {
  id: number | undefined
  level: Level
  place?: { latitude: number; longitude: number }
  /** The middle of the city that they chose. */
  city?: { latitude: number; longitude: number }
}

export function buyerOf(db: Database, id: number | undefined, input?: Input): Buyer {
  const place =
    input?.has('latitude') && input.has('longitude')
      ? { latitude: input.number('latitude'), longitude: input.number('longitude') }
      : undefined
  const city = middleOf([input?.text('city_code', '') ?? ''])
  return { id, level: id === undefined ? LEVELS[0]! : levelOf(memberById(db, id).growth), place, city }
}

/** Where something is fetched, the nearest first. */
function nearestFirst<Spot extends { latitude: number; longitude: number; address: string; is_guess?: number }>(
  spots: Spot[],
  { place, city }: Buyer,
) {
  const from = place ?? city
  return spots
    .map((spot) => ({ spot, metres: from && !spot.is_guess ? distance(from, spot) : Infinity }))
    .sort((one, other) => one.metres - other.metres || 0)
    .map(({ spot, metres }) => {
      const distance_m = place && metres < Infinity ? metres : undefined
      const address = distance_m === undefined ? addressWithCity(spot) : spot.address
      return { ...spot, address, distance_m }
    })
}

/** Whether this member can have one, by the same limits as an order. */
export function availabilityOf(db: Database, product: Product, { id }: Buyer) {
  const { on_shelf, stock } = product
  const reason_text = !on_shelf ? '已下架' : !stock ? '已兑完' : (id !== undefined && limitOf(db, product, id)) || ''
  return { available: !reason_text, reason_text }
}

/** The nearest shop or machine where it can be fetched or used. */
export function nearestNode(db: Database, product: Product, { place }: Buyer) {
  const { way, brand_id: id } = product
  if (!place || way === 'express' || way === 'digital') return undefined
  const spots =
    way === 'device_pickup'
      ? devicesWith(db, product.id)
      : db.all<Store>('SELECT * FROM store WHERE brand_id = :id AND NOT is_guess AND NOT is_paused', { id })
  const [nearest] = spots
    .map((spot) => ({ id: spot.id, name: spot.name, distance_m: distance(place, spot) }))
    .sort((a, b) => a.distance_m - b.distance_m)
  return nearest
}

/** How many keep it, and whether this member does. */
export const favoritesOf = (db: Database, { id }: Product, buyer: Buyer) =>
  db.one<{ count: number; mine: number }>(
    'SELECT COUNT(*) AS count, COALESCE(SUM(member_id = :me), 0) AS mine FROM favorite_product WHERE product_id = :id',
    { id, me: buyer.id ?? 0 },
  )!

/** What the product itself says, without a look at anything else: lists choose by it among all there are. */
export function productFacts(product: Product, brand: Brand | undefined, level: Level) {
  const way = WAYS[product.way]
  return {
    id: product.id,
    product_id: product.id,
    source: product.source,
    merchant_product_id: product.source === 'merchant' ? product.id : 0,
    name: product.name,
    title: product.name,
    subtitle: product.subtitle,
    description: product.subtitle,
    image: product.image,
    images: [product.image],
    category_id: product.category_id,
    ...brandTag(brand),
    integral_price: product.points,
    price: yuan(product.cash),
    cash_price: yuan(product.cash),
    original_price: yuan(product.worth),
    ...priceFields(priceFor(product, level), level),
    stock: product.stock,
    has_sku_stock: product.specs !== '{}',
    sales: product.sales,
    sales_count: product.sales,
    sold_count: product.sales,
    fulfillment_type: product.way,
    fulfillment_methods: [product.way],
    ...way,
    ship_hours: shipHours(product, brand),
    kind: isBenefit(product) ? 'benefit' : 'product',
    is_benefit: Number(isBenefit(product)),
    action: 'exchange',
    /** Only of what dresses up profiles and chats. */
    prop_type: PROP_TYPES.find((type) => hasTag(product, type)) ?? '',
    prop_look: PROP_LOOKS[product.id],
    member_only: Number(hasTag(product, 'member')),
    is_newbie_exclusive: Number(hasTag(product, 'newbie')),
    is_hot: Number(hasTag(product, 'hot')),
    is_new: Number(hasTag(product, 'new')),
    is_recommend: Number(hasTag(product, 'recommend')),
    created_at: timeText(product.created_at),
  }
}

export function productRecord(db: Database, product: Product, buyer: Buyer) {
  const brand = product.brand_id ? db.one<Brand>('SELECT * FROM brand WHERE id = :id', { id: product.brand_id }) : undefined
  const favorites = favoritesOf(db, product, buyer)
  const node = nearestNode(db, product, buyer)
  return {
    ...productFacts(product, brand, buyer.level),
    favorited: favorites.mine > 0,
    is_favorited: favorites.mine > 0,
    favorites_count: favorites.count,
    availability: { ...availabilityOf(db, product, buyer), ...(node && { nearest_node: node }) },
  }
}

/** The record of one product, with its variants. */
export function productDetail(db: Database, product: Product, buyer: Buyer) {
  const skus = skusOf(db, product.id)
  const reviews = product.source === 'merchant' ? reviewPage(db, product.id, buyer.id ?? 0, { page: 1, size: 20, offset: 0 }) : undefined
  const stores =
    product.way === 'store_consume' || product.way === 'store_pickup'
      ? nearestFirst(db.all<Store>('SELECT * FROM store WHERE brand_id = :id ORDER BY id', { id: product.brand_id }), buyer).map(
          (store) => ({
            id: store.id,
            name: store.name,
            address: store.address,
            distance_m: store.distance_m,
            phone: phoneOf(store),
            business_hours: hoursOf(store),
          }),
        )
      : []
  return {
    ...productRecord(db, product, buyer),
    ...detailFields(db, product),
    spec_groups: Object.entries(JSON.parse(product.specs) as Record<string, string[]>).map(([name, values]) => ({
      key: name,
      name,
      values,
    })),
    skus: skus.map((sku) => ({ id: sku.id, key: sku.key, name: skuName(sku), values: JSON.parse(sku.choice), stock: sku.stock })),
    can_gift: Number(isGiftable(product)),
    limit_per_person: mostEach(product),
    ...(buyer.id !== undefined && mostEach(product) && { limit_left: leftEach(db, product, buyer.id) }),
    shipping: { enabled: 0, free_threshold: 0, fee: 0 },
    ...(product.source === 'merchant' &&
      product.way === 'express' && {
        shipping_templates: templatesOf(db, product.brand_id).map(templateRecord),
        shipping_default_template_id: templatesOf(db, product.brand_id)[0]?.id ?? 0,
      }),
    ...(product.way === 'device_pickup' && {
      device_pickup: {
        locations: nearestFirst(devicesWith(db, product.id), buyer).map(({ id, name, address, distance_m }) => ({
          device_id: id,
          name,
          address,
          distance_m,
        })),
      },
    }),
    ...(stores.length && { store_pickup: { locations: stores } }),
    reviews: reviews?.list.map((review) => ({ ...review, rating: averageOf(review) })) ?? [],
    review_total: reviews?.total ?? 0,
    can_review: buyer.id !== undefined && !!reviewable(db, buyer.id, product.id),
    brand_slogan: product.brand_id ? (db.value<string>('SELECT slogan FROM brand WHERE id = :id', { id: product.brand_id }) ?? '') : '',
  }
}
