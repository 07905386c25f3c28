/** Dishes as a brand's kitchen sends them, read for the pages that show them. */
import type { BrandDish } from '@/api/modules/brand'
import { countIn, numberIn, textIn, type Foreign } from '@/utils/fields'
import { resolveImageUrl } from '@/utils/server-address'

const imageOf = (dish: Foreign<BrandDish>) => resolveImageUrl(textIn(dish, 'image', 'item_image'))

export const menuDish = (dish: Foreign<BrandDish>) => ({
  id: numberIn(dish, 'id'),
  categoryId: numberIn(dish, 'category_id'),
  name: textIn(dish, 'name', 'item_name'),
  image: imageOf(dish),
  description: textIn(dish, 'description'),
  price: numberIn(dish, 'price'),
  originalPrice: numberIn(dish, 'original_price'),
  memberPrice: numberIn(dish, 'member_price'),
  isGift: !!Number(dish.member_gift),
  soldCount: numberIn(dish, 'sales_count'),
  isHot: !!Number(dish.is_hot),
  isRecommended: !!Number(dish.is_recommended),
})
export type MenuDishRow = ReturnType<typeof menuDish>

export const dishRecord = (dish: Foreign<BrandDish>) => ({
  id: numberIn(dish, 'id'),
  name: textIn(dish, 'name', 'item_name'),
  image: imageOf(dish),
  description: textIn(dish, 'description'),
  price: numberIn(dish, 'price'),
  original_price: numberIn(dish, 'original_price'),
  origin_price: countIn(dish, 'origin_price', 'original_price', 'price'),
  member_price: numberIn(dish, 'member_price'),
  member_gift: numberIn(dish, 'member_gift'),
  member_benefit: textIn(dish, 'member_benefit'),
  store_id: numberIn(dish, 'store_id'),
  store_name: textIn(dish, 'store_name'),
  stock: numberIn(dish, 'stock'),
  sales_count: numberIn(dish, 'sales_count'),
  is_hot: numberIn(dish, 'is_hot'),
})
export type DishRecord = ReturnType<typeof dishRecord>

export const isForMembers = ({ member_price, member_gift }: DishRecord) => member_price > 0 || member_gift === 1
