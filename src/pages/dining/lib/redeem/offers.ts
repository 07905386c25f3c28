/** What a restaurant gives for gold eggs, or sells as a set meal: four kinds of offers in one form. */
import type { BrandDish } from '@/api/modules/brand'
import type { ProductRecord } from '@/api/modules/exchange'
import type { BrandCombo } from '@/api/modules/brand-combo'
import { countIn, numberIn, numberOf, presentIn, textIn, type Foreign } from '@/utils/fields'
import { textsOf, type TextKeys } from '@/utils/i18n'
import { computeLevelPrice } from '@/subjects/eggs/level-price'
import { sayDistance } from '@/utils/say-distance'

const say = textsOf('diningRedeem')

export const KINDS = ['benefit', 'group', 'goods', 'menu'] as const
export type OfferKind = (typeof KINDS)[number]
/** Where guests begin: at what gold eggs buy, if there is any. */
export const firstKind = (countOf: (kind: OfferKind) => number): OfferKind | undefined =>
  (['benefit', 'menu', 'group', 'goods'] as const).find((kind) => countOf(kind) > 0)
export const ICONS: Record<OfferKind, string> = { benefit: 'gift', group: 'shop', goods: 'cart', menu: 'shop' }

export interface Offer {
  id: number
  name: string
  image: string
  desc: string
  /** In gold eggs; 0 for a set meal, which is sold for money. */
  points: number
  /** In yuan. */
  cash: number
  /** The list of the mall that it stands in. */
  source?: string
  storeName?: string
  /** Of a dish that several shops of a brand have: each with a number of its own, the nearest first. */
  places?: Pick<Offer, 'id' | 'storeName'>[]
}

/** What this member pays for what costs so much, where the server has worked it out. */
const payable = (record: Foreign<ProductRecord>, eggs: unknown, yuan: unknown) => {
  const price = { points: numberOf(eggs), cash: numberOf(yuan) }
  const { source, points, cash } = computeLevelPrice({ ...record, integral_price: price.points, cash_price: price.cash })
  return source === 'backend' ? { points, cash } : price
}

const benefitOf = (record: Foreign<ProductRecord>): Offer => ({
  id: numberIn(record, 'id'),
  name: textIn(record, 'name'),
  image: textIn(record, 'image'),
  desc: say('benefitDesc'),
  ...payable(record, presentIn(record, 'integral', 'points'), presentIn(record, 'cash_price', 'cash')),
})
export const benefitsIn = (rows: Foreign<ProductRecord>[]) => rows.map(benefitOf).filter(({ points, name }) => points > 0 && name)

const comboOf = (combo: Foreign<BrandCombo>): Offer => ({
  id: numberIn(combo, 'id'),
  name: textIn(combo, 'name') || say('comboName'),
  image: textIn(combo, 'image', 'cover_image'),
  desc: say('comboDesc', { n: numberIn(combo, 'people_count') || '' }),
  points: 0,
  cash: countIn(combo, 'combo_price', 'price'),
})
export const combosIn = (rows: Foreign<BrandCombo>[]) => rows.map(comboOf).filter(({ id }) => id > 0)

const goodOf = (record: Foreign<ProductRecord>): Offer => ({
  id: numberIn(record, 'id'),
  source: textIn(record, 'source') || 'integral',
  name: textIn(record, 'name', 'title') || say('goodName'),
  image: textIn(record, 'image', 'main_image', 'cover_image'),
  desc: say('goodDesc'),
  ...payable(record, presentIn(record, 'points', 'integral', 'integral_price'), presentIn(record, 'cash', 'cash_price', 'price')),
})
export const goodsIn = (rows: Foreign<ProductRecord>[]) => rows.map(goodOf).filter(({ id }) => id > 0)

export const distanceText = (metres: unknown): string => (metres === undefined || metres === null ? '' : sayDistance(numberOf(metres)))

function dishOf([record = {}, ...others]: Foreign<BrandDish>[]): Offer {
  const storeName = textIn(record, 'store_name')
  const where = others.length ? say('shops', { name: storeName.split('（')[0], n: others.length + 1 }) : storeName
  return {
    id: numberIn(record, 'id'),
    name: textIn(record, 'name') || say('dishName'),
    image: textIn(record, 'image'),
    desc: [where, distanceText(record.distance_m), say('inShop')].filter(Boolean).join(' · '),
    points: countIn(record, 'points', 'integral_price'),
    cash: numberIn(record, 'cash_price'),
    storeName,
    places: [record, ...others].map((each) => ({ id: numberIn(each, 'id'), storeName: textIn(each, 'store_name') })),
  }
}
/** The same dish of one brand stands there once. */
export function dishesIn(rows: Foreign<BrandDish>[]): Offer[] {
  const dishes = new Map<string, Foreign<BrandDish>[]>()
  for (const row of rows) {
    const key = [
      numberIn(row, 'merchant_id') || `shop${numberIn(row, 'id')}`,
      textIn(row, 'name'),
      countIn(row, 'points', 'integral_price'),
    ].join()
    dishes.set(key, [...(dishes.get(key) ?? []), row])
  }
  return [...dishes.values()].map(dishOf).filter(({ id, points }) => id > 0 && points > 0)
}

/** What a balance is enough for. */
export function hintFor(eggs: number): TextKeys['diningRedeem'] {
  if (eggs <= 0) return 'canGetNone'
  if (eggs >= 1200) return 'canGetBoth'
  if (eggs >= 1000) return 'canGetCoupon'
  return eggs >= 300 ? 'canGetDrink' : 'canGetFew'
}
