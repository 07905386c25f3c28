/** The five boards of restaurants as rows. */
import type { FoodBoards, RankedFood } from '@/api/modules/food'
import { bodyOf } from '@/api/helpers'
import { recordOf, rowsOf } from '@/utils/fields'
import { sayRegion, type TextKeys } from '@/utils/i18n'
import { shortCount } from '@/utils/short-count'
import { sayOfFood as say } from './food-shop'

export const BOARDS = ['zone', 'hot', 'top', 'price', 'brand'] as const
export type BoardName = (typeof BOARDS)[number]

interface Row {
  title: string
  note: string
  where?: string
  /** Of a restaurant, which has a page. */
  id?: number
}
export interface Part {
  title?: string
  note?: string
  rows: Row[]
}

/** Any board may be missing. */
export function boardsIn(answer: unknown): FoodBoards {
  const { stats, provinces, zones, hot, top, price_bands, brands } = bodyOf(answer as FoodBoards)
  return {
    stats: { shops: 0, scored: 0, avg_score: null, avg_price: null, ...recordOf(stats) },
    provinces: rowsOf(provinces).map((province) => ({ ...province, cities: rowsOf(province.cities) })),
    zones: rowsOf(zones),
    hot: rowsOf(hot),
    top: rowsOf(top),
    price_bands: rowsOf(price_bands).map((band) => ({ ...band, shops: rowsOf(band.shops) })),
    brands: rowsOf(brands),
  }
}

const NONE = '--'
const dotted = (...words: (string | undefined)[]) => words.filter(Boolean).join(' · ')
const averages = ({ avg_score, avg_price }: { avg_score: number | null; avg_price: number | null }) => [
  say('average', { n: avg_score || NONE }),
  say('averageEach', { n: avg_price || NONE }),
]
const restaurant = ({ id, name, score_all, avg_price, reviews, zone_name }: RankedFood): Row => ({
  id,
  title: name,
  where: zone_name || say('noZone'),
  note: dotted(
    say('score', { n: score_all || NONE }),
    avg_price ? say('yuanEach', { n: avg_price }) : say('priceToCome'),
    say('reviewsN', { n: shortCount(reviews) }),
  ),
})

const READ: Record<BoardName, (boards: Partial<FoodBoards>, count: TextKeys['foodPage']) => Part[]> = {
  zone: ({ zones = [] }, count) => [
    {
      rows: zones.map((zone) => ({
        title: zone.zone_name,
        note: dotted(sayRegion(zone.city), say(count, { n: zone.n }), ...averages(zone)),
      })),
    },
  ],
  hot: ({ hot = [] }) => [{ rows: hot.map(restaurant) }],
  top: ({ top = [] }) => [{ rows: top.map(restaurant) }],
  price: ({ price_bands = [] }) =>
    price_bands.map(({ label, n, avg_score, shops }) => ({
      title: label,
      note: dotted(say('nShops', { n }), say('average', { n: avg_score || NONE })),
      rows: shops.map(({ id, name, avg_price }) => ({ id, title: name, note: say('yuan', { n: avg_price || NONE }) })),
    })),
  brand: ({ brands = [] }) => [
    { rows: brands.map((brand) => ({ title: brand.brand, note: dotted(say('nStores', { n: brand.n }), ...averages(brand)) })) },
  ],
}

/** A board in parts. A price band has its figures, whether or not its restaurants are named; else without rows there is nothing to show. */
export const partsOf = (boards: Partial<FoodBoards>, name: BoardName, category: 'bbq' | 'hotpot'): Part[] =>
  READ[name](boards, category === 'bbq' ? 'nGrills' : 'nHotpots').filter(({ title, rows }) => title || rows.length)
