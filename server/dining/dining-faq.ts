/** What guests of a restaurant often ask. */
import type { FaqGroup } from '@/api/modules/dining-help'
import { hoursOf, type Brand, type Store } from '../brands/brands'
import { SEATED } from './dining'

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

/** What is true of each restaurant, with the hours of the stores in question. */
const groupsOf = (brand: Brand, stores: Store[]): FaqGroup[] => [
  {
    key: 'visit',
    title: '营业和预订',
    items: [
      { q: '几点开门？', a: hours(stores) },
      { q: '要先预订吗？', a: '直接来就行。想留座位，在门店页预订；人多的时候先取号。' },
      ...(OWN[brand.id] ?? []),
    ],
  },
  {
    key: 'eggs',
    title: '积分和小票',
    items: [
      { q: '吃饭怎么得金蛋？', a: '7 天内上传小票，每消费 1 元返 1 金蛋，第一张小票双倍。' },
      { q: '金蛋怎么用？', a: '100 金蛋抵 1 元，可以换菜品，到店出示核销码。' },
    ],
  },
  {
    key: 'group',
    title: '团餐和探店',
    items: [
      { q: '多少人算团餐？', a: '6 人起。填好询价单，门店会打电话确认菜单和价格。' },
      { q: '可以来拍视频吗？', a: '可以。先报名，通过后会收到核销码，到店出示。' },
    ],
  },
  { key: 'invoice', title: '发票', items: [{ q: '能开发票吗？', a: '能。结账时告诉店员抬头和税号。' }] },
]

/** Other brands have none. */
export const faqOf = (brand: Brand, stores: Store[]): FaqGroup[] => (SEATED.includes(brand.category) ? groupsOf(brand, stores) : [])
