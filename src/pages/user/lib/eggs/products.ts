/** What eggs can be swapped for, as small cards, and what stands in for a picture that is missing. */
import type { ProductRecord } from '@/api/modules/exchange'
import { computeLevelPrice, getMemberLevelContext } from '@/composables/useLevelPrice'
import { productOf } from '@/subjects/products/product'
import { type Foreign } from '@/utils/fields'
import { t, type TextKey } from '@/utils/i18n'
import { resolveImageUrl } from '@/utils/server-address'

const VISUALS: [words: RegExp, icon: string, label: TextKey, from: string, to: string][] = [
  [/券|次卡|会员卡|代金券|礼包/, 'vip', 'integralPage.thingCard', '#FFD36E', '#F7A823'],
  [/护肤|面膜|化妆|美妆|洁面|洗护|香氛|身体乳/, 'heart-filled', 'integralPage.thingCare', '#FF8FC7', '#F65BA3'],
  [/饮品|甜品|咖啡|奶茶|面包|蛋糕|餐饮|套餐|小吃|烘焙/, 'gift', 'integralPage.thingFood', '#FFB66B', '#FF8A3D'],
  [/杯|壶|餐具|刀具|厨房|锅|家居/, 'shop', 'integralPage.thingHome', '#45D6A0', '#22A878'],
  [/耳机|蓝牙|数码|智能|电子|手机|充电|音箱|手表/, 'headphones', 'integralPage.thingTech', '#67C6F8', '#2D9CDB'],
  [/(?:)/, 'gift-filled', 'integralPage.thingNice', '#9B8CFF', '#6C5CE7'],
]

/** The first row whose words the name holds. */
export function productFallbackVisual(name: string) {
  const [, icon, label, from, to] = VISUALS.find(([words]) => words.test(name))!
  return { icon, label: t(label), ground: `linear-gradient(135deg, ${from}, ${to})` }
}

export function eggProduct(record: Foreign<ProductRecord>) {
  const { id, name, image } = productOf(record)
  const { points, cash } = computeLevelPrice(record, getMemberLevelContext())
  return {
    id,
    name,
    points,
    cash,
    image: resolveImageUrl(image),
    visual: productFallbackVisual(name),
  }
}
export type EggProduct = ReturnType<typeof eggProduct>
