/** A product of the mall or of a brand's shop under one name for each fact, whichever of its names the server uses. */
import type { ProductRecord } from '@/api/modules/exchange'
import { countIn, numberIn, numberOf, textIn, textOf, type Foreign } from '@/utils/fields'

/** All its pictures, the first one first. Some servers send the list as a text. */
export function picturesOf(record: Foreign<ProductRecord>): string[] {
  let { images } = record as { images?: unknown }
  if (typeof images === 'string')
    try {
      images = JSON.parse(images)
    } catch {
      images = undefined
    }
  const pictures = Array.isArray(images) ? images.map((image) => textOf(image)).filter(Boolean) : []
  const cover = textIn(record, 'image', 'main_image', 'cover_image', 'cover', 'image_full')
  return pictures.length ? pictures : cover ? [cover] : []
}

/** The number under which its own page and the cart know it: lists may count the products of brands' shops in a way of their own. */
export const pageIdOf = <Id,>(product: { id: Id; source?: unknown; merchant_product_id?: unknown }): Id | number =>
  (product.source === 'merchant' && numberOf(product.merchant_product_id)) || product.id

/** The cart takes no more of one thing. */
const MOST_PIECES = 99
/** How many pieces this member can still have, where its shop sets a limit. Of what they can have no more, the order says so. */
export const mostPieces = (record: Foreign<ProductRecord> | undefined): number =>
  countIn(record, 'limit_left', 'limit_per_person') || MOST_PIECES

/** What is fetched or used somewhere does not come by post. Everything else does, whatever the server calls it. */
const HAD_ELSEWHERE = /pickup|consume|verify|digital|offline/i
export const isSent = ({ fulfillment_type }: Foreign<ProductRecord>) => !HAD_ELSEWHERE.test(String(fulfillment_type ?? ''))

export function productOf(record: Foreign<ProductRecord>) {
  return {
    id: numberOf(record.id),
    /** "merchant" for the products of brand shops. */
    source: textIn(record, 'source') || 'integral',
    merchant_product_id: countIn(record, 'merchant_product_id'),
    name: textIn(record, 'name', 'title'),
    image: textIn(record, 'image', 'main_image', 'cover_image', 'cover', 'image_full') || (picturesOf(record)[0] ?? ''),
    points: numberIn(record, 'integral_price', 'integral', 'points', 'points_price'),
    /** In yuan, like `worth`, which is what it costs elsewhere. */
    cash: numberIn(record, 'cash_price', 'price', 'cash', 'cash_amount'),
    worth: countIn(record, 'original_price', 'market_price'),
    sold: countIn(record, 'sales_count', 'sold_count', 'sales', 'sold'),
    stock: numberIn(record, 'stock', 'quantity'),
  }
}

/** With all else that the price of this member is read from. */
export const pricedProduct = (record: Foreign<ProductRecord>) => ({ ...record, ...productOf(record) })
