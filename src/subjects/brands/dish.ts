/** A dish as all pages read it: one name for each fact, whichever of its names the kitchen uses. Prices are in yuan. */
import type { BrandDish } from '@/api/modules/brand'
import { countIn, flagIn, numberIn, textIn, type Foreign } from '@/utils/fields'
import { EGGS_PER_YUAN } from '@/utils/money'

const inEggs = (yuan: number) => Math.round(EGGS_PER_YUAN * yuan)

export function dishOf(record: Foreign<BrandDish>) {
  const worth = countIn(record, 'origin_price', 'original_price', 'price', 'cash_price')
  const memberPrice = Math.max(0, numberIn(record, 'member_price'))
  return {
    id: numberIn(record, 'id'),
    categoryId: numberIn(record, 'category_id'),
    name: textIn(record, 'name', 'item_name'),
    image: textIn(record, 'image', 'item_image', 'cover'),
    description: textIn(record, 'description'),
    price: numberIn(record, 'price'),
    /** What it cost before. */
    before: numberIn(record, 'original_price'),
    /** What it costs without any offer, and the same in gold eggs where the kitchen names no price of its own. */
    worth,
    eggs: countIn(record, 'points', 'integral') || inEggs(worth),
    /** What members pay; 0 where they pay what everybody pays, or nothing at all. */
    memberPrice,
    memberEggs: inEggs(memberPrice),
    isGift: numberIn(record, 'member_gift') === 1,
    benefit: textIn(record, 'member_benefit'),
    storeId: numberIn(record, 'store_id'),
    storeName: textIn(record, 'store_name'),
    stock: numberIn(record, 'stock'),
    sold: numberIn(record, 'sales_count'),
    isHot: flagIn(record, 'is_hot'),
    isRecommended: flagIn(record, 'is_recommended'),
  }
}
export type Dish = ReturnType<typeof dishOf>

export const isForMembers = ({ memberPrice, isGift }: Pick<Dish, 'memberPrice' | 'isGift'>): boolean => memberPrice > 0 || isGift
