/** Finding what is offered for gold eggs: all lists of products ask here. */
import type { Brand } from '../brands/brands'
import { pageFrom, type Call, type Database } from '../family'
import { Input } from '../input'
import { PROPS_CATEGORY, SHOWCASE, SHOWCASE_KINDS } from '../samples/products'
import { hasWord } from '../shared/find-words'
import { availabilityOf, buyerOf, favoritesOf, nearestNode, productFacts, productRecord } from './product-record'
import type { Product } from './products'

type Facts = ReturnType<typeof productFacts>

/** As far as one goes to fetch something. */
const NEARBY_METRES = 5000

const SORTS: Record<string, (facts: Facts, favorites: () => number) => number> = {
  sales: ({ sales }) => sales,
  sales_count: ({ sales }) => sales,
  hot: ({ sales }) => sales,
  points: ({ price_points_payable }) => price_points_payable,
  integral: ({ price_points_payable }) => price_points_payable,
  // Eggs and money together.
  price: ({ price_retail }) => price_retail,
  new: ({ created_at }) => Date.parse(created_at),
  newest: ({ created_at }) => Date.parse(created_at),
  created_at: ({ created_at }) => Date.parse(created_at),
  // What members think of a thing shows in how many keep it.
  rating: (_, favorites) => favorites(),
}

const BEST_FIRST = "ORDER BY stock = 0, tags LIKE '%hot%' DESC, tags LIKE '%recommend%' DESC, id"

/** How much there is of each kind of the showcase, with pictures of the best. What several kinds hold stands for one of them. */
export function showcaseShelves(db: Database) {
  const products = db.all<Product>(`SELECT * FROM product WHERE category_id < :props AND on_shelf AND stock > 0 ${BEST_FIRST}`, {
    props: PROPS_CATEGORY,
  })
  const shown = new Set<string>()
  return SHOWCASE_KINDS.map((id) => ({ id, pictures: products.filter((one) => SHOWCASE[id]?.includes(one.id)).map(({ image }) => image) }))
    .sort((one, other) => one.pictures.length - other.pictures.length)
    .map(({ id, pictures }) => {
      const images = [...pictures.filter((image) => !shown.has(image)), ...pictures.filter((image) => shown.has(image))].slice(0, 2)
      if (images[0]) shown.add(images[0])
      return { id, product_count: pictures.length, images }
    })
}

const isFoundBy = (keyword: string, { name, subtitle, brand_name }: Facts) => hasWord(keyword, name, subtitle, brand_name)

/** Those of the words that find anything. All of them look through the mall once: each search by itself would read it whole. */
export function wordsThatFind({ db, visitorId }: Pick<Call, 'db' | 'visitorId'>, words: string[]): string[] {
  const finding = new Set<string>()
  findProducts({ db, visitorId, input: new Input([]) }, (facts) => {
    for (const word of words) if (!finding.has(word) && isFoundBy(word, facts)) finding.add(word)
    return false
  })
  return words.filter((word) => finding.has(word))
}

/**
 * The mall holds few enough products to work out each member's own prices before filtering by them. All else about a
 * product is asked only for those that are shown.
 */
export function findProducts(
  { db, input, visitorId }: Pick<Call, 'db' | 'input' | 'visitorId'>,
  keep: (facts: Facts) => boolean = () => true,
) {
  const buyer = buyerOf(db, visitorId, input)
  const keyword = input.text('keyword', '')
  const kind = input.text('kind', 'all')
  const whenAsked = (name: string, test: (facts: Facts) => boolean): [boolean, typeof test] => [input.has(name), test]
  const tests = [
    whenAsked('keyword', (facts) => isFoundBy(keyword, facts)),
    whenAsked('prop_type', ({ prop_type }) => prop_type === input.text('prop_type')),
    [input.integer('category_id', 0) > 0, ({ category_id }) => category_id === input.integer('category_id')],
    whenAsked('showcase', ({ id }) => !!SHOWCASE[input.integer('showcase')]?.includes(id)),
    whenAsked('source', ({ source }) => input.text('source') === 'all' || source === input.text('source')),
    whenAsked(
      'benefit_type',
      ({ fulfillment_type }) => fulfillment_type === (input.text('benefit_type') === 'digital' ? 'digital' : 'store_consume'),
    ),
    whenAsked('min_integral', ({ price_points_payable }) => price_points_payable >= input.number('min_integral')),
    whenAsked('max_integral', ({ price_points_payable }) => price_points_payable <= input.number('max_integral')),
    whenAsked('max_cash', ({ price_cash_payable }) => price_cash_payable <= input.number('max_cash')),
    [input.flag('free_cash'), ({ price_cash_payable }) => price_cash_payable === 0],
    [input.text('stock', '') === 'in_stock', ({ stock }) => stock > 0],
    [input.flag('available'), (_, product) => availabilityOf(db, product, buyer).available],
    [input.flag('is_recommend') || input.flag('is_recommended'), ({ is_recommend }) => is_recommend === 1],
    [input.flag('member_only'), ({ member_only }) => member_only === 1],
    [input.flag('newbie_only'), ({ is_newbie_exclusive }) => is_newbie_exclusive === 1],
    [kind === 'product' || kind === 'benefit', (facts) => facts.kind === kind],
    [input.text('scope_mode', '') === 'nearby', (_, product) => (nearestNode(db, product, buyer)?.distance_m ?? Infinity) <= NEARBY_METRES],
  ] satisfies [boolean, (facts: Facts, product: Product) => boolean][]

  const brands = new Map(db.all<Brand>('SELECT * FROM brand').map((brand) => [brand.id, brand]))
  const areProps = input.text('category', '') === 'prop'
  const brandId = input.integer('brand_id', 0)
  const all = db
    .all<Product>(`SELECT * FROM product WHERE category_id ${areProps ? '=' : '<'} :props AND on_shelf ${BEST_FIRST}`, {
      props: PROPS_CATEGORY,
    })
    .map((product) => ({ product, facts: productFacts(product, brands.get(product.brand_id), buyer.level) }))
    .filter(({ facts }) => keep(facts) && (brandId <= 0 || facts.brand_id === brandId))
  const active = tests.filter(([isWanted]) => isWanted)
  const found = all.filter(({ facts, product }) => active.every(([, test]) => test(facts, product)))
  const sort = input.pick('sort', SORTS)
  if (sort) {
    const values = new Map(found.map(({ facts, product }) => [product, sort(facts, () => favoritesOf(db, product, buyer).count)]))
    const way = input.text('order', 'desc') === 'asc' ? 1 : -1
    found.sort((a, b) => (values.get(a.product)! - values.get(b.product)!) * way)
  } else if (input.has('brand_id')) {
    // In a shop, things stand where its merchant has put them.
    found.sort(({ product: a }, { product: b }) => Number(!a.stock) - Number(!b.stock) || b.sort_order - a.sort_order)
  }
  const count = (way: string) => all.filter(({ product }) => product.way === way).length
  return {
    ...pageFrom(found, input.page(), ({ product }) => productRecord(db, product, buyer)),
    // Of all there is, in a shop of what it has: a list of one kind must not hide the way to the other.
    benefit_stats: { coupon: count('store_consume'), digital: count('digital') },
  }
}
