/** A machine and its goods, and the brand's own goods beside them, whatever their records are called. */
import type { ProductRecord } from '@/api/modules/exchange'
import type { DeviceProductRecord } from '@/api/modules/popup-store'
import { computeLevelPrice, getMemberLevelContext, type LevelPrice } from '@/composables/useLevelPrice'
import { mostOf } from '@/subjects/trials/device-goods'
import { countIn, isPlainObject, numberIn, numberOf, presentIn, recordOf, textIn, type Foreign } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { distanceBetween, type Coordinates } from '@/utils/location'
import { sayDistance } from '@/utils/say-distance'

const say = textsOf('deviceHomePage')

/** "pickup" lies in the machine, "express" comes by post. */
export type DeviceMode = 'pickup' | 'express'

export interface DeviceHomeProduct {
  key: string
  id: number
  goodsId: number
  systemProductId: number
  name: string
  desc: string
  image: string
  points: number
  cash: number
  /** How the price comes about for the member's level. */
  lp: LevelPrice
  stock: number
  /** Pieces that can be chosen. */
  most: number
  categoryId: number
  saleModeText: string
  source: string
  /** Colour or size have to be chosen first. */
  hasChoices: boolean
}

const priced = (record: Foreign<DeviceProductRecord & Pick<ProductRecord, 'points'>>) => {
  const eggNames = ['integral_price', 'points', 'integral', 'integral_amount'] as const
  const cashNames = ['cash_price', 'price', 'cash_amount', 'money'] as const
  // The usual price counts where no other is named. What costs 0 is free.
  const isPriced = presentIn(record, ...eggNames, ...cashNames) !== undefined
  const lp = computeLevelPrice(record, {
    ...getMemberLevelContext(),
    points: countIn(record, ...eggNames),
    cash: isPriced ? countIn(record, ...cashNames) : countIn(record, 'original_price'),
  })
  return {
    lp,
    points: lp.points,
    cash: lp.cash,
    stock: numberOf(presentIn(record, 'stock', 'current_stock')),
    most: mostOf(record),
    categoryId: numberIn(record, 'category_id'),
  }
}

export function toPickupProduct(record: Foreign<DeviceProductRecord>): DeviceHomeProduct {
  const price = priced(record)
  return {
    ...price,
    key: `pickup-${textIn(record, 'goods_id', 'system_product_id', 'id')}`,
    id: numberIn(record, 'id'),
    goodsId: numberIn(record, 'goods_id'),
    systemProductId: numberIn(record, 'system_product_id'),
    name: textIn(record, 'product_title', 'title', 'name') || say('pickupFallback'),
    desc: textIn(record, 'product_desc', 'subtitle'),
    image: textIn(record, 'product_image', 'image'),
    saleModeText: textIn(record, 'sale_mode_text') || say(price.cash > 0 ? 'saleMixed' : 'saleEggs'),
    source: 'device',
    hasChoices: false,
  }
}

export const toExpressProduct = (record: Foreign<ProductRecord>): DeviceHomeProduct => ({
  ...priced(record),
  key: `express-${textIn(record, 'id', 'system_product_id')}`,
  id: numberIn(record, 'id'),
  goodsId: numberIn(record, 'id'),
  systemProductId: numberIn(record, 'id'),
  name: textIn(record, 'name', 'title') || say('expressFallback'),
  desc: textIn(record, 'product_desc', 'subtitle'),
  image: textIn(record, 'image', 'main_image', 'cover_image'),
  saleModeText: say('saleExpress'),
  source: textIn(record, 'source') || 'merchant',
  hasChoices: !!record.has_sku_stock,
})

/** "0" for all; what has no category comes last, as "-1". */
export function categoryTabs(products: DeviceHomeProduct[], names: Map<number, string>) {
  const ids = [...new Set(products.map(({ categoryId }) => categoryId))].filter((id) => id > 0)
  const tabs = ids.map((id) => ({ id, name: names.get(id) ?? say('category', { id }) }))
  return products.some(({ categoryId }) => !categoryId) ? [...tabs, { id: -1, name: say('otherCategory') }] : tabs
}

export const isInCategory = ({ categoryId }: DeviceHomeProduct, category: number) => !category || categoryId === Math.max(0, category)

/** What the brand says at the machine; some write it as plain text, others with fields. */
export function marketingText(configuration: unknown): string {
  const isRecord = isPlainObject(configuration) || String(configuration ?? '').startsWith('{')
  return isRecord ? textIn(recordOf(configuration), 'marketing_text', 'notice', 'promo_text') : textIn({ configuration }, 'configuration')
}

/** No phone knows its place better than to ten metres. */
export const distanceText = (from: Coordinates, to: Coordinates): string => sayDistance(Math.max(10, distanceBetween(from, to)))
