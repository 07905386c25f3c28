/** A dish among others, with what members pay for it: less, nothing, or what everybody pays. */
import type { Dish } from '@/subjects/brands/dish'
import type { StripDish } from './DishStrip.vue'

export function memberStripDish({ id, name, image, memberPrice, isGift, worth }: Dish, note = ''): StripDish {
  const isFree = isGift && !memberPrice
  return { id, name, image, price: isFree ? 0 : memberPrice || worth, isFree, old: worth, note }
}
