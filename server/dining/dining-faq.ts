/** What guests of a restaurant often ask. */
import type { FaqGroup } from '@/api/modules/dining-help'
import { hoursOf, takes, type Brand, type Store } from '../brands/brands'
import { isTended } from '../brands/left-alone'
import type { Database } from '../family'
import { SEATED } from './dining'
import { dishesForEggs } from './dish-orders'

/**
 * Puts the questions and answers together for one brand. `faqOf` gives an empty list unless the
 * brand's category is in `SEATED`; otherwise `groupsOf` mixes fixed texts with answers that depend
 * on the stores passed in, on whether the brand is tended and on whether it has dishes for eggs.
 * The entries here, by brand id, follow the general ones in the first group, and a brand without
 * an entry just has those.
 */
const OWN: Record<number, FaqGroup['items']> = {
  7: [
    { q: '可以自己带茶叶吗？', a: '可以，茶师帮你泡，每位收 10 元茶位。' },
    { q: '后院的座位能留吗？', a: '能。提前一天预订，写上“后院”就行。' },
  ],
  13: [
    { q: '汤圆能带生的回家吗？', a: '能，冷冻的一盒 12 颗，冰袋免费。' },
    { q: '有不甜的吗？', a: '有鲜肉和荠菜两种咸的。' },
  ],
}

const hours = (stores: Store[]) => stores.map((store) => `${store.name} ${hoursOf(store)}`).join('；')

function bookingWords(stores: Store[]): string {
  // One store that offers a service is enough, and the two may be different stores: if one takes
  // reservations and another has a queue, the answer names both. An empty list ends at the last
  // answer, that neither is possible online.
  const [tables, numbers] = [stores.some((store) => takes(store, 'reservation')), stores.some((store) => takes(store, 'queue'))]
  if (tables && numbers) return '想留座位，在门店页预订；人多的时候先取号。'
  return tables ? '想留座位，在门店页预订。' : numbers ? '不用预订，人多的时候先取号。' : '现在不能在网上预订和取号。'
}

/** What holds in each restaurant by the app's own rules, with the hours of the stores in question. What only its people can decide is theirs to say. */
const groupsOf = (db: Database, brand: Brand, stores: Store[]): FaqGroup[] => [
  {
    key: 'visit',
    title: '营业和预订',
    items: [{ q: '几点开门？', a: hours(stores) }, { q: '要先预订吗？', a: bookingWords(stores) }, ...(OWN[brand.id] ?? [])],
  },
  {
    key: 'eggs',
    title: '积分和小票',
    items: [
      {
        q: '吃饭怎么得金蛋？',
        a: isTended(db, brand.id)
          ? '7 天内上传小票，店家核对后，每消费 1 元返 1 金蛋。'
          : '7 天内上传小票，每消费 1 元返 1 金蛋，第一张小票双倍。',
      },
      ...(dishesForEggs(db, brand.id).length ? [{ q: '金蛋怎么用？', a: '100 金蛋抵 1 元，可以换菜品，到店出示核销码。' }] : []),
    ],
  },
  {
    key: 'group',
    title: '团餐和探店',
    items: [
      { q: '多少人算团餐？', a: '6 人起。填好询价单，接不接、什么价格，门店会打电话告诉你。' },
      { q: '可以来拍视频吗？', a: '先报名，店家同意了会给你核销码，到店出示。' },
    ],
  },
  { key: 'invoice', title: '发票', items: [{ q: '能开发票吗？', a: '结账时问店员，带上抬头和税号。' }] },
]

/** Other brands have none. */
export const faqOf = (db: Database, brand: Brand, stores: Store[]): FaqGroup[] =>
  SEATED.includes(brand.category) ? groupsOf(db, brand, stores) : []
