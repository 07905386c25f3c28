/** What a machine hands out, whatever its records call it. */
import type { DeviceProductRecord } from '@/api/modules/popup-store'
import { countIn, figureIn, filledIn, numberIn, numberOf, presentIn, textIn, type Foreign } from '@/utils/fields'
import { isUnanswered } from '@/utils/request-key'
import { normalizeTrialImageUrl } from './trials'

export interface DeviceGoods {
  id: number
  /** By which it is ordered. */
  goodsId: number
  categoryId: number
  name: string
  note: string
  /** Complete, or empty. */
  image: string
  brand: string
  stock: number
  /** Pieces that can be chosen. */
  most: number
  claimed: number
  points: number
  cash: number
  worth: number
  /** As it came. */
  record: Foreign<DeviceProductRecord>
}

const stockOf = (record: Foreign<DeviceProductRecord>) => numberOf(presentIn(record, 'stock', 'current_stock'))
/**
 * Whoever has had their share gets no more of it. An order whose answer got lost may have been that share: then it can be asked for
 * again.
 */
export const isHad = (record: { limit_left?: unknown }): boolean => figureIn(record, 'limit_left') === 0 && !isUnanswered()
/** One member may have fewer than there are. */
export const mostOf = (record: Foreign<DeviceProductRecord>) =>
  isHad(record) ? 0 : Math.min(stockOf(record), countIn(record, 'limit_left', 'limit_per_person') || Infinity)

export function toDeviceGoods(record: Foreign<DeviceProductRecord>): DeviceGoods {
  const images = Array.isArray(record.images) ? record.images : []
  return {
    id: numberIn(record, 'id'),
    goodsId: countIn(record, 'goods_id', 'id'),
    categoryId: numberIn(record, 'category_id'),
    name: textIn(record, 'name', 'product_title', 'title'),
    note: textIn(record, 'product_desc', 'subtitle'),
    image: normalizeTrialImageUrl(images[0] ?? filledIn(record, 'product_image', 'image')),
    brand: textIn(record, 'brand'),
    stock: stockOf(record),
    most: mostOf(record),
    claimed: numberIn(record, 'claimed_count'),
    points: numberOf(presentIn(record, 'price_points_payable'), countIn(record, 'integral', 'integral_amount', 'integral_price')),
    cash: numberOf(presentIn(record, 'price_cash_payable', 'money', 'cash_price', 'cash_amount', 'price')),
    worth: countIn(record, 'market_price', 'original_price'),
    record,
  }
}

/** As a shop at the machine names them: what buyers read comes before the short name. */
export const toShopGoods = (record: Foreign<DeviceProductRecord>): DeviceGoods => ({
  ...toDeviceGoods(record),
  name: textIn(record, 'product_title', 'title', 'name'),
})
