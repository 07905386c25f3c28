/** A dish for members, with the words that stand on its card. */
import type { BrandDish } from '@/api/modules/brand'
import { countIn, numberIn, textIn, type Foreign } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { formatYuanShort } from '@/utils/money'
import { siteRoot } from '@/utils/server-address'

function imageOf(dish: Foreign<BrandDish>): string {
  const path = textIn(dish, 'image')
  return !path || /^https?:\/\//i.test(path) ? path : `${siteRoot}${path.startsWith('/') ? '' : '/'}${path}`
}

function forMembers(price: number, isGift: boolean, benefit: string): string {
  if (price > 0) return t('memberDishesPage.memberPrice', { n: formatYuanShort(price) })
  return isGift ? [t('memberDishesPage.gift'), benefit].filter(Boolean).join(' ') : ''
}

export function memberDishView(dish: Foreign<BrandDish>, index: number) {
  const id = numberIn(dish, 'id')
  const isGift = numberIn(dish, 'member_gift') === 1
  const cash = countIn(dish, 'origin_price', 'price', 'cash_price')
  const eggs = numberIn(dish, 'points') || Math.round(100 * cash)
  return {
    id,
    key: `${textIn(dish, 'source') || 'merchant'}-${id || index}`,
    name: textIn(dish, 'name'),
    image: imageOf(dish),
    badge: t(isGift ? 'memberDishesPage.gift' : 'dishDetailPage.memberPrice'),
    description: textIn(dish, 'description') || t(isGift ? 'memberDishesPage.giftNote' : 'memberDishesPage.priceNote'),
    cashText: cash > 0 ? t('memberDishesPage.cash', { n: formatYuanShort(cash) }) : '',
    eggText: eggs > 0 ? t('memberDishesPage.eggs', { n: eggs }) : '',
    memberText: forMembers(numberIn(dish, 'member_price'), isGift, textIn(dish, 'member_benefit')),
  }
}
export type MemberDishView = ReturnType<typeof memberDishView>
