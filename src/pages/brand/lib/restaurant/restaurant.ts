/** A restaurant's brand as its guests see it, read from the answer about its home. */
import { bodyOf } from '@/api/helpers'
import type { BrandHomeRecord, StoreRecord, BrandDish, BrandNewsPost } from '@/api/modules/brand'
import type { ProductRecord } from '@/api/modules/exchange'
import { countIn, numberIn, recordOf, rowsOf, textIn, type Foreign } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { isOpenAt } from '@/subjects/brands/opening-hours'

/** This merchant ran restaurants before brands said what they are. */
const FIRST_RESTAURANT = 2
/** Minutes until a table is free. */
const MINUTES_A_TABLE = 15

/** Links name the brand in four ways. */
export const brandKeyOf = (query: Record<string, string | undefined>): string =>
  query.brandId || query.homepageId || query.homepage_id || query.id || ''

const pictureOf = (record: Foreign<ProductRecord>) => textIn(record, 'image', 'cover', 'item_image')

function dishOf(dish: Foreign<BrandDish>) {
  return {
    id: numberIn(dish, 'id'),
    name: textIn(dish, 'name', 'item_name'),
    image: pictureOf(dish),
    price: numberIn(dish, 'member_price'),
    old: countIn(dish, 'origin_price', 'original_price', 'price'),
    isGift: numberIn(dish, 'member_gift') === 1,
  }
}

const goodOf = (product: Foreign<ProductRecord>) => ({
  id: numberIn(product, 'id'),
  source: textIn(product, 'source'),
  name: textIn(product, 'name', 'title'),
  image: pictureOf(product),
  eggs: countIn(product, 'integral', 'price_points_payable', 'points', 'integral_price'),
  price: countIn(product, 'price_cash_payable', 'cash_price'),
})
export type Good = ReturnType<typeof goodOf>

const topicOf = (topic: Foreign<BrandNewsPost>) => ({
  id: numberIn(topic, 'id'),
  title: textIn(topic, 'title'),
  text: textIn(topic, 'content_text', 'content'),
  images: Array.isArray(topic.images) ? topic.images.map(String) : [],
  time: textIn(topic, 'created_at'),
})

export function restaurantHome(answer: unknown) {
  const body: Foreign<BrandHomeRecord> = bodyOf(answer as BrandHomeRecord)
  const brand = recordOf(body.brand)
  const gift = recordOf(recordOf(brand.restaurant).table_gift)
  const assets = recordOf(body.assets)
  const merchantId = numberIn(brand, 'merchant_id')
  return {
    id: numberIn(brand, 'id'),
    merchantId,
    homepageId: numberIn(brand, 'homepage_id') || numberIn(body, 'homepage_id'),
    name: textIn(brand, 'name'),
    slogan: textIn(brand, 'slogan'),
    logo: textIn(brand, 'logo'),
    cover: textIn(brand, 'cover_image'),
    isFollowed: !!brand.is_followed,
    followers: countIn(brand, 'followers_count', 'followers', 'fans_count'),
    isDining: !!brand.dining_enabled || brand.industry_code === 'dining' || merchantId === FIRST_RESTAURANT,
    level: { name: textIn(brand, 'member_level_name'), color: textIn(brand, 'member_level_color') },
    assets: { points: numberIn(assets, 'points'), coupons: numberIn(assets, 'coupons') },
    gift: { enabled: !!gift.enabled, title: textIn(gift, 'title'), desc: textIn(gift, 'desc') },
    memberDishes: rowsOf(body.member_dishes).map(dishOf),
    redeemProducts: rowsOf(body.redeem_products).map(goodOf),
    products: rowsOf(body.products).map(goodOf),
    topics: rowsOf(body.topics).map(topicOf),
  }
}
export type RestaurantHome = ReturnType<typeof restaurantHome>

/** Only the times, where the owner wrote more around them. */
export function hoursText(hours: unknown): string {
  const text = String(hours ?? '').trim()
  const [, from, to] = /(\d{1,2}:\d{2})\s*[-~—至]\s*(\d{1,2}:\d{2})/.exec(text) ?? []
  return from ? `${from}-${to}` : text
}

export function guestStore(record: StoreRecord) {
  const store: Foreign<StoreRecord> = record
  return {
    id: numberIn(store, 'id', 'store_id'),
    name: textIn(store, 'short_name') || textIn(store, 'store_name', 'name').replace(/（([^（）]*)）|\(([^()]*)\)/g, '$1$2'),
    address: textIn(store, 'address'),
    hours: hoursText(store.business_hours),
    isOpen: isOpenAt(hoursText(store.business_hours), undefined, true),
    hasQueue: !!store.queue_enabled,
    waiting: numberIn(store, 'queue_waiting'),
  }
}
export type GuestStore = ReturnType<typeof guestStore>

export function queueText(waiting: number): string {
  const [ahead, tables, about, minutes, free] = (['Ahead', 'Table', 'Estimate', 'Minute', 'Free'] as const).map((word) =>
    t(`restaurantPage.queue${word}`),
  )
  return waiting > 0 ? `${ahead} ${waiting} ${tables} · ${about} ${MINUTES_A_TABLE * waiting} ${minutes}` : free!
}
