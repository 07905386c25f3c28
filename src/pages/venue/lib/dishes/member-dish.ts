/** A dish for members, with the words that stand on its card. */
import type { BrandDish } from '@/api/modules/brand'
import { countIn, numberIn, textIn, type Foreign } from '@/utils/fields'
import { t, textsOf } from '@/utils/i18n'
import { dishOf, type Dish } from '@/subjects/brands/dish'
import { EGGS_PER_YUAN, formatYuanShort } from '@/utils/money'

const say = textsOf('memberDishesPage')

function forMembers({ memberPrice, isGift, benefit }: Dish): string {
  if (memberPrice > 0) return say('memberPrice', { n: formatYuanShort(memberPrice) })
  return isGift ? [say('gift'), benefit].filter(Boolean).join(' ') : ''
}

export function memberDishView(record: Foreign<BrandDish>, index: number) {
  const dish = dishOf(record)
  const { id, name, image, isGift } = dish
  const cash = countIn(record, 'origin_price', 'price', 'cash_price')
  const eggs = numberIn(record, 'points') || Math.round(EGGS_PER_YUAN * cash)
  return {
    id,
    key: `${textIn(record, 'source') || 'merchant'}-${id || index}`,
    name,
    image,
    badge: t(isGift ? 'memberDishesPage.gift' : 'dishDetailPage.memberPrice'),
    description: dish.description || say(isGift ? 'giftNote' : 'priceNote'),
    cashText: cash > 0 ? say('cash', { n: formatYuanShort(cash) }) : '',
    eggText: eggs > 0 ? say('eggs', { n: eggs }) : '',
    memberText: forMembers(dish),
  }
}
export type MemberDishView = ReturnType<typeof memberDishView>
