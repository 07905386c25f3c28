/** A product of the merchant's own, as these pages read it: figures are numbers, and what nobody told stays unknown. */
import type { MerchantProduct } from '@/api/modules/merchant'
import { isPlainObject, numberOf, textOf, type Foreign } from '@/utils/fields'
import { isRange } from '@/utils/money'
import { resolveImageUrl } from '@/utils/server-address'

const FIGURES = [
  'points_price',
  'cash_price',
  'market_price',
  'stock',
  'low_stock_alert',
  'limit_per_person',
  'status',
  'is_recommend',
  'sort_order',
] as const
const isTold = (value: unknown) => (value ?? '') !== ''

export function ownGoods(record: Foreign<MerchantProduct>): MerchantProduct {
  const { price, sales, sales_count } = record
  const figures = Object.fromEntries(FIGURES.map((name) => [name, isTold(record[name]) ? numberOf(record[name]) : undefined]))
  // Without a price of its own kind, the one price is money.
  const isPlain = figures.points_price === undefined && figures.cash_price === undefined && isTold(price)
  return {
    ...record,
    ...figures,
    ...(isPlain && { cash_price: isRange(price) ? price : numberOf(price) }),
    // Each page shows its own of the two; many servers send but one.
    sales: numberOf(sales, sales_count),
    sales_count: numberOf(sales_count, sales),
  } as MerchantProduct
}

/** Where a picture lies: servers name it, or send a record around it. Some records hold a sign alone. */
export const pictureIn = (image: unknown): string => textOf(isPlainObject(image) ? (image as { url?: unknown }).url : image)

const NO_PICTURE = '/static/images/products/gift-box.png'
/** By what each of them is shown, what the server had sent: all of it goes back as it came. */
export const shownPictures = (images: unknown): Map<string, unknown> =>
  new Map(
    (Array.isArray(images) ? (images as unknown[]) : []).map((image, index) => {
      const place = pictureIn(image)
      return [place ? resolveImageUrl(place) : `${resolveImageUrl(NO_PICTURE)}#${index}`, image] as const
    }),
  )
