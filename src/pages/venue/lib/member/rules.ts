/** What a brand's ladder of levels and its prices mean for this member. */
import type { BrandMemberCenter, BrandMemberLevel } from '@/api/modules/brand'
import type { ProductRecord } from '@/api/modules/exchange'
import { countIn, flagIn, numberIn, textIn, type Foreign } from '@/utils/fields'

/** 0.85 → 8.5, as shops in China write a discount; 0 for none. */
export const discountTenths = ({ discount_rate: rate }: Pick<BrandMemberLevel, 'discount_rate'>) =>
  rate > 0 && rate < 1 ? Math.round(100 * rate) / 10 : 0

/** Somebody whose level the ladder does not know stands on its first step. */
export const currentLevel = (levels: BrandMemberLevel[], value: unknown) =>
  levels.find(({ level_value }) => Number(level_value) === Number(value)) ?? levels[0]

export const nextLevel = (levels: BrandMemberLevel[], current?: BrandMemberLevel) =>
  current && levels.find(({ level_value }) => Number(level_value) > Number(current.level_value))

/** In gold eggs; 0 where members pay what everybody pays. */
export function memberEggPrice(product: Foreign<ProductRecord>, eggs: number): number {
  const price = numberIn(product, 'member_price')
  if (flagIn(product, 'has_member_price') && price > 0) return price
  if (flagIn(product, 'is_member')) return 0
  const rate = numberIn(product, 'member_price_rate')
  return rate > 0 && rate < 1 && eggs > 0 ? Math.max(1, Math.round(eggs * rate)) : 0
}

export interface MemberGood {
  id: number
  source: string
  name: string
  image: string
  /** In yuan. */
  cash: number
  eggs: number
  memberEggs: number
}

export function memberGood(product: Foreign<ProductRecord>): MemberGood {
  const eggs = countIn(product, 'orig_points', 'points', 'integral')
  return {
    id: numberIn(product, 'id'),
    source: textIn(product, 'source'),
    name: textIn(product, 'name'),
    image: textIn(product, 'image'),
    // What eggs pay alone has a usual price in yuan all the same.
    cash: (eggs ? numberIn : countIn)(product, 'cash', 'cash_price', 'origin_price'),
    eggs,
    memberEggs: memberEggPrice(product, eggs),
  }
}

/** An earlier name of the gold eggs still stands in what some brands wrote. */
export const highlightTitle = (highlight: Foreign<BrandMemberCenter['highlights'][number]>): string => {
  const title = textIn(highlight, 'title')
  return highlight.key === 'integral' ? (title || '金蛋加速').replaceAll('鸭蛋', '金蛋') : title
}
