/** The must-eat boards of a city: grills, or hotpot. They go by what others than our members say. */
import type { foodApi, RankedFood } from '@/api/modules/food'
import { answers, defineFamily, type Call } from '../../family'
import { SAMPLE_CITIES } from '../../samples/cities'
import { GRILL, HOTPOT } from '../../samples/restaurants'
import { QUARTERS } from '../../places/places'
import { restaurantsOf, type Restaurant } from '../restaurants'

const KINDS: Record<string, string> = { bbq: GRILL, hotpot: HOTPOT }
const BANDS: [label: string, above: number, upTo: number][] = [
  ['80 元以内', 0, 80],
  ['80–120 元', 80, 120],
  ['120–200 元', 120, 200],
  ['200 元以上', 200, Infinity],
]

const average = (values: (number | null)[], digits: number) => {
  const knownValues = values.filter((value) => value !== null)
  return knownValues.length ? Number((knownValues.reduce((sum, value) => sum + value, 0) / knownValues.length).toFixed(digits)) : null
}
const averagesOf = (shops: Restaurant[]) => ({
  n: shops.length,
  avg_score: average(
    shops.map(({ rating }) => rating),
    1,
  ),
  avg_price: average(
    shops.map(({ price }) => price),
    0,
  ),
})

const nameOf = (zoneKey: string) => QUARTERS.find(({ zone_key }) => zone_key === zoneKey)?.name ?? ''
const ranked = ({ id, name, rating, price, ratings, zone_key }: Restaurant): RankedFood => ({
  id,
  name,
  score_all: rating,
  avg_price: price,
  reviews: ratings,
  zone_name: nameOf(zone_key),
})

/** In parts that share a word, the best part first. */
function partsOf(shops: Restaurant[], wordOf: (shop: Restaurant) => string) {
  const parts = new Map<string, Restaurant[]>()
  for (const shop of shops) if (wordOf(shop)) parts.set(wordOf(shop), [...(parts.get(wordOf(shop)) ?? []), shop])
  return [...parts]
    .map(([word, part]) => ({ word, ...averagesOf(part) }))
    .sort((one, other) => (other.avg_score ?? 0) - (one.avg_score ?? 0) || other.n - one.n)
}

function boards({ db, input }: Call) {
  const kind = input.pick('category', KINDS) ?? GRILL
  const limit = input.integer('limit', 30, 1, 50)
  const city = input.city()
  const all = restaurantsOf(db, '', kind).filter(({ cat_group }) => cat_group === kind)
  const shops = all.filter((shop) => shop.city === city)
  const rated = shops.filter(({ rating }) => rating !== null)
  const { n, avg_score, avg_price } = averagesOf(shops)
  return {
    stats: { shops: n, scored: rated.length, avg_score, avg_price },
    provinces: [...new Set(SAMPLE_CITIES.map(({ province }) => province))].map((name) => ({
      name,
      cities: SAMPLE_CITIES.filter(({ province }) => province === name).map((place) => {
        const count = all.filter((shop) => shop.city === place.city).length
        return { name: place.city, shops: count, available: count > 0 }
      }),
    })),
    zones: partsOf(shops, ({ zone_key }) => zone_key).map(({ word, ...part }) => ({
      zone_key: word,
      zone_name: nameOf(word),
      city,
      ...part,
    })),
    hot: [...rated]
      .sort((one, other) => other.ratings - one.ratings)
      .slice(0, limit)
      .map(ranked),
    top: [...rated]
      .sort((one, other) => other.rating! - one.rating! || other.ratings - one.ratings)
      .slice(0, limit)
      .map(ranked),
    price_bands: BANDS.map(([label, above, upTo]) => {
      const band = shops.filter(({ price }) => price !== null && price > above && price <= upTo)
      return { label, n: band.length, avg_score: averagesOf(band).avg_score, shops: band.slice(0, limit).map(ranked) }
    }).filter((band) => band.n),
    brands: partsOf(shops, ({ brand }) => brand).map(({ word, ...part }) => ({ brand: word, ...part })),
  }
}

export default defineFamily({
  spoken: { '/citywalk/food/bbq-rank': 'price_bands.label' },
  routes: { 'GET /citywalk/food/bbq-rank': answers<typeof foodApi.getFoodBoards>(boards) },
})
